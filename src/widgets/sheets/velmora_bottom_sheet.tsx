import { navigator } from "@/core/navigator";
import type { CompanyBossInfo, CompanyDetailModel, CompanyWelfares } from "@/model/company_detail_model";
import type { DefaultModel } from "@/model/default_model";
import type { MapApp } from "./available_map";
import { BaseBottomWidget } from "./base_bottom_widget";
import type { Position } from "./position_filter";

/**
 * The app's sheets. Each hands back what the user chose, or null when the sheet is left in any other way. Their scripts are
 * fetched with the tap.
 */
export const VelmoraBottomSheet = {
  BaseBottomWidget,

  showEditAvatar: async () => (await navigator.loadModule(import("./edit_avatar")))?.showEditAvatar() ?? null,

  pickerPicture: async (isCamera: boolean) =>
    (await navigator.loadModule(import("./edit_avatar")))?.pickerPicture(isCamera) ?? null,

  showEduBackgroundPicker: async (fullTimeType: number | null, background: number | null) => {
    const sheet = await navigator.loadModule(import("../wheels/education_background_picker"));
    return sheet?.showEduBackgroundPicker(fullTimeType, background) ?? null;
  },

  showReportPicker: (reasons: DefaultModel[]) =>
    navigator.openSheet<DefaultModel>(
      import("./report_picker").then(({ ReportPicker }) => <ReportPicker reasons={reasons} />),
    ),

  /** Why a post does not suit; never an empty text. */
  showInAppropriate: (postName: string) =>
    navigator.openSheet<string>(
      import("./inappropriate").then(({ Inappropriate }) => <Inappropriate postName={postName} />),
    ),

  showPositionFilter: <T extends Position>(positions: T[], currentId: number | null) =>
    navigator.openSheet<T>(
      import("./position_filter").then(({ PositionFilter }) => (
        <PositionFilter positions={positions} currentId={currentId} />
      )),
    ),

  showAvailableMap: <T extends MapApp>(apps: T[], destination: string) =>
    navigator.openSheet<T>(
      import("./available_map").then(({ AvailableMap }) => <AvailableMap apps={apps} destination={destination} />),
    ),

  /** The levels of one certificate; `count` is how many certificates are chosen in all. */
  showCertificationLevel: (count: number, chosen: DefaultModel[] | null, levels: DefaultModel[]) =>
    navigator.openSheet<DefaultModel[]>(
      import("./certification_level").then(({ CertificationLevel }) => (
        <CertificationLevel count={count} chosen={chosen ?? []} levels={levels} />
      )),
    ),

  /** True to remove the account. After second thoughts (false) the page that asked has closed as well. */
  async showRemoveAccountSheet(): Promise<boolean | null> {
    const page = navigator.page;
    const isSure = await navigator.openSheet<boolean>(
      import("./remove_account").then(({ RemoveAccount }) => <RemoveAccount />),
    );
    if (isSure === false) page?.close();
    return isSure;
  },

  showWelfares: (welfares: CompanyWelfares[], company: CompanyDetailModel | null) =>
    navigator.openSheet<never>(
      import("./welfares").then(({ Welfares }) => <Welfares welfares={welfares} company={company} />),
    ),

  showCompanyBossInfo: (bosses: CompanyBossInfo[]) =>
    navigator.openSheet<never>(
      import("./company_boss_info").then(({ CompanyBossPager }) => <CompanyBossPager bosses={bosses} />),
    ),
};
