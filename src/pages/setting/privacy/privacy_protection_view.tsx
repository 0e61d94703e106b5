/*
 * Shows the way to the blocked talents and the switch that hides the recruiter's activity. The
 * switch follows hidden, which changes only after the server has accepted a turn.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import { SwitchRow } from "@/widgets/switch_row";
import { PrivacyProtectionLogic } from "./privacy_protection_logic";

export const PrivacyProtectionPage = observer(() => {
  const { hidden, turn } = useLogic(PrivacyProtectionLogic);
  // Serves twice: called without a value it draws the row while hidden loads, and as LoadedView's
  // child it gets the loaded boolean. The row thus keeps its place.
  const activity = (isHidden?: boolean) => (
    <SwitchRow
      title="对人才隐藏活跃度"
      subtitle="开启后，人才无法查看您的活跃情况，可能会影响招聘效果"
      isOn={isHidden}
      onSwitch={turn.run}
    />
  );
  return (
    <Page title="隐私保护" isGrey className="px-16 pt-12">
      <section className="overflow-hidden rounded-12 bg-white px-16 *:last:border-b-0">
        <Row onTap={RecruiterNavigator.toBlockTalent} margin={16} className="min-h-56 justify-between text-15">
          拉黑人才
          <Arrow />
        </Row>
        <LoadedView of={hidden} isPart waiting={activity()}>
          {activity}
        </LoadedView>
      </section>
    </Page>
  );
});

export const PrivacyProtectionBinding = binding(PrivacyProtectionPage, PrivacyProtectionLogic);
