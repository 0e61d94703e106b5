import { navigator } from "@/core/navigator";
import type { CompanyBossInfo, CompanyDetailModel, CompanyWelfares } from "@/model/company_detail_model";
import type { DefaultModel } from "@/model/default_model";
import { showEduBackgroundPicker } from "../wheels/education_background_picker";
import { AvailableMap, type MapApp } from "./available_map";
import { BaseBottomWidget } from "./base_bottom_widget";
import { CertificationLevel } from "./certification_level";
import { CompanyBossPager } from "./company_boss_info";
import { pickerPicture, showEditAvatar } from "./edit_avatar";
import { Inappropriate } from "./inappropriate";
import { showPositionFilter } from "./position_filter";
import { RemoveAccount } from "./remove_account";
import { ReportPicker } from "./report_picker";
import { Welfares } from "./welfares";

/** The app's sheets. Each hands back what the user chose, or null when the sheet is left in any other way. */
export const VelmoraBottomSheet = {
  BaseBottomWidget,
  showEditAvatar,
  pickerPicture,
  showEduBackgroundPicker,
  showPositionFilter,

  showReportPicker: (reasons: DefaultModel[]) => navigator.openSheet<DefaultModel>(<ReportPicker reasons={reasons} />),

  /** Why a post does not suit; never an empty text. */
  showInAppropriate: (postName: string) => navigator.openSheet<string>(<Inappropriate postName={postName} />),

  showAvailableMap: <T extends MapApp>(apps: T[], destination: string) =>
    navigator.openSheet<T>(<AvailableMap apps={apps} destination={destination} />),

  /** The levels of one certificate; `count` is how many certificates are chosen in all. */
  showCertificationLevel: (count: number, chosen: DefaultModel[] | null, levels: DefaultModel[]) =>
    navigator.openSheet<DefaultModel[]>(<CertificationLevel count={count} chosen={chosen ?? []} levels={levels} />),

  /** True to remove the account. After second thoughts (false) the page that asked has closed as well. */
  async showRemoveAccountSheet(): Promise<boolean | null> {
    const page = navigator.page;
    const isSure = await navigator.openSheet<boolean>(<RemoveAccount />);
    if (isSure === false) page?.close();
    return isSure;
  },

  showWelfares: (welfares: CompanyWelfares[], company: CompanyDetailModel | null) =>
    navigator.openSheet<never>(<Welfares welfares={welfares} company={company} />),

  showCompanyBossInfo: (bosses: CompanyBossInfo[]) => navigator.openSheet<never>(<CompanyBossPager bosses={bosses} />),
};
