/*
 * Shows the form for a new company: a text field for the short name, two rows that open choosers,
 * and notes on what the name must respect. Typing goes straight into the form, while the rows run
 * tasks of the logic and show the names it derives from the chosen codes. The submit button
 * follows canSubmit, so it stays disabled until all three values are there.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { FieldRow, InfoRow, InfoText } from "@/widgets/info_row";
import { Page } from "@/widgets/page";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { Notes } from "../flow_parts";
import { BuildingCompanyLogic } from "./building_company_logic";

export const BuildingCompanyPage = observer(() => {
  const logic = useLogic(BuildingCompanyLogic);
  // Reading canSubmit here, inside the observer, makes a change of the form render the button
  // again. The tap handler tests the same value once more before it runs the task.
  const { form, canSubmit } = logic;
  return (
    <Page
      title="创建/加入公司"
      footer={
        <>
          <VelmoraLongButton {...quietLook} title="上一步" onPressed={logic.onBack} />
          <VelmoraLongButton
            title="创建并加入"
            enabled={canSubmit}
            onPressed={() => canSubmit && logic.submitCompany.run()}
          />
        </>
      }
    >
      <p className="px-24 pt-12 pb-4 text-13 text-ink-faint">公司信息将被审核，请确保你输入的信息真实有效</p>
      <FieldRow
        title="我的公司"
        hint="请输入公司简称"
        maxLength={10}
        value={form.values.corporationAbbreviation}
        onChange={(corporationAbbreviation) => form.change({ corporationAbbreviation })}
      />
      <InfoRow title="所属行业" isMissing onTap={logic.chooseIndustry.run}>
        <InfoText text={logic.industryName} missing="选择行业" />
      </InfoRow>
      <InfoRow title="人员规模" isMissing onTap={logic.chooseScaleOfCompany.run}>
        <InfoText text={logic.scaleName} missing="选择公司人数" />
      </InfoRow>
      <Notes
        lines={[
          "您确认填写的公司简称不存在侵犯他人包括商标权等在内的在先权利，否则贵司应承担由此而产生的侵权或不正当竞争等法律风险。",
          "按照法律法规要求，创建企业需要用户提供身份信息，请确保准确性。",
        ]}
      />
    </Page>
  );
});

export const BuildingCompanyBinding = binding(BuildingCompanyPage, BuildingCompanyLogic);
