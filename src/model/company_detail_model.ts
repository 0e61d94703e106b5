import { anyText, id, int, nested, record } from "@/core/record";
import { CompanyTradeInfo } from "./company_model";
import { listOf, recordOf } from "./fields";

export class CompanyWelfares extends record({
  id,
  label: anyText,
  iconW: anyText,
  iconB: anyText,
  type: int,
  details: anyText,
}) {}

/** The same item where the welfare editor offers it. */
export { CompanyWelfares as JMCompanyWelfareItemModel };

export class CompanyAddress extends record({ details: anyText, mapDetails: anyText, lat: anyText, lon: anyText }) {}

export class CompanyBossInfo extends record({
  bossName: anyText,
  avatar: anyText,
  post: anyText,
  introduction: anyText,
}) {}

/** A picture (type 1) or a video. */
export class CompanyAlbum extends record({ url: anyText, type: int }) {}

export class CompanyBusinessModel extends record({
  name: anyText,
  legalPersonName: anyText,
  regCapital: anyText,
  regStatus: anyText,
  creditCode: anyText,
  estiblishTime: anyText,
}) {}

/** The whole profile of a company. */
export class CompanyDetailModel extends record({
  corporationId: id,
  name: anyText,
  trade: int,
  scale: int,
  abbreviation: anyText,
  logo: anyText,
  financeStage: int,
  workStart: anyText,
  workEnd: anyText,
  otherWelfare: anyText,
  welfares: listOf(() => CompanyWelfares),
  introduction: anyText,
  address: listOf(() => CompanyAddress),
  boss: listOf(() => CompanyBossInfo),
  album: listOf(() => CompanyAlbum),
  business: nested(() => CompanyBusinessModel),
  breakStatus: int,
  overtime: int,
  breakStatusStr: anyText,
  overtimeStr: anyText,
  tradeInfo: recordOf(() => CompanyTradeInfo),
  /** The day when the operator has approved its licence. */
  licenceCheckedAt: anyText,
  collectStatus: int, // 0 while this job seeker has not collected it
}) {
  /** Whether it is collected belongs to the user, not to the company. */
  override toJson() {
    const { collectStatus: _, ...company } = super.toJson();
    return company;
  }
}
