/*
 * Draws an invitation with the company it comes from and the fields that the user fills in. Only
 * the company part waits for companyInfo, inside LoadedView; the fields below can be used at once.
 * What is typed goes straight into the logic's form, whose values come back as the fields' values
 * and decide whether the join button is enabled. The bar shows no back button, and the footer
 * offers refusing and joining.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { quote } from "@/shared/sentence";
import { FieldRow, InfoRow, InfoText } from "@/widgets/info_row";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { quietLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { forEmail } from "@/widgets/velmora_text_field";
import { Portrait } from "../flow_parts";
import { InviteJoinCompanyLogic } from "./invite_join_company_logic";

/**
 * Has to be an observer: it reads MobX state while drawing, and would otherwise not follow typing,
 * a chosen picture or the company's arrival.
 */
export const InviteJoinCompanyPage = observer(() => {
  const logic = useLogic(InviteJoinCompanyLogic);
  // companyInfo is also read outside LoadedView, for the job title, which stays blank until the
  // value is there.
  const { form, canSubmit, companyInfo } = logic;
  // The fields show these values and keep none of their own, so a change that did not reach
  // form.change would not appear.
  const { avatar, name, email } = form.values;
  return (
    <Page
      appBar={{ isBack: false }}
      footer={
        <>
          <VelmoraLongButton
            {...quietLook}
            title="拒绝邀请"
            className="flex-1"
            onPressed={logic.refuseInviteCompany.run}
          />
          <VelmoraLongButton
            title="加入企业"
            enabled={canSubmit}
            className="flex-2"
            onPressed={logic.joinCompany.run}
          />
        </>
      }
    >
      <div className="flex min-h-166 flex-col px-24">
        <LoadedView of={companyInfo} isPart>
          {({ inviteUserName, logo, cname, financeStage, scale, trade }) => (
            <>
              <h1 className="text-26 font-semibold wrap-anywhere">
                {inviteUserName && quote(inviteUserName)}-邀请您加入
              </h1>
              <p className="mt-4 text-16">企业同事邀请您进入新企业</p>
              <div className="mt-24 mb-12 flex items-center gap-12">
                {VelmoraImage.companyLogo(logo, { width: 46, height: 46, radius: 10 })}
                <div className="min-w-0">
                  <p className="truncate font-medium">{cname}</p>
                  <p className="mt-4 truncate text-12 text-ink-faint">
                    {[financeStage, scale, trade].filter(Boolean).join(" ")}
                  </p>
                </div>
              </div>
            </>
          )}
        </LoadedView>
      </div>
      <InfoRow title="头像" isMissing verticalSpace={12} onTap={logic.chooseAvatar.run}>
        <Portrait avatar={avatar} size={66} />
      </InfoRow>
      <FieldRow
        title="姓名"
        hint="请输入您的真实姓名"
        maxLength={30}
        value={name}
        onChange={(name) => form.change({ name })}
      />
      <FieldRow
        {...forEmail}
        title="邮箱"
        hint="请输入企业邮箱用于APP招聘"
        value={email}
        onChange={(email) => form.change({ email })}
      />
      <InfoRow title="职位">
        <InfoText text={companyInfo.value?.innerPost} missing="" />
      </InfoRow>
    </Page>
  );
});

export const InviteJoinCompanyBinding = binding(InviteJoinCompanyPage, InviteJoinCompanyLogic);
