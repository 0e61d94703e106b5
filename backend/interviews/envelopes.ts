import { NoticeType, SignIn } from "../../src/shared/codes.ts";
import { TOO_LITTLE_MONEY } from "../../src/shared/pay_type.ts";
import { quote, say } from "../../src/shared/sentence.ts";
import type { Account } from "../account/world.ts";
import { DAY } from "../clock.ts";
import { balanceOf, balancesOf, isBooked, moveCoins } from "../coins/coins.ts";
import { numberFor, Orders } from "../coins/orders.ts";
import { NOBODY, type Payout } from "../coins/world.ts";
import { type Backend, Refusal } from "../kit.ts";
import { isAdministrator, realNameOf } from "../market/membership.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { envelopeEnd, isNear, isSameVisit, promisedIn, signInOf } from "./state.ts";
import type { Interview } from "./world.ts";

/**
 * Who pays for a recruiter's red envelopes, and how much each of them has: first the recruiter, then the company's administrator
 * for what is missing.
 */
export function payersFor(
  backend: Backend,
  { recruiterId, companyId }: Pick<Interview, "recruiterId" | "companyId">,
): Map<number, number> {
  const colleagues = backend.world.account.accounts.peekWhere("recruiter.corporationId", String(companyId));
  const payers = new Map([[recruiterId, Math.max(0, balanceOf(backend, recruiterId))]]);
  for (const one of colleagues.filter(isAdministrator))
    if (one.id !== recruiterId) payers.set(one.id, sharedBy(backend, one));
  return payers;
}

/** How much there is in all for the red envelopes of each recruiter: for thousands, who come with their companies. */
export function pursesOf(backend: Backend, companies: ReadonlyMap<number, number>): ReadonlyMap<number, number> {
  const { accounts } = backend.world.account;
  const sql = "SELECT id FROM recruiters WHERE company IN (SELECT value FROM json_each(:companies))";
  const values = { companies: JSON.stringify([...companies.values()]) };
  const colleagues = backend.store.select<{ id: number }>(sql, values).map(({ id }) => id);
  accounts.bring(colleagues);
  const administrators = colleagues.map((id) => accounts.peek(id)!).filter(isAdministrator);
  const helpers = new Map(administrators.map((one) => [Number(one.recruiter!.corporationId), one]));
  const balances = balancesOf(backend, [...companies.keys(), ...administrators.map(({ id }) => id)]);
  return new Map(
    [...companies].map(([id, company]) => {
      const helper = helpers.get(company);
      const help = helper && helper.id !== id ? sharedBy(backend, helper, balances.get(helper.id)) : 0;
      return [id, Math.max(0, balances.get(id)!) + help];
    }),
  );
}

/** An administrator who was handed the role pays only with what they have recharged since then. */
function sharedBy(
  backend: Backend,
  { id, recruiter }: DeepReadonly<Account>,
  balance = balanceOf(backend, id),
): number {
  const { orders, movements } = backend.world.coins;
  const appointed = recruiter?.appointed;
  if (appointed === undefined) return Math.max(0, balance);
  const { isPaid } = new Orders(backend);
  const since = orders.peekWhere("userId", id).filter((one) => one.id > appointed && one.refundedAt === null);
  const recharged = since.filter(isPaid).reduce((sum, { dou }) => sum + dou, 0);
  const coming = movements.peekWhere("ahead", id).filter((one) => one.helps === appointed && !isBooked(backend, one));
  const helped = coming.reduce((sum, { amount }) => sum + amount, -movements.sum("amount", "helps", appointed));
  return Math.max(0, Math.min(balance, recharged - helped));
}

/** When to remind a recruiter to confirm a sign-in. */
const REMINDED_AFTER = 3 * DAY;

/**
 * Money held for red envelopes (escrow): taken at the invitation, with a scheduled refund in case nobody earns it.
 *
 * A visit is what one job seeker has with one company at about the same hour, whoever of its recruiters has invited them. It is paid
 * once, with the largest sum that was promised: `share`.
 */
