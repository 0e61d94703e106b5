import { asSeen, legible } from "../../src/shared/as_seen.ts";
import { NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { quote, say } from "../../src/shared/sentence.ts";
import { plainLine, provenName } from "../account/names.ts";
import { sendText } from "../account/sms.ts";
import { Step } from "../account/steps.ts";
import type { Account, CompanyRecord, Recruiter } from "../account/world.ts";
import { DAY, day } from "../clock.ts";
import { isInvented } from "../invented.ts";
import { type Backend, refuse } from "../kit.ts";
import { goesBy } from "../market/company_names.ts";
import { hiddenFrom } from "../market/hiding.ts";
import { Market } from "../market/market.ts";
import { companyRecord, dutyNamed } from "../market/membership.ts";
import type { Company, Registration } from "../market/world.ts";
import { randomDigits } from "../secret.ts";
import { releaseFile } from "../storage/addresses.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { Members } from "../team/members.ts";
import { Remittances } from "./remittances.ts";
import { lookUp, makeUp } from "./trade_register.ts";
import { FaceAuth, Mode } from "./world.ts";

/** The time for the bank transfer. */
const REMITTANCE_LASTS = 7 * DAY;

/** What a reviewer can refuse: the bank transfer (1) or the licence (2). */
export type Fault = "1" | "2";

/**
 * Onboarding of recruiters: found a company, or join one. `recruiter.step` is the page that comes next, and `recruiter.company`
 * what was entered so far; it is part of the user record.
 */
export class Flow {
  readonly remittances: Remittances;
  private readonly members: Members;

  constructor(private readonly backend: Backend) {
    this.remittances = new Remittances(backend);
    this.members = new Members(backend);
  }

  /** The recruiter names their company: an existing one is joined, any other founded. */
  begin(recruiter: Recruiter, typed: string, outPost: string): void {
    const named = this.companyNamed(typed);
    const known = this.canBeJoined(named) ? named : undefined;
    const name = named?.name ?? typed;
    const { company } = recruiter;
    // Clears what was entered for another company.
    if (name !== company.corporationName) {
      releaseFile(this.backend, company.businessLicense);
      Object.assign(company, { corporationAbbreviation: "", businessLicense: "" });
    }
    Object.assign(recruiter, { outPost, review: undefined, step: this.stepAfterBegin(recruiter, known !== undefined) });
    Object.assign(company, {
      flowId: company.flowId ?? this.backend.nextId(),
      mode: known ? Mode.join : Mode.found,
      corporationName: name,
      ...this.joining(known),
    } satisfies Partial<CompanyRecord>);
  }

  companyNamed(name: string): DeepReadonly<Company> | undefined {
    const seen = asSeen(name);
    return this.backend.world.market.companies.look().find((company) => asSeen(company.name) === seen);
  }

  /** Whether somebody there can approve requests; a company without members is founded anew. */
  private canBeJoined(company: DeepReadonly<Company> | undefined): boolean {
    return company !== undefined && this.members.of(company.id).length > 0;
  }

  private stepAfterBegin({ company }: Recruiter, isKnown: boolean): number {
    if (isKnown) return company.faceAuth ? Step.join : Step.proveToJoin;
    return company.faceAuth ? Step.found : Step.proveToFound;
  }

  /** The company to join, with its recruiters. */
  private joining(company: DeepReadonly<Company> | undefined): Partial<CompanyRecord> {
    if (!company) return { corporation: undefined, boss: undefined };
    const boss = this.members.of(company.id).map(({ id, nickName, recruiter }) => ({
      bossId: id,
      bossName: recruiter?.outName ?? nickName ?? "",
      avatar: recruiter?.avatar ?? "",
    }));
    return { corporation: companyRecord(company).corporation, boss };
  }

  /** The recruiter has said who they are, and maybe shown it: on to the next step. */
  prove(account: Account, name: string, cardId: string, isSeen: boolean): void {
    const recruiter = account.recruiter!;
    Object.assign(recruiter.company, {
      realName: name,
      cardId: `${cardId.slice(0, 3)}${"*".repeat(11)}${cardId.slice(-4)}`,
      faceAuth: isSeen ? FaceAuth.seen : FaceAuth.said,
    });
    account.nickName ??= name;
    account.sex ??= Number(cardId[16]) % 2 === 1 ? 0 : 1; // that digit is odd for men
    recruiter.outName = provenName(account, recruiter.outName); // whoever was invited has typed one before
    recruiter.step = { [Step.proveToFound]: Step.found, [Step.proveToJoin]: Step.join }[recruiter.step] ?? Step.joined;
  }

  /** Assigns an amount for the bank transfer, and its last day. */
  assignRemittance(account: Account): void {
    if (!this.backend.bankAccount) return;
    const { company } = account.recruiter!;
    const now = this.backend.clock.now();
    if (company.remitted && company.remittedEndTime && Date.parse(company.remittedEndTime) > now) return;
    const until = `${day(now + REMITTANCE_LASTS)} 23:59:59`;
    const cents = 10 * Number(randomDigits(2)) + 1 + (Number(randomDigits(1)) % 9); // never ends in 0
    if (!this.remittances.prolong(account, until)) company.remitted = cents / 100;
    company.remittedEndTime = until;
  }

  submit(account: Account): void {
    const recruiter = account.recruiter!;
    recruiter.step = Step.underReview;
    this.remittances.expect(account);
    delete recruiter.company.isLicenceRenewed;
    recruiter.company.approve = {
      approveId: this.backend.nextId(),
      flowId: recruiter.company.flowId!,
      status: ReviewStatus.waits,
      failStep: "",
      failCause: [],
      approveUserId: 0,
      approveTime: "",
      createTime: this.backend.clock.stamp(),
      createBy: account.id,
    };
  }

  /** Approves a new company, with its founder as administrator. False if somebody else has founded it meanwhile: they can join it. */
  pass(account: Account): boolean {
    const { company: said, outPost } = account.recruiter!;
    const { companies } = this.backend.world.market;
    const name = said.corporationName!;
    this.remittances.receive(account); // while its data is there
    const known = this.companyNamed(name);
    if (this.canBeJoined(known)) {
      this.begin(account.recruiter!, name, outPost ?? "");
      return false;
    }
    const id = known?.id ?? this.backend.nextId();
    const company = companies.set(id, {
      logo: "",
      financeStage: null,
      nature: 1,
      workStart: "",
      workEnd: "",
      breakStatus: 0,
      overtime: 0,
      welfares: [],
      introduction: "",
      addresses: [],
      album: [],
      seniors: [],
      ...(known && said.founded === id && known),
      id,
      name,
      abbreviation: said.corporationAbbreviation!,
      trade: said.trade!,
      scale: said.scale!,
      registration: this.registered(name, said),
      licenceCheckedAt: this.backend.clock.now(),
      pending: {},
    });
    this.members.join(account, company, dutyNamed(outPost), { isAdministrator: true });
    Object.assign(account.recruiter!, { step: Step.passed, foundedWith: { ...said, businessLicense: "" } });
    return true;
  }

  private registered = (name: string, { realName = "" }: Partial<CompanyRecord>): Registration | undefined =>
    isInvented(this.backend.world) ? makeUp(name, realName) : lookUp(name);

  /** The name that an approved company is to get, as it was typed from its licence. */
  newNameFor({ recruiter }: DeepReadonly<Account>, typed: string): string {
    const name = legible(typed);
    plainLine(name);
    if (!name || name.length > 30) refuse("请填写执照上的企业名称");
    const known = this.companyNamed(name);
    if (known && known.id !== Number(recruiter!.corporationId)) refuse("已有同名的企业");
    return name;
  }

  /** Its name was misread, or it has another one by now. All else goes on. */
  rename(account: Account, typed: string): void {
    const { accounts } = this.backend.world.account;
    const name = this.newNameFor(account, typed);
    const { corporationId, foundedWith } = account.recruiter!;
    const company = this.backend.world.market.companies.get(corporationId!)!;
    this.keepHidden(company);
    const before = [...(company.formerNames ?? []), company.name].filter((one) => asSeen(one) !== asSeen(name));
    const registration = this.registered(name, foundedWith!);
    Object.assign(company, { name, formerNames: [...new Set(before)], registration });
    foundedWith!.corporationName = name;
    this.members.noteChange(account);
    for (const { id } of this.members.of(company.id)) this.members.pushRecord(accounts.get(id)!);

    // Who is about to join would found another company by its old name.
    const { corporationName, corporation } = companyRecord(company);
    const joining = [Step.proveToJoin, Step.join, Step.asked, Step.rejected];
    for (const { id, recruiter } of joining.flatMap((step) => accounts.peekWhere("recruiter.step", step))) {
      if (recruiter!.company.corporation?.corporationId !== company.id) continue;
      const applicant = accounts.get(id)!;
      Object.assign(applicant.recruiter!.company, { corporationName, corporation });
      this.members.pushRecord(applicant);
    }
  }

  /** Whose work experience hides them from a company by its name stays hidden when that changes. */
  private keepHidden(company: Company): void {
    const market = new Market(this.backend);
    const sql = `SELECT DISTINCT seeker FROM shields
      WHERE company = :id OR name IN (SELECT value FROM json_each(:names))`;
    const values = { id: company.id, names: JSON.stringify(goesBy(company).flatMap(({ names }) => names)) };
    for (const { seeker } of this.backend.store.select<{ seeker: number }>(sql, values))
      for (const work of market.data.resumes.get(seeker)?.works ?? [])
        if (hiddenFrom(market, work).some(({ id }) => id === company.id)) work.shieldCorporationId ??= company.id;
  }

  /** Whether this is who answers for an approved company's licence: its approval can be taken back. */
  canBeUndone = ({ recruiter }: DeepReadonly<Account>): boolean => recruiter?.foundedWith !== undefined;

  /** The others in it, who have to go if its approval is taken back. */
  colleaguesOf = ({ id, recruiter }: DeepReadonly<Account>): DeepReadonly<Account>[] =>
    this.members.of(Number(recruiter!.corporationId)).filter((one) => one.id !== id);

  /** Also after it was approved by mistake. */
  refuse(account: Account, faults: Partial<Record<Fault, string>>): void {
    const recruiter = account.recruiter!;
    const { foundedWith } = recruiter;
    if (foundedWith) {
      const company = this.backend.world.market.companies.get(recruiter.corporationId!)!;
      company.licenceCheckedAt = 0;
      for (const { id } of this.colleaguesOf(account))
        this.dismiss(this.backend.world.account.accounts.get(id)!, company);
      this.members.leave(account, account);
      // Their transfer had been looked at then, and goes back: whoever has to pay again is given another amount.
      const { realName, cardId, faceAuth } = recruiter.company; // the founder may have handed the company over
      const own = { realName, cardId, faceAuth, founded: company.id };
      recruiter.company = { ...foundedWith, ...own, remitted: undefined, remittedEndTime: undefined };
      if (faults[1]) this.assignRemittance(account);
    }
    recruiter.step = Step.refused;
    Object.assign(recruiter.company.approve!, {
      status: ReviewStatus.refused,
      failStep: Object.keys(faults).join(","),
      failCause: Object.entries(faults).map(([step, cause]) => ({ step, cause })),
      approveTime: this.backend.clock.stamp(),
    });
  }

  /** Whoever had joined in good faith reads why they are out. */
  private dismiss(colleague: Account, { name }: Company): void {
    this.members.leave(colleague, colleague);
    sendText(this.backend, colleague.phone, "revoked", { company: name });
    const content = say`${quote(name)}的企业认证经重新核实已撤销，您已退出该企业，发布的职位已关闭。您可以加入或创建其他企业。`;
    notify(this.backend, colleague.id, { type: NoticeType.system, title: say`企业认证已撤销`, content });
  }
}
