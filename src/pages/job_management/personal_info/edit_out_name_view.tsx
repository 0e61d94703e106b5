import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { Page } from "@/widgets/page";
import { Row } from "@/widgets/row";
import { BarButton } from "@/widgets/velmora_app_bar";
import { ChoiceMark } from "@/widgets/velmora_choice";
import { EditOutNameLogic } from "./edit_out_name_logic";

export const EditOutNamePage = observer(() => {
  const { outNameList, selectIndex, selectOutName, onTapDone } = useLogic(EditOutNameLogic);
  return (
    <Page
      appBar={{ actions: <BarButton title="保存" enabled={outNameList.length > 0} onTap={onTapDone.run} /> }}
      className="px-24 pt-10"
    >
      <h1 className="mb-12 text-22 font-bold">对外名称展示</h1>
      {outNameList.map((name, index) => (
        <Row
          key={name}
          aria-pressed={index === selectIndex}
          onTap={() => selectOutName(index)}
          className="h-62 gap-12 text-16"
        >
          <ChoiceMark isChosen={index === selectIndex} size={13} />
          {name}
        </Row>
      ))}
      {outNameList.length === 0 && <p className="text-ink-faint">完成实名认证后，即可选择对外展示的名称</p>}
    </Page>
  );
});