export class Envelopes {
  private readonly interviews: Backend["world"]["interviews"]["interviews"];
  private readonly payouts: Backend["world"]["coins"]["payouts"];

  constructor(private readonly backend: Backend) {
    this.interviews = backend.world.interviews.interviews;
    this.payouts = backend.world.coins.payouts;
  }

  /** To be called after every change of an interview: adjusts what is held for its visit, and when it is refunded. */
  follow(interview: Interview): void {
    const changed = new Set([...this.share(interview), interview]);
    // Refunds come first: they may pay for the others.
    for (const one of [...changed].sort((a, b) => a.packet - b.packet)) {
      this.keep(one, one.packet, envelopeEnd(one));
      if (one.packet === 0) this.forgetPayout(one);
      else if (one.signedInAt !== null) this.promise(one);
    }
  }

  /**
   * Each red envelope brings what those that come before it leave of its sum: first what was paid already, then the largest that was
   * earned. Returns those that have changed. One that nobody has come for yet may be used up by others, but is never filled again.
   */
  private share(interview: Interview): Interview[] {
    const rank = (one: Interview) => (this.hasLeft(one) ? Infinity : promisedIn(one));
    const inTurn = [interview, ...this.around(interview)]
      .filter((one) => one.absence !== "found" && (one === interview || promisedIn(one) > 0))
      .sort((a, b) => rank(b) - rank(a) || b.packet - a.packet || a.id - b.id);
    const earned: Interview[] = [];
    return inTurn.filter((one) => {
      const { packet, covered = 0, signedInAt } = one;
      if (!this.hasLeft(one)) {
        const paid = earned.filter((other) => isSameVisit(other, one)).reduce((sum, other) => sum + other.packet, 0);
        one.covered = Math.min(promisedIn(one), signedInAt === null ? Math.max(paid, covered) : paid);
        one.packet = packet + covered - one.covered;
      }
      if (signedInAt !== null) earned.push(one);
      return one.packet !== packet;
    });
  }

  /** The other interviews of the visit, and of any that overlaps with it, and so on: each may pay for the next one. */
  private around(interview: Interview): Interview[] {
    const { jobSeekerId, companyId } = interview;
    const all = this.interviews.peekWhere("jobSeekerId", jobSeekerId).filter((one) => one.companyId === companyId);
    const found = new Map<number, DeepReadonly<Interview>>([[interview.id, interview]]);
    for (const one of found.values()) // also those that are found on the way
      for (const other of all) if (!found.has(other.id) && isSameVisit(other, one)) found.set(other.id, other);
    found.delete(interview.id);
    return [...found.keys()].map((id) => this.interviews.get(id)!);
  }

  /** Who signs in has come for the whole visit: the largest red envelope that waits for them in it changes places with this one. */
  gather(interview: Interview): void {
    const now = this.backend.clock.now();
    const waiting = this.around(interview).filter(
      (one) => isNear(one, now) && one.answer?.isYes && signInOf(one, now) === SignIn.open,
    );
    const largest = waiting.reduce((best, one) => (promisedIn(one) > promisedIn(best) ? one : best), interview);
    if (largest === interview) return;
    this.trade(interview, largest);
    interview.gathered = { from: largest.id, isBack: false };
    largest.givenTo = interview.id;
  }

  /** A verdict says whether somebody has come: where they haven't, and red envelopes had changed places, each interview has its own. */
  heed(interview: Interview): void {
    for (const one of [interview, ...this.around(interview)]) {
      const { gathered, signedInAt } = one;
      const other = gathered && this.interviews.get(gathered.from);
      if (!other || (one !== interview && other !== interview)) continue;
      const isBack = [one, other].some(({ absence }) => absence === "found");
      const isNew = other.invitedAt > signedInAt!; // another promise
      if (isBack === gathered.isBack || isNew || [one, other].some(this.mayHaveLeft)) continue;
      this.trade(one, other);
      gathered.isBack = isBack;
      this.follow(one === interview ? other : one);
    }
  }

