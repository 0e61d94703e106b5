import { NoticeType } from "../../src/shared/codes.ts";
import { ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { Step } from "../account/steps.ts";
import { type Account, AccountStatus, type CompanyRecord } from "../account/world.ts";
import { isInvented } from "../invented.ts";
import type { Backend } from "../kit.ts";
import { BANK_ACCOUNT, TOWN } from "../reference/areas.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import type { World } from "../world.ts";
import { Mode, type Remittance } from "./world.ts";

export interface BankAccount {
  bankAccountName: string;
  bankAccountNumber: string;
  openingBank: string;
}

/** The operator's own. An invented one stands only where everything is invented. */
export function bankAccountIn(world: World, hasStandIns: boolean): BankAccount | null {
  const example = `汐岚职选（示例）网络科技有限公司|1300 0162 0808 0500 1234|中国建设银行${TOWN}支行`;
  const account = BANK_ACCOUNT || ((hasStandIns || isInvented(world)) && example);
  if (!account) return null;
  const [bankAccountName = "", bankAccountNumber = "", openingBank = ""] = account.split(/\s*\|\s*/);
  return { bankAccountName, bankAccountNumber, openingBank };
}

/** Also in place of what older records hold. */
const NOTHING = {
  bankAccountName: undefined,
  bankAccountNumber: undefined,
  openingBank: undefined,
  remitted: undefined,
  remittedEndTime: undefined,
};

/** What a founder has to pay, and where to: into the account as it is now, whatever it was as they began. */
export const remittanceAskedOf = (
  { bankAccount }: Backend,
  { remitted, remittedEndTime }: DeepReadonly<Partial<CompanyRecord>>,
) => (bankAccount && remitted && remittedEndTime ? { ...bankAccount, remitted, remittedEndTime } : NOTHING);

/** Small bank transfers by which companies prove their account. They are refunded afterwards. */
export class Remittances {
  private readonly data: Backend["world"]["onboarding"]["remittances"];

  constructor(private readonly backend: Backend) {
    this.data = backend.world.onboarding.remittances;
    backend.onAccountDeleted.push(async ({ id }) => {
      for await (const [, one] of backend.store.each(this.data, "userId", id)) one.userId = null;
    });
  }

  /** The founder says that they have paid; once for each amount. */
  expect({ id: userId, recruiter }: Account): Remittance | undefined {
    const { corporationName: company } = recruiter!.company;
    const { remitted: amount, remittedEndTime: until } = remittanceAskedOf(this.backend, recruiter!.company);
    if (!company || !amount || !until) return undefined;
    const isThis = (one: Remittance) => one.company === company && one.amount === amount && one.until === until;
    const known = this.data.where("userId", userId).find(isThis);
    if (known) return known;
    const id = this.backend.nextId();
    const at = this.backend.clock.now();
    return this.data.set(id, { id, userId, company, amount, until, at, hasCome: false, sentAt: null });
  }

  /** Whoever comes back after the last day may have paid in time: their amount stays, unless it was refused or has gone back. */
  prolong({ id, recruiter }: Account, until: string): boolean {
    const { remitted, remittedEndTime, approve } = recruiter!.company;
    const isThis = (one: Remittance) => one.amount === remitted && one.until === remittedEndTime;
    const said = this.data.where("userId", id).filter(isThis);
    const isRefused = approve?.failCause.some(({ step }) => step === "1");
    if (!remitted || said.some(({ sentAt }) => isRefused || sentAt !== null)) return false;
    for (const one of said) one.until = until;
    return true;
  }

  /** A reviewer has seen the payment, where there had to be one. */
  receive(account: Account): void {
    if (!remittanceAskedOf(this.backend, account.recruiter!.company).remitted) return;
    // The last one that they have said to be paid: after a refusal they may have been given another amount.
    const { corporationName } = account.recruiter!.company;
    const remittance = this.data.where("userId", account.id).findLast(({ company }) => company === corporationName);
    if (remittance) Object.assign(remittance, { hasCome: true, at: this.backend.clock.now() });
  }

  /** Payments to refund, the oldest first. */
  due(): Readonly<Remittance>[] {
    const open = this.data.peekWhere("sentAt", null).filter(this.isOver);
    return open.sort((a, b) => a.at - b.at);
  }

  /** Not while its founder is in onboarding, unless they are banned. */
  isOver = ({ userId, company, until }: Readonly<Remittance>): boolean => {
    const { recruiter, status } = this.backend.world.account.accounts.peek(userId ?? 0) ?? {};
    const { mode, corporationName, remittedEndTime } = recruiter?.company ?? {};
    const isFor = mode === Mode.found && corporationName === company && remittedEndTime === until;
    if (!isFor || status !== AccountStatus.active) return true;
    return recruiter!.step !== Step.underReview && this.backend.clock.now() >= Date.parse(until);
  };

  send(id: number): void {
    const one = this.data.get(id)!;
    one.sentAt = this.backend.clock.now();
    this.tell(one, say`认证款已退回`, say`已退回付款账户，请注意查收。`);
  }

  /** It never came. */
  miss(id: number): void {
    Object.assign(this.data.get(id)!, { sentAt: this.backend.clock.now(), isMissing: true });
  }

  /** The operator had pressed the wrong button. */
  reopen(id: number): void {
    const one = this.data.get(id)!;
    if (!one.isMissing) this.tell(one, say`认证款尚未退回`, say`尚未退回，我们会尽快处理，请以实际到账为准。`);
    Object.assign(one, { sentAt: null, isMissing: undefined });
  }

  private tell({ userId, company, amount }: Remittance, title: Sentence, what: Sentence): void {
    if (userId === null) return;
    const content = say`${quote(company)}的认证款${ours(amount.toFixed(2))}元${what}`;
    notify(this.backend, userId, { type: NoticeType.system, title, content });
  }
}
