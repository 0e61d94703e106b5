import { asSeen } from "../../src/shared/as_seen.ts";
import { outNames } from "../../src/shared/out_names.ts";
import { onOneLine, quote } from "../../src/shared/sentence.ts";
import { refuse } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Account } from "./world.ts";

/** Against impersonation: characters that look like those of the app's name or its offices. */
const LOOKALIKES: Record<string, string> = {
  糸: "系",
  绕: "统",
  己: "已",
  巳: "已",
  夕: "汐",
  矽: "汐",
  嵐: "岚",
  崗: "岚",
  岗: "岚",
  職: "职",
  织: "职",
  选: "选",
  選: "选",
  撰: "选",
  宫: "官",
  宮: "官",
  臺: "台",
  審: "审",
  員: "员",
  統: "统",
  賬: "账",
  帳: "账",
  帐: "账",
  號: "号",
  戶: "户",
};

/** Without marks and dots, which make no other name. */
const readOf = (name: string) =>
  asSeen(name)
    .replace(/[^\p{L}\p{N}]/gu, "")
    .replace(/./gu, (one) => LOOKALIKES[one] ?? one);

/** The app itself, and how it would begin a message. */
const APP =
  /汐岚职选|xilanzhixuan|(汐岚|职选)(app|官方|平台|客服|安全中心|审核|管理员|工作人员|小?助手)|(平台|系统|官方|温馨|安全|重要)(提示|提醒|通知|公告)(?![词音员牌板栏]|.{0,3}(产品|运营|运维|开发|工程|设计|测试|专员|编辑))/;
/** Offices that seem to be the app's own, unless another company is named before them. */
const OFFICE =
  /^(本|我们|招聘|求职|应用|app|账号|账户|用户|交易|支付)*(安全中心|官方(账?号|人员)?$|(平台|系统|官方)+(客服|消息|小?助手|工作人员|安全中心)|(平台|官方)+(审核|管理员|风控|官方))/;
/** Jobs, which aren't names, and what stands above the app's own lists of people. Some are called 官方明 or 上官方圆. */
const NO_PERSON = /官方(?!.$)|平台|客服|审核|管理员|工作人员|安全中心|系统消息|通知|看过我|感兴趣|新职位|不合适的/;

/** What only the app could say of somebody, and what it draws beside a title itself. */
const VOUCHED =
  /^(本|汐岚|职选|平台|官方)+已?(认证|实名|担保|核实|核验|保障|优选|推荐|直招)(招聘[官者]|企业)?$|^(企业|实名|学历)+已?(认证|实名|核实|核验)$|已([由经被获]|平台|官方|系统|企业|学历|身份|通过|完成|缴纳?|交)*(认证|实名|担保|核实|核验|背调|保证金)|^红包\d+元?$/;

const misleading = (name: string) => refuse(`${quote(name, 12)}容易被误认为汐岚职选官方的说法，请换一个`);

/** What the app draws behind a title or a name itself; any other emoji may stay. */
const SIGNS = /[🧧✅☑✔]\uFE0F?/gu;

const unlike =
  (...signs: RegExp[]) =>
  (typed: string): string => {
    const name = onOneLine(typed.replace(SIGNS, " "));
    if (typed.trim() && !name) refuse("请输入文字");
    return signs.some((sign) => sign.test(readOf(name))) ? misleading(name) : name;
  };

/** A line that stands beside the app's own: the title of a post, which may well be for 平台客服, or an address. */
export const plainLine = unlike(APP, VOUCHED);
/** Those of a post or a job, which stand on cards as the app's own marks do. */
export const keywordsIn = (text: string): string => text.split(",").map(plainLine).join(",");
/** A school or an employer of a resume. */
export const pastName = unlike(VOUCHED);
/** Checks a company's name or a job title: not the app's own, nor one of its offices. */
export const ownName = unlike(APP, OFFICE, VOUCHED);

/** The app tells a number beside the name: another one would be called in its place. */
const person = (check: (name: string) => string) => (typed: string) =>
  /\d{5}/.test(typed.normalize("NFKC")) ? refuse("姓名中不能有号码") : check(typed);
/** Checks a person's name. */
export const personsName = person(unlike(APP, OFFICE, NO_PERSON, VOUCHED));
/** Whom to ask for at the door. */
export const contactName = person(ownName);

/** The name under which job seekers see a recruiter is one of those that the app offers: a free one could be any sentence. */
export function publicName({ nickName, sex, recruiter }: DeepReadonly<Account>, name: string): string {
  const offered = outNames({ realName: recruiter?.company.realName, nickName, sex });
  const shown = personsName(name);
  return offered.length === 0 || offered.includes(name) ? shown : refuse("请选择列表中的对外名称");
}

/** Whoever has proved their name goes by it, or by another that the app offers for it. */
export function provenName({ sex, recruiter }: DeepReadonly<Account>, wish: string | null): string | null {
  const { realName = null } = recruiter?.company ?? {};
  return wish && outNames({ realName, sex }).includes(wish) ? wish : realName;
}
