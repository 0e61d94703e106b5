/*
 * Adds two sections to the operators' desk: one for judging companies that were handed in, one for
 * bank transfers that have to go back. An entry's details, texts and buttons are put together when
 * its read() is called, not when it is listed. A pressed button goes through Flow, or through the
 * Remittances that Flow holds; after a decision about a company, a text message and
 * members.pushRecord follow. Accounts are looked up again by id when such a button runs, because
 * they may have changed since the entry was listed. The second section is left out where transfers
 * play no part.
 */
import { asSeen } from "../../src/shared/as_seen.ts";
import { Category } from "../../src/shared/codes.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { type MessageName, sendText } from "../account/sms.ts";
import { Step } from "../account/steps.ts";
import { type Account, AccountStatus, type CompanyRecord } from "../account/world.ts";
import { companiesNamed, goesBy, isNamed, isNumber, peopleNamed, whoIs } from "../desk/named.ts";
import type { Backend } from "../kit.ts";
import { nameOf } from "../reference/dictionaries.ts";
import { industryName } from "../reference/industries.ts";
import type { DeepReadonly } from "../store/table.ts";
import { Members } from "../team/members.ts";
import type { Fault, Flow } from "./flow.ts";
import { remittanceAskedOf } from "./remittances.ts";
import { FaceAuth } from "./world.ts";

/** Search results. */
const SHOWN = 50;
/**
 * Each of these two texts serves both as the button's hint and as the cause that is recorded when
 * the operator types none.
 */
const NO_MONEY = "未收到您的对公打款";
const UNCLEAR = "营业执照不清晰";

/** A refusal can be taken back until the company is handed in anew, an approval for as long as there is the company. */
const DECIDABLE = [Step.underReview, Step.refused] as const;

/** What the operator reads before they take an approval back. */
const undone = (colleagues: number) =>
  joined([
    say`将撤销认证，关闭其职位，取消其面试。`,
    colleagues > 0 && say`另有${colleagues}名同事将退出该企业，并收到通知。`,
  ]);

/** Who wants to recruit for a company, and how far that is known. */
export const whoApplies = ({ realName, cardId, faceAuth }: DeepReadonly<Partial<CompanyRecord>>) => [
  say`申请人：${quote(realName ?? "")}（${ours(cardId ?? "")}）`,
  faceAuth !== FaceAuth.seen && say`未经人脸验证，姓名和证件号由申请人自行填写`,
];

