/*
 * Shows the place and the door of an interview as two rows with a save button. Tapping the first
 * opens the map page, while the second is typed straight into the controller. The button follows
 * canSave, which the controller checks again in onSave.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { FormView } from "@/widgets/form_view";
import { Page } from "@/widgets/page";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { RecruitInterviewAddressController } from "./recruit_interview_address_controller";

export const RecruitInterviewAddressView = observer(() => {
  // Reading the logic inside observer redraws the rows when another place replaces both values.
  const logic = useLogic(RecruitInterviewAddressController);
  return (
    <Page title="面试地点" className="px-24">
      <FormView
        title="面试地点"
        hint="输入办公大楼名称"
        isLarge
        value={logic.place?.mapDetails ?? null}
        onTap={logic.toChooseLocation.run}
      />
      <FormView
        title="门牌号"
        hint="输入办公大楼门牌号"
        isLarge
        maxLength={50}
        value={logic.houseNumber}
        onChange={setter(logic, "houseNumber")}
      />
      <div className="mt-40">
        <ConfirmButtonView text="保存" enabled={logic.canSave} onTap={logic.onSave} />
      </div>
    </Page>
  );
});

export const RecruitInterviewAddressBinding = binding(RecruitInterviewAddressView, RecruitInterviewAddressController);