  /** Two interviews change red envelopes, with who has paid for them. */
  private trade(one: Interview, other: Interview): void {
    const { movements } = this.backend.world.coins;
    const [mine, theirs] = [movements.where("of", one.id), movements.where("of", other.id)];
    for (const each of mine) each.of = other.id;
    for (const each of theirs) each.of = one.id;
    const { packet, covered } = one;
    Object.assign(one, { packet: other.packet, covered: other.covered });
    Object.assign(other, { packet, covered });
  }

  /** Whether it was paid, or the payment service was asked to: nothing holds it back any more. */
  hasLeft({ id }: Pick<Interview, "id">): boolean {
    const payout = this.payouts.peek(id);
    return payout?.state === "paid" || payout?.isAsked === true;
  }

  /** Also by hand: the operator was asked for this sum. */
  private mayHaveLeft = ({ id }: Pick<Interview, "id">): boolean =>
    this.hasLeft({ id }) || (this.payouts.peek(id)?.state ?? "earned") !== "earned";

  /** A job seeker has signed in: their red envelope is earned once that is confirmed. */
  private promise({ id, jobSeekerId: userId, packet: amount }: Interview): void {
    const at = this.backend.clock.now();
    const payout = this.payouts.get(id);
    if (payout) return void (this.hasLeft({ id }) || Object.assign(payout, { amount }));
    const number = numberFor(id, at);
    this.payouts.set(id, { id, userId, amount, number, state: "earned", at, remindAt: at + REMINDED_AFTER });
  }

  /** It was paid: that counts also where a complaint or another interview has held it back meanwhile. */
  settle({ id, amount }: DeepReadonly<Payout>): void {
    const interview = this.interviews.get(id);
    if (!interview) return;
    const { packet, absence } = interview;
    if (packet > 0 && absence !== "claimed" && absence !== "found") return;
    Object.assign(interview, { packet: amount, covered: 0, absence: "settled" });
    this.follow(interview);
  }

  /** Yuan that were earned and aren't paid yet. */
  comingFrom({ id, packet, absence }: DeepReadonly<Interview>): number {
    if (packet === 0 || absence === "claimed" || absence === "found") return 0;
    const payout = this.payouts.peek(id);
    return payout?.state === "earned" || payout?.state === "byHand" ? payout.amount : 0;
  }

  /** Refunds it: nobody can earn it any more. */
  giveBack(interview: Interview): void {
    this.keep(interview, 0, null);
    this.forgetPayout(interview);
  }

  /** What may have been sent stays, and can be noted. */
  private forgetPayout(interview: Interview): void {
    if (this.payouts.peek(interview.id)?.state === "earned" && !this.hasLeft(interview))
      this.payouts.delete(interview.id);
  }

  private keep(interview: Interview, packet: number, end: number | null): void {
    const kept = this.keptBy(interview);
    const isOver = end !== null && end <= this.backend.clock.now();
    const more = [...kept.values()].reduce((left, part) => left - part, isOver ? 0 : packet);
    if (more > 0 && interview.signedInAt === null) this.take(interview, kept, more);
    else if (more > 0) this.recall(interview, kept, more);
    if (more < 0) this.return(interview, kept, -more);
    if (end !== null) for (const [payer, part] of kept) if (part > 0) this.move(payer, part, interview, end);
  }

  /** Takes money from the payers, or refuses if they have too little. */
  private take(interview: Interview, kept: Map<number, number>, amount: number): void {
    const { recruiterId } = interview;
    const payers = payersFor(this.backend, interview);
    let left = amount;
    for (const [payer, has] of payers) {
      const part = Math.min(left, has);
      if (part <= 0) continue;
      this.move(payer, -part, interview);
      if (payer !== recruiterId) this.tellHelper(payer, interview, part);
      kept.set(payer, (kept.get(payer) ?? 0) + part);
      left -= part;
    }
    // The error says how much the recruiter needs.
    if (left > 0) throw new Refusal("岚豆余额不足", TOO_LITTLE_MONEY, payers.get(recruiterId)! + left);
  }