/** Approval of new companies in the admin panel; the founder gets a text message. */
export function addOnboardingDesk(backend: Backend, flow: Flow): void {
  const { accounts } = backend.world.account;
  const { companies } = backend.world.market;
  const members = new Members(backend);

  // A banned account drops out here whatever its step, so its open application cannot be decided
  // until it is active again.
  const isDecidable = ({ status, recruiter }: DeepReadonly<Account>) =>
    status === AccountStatus.active && DECIDABLE.some((step) => step === recruiter?.step);

  /** `decide` returns the text message for the founder. */
  const answer = (id: number, decide: (account: Account) => MessageName & `company${string}`) => {
    const account = accounts.get(id);
    // An approved founder gets through by canBeUndone, which does not look at the account's
    // status. For anybody else whose application is no longer open the press does nothing.
    if (!account || !(isDecidable(account) || flow.canBeUndone(account))) return; // gone on meanwhile
    // decide() runs while the arguments are worked out, so the account is already changed when
    // sendText begins. pushRecord comes last and so finds the new state.
    sendText(backend, account.phone, decide(account), {});
    members.pushRecord(account);
  };
  // A null marks a fault that this button does not refuse; any other value is the usual cause for
  // that fault.
  const refusal = (id: number, faults: Record<Fault, string | null>, label: string) => ({
    label,
    hint: Object.values(faults).filter(Boolean).join("；"),
    run: async (typed: string) => {
      const causes = typed.split(/[;；]/); // one for each fault, or one for all
      // nth counts after the null faults are filtered out, so a refusal of the licence alone reads
      // the first cause. With two faults, "金额不符；看不清" gives one to each, "看不清" goes to both, and an
      // empty input falls back to the usual texts.
      const told = Object.entries(faults)
        .filter(([, usual]) => usual)
        .map(([step, usual], nth) => [step, causes[nth]?.trim() || causes[0]?.trim() || usual]);
      const account = accounts.get(id)!;
      // This applies when an approval is taken back. The list is built before the first await, so
      // nobody drops out of it while the loop runs. Afterwards answer() fetches the account once
      // more and checks it again.
      if (flow.canBeUndone(account))
        for (const { id } of [account, ...flow.colleaguesOf(account)]) await members.part(accounts.get(id)!);
      answer(id, (account) => {
        flow.refuse(account, Object.fromEntries(told));
        return "companyRefused";
      });
    },
  });

  const pass = (id: number) => ({
    label: "通过",
    isWeighty: true,
    // flow.pass returns false if a company of that name has got members meanwhile. The applicant
    // has then been moved on to joining it, and gets the other message.
    run: () => answer(id, (account) => (flow.pass(account) ? "companyPassed" : "companyTaken")),
  });

  const rename = (id: number) => ({
    label: "更改名称",
    hint: "执照上的企业名称",
    isWeighty: true,
    // newNameFor turns down an empty name, one longer than 30 and one that another company bears,
    // so the operator learns of it before confirming. flow.rename checks the same again when the
    // button runs.
    preview(typed: string) {
      const account = accounts.peek(id)!;
      const { name, abbreviation } = companies.peek(account.recruiter!.corporationId!)!;
      const stays = say`公司简称仍为${quote(abbreviation)}，职位和面试不受影响。`;
      return say`${quote(name)}将更名为${quote(flow.newNameFor(account, typed))}。${stays}`;
    },
    run: (typed: string) => flow.rename(accounts.get(id)!, typed),
  });

  /**
   * A company that nobody is in is founded anew: by one of its former people, maybe, whom the operator has closed out. And who knows a
   * company by its former name may found it once more.
   */
  const warningAbout = (name: string): Sentence[] => {
    const company = flow.companyNamed(name);
    const isFormer = (one: string) => asSeen(one) === asSeen(name);
    const renamed = companies.look().filter(({ formerNames }) => formerNames?.some(isFormer));
    if (!company) return renamed.map((one) => say`注意：${quote(one.name)}曾用该名称`);
    // Somebody there can let the applicant in, so approval would lead to joining and not to
    // founding anew.
    if (members.of(company.id).length > 0) return [];
    // What counts is the company noted when the account was closed, because a closed person is no
    // longer among the members.
    return backend.world.support.complaints
      .peekWhere("status", 1)
      .filter(({ penalty }) => penalty?.isClosed)
      .map(({ respondentId, penalty }) => ({ account: accounts.peek(respondentId), reason: penalty!.reason }))
      .filter(({ account }) => account?.closed?.companyId === company.id)
      .map(({ account, reason }) => say`注意：该企业原成员${whoIs(account!)}因${quote(reason)}被永久封禁`);
  };

  // The steps are gone through in the order given, so a search lists those under review before the
  // refused ones.
  const open = (...steps: number[]) =>
    steps.flatMap((step) => accounts.peekWhere("recruiter.step", step)).filter(isDecidable);
  // flow.canBeUndone is handed over without its object, which works because it is an arrow
  // property. The Set is there because one person can be found both by name and through the
  // company.
  const find = (sought: string) => [
    ...open(...DECIDABLE).filter(
      (one) => goesBy(one, sought) || isNamed(sought, one.recruiter!.company.corporationName),
    ),
    ...new Set(
      [...peopleNamed(backend, sought), ...companiesNamed(backend, sought).flatMap(({ id }) => members.of(id))].filter(
        flow.canBeUndone,
      ),
    ),
  ];

  backend.desk.push({
    id: "reviews",
    title: "企业认证",
    empty: "没有等待审核的企业",
    seeks: "企业、申请人或手机号",
    // Without a search the list holds what is under review. A search also reaches refused and
    // approved companies, which is how a mistaken decision is found again.
    entries: (sought = "") =>
      (sought ? find(sought) : open(Step.underReview)).map((one) => ({
        id: String(one.id),
        waits: one.recruiter!.step === Step.underReview,
        read: () => {
          const { id, recruiter } = one;
          const { foundedWith, outPost, step } = recruiter!;
          // An approved company is judged by what was handed in for it, which flow.pass keeps in
          // foundedWith; recruiter.company may say something else by now.
          const company = foundedWith ?? recruiter!.company;
          const isRefused = step === Step.refused;
          const state = foundedWith ? say`已通过` : isRefused && say`未通过`;
          const before = (cause: string) => joined([ours(cause), undone(flow.colleaguesOf(one).length)], "\n");
          const weight = {
            isWeighty: foundedWith !== undefined,
            restsOn: [state, company.approve?.approveId],
            preview: foundedWith && before,
          };
          const { remitted, remittedEndTime } = remittanceAskedOf(backend, company);
          // If no transfer was asked for, a waiting application offers just 通过 and 执照有误. After
          // approval the transfer alone is no ground for a refusal any more, but it can still be
          // refused together with the licence.
          const faults = [
            ...(remitted && !foundedWith ? [refusal(id, { 1: NO_MONEY, 2: null }, "打款有误")] : []),
            { ...refusal(id, { 1: null, 2: UNCLEAR }, "执照有误"), ...weight },
            ...(remitted ? [{ ...refusal(id, { 1: NO_MONEY, 2: UNCLEAR }, "两项都有误"), ...weight }] : []),
          ];
          // Whoever administers it by now may be another one.
          const isFounder = !foundedWith || foundedWith.cardId === recruiter!.company.cardId;
          const causes = isRefused ? company.approve!.failCause.map(({ cause }) => cause).join("；") : "";
          // Date.parse("") is NaN, which is falsy, so an application without a createTime gets the
          // present time.
          return {
            at: Date.parse(company.approve?.createTime ?? "") || backend.clock.now(),
            title: joined([quote(company.corporationName ?? ""), isFounder && ours(one.phone), state], " · "),
            facts: [
              isRefused && say`未通过的原因：${ours(causes)}`,
              remitted !== undefined && say`应收打款：¥${ours(remitted.toFixed(2))}，${ours(remittedEndTime)} 前`,
              ...whoApplies(company),
              !isFounder && say`现任管理员：${whoIs(one)}`,
              joined([industryName(company.trade ?? 0), nameOf(Category.scale, company.scale)], "，"),
              ...(foundedWith ? [] : warningAbout(company.corporationName ?? "")),
            ],
            quotes: [
              { whose: say`营业执照`, files: company.businessLicense ? [company.businessLicense] : [] },
              { whose: say`公司简称`, words: company.corporationAbbreviation },
              { whose: say`申请人职务`, words: isFounder ? (outPost ?? "") : "" },
            ],
            actions: [foundedWith ? rename(id) : pass(id), ...faults],
          };
        },
      })),
  });

  const { remittances } = flow;
  // Where nobody has ever been asked to pay, nothing speaks of it.
  if (!backend.bankAccount && backend.world.onboarding.remittances.newest(1).length === 0) return;
  // The limit applies before isOver filters, so a search by company can show fewer than 50 even if
  // older ones would match. A number is looked up among people alone.
  const findRemittances = (sought: string) => {
    const all = backend.world.onboarding.remittances;
    const theirs = peopleNamed(backend, sought).flatMap(({ id }) => all.peekWhere("userId", id));
    const named = isNumber(sought) ? [] : all.newest(SHOWN, "company", sought);
    return [...new Set([...named, ...theirs])].filter(remittances.isOver);
  };
  backend.desk.push({
    id: "remittances",
    title: "待退回的认证款",
    empty: "没有要退回的认证款",
    seeks: "企业、申请人或手机号",
    entries: (sought = "") =>
      (sought ? findRemittances(sought) : remittances.due()).map(({ id, userId, company, amount, until, ...one }) => ({
        id: String(id),
        by: userId ?? undefined,
        waits: one.sentAt === null,
        read: () => {
          const account = accounts.peek(userId ?? 0);
          const applicant = account && account.status !== AccountStatus.cancelled ? whoIs(account) : say`账号已注销`;
          const { at, hasCome, sentAt, isMissing } = one;
          // Once sentAt is set, isMissing tells the two outcomes apart, and the one button left
          // reopens the entry. Before that, an amount that nobody has confirmed is marked as such.
          const state = sentAt !== null ? (isMissing ? say`未收到` : say`已退回`) : !hasCome && say`未核实到账`;
          return {
            at,
            title: joined([say`¥${ours(amount.toFixed(2))}`, state, quote(company)], " · "),
            facts: [say`由该企业的对公账户汇入，限 ${ours(until)} 前，申请人：${applicant}`],
            actions:
              sentAt !== null
                ? [{ label: isMissing ? "已收到" : "未退回", isWeighty: true, run: () => remittances.reopen(id) }]
                : [
                    { label: "已退回", isWeighty: true, run: () => remittances.send(id) },
                    { label: "未收到", isWeighty: true, run: () => remittances.miss(id) },
                  ],
          };
        },
      })),
  });
}
