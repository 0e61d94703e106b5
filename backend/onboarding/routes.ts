import type { Context } from "hono";
import { asSeen, legible } from "../../src/shared/as_seen.ts";
import { Category } from "../../src/shared/codes.ts";
import { latin } from "../../src/shared/latin.ts";
import { personsName, plainLine } from "../account/names.ts";
import { recruiterAt, Step } from "../account/steps.ts";
import { MINUTE } from "../clock.ts";
import { Api, type Sent } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, caller, fresh, ok, own, refuse } from "../kit.ts";
import { knows } from "../reference/dictionaries.ts";
import { industryName } from "../reference/industries.ts";
import { secret } from "../secret.ts";
import { replaceFile } from "../storage/addresses.ts";
import { addOnboardingDesk } from "./desk.ts";
import { Flow } from "./flow.ts";
import { remittanceAskedOf } from "./remittances.ts";

/** The time for the face check. */
const CASE_LASTS = 30 * MINUTE;
/** What a licence shows in place of a name, and what its owner may type then: "****", 无字号, 个体户. Strangers would share it. */
const NAMELESS = /^(?:[^\p{L}\p{N}]|x|暂|无|没有|字号|名[称字]?|个[体人]|经营|工商户|户)*$/u;
const CARD = /^\d{6}(19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/;

const { begin, proveToFound, found, pay, licence, refused, proveToJoin, join, asked, rejected, proveAsInvited } = Step;
/** Steps from which one can go back and start anew; that withdraws a request to join. */
const BEFORE_REVIEW = [begin, proveToFound, found, pay, licence, refused, proveToJoin, join, asked, rejected];

/** The pages of onboarding: each submits its step, and the user record names the next one. */
export function onboardingRoutes(backend: Backend): Api {
  const flow = new Flow(backend);
  const { cases } = backend.world.onboarding;
  backend.onAccountDeleted.push(({ id }) => cases.deleteWhere("accountId", id));
  const api = new Api();
  addOnboardingDesk(backend, flow);

  const pictureIn = <K extends string>(c: Context, input: Input<K>, key: K, before?: string | null) =>
    replaceFile(backend, caller(backend, c), input.text(key), before);

  const steps: Record<string, (c: Context, input: Input<Sent<"/company/createflow">>) => void> = {
    [begin]: (c, input) => {
      const recruiter = recruiterAt(caller(backend, c), ...BEFORE_REVIEW);
      const name = legible(input.text("corporationName", undefined, 30, plainLine));
      const outPost = input.text("outPost", undefined, 20, plainLine);
      if (!name || !outPost) refuse("请填写公司名称和职务");
      if (NAMELESS.test(asSeen(name))) refuse("执照上没有名称的，请填写经营者姓名和店名");
      if (input.has("avatar")) recruiter.avatar = pictureIn(c, input, "avatar", recruiter.avatar);
      flow.begin(recruiter, name, outPost);
    },
    [found]: (c, input) => {
      const me = caller(backend, c);
      const recruiter = recruiterAt(me, found, pay, licence);
      const corporationAbbreviation = legible(input.text("corporationAbbreviation", undefined, 10, plainLine));
      const [trade, scale] = [input.int("trade", 0), input.int("scale", 0)];
      if (!corporationAbbreviation) refuse("请输入公司简称");
      if (industryName(trade) === "") refuse("请选择行业");
      if (scale === 0 || !knows(Category.scale, scale)) refuse("请选择公司人数");
      Object.assign(recruiter.company, { corporationAbbreviation, trade, scale });
      flow.assignRemittance(me.account);
      recruiter.step = backend.bankAccount ? pay : licence;
    },
    [pay]: (c) => {
      const me = caller(backend, c);
      recruiterAt(me, pay, licence).step = licence;
      flow.remittances.expect(me.account);
    },
    [licence]: (c, input) => {
      const me = caller(backend, c);
      const { company } = recruiterAt(me, licence, pay); // the transfer may have been dropped meanwhile
      company.businessLicense = pictureIn(c, input, "businessLicense", company.businessLicense);
      flow.submit(me.account);
    },
  };

  api.post("/company/createflow", async (c) => {
    const input = await read(c);
    const step = own(steps, input.text("step")) ?? refuse("当前步骤不正确");
    step(c, input);
    return ok();
  });

  api.get("/company/createflow/retrieve", (c) => {
    const me = caller(backend, c);
    const { company } = recruiterAt(me, refused, pay, licence);
    flow.assignRemittance(me.account);
    return ok(remittanceAskedOf(backend, company));
  });

  api.put("/company/createflow/reupload", async (c) => {
    const { company } = recruiterAt(caller(backend, c), refused, asked); // who waits for an absent administrator shows one, too
    const businessLicense = pictureIn(c, await read(c), "businessLicense", company.businessLicense);
    Object.assign(company, { businessLicense, isLicenceRenewed: true });
    return ok();
  });

  api.post("/company/createflow/resubmit", (c) => {
    const me = caller(backend, c);
    const { approve, isLicenceRenewed } = recruiterAt(me, refused).company;
    const isLicenceRefused = approve?.failCause.some(({ step }) => step === "2");
    if (isLicenceRefused && !isLicenceRenewed) refuse("请重新上传营业执照");
    flow.submit(me.account);
    return ok();
  });

  api.put("/user/face/initFace", async (c) => {
    const me = caller(backend, c);
    recruiterAt(me, proveToFound, proveToJoin, proveAsInvited);
    const input = await read(c);
    const name = input.text("name", undefined, 30, personsName);
    const cardId = latin(input.text("cardId")).toUpperCase();
    if (name.length < 2) refuse("请输入真实姓名");
    if (!CARD.test(cardId)) refuse("请输入正确的证件号");
    cases.deleteExpired("since", backend.clock.now() - CASE_LASTS);
    cases.deleteWhere("accountId", me.account.id);
    const id = secret();
    cases.set(id, { accountId: me.account.id, name, cardId, since: backend.clock.now() });
    return ok(id);
  });

  // A service that has looked at the face is asked here. Until there is one, only a stand-in's word counts for it; anybody else goes on
  // by what they have typed, and whoever reviews a new company reads that.
  api.get("/user/face/checkFace", async (c) => {
    const me = caller(backend, c);
    const id = (await read(c)).text("certifyId");
    const shown = fresh(backend, cases, id, CASE_LASTS);
    if (shown?.accountId !== me.account.id) return refuse("认证已失效，请重新认证");
    recruiterAt(me, proveToFound, proveToJoin, proveAsInvited);
    cases.delete(id);
    flow.prove(me.account, shown.name, shown.cardId, backend.hasStandIns);
    return ok();
  });

  /** The approval was read; a founder goes on to their first post. */
  api.get("/user/page/rm", (c) => {
    const me = caller(backend, c);
    const recruiter = recruiterAt(me, Step.passed, Step.joined);
    recruiter.step = recruiter.step === Step.passed ? Step.firstPost : Step.home;
    return ok();
  });

  return api;
}
