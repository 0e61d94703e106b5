import { anyText, bool, decimal, id, int, json, or, record } from "@/core/record";
import { listOf, recordOf } from "./fields";

export class Corporation extends record({
  corporationId: or(int, () => 0),
  logo: or(anyText, () => ""),
  name: or(anyText, () => ""),
  trade: or(int, () => 0),
}) {}

export class FailCause extends record({ step: anyText, cause: anyText }) {}

export class Approve extends record({
  approveId: id,
  flowId: id,
  status: int,
  failStep: anyText,
  failCause: or(
    listOf(() => FailCause),
    () => [],
  ),
  approveUserId: id,
  approveTime: anyText,
  createTime: anyText,
  createBy: id,
}) {}

export class BossData extends record({ bossId: json, bossName: anyText, avatar: anyText }) {}

/** Who decides whether they may join a company: its administrator, and if that one is late, the operator as well. */
export class Decider extends record({ name: anyText, isLate: bool }) {}

export class UserInfo extends record({
  userId: id,
  dignity: int,
  phone: anyText,
  unionId: anyText,
  avatar: anyText,
  email: anyText,
  sex: int,
  startWorkDate: anyText,
  wechat: anyText,
  status: int,
  xcxOpenId: anyText,
  gzOpenId: anyText,
  hxUname: anyText,
  hxPass: anyText,
  nickName: anyText,
  birthday: anyText,
  realName: anyText,
  outName: anyText,
  cardId: anyText,
  faceAuth: anyText,
  corporationId: anyText,
  interiorPost: anyText,
  outPost: anyText,
  role: anyText,
  relationId: anyText,
  abbreviation: anyText,
  companyName: anyText,
  corporationName: anyText,
  resumeId: id,
  flowId: id,
  mode: int,
  bankAccountName: anyText,
  bankAccountNumber: anyText,
  openingBank: anyText,
  remitted: or(decimal, () => 0),
  remittedEndTime: anyText,
  businessLicense: anyText,
  corporation: or(
    recordOf(() => Corporation),
    () => new Corporation(),
  ),
  approve: recordOf(() => Approve),
  scale: int,
  trade: int,
  corporationAbbreviation: anyText,
  boss: or(
    listOf(() => BossData),
    () => [],
  ),
  decider: recordOf(() => Decider),
}) {
  /** Administers the company that they recruit for. */
  get isAdministrator(): boolean {
    return this.role === "1";
  }

  /** The approval is known only until the app ends: it is asked for anew with every reload. */
  override toJson() {
    const { approve: _, ...stored } = super.toJson();
    return stored;
  }
}
