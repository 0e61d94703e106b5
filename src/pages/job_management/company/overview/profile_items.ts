import type { JMCompanyEditDetailModel } from "@/model/company_profile_model";
import { JMEditCompanyPicPageType } from "@/routes/page_modes";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { CompanyChange } from "@/shared/codes";

/** Something that the company's page says. */
export interface ProfileItem {
  title: string;
  /** Empty while it is still to be filled in. */
  value: string | null;
  /** Stands there until then. */
  hint?: string;
  /** The value is a picture's address. */
  isPicture?: boolean;
  /** A change that awaits the reviewers. */
  requested?: string | null;
  /** The reviewers have refused the last change, which its editor has yet to say, or one of several things. */
  isRefused?: boolean;
  /** Opens the editor; without it the item stays as it is. */
  edit?: () => unknown;
}

export interface ProfileGroup {
  title: string;
  items: readonly ProfileItem[];
}

const TO_ADD = "去添加";
const added = (count: number | null) => (count ? `已添加${count}项` : "");

/** In groups that fold, and items that stand by themselves. */
export function profileItems(company: JMCompanyEditDetailModel): readonly (ProfileGroup | ProfileItem)[] {
  const { logo, abbreviationApproved, tradeApproved, tradeApprovedStr } = company;
  const isRefused = (change: CompanyChange) => company.refusals?.some(({ type, isRead }) => type === change && !isRead);
  const { workStart, workEnd, breakStatus, overtime, otherWelfare, introduction } = company;
  return [
    {
      title: "基本信息",
      items: [
        {
          title: "企业Logo",
          value: logo,
          isPicture: true,
          requested: company.logoApproved,
          isRefused: isRefused(CompanyChange.logo),
          edit: () => RecruiterNavigator.toEditCompanyLogoPage(""), // the one in use is no wish for another
        },
        {
          title: "企业简称",
          value: company.abbreviation,
          requested: abbreviationApproved,
          isRefused: isRefused(CompanyChange.shortName),
          edit: () => RecruiterNavigator.toEditCompanyShortNamePage(abbreviationApproved ?? ""),
        },
        { title: "企业全称", value: company.name },
        {
          title: "行业",
          value: company.tradeStr,
          requested: tradeApproved,
          isRefused: isRefused(CompanyChange.industry),
          edit: () => RecruiterNavigator.toEditCompanyIndustryPage(tradeApproved ?? "", tradeApprovedStr ?? ""),
        },
        {
          title: "人员规模",
          value: company.scaleStr,
          edit: () => RecruiterNavigator.toEditCompanyScalePage(company.scale ?? 0),
        },
        {
          title: "融资阶段",
          value: company.financeStageStr,
          edit: () => RecruiterNavigator.toEditCompanyFinancingPage(company.financeStage ?? 0),
        },
      ],
    },
    {
      title: "公司福利",
      items: [
        {
          title: "标准工作时间",
          value: workStart && workEnd && `${workStart} - ${workEnd}`,
          edit: () =>
            RecruiterNavigator.toEditCompanyWorkTimePage({
              restCode: breakStatus ?? 0,
              overTimeCode: overtime ?? 0,
              start: workStart ?? "",
              end: workEnd ?? "",
            }),
        },
        {
          title: "福利待遇",
          value: added((otherWelfare ?? "").split(",").filter(Boolean).length),
          edit: () => RecruiterNavigator.toEditCompanyWelfarePage(otherWelfare ?? ""),
        },
      ],
    },
    {
      title: "公司介绍",
      value: introduction && "已添加",
      hint: TO_ADD,
      edit: () => RecruiterNavigator.toEditCompanyIntroPage(introduction ?? ""),
    },
    {
      title: "公司相册",
      items: [
        {
          title: "公司照片",
          value: added(company.imageCount),
          hint: TO_ADD,
          isRefused: !!company.isImageRefused,
          edit: () => RecruiterNavigator.toEditCompanyPicPage(JMEditCompanyPicPageType.pic),
        },
        {
          title: "公司视频",
          value: added(company.videoCount),
          hint: TO_ADD,
          isRefused: !!company.isVideoRefused,
          edit: () => RecruiterNavigator.toEditCompanyPicPage(JMEditCompanyPicPageType.video),
        },
      ],
    },
    {
      title: "高管介绍",
      value: company.bossCount ? "已添加" : "",
      hint: TO_ADD,
      isRefused: !!company.isBossRefused,
      edit: RecruiterNavigator.toEditCompanySeniorListPage,
    },
  ];
}
