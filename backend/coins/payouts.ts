import { setInterval } from "node:timers/promises";
import dayjs from "dayjs";
import { NoticeType, SignIn } from "../../src/shared/codes.ts";
import { ours, quote, say } from "../../src/shared/sentence.ts";
import { needsWechat } from "../account/accounts.ts";
import type { Account } from "../account/world.ts";
import { HOUR } from "../clock.ts";
import { Envelopes } from "../interviews/envelopes.ts";
import { NoShows } from "../interviews/no_shows.ts";
import { signInOf } from "../interviews/state.ts";
import { witnessOf } from "../interviews/witness.ts";
import { type Backend, report } from "../kit.ts";
import { pauseUnwatched } from "../market/unwatched.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { pushBalance } from "./coins.ts";
import { Orders } from "./orders.ts";
import { NOBODY, type Payee, type Payout } from "./world.ts";

/**
 * Pays a red envelope of `amount` yuan to somebody's WeChat. A stand-in: "refused" leaves it to the operator, who pays by hand. The real
 * one is called again with the same number until it returns "paid" or "refused", and must pay only once for it, as WeChat's own
 * transfers do. These ask for an openid, which the real sign-in has to keep beside the `unionId`.
 */
export async function payOut(
  _payout: DeepReadonly<Payout>,
  _to: Readonly<Payee>,
): Promise<"paid" | "refused" | "waits"> {
  return "refused";
}

/** Milliseconds of real time between two rounds. */
const LOOKS_EVERY = 10_000;
/** By the clock: what nobody watches takes longer to find, and nobody waits for it. */
const LOOKS_AT_POSTS_EVERY = HOUR;

/** Pays out red envelopes that were earned, by a background job: `keepSending`. */
export class Payouts {
  private readonly data: Backend["world"]["coins"]["payouts"];

  constructor(private readonly backend: Backend) {
    this.data = backend.world.coins.payouts;
  }

  /** Whether the sign-in is confirmed, by the recruiter or after some days. Not while a complaint about a no-show is open. */
  isConfirmed = ({ id, state }: DeepReadonly<Payout>): boolean => {
    const interview = this.backend.world.interviews.interviews.peek(id);
    if (!interview || state === "paid") return true;
    const { packet, absence } = interview;
    if (state !== "earned") return packet > 0 && (absence === undefined || absence === "settled");
    return signInOf(interview, this.backend.clock.now()) === SignIn.confirmed;
  };

  /** Held back after the operator was asked to pay it by hand: they may have done so, and can note that. */
  isHeld = (payout: DeepReadonly<Payout>): boolean =>
    (payout.state === "byHand" || payout.state === "failed") && !this.isConfirmed(payout);

  /** Whether the operator is to pay it: also one that has failed, once there is a WeChat number that wasn't tried. */
  isDue = (payout: DeepReadonly<Payout>): boolean => {
    if (this.isHeld(payout)) return false;
    if (payout.state !== "failed") return payout.state === "byHand";
    const { wechat } = this.payeeOf(payout);
    return !!wechat && wechat !== payout.failedBy;
  };

  /** Yuan that were paid to somebody, and that are still to come. */
  sumsFor(userId: number): { arrived: number; coming: number } {
    const sums = { arrived: 0, coming: 0 };
    for (const one of this.data.peekWhere("userId", userId).filter(this.isConfirmed))
      sums[one.state === "paid" ? "arrived" : "coming"] += one.amount;
    return sums;
  }

  private payeeOf({ to, userId }: DeepReadonly<Payout>): Readonly<Payee> {
    return to ?? this.backend.world.account.accounts.peek(userId)!;
  }

  /** Reminds recruiters to confirm a sign-in, once: some of them in each round. */
  private remind(): void {
    const { backend } = this;
    const { interviews } = backend.world.interviews;
    const { accounts } = backend.world.account;
    for (const id of this.data.expired("remindAt", backend.clock.now())) {
      const payout = this.data.get(id)!;
      delete payout.remindAt;
      const interview = interviews.peek(payout.id);
      if (!interview || interview.absence === "claimed" || signInOf(interview, backend.clock.now()) !== SignIn.done)
        continue;
      const witness = witnessOf(backend, interview);
      if (witness === undefined) continue;
      const name = accounts.peek(payout.userId)?.nickName;
      const about = name ? { id: payout.userId, name } : undefined;
      const day = ours(dayjs(interview.signedInAt).format("M月D日"));
      const content = say`${name ? quote(name) : say`求职者`}已于${day}到场签到，请在“签到红包”中核对并确认。签到后的第七个工作日，系统将自动确认。`;
      notify(backend, witness, { type: NoticeType.system, title: say`请确认人才签到`, content, about });
    }
  }

