import { Category, Dignity, JobSeekerStep, Sex } from "../../src/shared/codes.ts";
import { Chats } from "../chat/chats.ts";
import { DAY } from "../clock.ts";
import { Api, type Sent } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, ownOnly, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { companyRecord } from "../market/membership.ts";
import { rewrite, withLastWords } from "../market/text_review.ts";
import { remittanceAskedOf } from "../onboarding/remittances.ts";
import { knows } from "../reference/dictionaries.ts";
import { metresBetween } from "../reference/places.ts";
import { replaceFile } from "../storage/addresses.ts";
import { barFor } from "../support/penalties.ts";
import { Invitations } from "../team/invitations.ts";
import { Members } from "../team/members.ts";
import {
  completeStep,
  countChange,
  emailOrRefuse,
  findAccount,
  phoneOrRefuse,
  quota,
  wechatOrRefuse,
} from "./accounts.ts";
import { askerOf, isTrustedDevice, remember } from "./devices.ts";
import { personsName, plainLine } from "./names.ts";
import { changeNumber, isBlank } from "./reissued.ts";
import { useCode } from "./sms.ts";
import { Step } from "./steps.ts";
import type { Account, Recruiter } from "./world.ts";

/** A year, or with its month, or a whole date, with or without a time. */
const DATE = /^\d{4}(-\d{1,2}(-\d{1,2}( \d{2}:\d{2}(:\d{2})?)?)?)?$/;

/** The user record, for the role that is signed in. */
function userRecord(backend: Backend, { account, dignity }: Caller) {
  const { jobSeeker, recruiter } = account;
  const person = {
    userId: account.id,
    dignity,
    phone: account.phone,
    unionId: account.unionId,
    email: account.email,
    sex: account.sex,
    startWorkDate: account.startWorkDate,
    wechat: account.wechat,
    status: account.status,
    xcxOpenId: null,
    gzOpenId: null,
    hxUname: account.hxUname,
    hxPass: account.hxPass,
    nickName: account.nickName,
    birthday: account.birthday,
    resumeId: jobSeeker?.resumeId ?? null,
  };
  if (dignity === Dignity.jobSeeker || !recruiter) return { ...person, avatar: jobSeeker?.avatar ?? null };
  const { avatar, outName, outPost, interiorPost, corporationId, role, relationId, company } = withLastWords(recruiter);
  const joined = corporationId === null ? undefined : backend.world.market.companies.get(corporationId);
  const ofCompany = { ...company, ...remittanceAskedOf(backend, company), ...(joined && companyRecord(joined)) };
  const asked = recruiter.step === Step.asked && new Members(backend).deciderOf(account);
  return { ...person, avatar, outName, outPost, interiorPost, corporationId, role, relationId, ...ofCompany, ...asked };
}

/** Saves the personal fields that a request has, once all of them are valid. */
export function updatePerson(backend: Backend, me: Caller, input: Input<Sent<"/user/userJobDetails/update">>): void {
  const { account } = me;
  const now = backend.clock.now();
  const { jobSeeker } = account;
  const changed = {
    sex: input.has("sex") ? sexOrRefuse(input.int("sex")) : account.sex,
    birthday: input.has("birthday") ? dateOrRefuse(input.text("birthday"), now) : account.birthday,
    startWorkDate: startOfWork(input, now) ?? account.startWorkDate,
    email: input.has("email") ? emailOrRefuse(input.text("email")) : account.email,
  };
  if (jobSeeker) {
    Object.assign(jobSeeker, {
      avatar: input.has("avatar") ? replaceFile(backend, me, input.text("avatar"), jobSeeker.avatar) : jobSeeker.avatar,
      jobWantedStatus: input.has("jobWantedStatus")
        ? statusOrRefuse(input.int("jobWantedStatus"))
        : jobSeeker.jobWantedStatus,
    });
  }
  Object.assign(account, changed);
  noticeIntroduced(account);
}

