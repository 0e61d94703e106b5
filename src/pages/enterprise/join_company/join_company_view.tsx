/*
 * Draws the request to join a company: the company's head, the choice of a name to show, the email
 * and the button that sends both. The choices and the email are written to the logic's form and
 * read back from it, while the head takes the company and its recruiters from the user record.
 */
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ChoiceRows } from "@/widgets/choice_rows";
import { FieldRow } from "@/widgets/info_row";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { forEmail } from "@/widgets/velmora_text_field";
import { WrongName } from "../flow_parts";
import { JoinCompanyLogic } from "./join_company_logic";

/**
 * The button asks only for an email that is not empty. Whether it is well formed is checked on the
 * tap, by companyEnterflow.
 */
export const JoinCompanyPage = observer(() => {
  // companyEnterflow can be taken off the logic and passed on by itself because the logic binds
  // its methods with autoBind.
  const { form, outNameList, companyEnterflow } = useLogic(JoinCompanyLogic);
  const { email, outName } = form.values;
  return (
    <Page title="加入企业">
      <CompanyHead />
      <section className="px-24 pt-8">
        <h2 className="text-ink-soft">选择您对外展示名称</h2>
        <ChoiceRows
          label="对外展示名称"
          rows={outNameList}
          chosen={outName}
          onChoose={(outName) => form.change({ outName })}
        >
          {(name) => name}
        </ChoiceRows>
      </section>
      <FieldRow
        {...forEmail}
        title="邮箱"
        hint="推荐使用企业邮箱用于APP招聘"
        value={email}
        onChange={(email) => form.change({ email })}
      />
      <div className="px-24 pt-32">
        <ConfirmButtonView text="申请加入" enabled={email !== ""} onTap={companyEnterflow} />
      </div>
      <div className="pt-16 text-center">
        <WrongName className="text-ink-faint" />
      </div>
    </Page>
  );
});

/** The company, and who recruits for it. */
const CompanyHead = observer(() => {
  // Without a user record or a recruiter list this counts 0 and draws no portraits. At most four
  // are drawn, but the number tells them all: with 6 recruiters, four portraits stand beside a
  // count of 6.
  const { corporation, boss = [] } = find(ProfileController).userInfo ?? {};
  return (
    <header className="flex items-center gap-16 px-24 py-20">
      {VelmoraImage.companyLogo(corporation?.logo, { width: 66, height: 66, radius: 33 })}
      <div className="min-w-0">
        <h2 className="text-16 font-semibold wrap-anywhere">{corporation?.name}</h2>
        <p className="mt-8 flex items-center gap-8 text-12 text-ink-faint">
          {boss.length > 0 && (
            <span className="flex max-w-60 overflow-hidden *:not-first:-ml-9">
              {boss.slice(0, 4).map(({ avatar, bossId }) => (
                <span key={String(bossId)} className="shrink-0">
                  {VelmoraImage.userAvatar(avatar, { width: 26, height: 26 })}
                </span>
              ))}
            </span>
          )}
          共 {boss.length} 个BOSS
        </p>
      </div>
    </header>
  );
});

export const JoinCompanyBinding = binding(JoinCompanyPage, JoinCompanyLogic);
