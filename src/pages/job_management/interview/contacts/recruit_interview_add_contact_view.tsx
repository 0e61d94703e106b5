/*
 * Draws the form for a contact's name and phone number, writing each change straight into the
 * controller. The button follows its `canSave`, so it becomes usable as soon as the name isn't
 * blank and the number matches.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { FormView } from "@/widgets/form_view";
import { Page } from "@/widgets/page";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { phoneDigits } from "@/widgets/velmora_text_field";
import { RecruitInterviewAddContactController } from "./recruit_interview_add_contact_controller";

export const RecruitInterviewAddContactView = observer(() => {
  // The whole logic is kept, not its fields, because the setters need the object to write to.
  const logic = useLogic(RecruitInterviewAddContactController);
  return (
    <Page title={logic.isNew ? "新增联系人" : "编辑联系人"} className="px-24">
      <FormView
        title="姓名"
        hint="联系人姓名"
        isLarge
        autoComplete="name"
        maxLength={30}
        value={logic.name}
        onChange={setter(logic, "name")}
      />
      <FormView
        title="电话"
        hint="联系人电话"
        isLarge
        type="tel"
        maxLength={11}
        filter={phoneDigits}
        value={logic.phone}
        onChange={setter(logic, "phone")}
      />
      <div className="mt-40">
        <ConfirmButtonView text="保存" enabled={logic.canSave} onTap={logic.onSave.run} />
      </div>
    </Page>
  );
});

export const RecruitInterviewAddContactBinding = binding(
  RecruitInterviewAddContactView,
  RecruitInterviewAddContactController,
);
