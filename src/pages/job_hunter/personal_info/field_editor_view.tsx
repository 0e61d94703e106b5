/*
 * Builds one page component per field editor from a shared template and pairs each with the logic
 * class that drives it. The page takes title, keyboard and note from the logic's field and writes
 * typed text back into the logic. The button and the submit key run the same task, which checks
 * the text, saves it and closes the page on success.
 */
import { observer } from "mobx-react-lite";
import type { LogicClass } from "@/core/layer";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { Page } from "@/widgets/page";
import { QuotaNote } from "@/widgets/quota_note";
import { TextLine } from "@/widgets/text_box";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import type { FieldEditor } from "./field_editor_logic";
import { EditEmailLogic, EditNameLogic, EditWechatLogic } from "./field_editors";

/** The page of a field's editor: one text, what may still be changed this month, and a button. */
const fieldEditorPage = (type: LogicClass<FieldEditor>) =>
  observer(() => {
    const logic = useLogic(type);
    // These belong to the field and stay the same for a logic class; text, quota and canConfirm
    // are read from the logic while rendering, so that the observer redraws when they change.
    const { title, keyboard, note } = logic.field;
    const hint = `请输入${title}`;
    return (
      <Page
        title={title}
        className="px-24"
        footer={<VelmoraLongButton title="确定" enabled={logic.canConfirm} onPressed={logic.onTapDone.run} />}
      >
        <TextLine
          {...keyboard}
          enterKeyHint="done"
          placeholder={hint}
          aria-label={hint}
          value={logic.text}
          onChange={setter(logic, "text")}
          onSubmitted={logic.onTapDone.run}
        />
        {logic.quota && (
          <div className="mt-12 flex min-h-30">
            <QuotaNote of={logic.quota} />
          </div>
        )}
        {note && <p className="mt-12 text-12 text-ink-faint">{note}</p>}
      </Page>
    );
  });

/**
 * The logic class is named twice, for the page's useLogic and for the binding; both must stay the
 * same class.
 */
export const EditNameBinding = binding(fieldEditorPage(EditNameLogic), EditNameLogic);
export const EditEmailBinding = binding(fieldEditorPage(EditEmailLogic), EditEmailLogic);
export const EditWechatBinding = binding(fieldEditorPage(EditWechatLogic), EditWechatLogic);
