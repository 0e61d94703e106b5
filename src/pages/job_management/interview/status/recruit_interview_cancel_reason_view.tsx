/*
 * Asks for the reason of a cancellation in a sheet and hands it back as text. The reasons come
 * from the dictionary, with the first one chosen at the start. Confirming closes the sheet with
 * the chosen name or the typed words; without either, a toast appears and the sheet stays.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { DictionaryEnum, itemsOf } from "@/common/dictionary_controller";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";
import { Chip } from "@/widgets/chip";
import { Fold } from "@/widgets/fold";
import { TitledSheet } from "@/widgets/sheets/titled_sheet";
import { TextBox } from "@/widgets/text_box";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { VelmoraToast } from "@/widgets/velmora_toast";

const LONGEST = 50;

export const RecruitInterviewCancelReasonView = {
  show: () => navigator.openSheet<string>(<ReasonSheet />),
};

/** The last reason stands for the recruiter's own words. */
const ReasonSheet = observer(() => {
  const layer = useLayer();
  const reasons = itemsOf(DictionaryEnum.interviewCancelReason);
  const [chosen, setChosen] = useState(0);
  // Kept apart from the choice, so words typed earlier are still there after trying another
  // reason.
  const [text, setText] = useState("");
  // With five reasons this is index 4. If there is just one, the text box is open from the start.
  const isOwn = reasons.length > 0 && chosen === reasons.length - 1;
  const confirm = () => {
    // While the dictionary has no entries the name is undefined, which leads to the toast for
    // missing data.
    const reason = isOwn ? text : reasons[chosen]?.name;
    if (reason) layer.close(reason);
    else VelmoraToast.show(isOwn ? "请输入取消原因" : "暂无数据");
  };
  return (
    <TitledSheet
      title="申请面试取消"
      note="请选择取消面试原因，提交后将发送给对方："
      footer={<VelmoraLongButton title="确定" onPressed={confirm} />}
    >
      <div className="grid grid-cols-2 gap-10">
        {reasons.map(({ code, name }, index) => (
          <Chip
            key={code}
            text={name}
            isChosen={index === chosen}
            onTap={() => setChosen(index)}
            className="h-40 truncate px-8 text-13"
          />
        ))}
      </div>
      <Fold isOpen={isOwn}>
        <TextBox
          className="mt-12 h-110"
          placeholder="说点什么…"
          aria-label="取消原因"
          maxLength={LONGEST}
          value={text}
          onChange={setText}
          onSubmitted={() => {}} // the keyboard's key closes the keyboard alone
        />
      </Fold>
    </TitledSheet>
  );
});
