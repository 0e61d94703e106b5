/*
 * Shows a single field with the file's name, filled in by the controller. The button and the
 * keyboard's done key run the same task.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { TextInput } from "@/widgets/velmora_text_field";
import { ResumeRenameController } from "./resume_rename_controller";

/**
 * Also the field's accessible label, as it has no visible one.
 */
const HINT = "请输入附件简历名称";

export const ResumeRenameView = observer(() => {
  // The field's limit of 80 characters applies to the name without its extension, which the
  // controller adds later.
  const { fileName, setFileName, onTapDone } = useLogic(ResumeRenameController);
  return (
    <Page
      title="附件简历重命名"
      className="px-24"
      footer={<VelmoraLongButton title="确定" onPressed={onTapDone.run} />}
    >
      <TextInput
        autoFocus
        autoComplete="off"
        enterKeyHint="done"
        placeholder={HINT}
        aria-label={HINT}
        maxLength={80}
        value={fileName}
        onChange={setFileName}
        onSubmitted={onTapDone.run}
        className="h-56 w-full border-b-[0.5px] border-line bg-transparent text-14 caret-brand"
      />
    </Page>
  );
});

export const ResumeReanemBinding = binding(ResumeRenameView, ResumeRenameController);
