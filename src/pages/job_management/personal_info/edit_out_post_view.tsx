/*
 * Draws one text line for the post, a note about the remaining changes, and a save button. The
 * text lives in the logic, and both the keyboard's done key and the button run the same task.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { QuotaNote } from "@/widgets/quota_note";
import { TextLine } from "@/widgets/text_box";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { EditOutPostLogic } from "./edit_out_post_logic";

export const EditOutPostPage = observer(() => {
  const logic = useLogic(EditOutPostLogic);
  // The button only asks for some text, so spaces enable it and the task then refuses them with a
  // message. The box around the note has a minimum height, so closing the note does not pull the
  // button up.
  return (
    <Page className="px-24">
      <Heading title="我的职务" note="填写职务名称，让人才更了解你的身份" />
      <div className="mt-12">
        <TextLine
          enterKeyHint="done"
          autoComplete="organization-title"
          placeholder="请输入职务"
          aria-label="请输入职务"
          value={logic.outPost}
          onChange={setter(logic, "outPost")}
          onSubmitted={logic.onTapDone.run}
        />
      </div>
      <div className="mt-12 flex min-h-30">
        {!logic.isCloseTips && <QuotaNote of={logic.quota} onClose={logic.closeTips} />}
      </div>
      <VelmoraLongButton
        title="保存"
        enabled={logic.outPost !== ""}
        className="mt-40"
        onPressed={logic.onTapDone.run}
      />
    </Page>
  );
});

export const EditOutPostBinding = binding(EditOutPostPage, EditOutPostLogic);
