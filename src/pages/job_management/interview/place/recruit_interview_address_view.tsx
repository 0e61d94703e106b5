import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { LabelledField } from "../labelled_field";
import { RecruitInterviewAddressController } from "./recruit_interview_address_controller";

export const RecruitInterviewAddressView = observer(() => {
  const logic = useLogic(RecruitInterviewAddressController);
  const name = logic.place?.mapDetails;
  return (
    <Page title="面试地点" className="px-24">
      <Row onTap={logic.toChooseLocation.run} line="border-b border-ground" className="min-h-88 gap-12 py-12">
        <span className="min-w-0 flex-1">
          <span className="block text-14 text-ink-soft">面试地点</span>
          <span className={`mt-8 line-clamp-2 text-17 ${name ? "" : "text-ink-faint"}`}>
            {name || "输入办公大楼名称"}
          </span>
        </span>
        <Arrow className="text-[#C8C8C8]" />
      </Row>
      <LabelledField
        label="门牌号"
        placeholder="输入办公大楼门牌号"
        maxLength={50}
        value={logic.houseNumber}
        onChange={(houseNumber) => {
          logic.houseNumber = houseNumber;
        }}
      />
      <div className="mt-40">
        <ConfirmButtonView text="保存" enabled={logic.canSave} onTap={logic.onSave} />
      </div>
    </Page>
  );
});