/** A new job seeker who has said who they are goes on to the first job expectation. */
function noticeIntroduced(account: Account): void {
  const { nickName, sex, birthday, jobSeeker } = account;
  if (jobSeeker?.avatar && nickName && sex !== null && birthday) completeStep(account, JobSeekerStep.person);
}

/** An empty date is the answer of those who have not worked yet. */
const startOfWork = (input: Input<"startWorkDate">, now: number): string | null =>
  input.has("startWorkDate")
    ? dateOrRefuse(input.text("startWorkDate"), now)
    : input.raw("startWorkDate") === ""
      ? ""
      : null;

/** A date in the past. It may be tomorrow in the phone's time zone. */
function dateOrRefuse(text: string, now: number): string {
  const [year = 0, month = 1, day = 1] = text.split(/[- ]/).map(Number);
  const date = new Date(Date.UTC(year, month - 1, day));
  const exists = DATE.test(text) && date.getUTCMonth() === month - 1 && date.getUTCDate() === day;
  return exists && year >= 1900 && date.getTime() < now + DAY ? text : refuse("日期不正确");
}

const sexOrRefuse = (code: number) => (code === Sex.male || code === Sex.female ? code : refuse("请选择性别"));
const statusOrRefuse = (code: number) => (knows(Category.jobStatus, code) ? code : refuse("请选择求职状态"));

const readPoint = (input: Input<"lat" | "lon">) => {
  const [lat, lon] = [input.number("lat"), input.number("lon")];
  return Math.abs(lat) <= 90 && Math.abs(lon) <= 180 ? { lat, lon } : refuse("位置不正确");
};

