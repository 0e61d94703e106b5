/*
 * Draws the invitation form: the company's name, the duty, the phone number and one button for
 * each way to invite. Input is written into the logic, and the page redraws from the logic's
 * observable fields. The two buttons start the logic's tasks directly; they stay enabled while the
 * form is incomplete, because the tasks themselves say what is missing.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { PartHeading } from "@/widgets/heading";
import { FieldRow, InfoRow, InfoText } from "@/widgets/info_row";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { phoneDigits } from "@/widgets/velmora_text_field";
import { CompanyColleagueInviteLogic } from "./company_colleague_invite_logic";

export const CompanyColleagueInvitePage = observer(() => {
  const logic = useLogic(CompanyColleagueInviteLogic);
  // The icon serves twice, as the React key and as the end of the picture's file name: "sms" leads
  // to company_colleague_invite_sms.png. Another way to invite therefore needs an icon name of its
  // own and a picture to match.
  const ways = [
    { title: "短信邀请", icon: "sms", onTap: logic.inviteBySms.run },
    { title: "二维码邀请", icon: "qrcode", onTap: logic.inviteByQrCode.run },
  ];
  return (
    <Page title="发送邀请">
      <InfoRow title="我的公司" isMissing onTap={() => void RecruiterNavigator.toCompanyDetailPage()}>
        <InfoText text={find(ProfileController).userInfo?.companyName} missing="" />
      </InfoRow>
      <InfoRow title="受邀人职务" isMissing onTap={logic.chooseDuty.run}>
        <InfoText text={logic.duty?.name} missing="选择职务" />
      </InfoRow>
      <FieldRow
        title="受邀人手机号"
        hint="请输入手机号"
        inputMode="tel"
        maxLength={11}
        filter={phoneDigits}
        autoFocus
        value={logic.phone}
        onChange={setter(logic, "phone")}
      />
      <section className="px-24 pt-32">
        <PartHeading>发送邀请</PartHeading>
        <div className="mt-16 flex gap-12">
          {ways.map(({ title, icon, onTap }) => (
            <button
              key={icon}
              type="button"
              className="flex h-120 flex-1 flex-col items-center justify-center gap-12 rounded-12 border border-line"
              onClick={onTap}
            >
              <VelmoraImage
                source={`assets/image_recruit/company_colleague_invite_${icon}.png`}
                width={48}
                height={48}
              />
              {title}
            </button>
          ))}
        </div>
      </section>
    </Page>
  );
});

/**
 * Ties the page to the logic class that its `useLogic` call asks for.
 */
export const CompanyColleagueInviteBinding = binding(CompanyColleagueInvitePage, CompanyColleagueInviteLogic);
