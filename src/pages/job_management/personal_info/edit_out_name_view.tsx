/*
 * Shows the possible names as rows with one chosen, and a save button in the bar. Taps go to the
 * logic, which holds the choice and does the saving.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ChoiceRows } from "@/widgets/choice_rows";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { BarButton } from "@/widgets/velmora_app_bar";
import { EditOutNameLogic } from "./edit_out_name_logic";

export const EditOutNamePage = observer(() => {
  const { outNameList, outName, selectOutName, onTapDone } = useLogic(EditOutNameLogic);
  // The length of the list is enough to enable saving, since the first name is chosen from the
  // start. An empty list shows a hint instead.
  return (
    <Page
      appBar={{ actions: <BarButton title="保存" enabled={outNameList.length > 0} onTap={onTapDone.run} /> }}
      className="px-24"
    >
      <Heading title="对外名称展示" />
      <ChoiceRows label="对外名称" rows={outNameList} chosen={outName} onChoose={selectOutName}>
        {(name) => name}
      </ChoiceRows>
      {outNameList.length === 0 && <p className="pt-12 text-ink-faint">完成实名认证后，即可选择对外展示的名称</p>}
    </Page>
  );
});

export const EditOutNameBinding = binding(EditOutNamePage, EditOutNameLogic);
