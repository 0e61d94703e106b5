import { anyText, bool, id, int, record } from "@/core/record";
import { CompanyWelfares } from "./company_detail_model";
import { listOf } from "./fields";

/** True for each part of the company's profile that is still empty. */
export class JMCompanyImproveModel extends record({
  info: bool,
  welfare: bool,
  introduction: bool,
  album: bool,
  boss: bool,
}) {}

/** Its type is a `CompanyChange`. */
export class RefusedChange extends record({
  type: int,
  newObject: anyText,
  name: anyText,
  cause: anyText,
  isRead: bool,
}) {}

/** The profile as its editors show it; what ends in "Approved" awaits review. */
export class JMCompanyEditDetailModel extends record({
  corporationId: anyText,
  name: anyText,
  tradeStr: anyText,
  scale: int,
  scaleStr: anyText,
  abbreviation: anyText,
  abbreviationApproved: anyText,
  logo: anyText,
  logoApproved: anyText,
  financeStage: int,
  financeStageStr: anyText,
  workStart: anyText,
  workEnd: anyText,
  otherWelfare: anyText,
  breakStatus: int,
  overtime: int,
  introduction: anyText,
  tradeApproved: anyText,
  tradeApprovedStr: anyText,
  tradeApprovedAnnex: anyText,
  abbreviationApprovedAnnex: anyText,
  imageCount: int,
  videoCount: int,
  bossCount: int,
  isImageRefused: bool, // at least one of them; the next two likewise
  isVideoRefused: bool,
  isBossRefused: bool,
  refusals: listOf(() => RefusedChange),
}) {}

const welfares = listOf(() => CompanyWelfares);

/** The welfare items to choose from, in four groups. */
export class JMCompanyWelfareGroupModel extends record({ 1: welfares, 2: welfares, 3: welfares, 4: welfares }) {}

export class JMCompanyAlbumModel extends record({
  albumId: id,
  fileUrl: anyText,
  createTime: anyText,
  status: int, // `ReviewStatus`
  failReasonType: anyText,
  length: anyText,
}) {}

export class JMCompanySeniorModel extends record({
  bossId: id,
  corporationId: id,
  bossName: anyText,
  avatar: anyText,
  post: anyText,
  introduction: anyText,
  status: int, // as above
  deleted: int,
  createTime: anyText,
  createBy: anyText,
  reason: anyText,
}) {}
