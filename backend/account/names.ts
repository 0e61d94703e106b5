import { asSeen } from "../../src/shared/as_seen.ts";
import { refuse } from "../kit.ts";

/** What looks like a letter of the app's name or of its offices, and is another. */
const LOOKALIKES: Record<string, string> = {
  ...{ 夕: "汐", 矽: "汐", 嵐: "岚", 崗: "岚", 岗: "岚", 職: "职", 织: "职", 选: "选", 選: "选", 撰: "选" },
  ...{ 宫: "官", 宮: "官", 臺: "台", 審: "审", 員: "员", 統: "统", 賬: "账", 帳: "账", 帐: "账", 號: "号", 戶: "户" },
};

/** Nothing but what is read of it: marks and dots between letters make no other name. */
const readOf = (name: string) =>
  asSeen(name)
    .replace(/[^\p{L}\p{N}]/gu, "")
    .replace(/./gu, (one) => LOOKALIKES[one] ?? one);

const APP = /汐岚职选|xilanzhixuan|(汐岚|职选)(app|官方|平台|客服|安全中心|审核|管理员|工作人员|小?助手)/;
/** Offices before which no other house is named, so that they seem to be the app's own: 电商平台客服 are somebody else's. */
const OFFICE =
  /^(本|我们|招聘|求职|应用|app|账号|账户|用户|交易|支付)*(安全中心|官方(账?号|人员)?$|(平台|系统|官方)+(客服|通知|消息|小?助手|工作人员|安全中心)|(平台|官方)+(审核|管理员|风控|官方))/;
/** What people do, and nobody is called. */
const NO_PERSON = /官方|平台|客服|审核|管理员|工作人员|安全中心|系统(消息|通知)/;

const MISLEADING = "该名称容易被误认为汐岚职选官方，请换一个";

const unlike =
  (...signs: RegExp[]) =>
  (name: string): string =>
    signs.some((sign) => sign.test(readOf(name))) ? refuse(MISLEADING) : name;

/** The title of a post, which may well be for 平台客服. */
export const postTitle = unlike(APP);
/** The name of a company, or of what somebody does: neither is the app itself, nor one of its offices. */
export const ownName = unlike(APP, OFFICE);
/** What a person is called. */
export const personsName = unlike(APP, OFFICE, NO_PERSON);