  /** It was refunded, and is earned after all: takes it from those who had paid it, who owe what they have spent meanwhile. */
  private recall(interview: Interview, kept: Map<number, number>, amount: number): void {
    const [paid, most] = [new Map<number, number>(), new Map<number, number>()];
    for (const one of this.backend.world.coins.movements.peekWhere("of", interview.id)) {
      const sum = (paid.get(one.userId) ?? 0) - one.amount;
      paid.set(one.userId, sum);
      most.set(one.userId, Math.max(most.get(one.userId) ?? 0, sum));
    }
    let left = amount;
    const parts = [...kept].map(([payer, has]) => [payer, (most.get(payer) ?? 0) - has] as const);
    const [[first] = [interview.recruiterId]] = parts; // who pays what another interview was to pay from the beginning
    for (const [payer, had] of [...parts, [first, amount] as const]) {
      const part = Math.min(left, had);
      if (part <= 0) continue;
      this.move(payer, -part, interview);
      if (payer !== NOBODY) this.tellDebtor(payer, part);
      kept.set(payer, (kept.get(payer) ?? 0) + part);
      left -= part;
    }
  }

  private tellDebtor(payer: number, part: number): void {
    const debt = -balanceOf(this.backend, payer);
    if (debt <= 0) return;
    const content = say`面试红包曾退回给您的${part}岚豆，经重新核实须支付给求职者，已从余额中扣回。您目前欠${debt}岚豆，将由之后退回或充值的岚豆补足。`;
    notify(this.backend, payer, { type: NoticeType.props, title: say`面试红包恢复发放`, content });
  }

  /** Refunds each payer, the administrator first. */
  private return(interview: Interview, kept: Map<number, number>, amount: number): void {
    let left = amount;
    for (const [payer, has] of [...kept].reverse()) {
      const part = Math.min(left, has);
      if (part <= 0) continue;
      this.move(payer, part, interview);
      kept.set(payer, has - part);
      left -= part;
    }
  }

  private move(payer: number, amount: number, { id, recruiterId }: Interview, at?: number): void {
    const { account, coins } = this.backend.world;
    const paid = () => coins.movements.where("of", id).findLast((one) => one.userId === payer && one.amount < 0);
    const now = () => (payer === recruiterId ? undefined : account.accounts.peek(payer)?.recruiter?.appointed);
    const helps = amount < 0 ? now() : paid()?.helps;
    moveCoins(this.backend, payer, amount, amount < 0 ? "envelope" : "envelopeBack", id, at, helps);
  }

  private tellHelper(payer: number, { recruiterId }: Interview, part: number): void {
    const about = { id: recruiterId, name: realNameOf(this.backend.world.account.accounts.peek(recruiterId)!) };
    const content = say`${quote(about.name)}发出的面试红包，岚豆不足的部分由您的余额支付：${part}岚豆。`;
    notify(this.backend, payer, { type: NoticeType.props, title: say`您为同事支付了红包`, content, about });
  }

  /** How much each payer has paid, the recruiter first. Deletes scheduled refunds. */
  private keptBy({ id, recruiterId }: Interview): Map<number, number> {
    const { movements } = this.backend.world.coins;
    const all = movements.where("of", id);
    const isTheirs = all.length === 0 || all.some(({ userId }) => userId === recruiterId);
    const kept = new Map(isTheirs ? [[recruiterId, 0]] : []);
    for (const one of all)
      if (isBooked(this.backend, one)) kept.set(one.userId, (kept.get(one.userId) ?? 0) - one.amount);
      else movements.delete(one.id);
    return kept;
  }
}