  /** Asks people without a WeChat account to add one, once. */
  private askForWechat(one: Payout): void {
    if (one.isWechatAsked) return;
    one.isWechatAsked = true;
    const content = say`您的${one.amount}元求职红包已确认，绑定微信后将自动转入微信零钱。请在“设置”的“账户与安全”中绑定。`;
    notify(this.backend, one.userId, { type: NoticeType.props, title: say`求职红包待绑定微信`, content });
  }

  /**
   * Has all paid that is confirmed by now: by the service to those whose WeChat is known, by hand to those who can't bind one. What is
   * asked for is stored before, and what nobody answers is asked for again.
   */
  async send(pay = payOut): Promise<void> {
    const { store } = this.backend;
    const due: number[] = [];
    await store.transaction(async () => {
      this.remind();
      for await (const [, one] of store.each(this.data, "state", "earned")) {
        if (!this.isConfirmed(one)) continue;
        if (this.payeeOf(one).unionId) {
          one.isAsked = true;
          due.push(one.id);
        } else if (needsWechat(this.backend, one.userId)) this.askForWechat(one);
        else this.settle(one.id, "byHand");
      }
      return true;
    }, "payouts");
    for (const id of due) {
      const one = this.data.peek(id);
      if (one?.state !== "earned") continue;
      const answer = await pay(one, this.payeeOf(one)).catch((error) => report("payOut", error));
      if (answer !== "paid" && answer !== "refused") continue;
      await store.transaction(() => {
        this.settle(id, answer === "paid" ? "paid" : "byHand");
        return true;
      }, "payouts");
    }
  }

  /** The background job (cron). It runs in real time, also if the clock was moved. */
  async keepSending(isOver: () => boolean): Promise<void> {
    const { clock } = this.backend;
    let lookedAt = Number.NEGATIVE_INFINITY;
    for await (const _ of setInterval(LOOKS_EVERY, undefined, { ref: false })) {
      if (isOver()) return;
      await this.send().catch((error) => report("payOut", error));
      if (clock.age(lookedAt) < LOOKS_AT_POSTS_EVERY) continue;
      lookedAt = clock.now();
      await pauseUnwatched(this.backend).catch((error) => report("pauseUnwatched", error));
    }
  }

  /** Saves the result. Personal data of a deleted account goes once it is paid. */
  settle(id: number, state: Payout["state"]): void {
    const payout = this.data.get(id);
    if (!payout || payout.state === "paid") return;
    const isNoted = (state === "paid" && payout.state !== "earned") || undefined;
    Object.assign(payout, { state, isNoted, at: this.backend.clock.now(), isAsked: undefined });
    pushBalance(this.backend, payout.userId);
    if (state !== "paid") return void new NoShows(this.backend).goOn(id);
    delete payout.to;
    new Envelopes(this.backend).settle(payout);
    new Orders(this.backend).envelopeHasLeft(id);
    const content = say`您的${payout.amount}元求职红包${isNoted ? say`已支付给您` : say`已转入微信零钱`}。`;
    notify(this.backend, payout.userId, { type: NoticeType.props, title: say`求职红包已到账`, content });
  }

  /** The operator has noted a payment that wasn't made. A verdict may have given the money back by now. */
  reopen(id: number): void {
    const payout = this.data.get(id)!;
    payout.state = "failed";
    this.settle(id, "byHand");
    const sum = say`您的${payout.amount}元求职红包`;
    const { absence } = this.backend.world.interviews.interviews.peek(id) ?? {};
    const [title, content] = this.isConfirmed(payout)
      ? [say`求职红包尚未到账`, say`${sum}尚未转账，我们会尽快处理，请以实际到账为准。`]
      : absence === "claimed"
        ? [say`求职红包尚未到账`, say`${sum}尚未转账，将在爽约投诉核实后处理。`]
        : absence === "found"
          ? [say`求职红包未到账`, say`${sum}没有转账：您被投诉爽约，经核实属实，红包已退回企业。`]
          : [say`求职红包未到账`, say`${sum}没有转账：同一次面试只发放一个红包。`];
    notify(this.backend, payout.userId, { type: NoticeType.props, title, content });
  }

  /** The operator couldn't pay it, and writes what the person can do. */
  fail({ id, userId, amount }: DeepReadonly<Payout>, words: string): void {
    const payout = this.data.get(id)!;
    payout.failedBy = this.payeeOf(payout).wechat;
    this.settle(id, "failed");
    if (userId === NOBODY) return;
    const content = say`您的${amount}元求职红包未能支付给您。${ours(words)}`;
    notify(this.backend, userId, { type: NoticeType.props, title: say`求职红包未到账`, content });
  }

  /** Makes the payouts of a deleted account anonymous, once they are paid. */
  async forget({ id, nickName, phone, unionId, wechat }: DeepReadonly<Account>): Promise<void> {
    const to: Payee = { nickName, phone, unionId, wechat };
    for await (const [, one] of this.backend.store.each(this.data, "userId", id)) {
      one.userId = NOBODY;
      if (one.state !== "paid") one.to = to;
    }
  }
}