export function profileRoutes(backend: Backend): Api {
  const { clock, nextId } = backend;
  const market = new Market(backend);
  const invitations = new Invitations(backend);
  const api = new Api();

  api.get("/user/info", (c) => {
    const me = invitations.caller(c);
    const { jobSeeker, recruiter, phone } = me.account;
    const asker = askerOf(c);
    if (!isTrustedDevice(backend, asker, phone)) remember(backend, asker, phone); // they signed in on it
    // An invited recruiter gets the invitation's code in place of a record.
    const invitation = me.dignity === Dignity.recruiter && invitations.waitingFor(me.account);
    if (invitation) return ok({ dignity: Dignity.recruiter, step: Step.invited, info: invitation });
    const next = me.dignity === Dignity.jobSeeker ? jobSeeker?.step : recruiter?.step;
    // Whoever may not publish would be kept at their first post, and a founder at a transfer that nobody asks for any more.
    const isBarred = next === Step.firstPost && barFor(backend, me.account.id);
    const step = isBarred ? Step.home : next === Step.pay && !backend.bankAccount ? Step.licence : next;
    return ok({ dignity: me.dignity, step, info: userRecord(backend, me) });
  });

  api.get("/message/messageChatSession/myPageInfo", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    if (input.has("userId")) ownOnly(me, input.text("userId"));
    const none = { chatCount: 0, collectionCount: 0, resumeCount: 0, waitInterviewCount: 0, score: null };
    const counted = [];
    for (const count of backend.counters) counted.push(await count(me));
    return ok(Object.assign(none, ...counted, { jobWantedStatus: me.account.jobSeeker?.jobWantedStatus ?? null }));
  });

  /** Pushes the change to everybody who has their chat or resume open. */
  const pushToPartners = (me: Caller) => {
    new Chats(backend).pushToPartners(me);
    market.pushToReaders(me.account.id);
  };

  api.post("/user/userJobDetails/update", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    updatePerson(backend, me, input);
    if (input.has("avatar")) pushToPartners(me);
    else market.pushToReaders(me.account.id);
    return ok();
  });

  const quotas = [
    ["/user/userJobDetails/changeNickCount", "name"],
    ["/user/set/changeWxCount", "wechat"],
    ["/user/set/changePhoneCount", "phone"],
    ["/user/set/changeInnerPostCount", "post"],
  ] as const;
  for (const [path, what] of quotas) {
    api.get(path, (c) => ok(quota(backend, caller(backend, c).account, what)));
  }

  api.post("/user/userJobDetails/updateNick", async (c) => {
    const me = caller(backend, c);
    const { account } = me;
    const name = (await read(c)).changing(account).text("nickName", undefined, 15, personsName);
    countChange(backend, account, "name", account.nickName, name);
    account.nickName = name;
    noticeIntroduced(account);
    pushToPartners(me);
    return ok();
  });

  api.put("/user/set/changeWxNo", async (c) => {
    const me = caller(backend, c);
    const { account } = me;
    const wechat = wechatOrRefuse((await read(c)).text("wxNo"));
    countChange(backend, account, "wechat", account.wechat, wechat);
    account.wechat = wechat;
    pushToPartners(me);
    return ok();
  });

  api.put("/user/set/changePhone", async (c) => {
    const me = caller(backend, c);
    const { account } = me;
    const input = await read(c);
    const phone = phoneOrRefuse(input.text("phone"));
    if (phone === account.phone) return ok(); // the answer may have got lost
    if (quota(backend, account, "phone").leave === 0) refuse("本月修改次数已用完");
    useCode(backend, c, phone, "bind", input.text("smscode"));
    const other = findAccount(backend, "phone", phone);
    if (other && !isBlank(other)) refuse("该手机号已被使用"); // told to who holds that phone alone
    countChange(backend, account, "phone", account.phone, phone);
    changeNumber(backend, account, phone);
    pushToPartners(me);
    return ok();
  });

  api.put("/user/set/removeWx", async (c) => {
    const { account } = caller(backend, c);
    const code = (await read(c)).text("smscode");
    if (account.unionId !== null) useCode(backend, c, account.phone, "bind", code);
    account.unionId = null;
    return ok();
  });

  const recruiterOf = ({ account }: Caller) => account.recruiter ?? refuse("招聘者身份不存在");

  const callOneself = (me: Caller, words: Partial<Pick<Recruiter, "outName" | "outPost">>) => {
    const recruiter = recruiterOf(me);
    const { outName, outPost, corporationId } = withLastWords(recruiter);
    const company = market.data.companies.peek(corporationId ?? 0);
    rewrite(market, company, recruiter, { outName, outPost, ...words }, me.account.id);
    pushToPartners(me);
  };

  api.put("/user/set/changeAvatar", async (c) => {
    const me = caller(backend, c);
    const identity = me.dignity === Dignity.jobSeeker ? me.account.jobSeeker : me.account.recruiter;
    const avatar = replaceFile(backend, me, (await read(c)).text("avatar"), identity?.avatar);
    if (identity) identity.avatar = avatar;
    pushToPartners(me);
    return ok();
  });

  api.put("/company/colleague/updetails", async (c) => {
    const me = caller(backend, c);
    const known = withLastWords(recruiterOf(me));
    callOneself(me, { outName: (await read(c)).changing(known).text("outName", undefined, 30, personsName) });
    return ok();
  });

  api.put("/user/set/changePost", async (c) => {
    const me = caller(backend, c);
    const known = withLastWords(recruiterOf(me));
    const outPost = (await read(c)).changing(known).text("outPost", undefined, 30, plainLine);
    countChange(backend, me.account, "post", known.outPost, outPost);
    callOneself(me, { outPost });
    return ok();
  });

  api.post("/user/jobUserAddress/save", async (c) => {
    const { account } = caller(backend, c);
    const input = await read(c);
    account.address = {
      id: account.address?.id ?? nextId(),
      userId: account.id,
      province: input.text("province", "", 50),
      city: input.text("city", "", 50),
      district: input.text("district", "", 50),
      street: input.has("street") ? input.text("street", "", 100) : null,
      details: input.text("details", undefined, 200),
      ...readPoint(input),
      createTime: clock.stamp(),
    };
    return ok(account.address);
  });

  api.get("/user/jobUserAddress/distance", async (c) => {
    const { address } = caller(backend, c).account;
    const to = readPoint(await read(c));
    return ok({ distance: address && Math.round(metresBetween(address.lat, address.lon, to.lat, to.lon) / 10) / 100 });
  });

  return api;
}
