/*
 * Plays a long random sequence of payments, purchases, interviews, payouts, verdicts and clock
 * changes against a backend on a copied database, and keeps its own books beside it. Each step
 * acts through the API, the operator's desk or the domain classes, then notes in those books what
 * a person would remember. After each step in the main loop the backend's balances, red envelopes
 * and invoices are held against the books. The books outlive a restart, while the backend behind
 * them is closed and opened anew from its file. At the end the clock runs on, what is left is paid
 * out, and the payouts are compared with what was promised for coming.
 */
import { copyFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import type { Dignity } from "../../src/shared/codes.ts";
import { banAccount, unbanAccount } from "../account/ban.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import { Step } from "../account/steps.ts";
import type { Account } from "../account/world.ts";
import { createBackend } from "../app.ts";
import { Chats } from "../chat/chats.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { sameVisit } from "../interviews/envelopes.ts";
import { NoShows } from "../interviews/no_shows.ts";
import { envelopeEnd } from "../interviews/state.ts";
import { witnessOf } from "../interviews/witness.ts";
import type { Interview } from "../interviews/world.ts";
import { Market } from "../market/market.ts";
import { GOODS } from "../props/goods.ts";
import { Random } from "../random.ts";
import { places } from "../reference/places.ts";
import { Store } from "../store/store.ts";
import type { DeepReadonly } from "../store/table.ts";
import { Members } from "../team/members.ts";
import { accountOf, deskEntries, type Envelope, newFolder, tryOut } from "../testing.ts";
import { balanceOf, isBooked, moveCoins } from "./coins.ts";
import { Orders, PRODUCTS } from "./orders.ts";
import { Payouts, type payOut } from "./payouts.ts";
import type { Payout } from "./world.ts";

/** RANDOM_STEPS=10000 RANDOM_SEED=7 npx vitest run backend/coins/random looks longer, and elsewhere. */
const STEPS = Number(process.env.RANDOM_STEPS ?? 2000);
/**
 * Names the run: the messages of the checks carry the seed and the step, so that a failure can be
 * looked for again with the same numbers.
 */
const SEED = Number(process.env.RANDOM_SEED ?? 1);

/** What a person has paid for, as they remember it. */
interface Paid {
  userId: number;
  number: string;
  ticket: string;
  dou: number;
  /**
   * Decides how the payment arrives in the pay step: 5 through the operator's desk, 4 with a
   * receipt in the payer's own session, 1 and 2 by a notice without a session.
   */
  payType: number;
  productId: number;
  /**
   * Infinity as long as nothing has arrived. It may also lie ahead of the clock, when a notice
   * says that the money comes later, so compare it with the time rather than with Infinity to
   * learn whether it counts.
   */
  creditedAt: number;
  isRefunded: boolean;
  /** Nobody has paid: the operator only says so. */
  isSlip?: boolean;
  /** That was taken back after it had been spent, and counts until they pay after all. */
  isOwed?: boolean;
  /** Unpaid when its person left. */
  isLate?: boolean;
}

/**
 * Membership in this list decides the dignity somebody signs in with, 1 here and 2 for the
 * recruiters, and also which goods they try to buy.
 */
const SEEKERS = ["13903160001", "13903160002"];
const RECRUITERS = ["13803160001", "13803160002", "13803160003"];
const people = [...SEEKERS, ...RECRUITERS];
/** The red envelopes of some posts. */
const PACKETS = [200, 10, 20];

test("whatever happens, everybody has what they paid in less what they spent", async () => {
  // The run works on a copy in a new folder, so the sample world stays as it was for other tests.
  const file = join(newFolder(), "data.sqlite");
  copyFileSync(process.env.SAMPLE_WORLD!, file);
  // Taken once and handed to every backend that is opened, so real time never passes during the
  // run. Only the steps that advance the clock move it.
  const realNow = Date.now();
  const open = () => {
    const store = new Store(file, false);
    return tryOut(createBackend({ store, standIns: true, now: () => realNow }));
  };
  // A restart puts another backend here. Closures have to read this variable whenever they run, as
  // a table or an account taken before a restart belongs to the closed store.
  let back = open();
  const random = new Random(SEED);
  const now = () => back.clock.now();
  const dignityOf = (phone: string): Dignity => (SEEKERS.includes(phone) ? 1 : 2);

  const tokens = new Map<string, string>();
  const idOf = (phone: string) => accountOf(back, phone).id;
  const companyId = Number(accountOf(back, RECRUITERS[0]!).recruiter!.corporationId);
  const { posts } = back.world.market;
  const post = posts.where("companyId", companyId).find(({ type }) => type === 0)!;
  // Keeps the order of PACKETS, so one index gives both the post and what its envelope holds:
  // index 0 is the existing post with 200, index 1 a copy with the id 9000001 and 10.
  const reds = PACKETS.map((packetMoney, nth) => {
    const id = nth === 0 ? post.id : 9_000_000 + nth;
    return posts.set(id, { ...post, id, redPacket: 1, packetMoney, status: 1 }).id;
  });
  // The books below start empty, so whatever the sample world holds in interviews, coins and
  // invoices has to go first. Otherwise the first check would find balances that nobody here has
  // paid for.
  for (const [id] of back.world.interviews.interviews.entries()) back.world.interviews.interviews.delete(id);
  for (const { id } of back.world.coins.movements.look()) back.world.coins.movements.delete(id);
  for (const { id } of back.world.coins.payouts.look()) back.world.coins.payouts.delete(id);
  for (const { id } of back.world.coins.orders.look()) back.world.coins.orders.delete(id);
  for (const { id } of back.world.coins.invoices.look()) back.world.coins.invoices.delete(id);
  back.store.commit();

  // The test's own books. They are filled from what the steps have asked for and been answered,
  // not from the backend's balances, or the comparison would prove nothing.
  const orders: Paid[] = [];
  // By user id rather than by phone, since somebody who cancels their account comes back with the
  // same number and starts from nothing.
  const spent = new Map<number, number>();
  const done: Record<string, number> = {};
  const note = (what: string) => {
    done[what] = (done[what] ?? 0) + 1;
  };
  // Depends on the clock: an order credited a minute from now isn't paid yet, and one that was
  // paid stops counting while the clock is turned back before it.
  const isPaid = ({ creditedAt }: Paid) => creditedAt <= now();

  /** Interviews whose red envelope may have gone back because nobody had come to them, or to another one of the visit. */
  const judged = new Set<number>();
  const visitOf = (one: DeepReadonly<Interview>) => [one, ...sameVisit(back, one)];
  // A verdict on one interview may move the envelope of another one in the same visit, so a single
  // judged id makes the whole visit an exception.
  const isJudged = (one: DeepReadonly<Interview>) => visitOf(one).some(({ id }) => judged.has(id));

  /** Those that were over when the clock was turned back: what had returned to their payers may be spent. */
  const reopened = new Set<number>();

  const anyPost = () => random.int(0, PACKETS.length - 1);
  /** What the invitation to each interview has promised. */
  const offered = new Map<number, number>();

  /** What red envelopes keep, by interview and by who has paid for it. */
  const keptNow = () => {
    // Built from the booked movements with the sign turned round: 200 taken from a payer is -200
    // there and 200 here, and once it comes back the two add up to 0. One envelope may have
    // several payers, hence the inner map.
    const kept = new Map<number, Map<number, number>>();
    for (const one of back.world.coins.movements.look()) {
      if (!one.cause.startsWith("envelope") || !isBooked(back, one)) continue;
      const parts = kept.get(one.of!) ?? new Map<number, number>();
      kept.set(one.of!, parts.set(one.userId, (parts.get(one.userId) ?? 0) - one.amount));
    }
    return kept;
  };
  /** What somebody keeps twice: for an hour that was moved, and for the one in its place. */
  const keptTwice = (userId: number) => {
    // Groups the envelopes by the interview they replace, or by their own id if they replace none,
    // and leaves out those where somebody has signed in.
    const plans = new Map<number, number[]>();
    for (const [id, parts] of keptNow()) {
      const interview = back.world.interviews.interviews.peek(id);
      if (!interview || interview.signedInAt !== null) continue;
      const plan = interview.insteadOf ?? id;
      plans.set(plan, [...(plans.get(plan) ?? []), parts.get(userId) ?? 0]);
    }
    // Adds up each group without its largest part. Somebody who keeps 200 for the old hour and 20
    // for the new one has 20 twice, and an envelope that stands alone gives 0.
    return [...plans.values()].reduce((all, some) => some.reduce((sum, one) => sum + one, all) - Math.max(...some), 0);
  };
  /** What somebody may owe: it was taken back after they had spent it, as nobody had paid for it, or as a verdict didn't hold. */
  const owedBy = (userId: number) => {
    // Nobody with a balance of zero or more owes anything, so the costlier sums below are only
    // made for those in debt.
    if (balanceOf(back, userId) >= 0) return 0;
    // A slip counts while it is taken back. If they then pay after all, it goes on counting until
    // that payment is credited, which may be a minute later.
    const slips = orders.filter((one) => one.userId === userId && one.isOwed && (one.isRefunded || !isPaid(one)));
    const recalled = [...keptNow()].filter(([id]) => {
      const interview = back.world.interviews.interviews.peek(id);
      return interview && (isJudged(interview) || reopened.has(id));
    });
    const sum = recalled.reduce((all, [, parts]) => all + (parts.get(userId) ?? 0), 0);
    // This is an upper limit and not the exact debt: one envelope may be in the recalled sum and
    // in what is kept twice. It must not be used where an equality is expected.
    return slips.reduce((all, { dou }) => all + dou, sum + keptTwice(userId));
  };
  // The whole packet until the envelope ends, and 0 from that moment on. An interview for which no
  // end is given goes on promising its packet.
  const promised = ({ packet, ...interview }: DeepReadonly<Interview>) =>
    now() < (envelopeEnd({ packet, ...interview }) ?? Infinity) ? packet : 0;

  const check = (when: string) => {
    const market = new Market(back);
    const kept = keptNow();
    const { interviews } = back.world.interviews;
    // What all payers together keep for an interview must be exactly what it still promises, and
    // no payer may have got back more than they put in. For an interview that is gone only the
    // second can be checked.
    for (const [id, parts] of kept) {
      const sum = [...parts.values()].reduce((all, part) => all + part, 0);
      const interview = interviews.peek(id);
      if (interview) expect(sum, `interview ${id} ${when}`).toBe(promised(interview));
      expect(Math.min(...parts.values()), `parts of interview ${id} ${when}`).toBeGreaterThanOrEqual(0);
    }
    // Whoever holds a bundle must still belong to the company that owns it, so leaving or
    // cancelling an account may not carry props away.
    for (const { owner, holderId } of back.world.props.bundles.look())
      if (holderId) expect(owner, when).toBe(`company/${market.account(holderId)!.recruiter?.corporationId}`);
    // A use that is still running on a post requires the post to be open, whatever the close step
    // has done in between.
    for (const { positionId, until } of back.world.props.uses.look())
      if (positionId && until > now()) expect(market.isOpen(market.post(positionId)), when).toBe(true);
    for (const phone of people) {
      const id = idOf(phone);
      const own = orders.filter((one) => one.userId === id && isPaid(one) && !one.isRefunded);
      const inEnvelopes = [...kept.values()].reduce((sum, parts) => sum + (parts.get(id) ?? 0), 0);
      const paid = own.reduce((sum, { dou }) => sum + dou, 0);
      // The main equation. Somebody who has paid 500, spent 120 and has 200 in envelopes must have
      // 180. Refunded orders and those not credited yet are left out of the 500.
      expect(balanceOf(back, id), `${phone} ${when}`).toBe(paid - (spent.get(id) ?? 0) - inEnvelopes);
      // The equation alone would also accept any negative balance, so this one asks that a debt
      // has one of the known reasons.
      expect(balanceOf(back, id), `debt of ${phone} ${when}`).toBeGreaterThanOrEqual(-owedBy(id));

      // One 岚豆 costs a yuan, and what is in red envelopes is on no invoice.
      const { invoices, payouts } = back.world.coins;
      const valid = invoices.peekWhere("userId", id).filter(({ isVoid }) => !isVoid);
      const billed = valid.reduce((sum, { amount }) => sum + amount, 0);
      const open = new Orders(back)
        .toInvoice({ account: accountOf(back, phone) })
        .reduce((sum, { fee }) => sum + fee, 0);
      // An envelope counts as gone for good only when its payout is paid. Until then it may still
      // come back to whoever filled it.
      const hasLeft = [...kept].filter(([of]) => payouts.peek(of)?.state === "paid");
      const left = hasLeft.reduce((sum, [, parts]) => sum + (parts.get(id) ?? 0), 0);
      // With 500 paid and 400 billed, an envelope of 200 that is still waiting breaks nothing
      // here. Once it is paid out the limit is 300, and invoices over 400 may no longer all be
      // valid.
      expect(billed, `invoices of ${phone} ${when}`).toBeLessThanOrEqual(Math.max(0, paid - left));
      // What can still be invoiced leaves out waiting envelopes too: 500 paid, 200 in envelopes
      // and 100 billed leave 200. Where more is billed than remains, it is 0 and not negative.
      expect(open, `recharges of ${phone} ${when}`).toBe(Math.max(0, paid - inEnvelopes - billed));
    }
  };

  // Closes the store before the same file is opened again. Whatever the backend held only in
  // memory is lost, while tokens and books of the test stay.
  const restart = () => {
    back.store.close();
    back = open();
    note("restarts");
  };

  /** Now and then the answer is lost, or the process ends before it arrives, and the app asks again. */
  const ask = async (phone: string, path: string, body: object): Promise<Envelope> => {
    // One key for both sendings, made outside of send. With a key of its own the second would be a
    // new request, and the purchase or order would be made twice.
    const key = crypto.randomUUID();
    const send = async () => {
      // Token and backend are looked up at each sending, so a repeated request reaches the server
      // that was opened in between.
      const headers = { Velmora: tokens.get(phone) ?? "", "Idempotency-Key": key };
      const request = { method: "POST", headers, body: JSON.stringify(body) };
      return (await back.fetch(new Request(`http://localhost/vl-api${path}`, request))).json();
    };
    const answer = await send();
    if (!random.chance(0.15)) return answer;
    if (random.chance(0.1)) restart();
    note("lost answers");
    // The second answer has to equal the first one, also after a restart. That the work itself
    // wasn't done twice shows in the balances checked after the step.
    expect(await send()).toEqual(answer);
    return answer;
  };

  // Presses a button as the operator would, and tells whether it was offered, not what came of it.
  // Callers rely on false for an order that isn't on the desk or doesn't allow the action at
  // present. The commit is needed as this runs outside of a transaction.
  const atDesk = ({ number }: Pick<Paid, "number">, label: string, section = "orders") => {
    const shown = deskEntries(back, section).find(({ text }) => text.endsWith(number));
    const action = shown?.actions?.find((one) => one.label === label);
    action?.run("");
    back.store.commit();
    return action !== undefined;
  };

  /** What people have got for coming, by interview. */
  const got = new Map<number, number>();
  const give = ({ id, amount }: DeepReadonly<Payout>) => {
    // Adds instead of setting, so that a second payment for the same interview shows up as twice
    // the amount in the last comparison.
    got.set(id, (got.get(id) ?? 0) + amount);
    note("paid out");
  };
  const transferred = new Set<string>();
  /** Pays once by each number, but not all that it says arrives, and the server may end meanwhile. */
  const transferFor =
    (server: typeof back): typeof payOut =>
    async (payout) => {
      // A payout round that began before a restart holds the old server. From then on it only
      // hears that the payment waits, and moves no money.
      if (server !== back || random.chance(0.2)) return "waits";
      if (!transferred.has(payout.number)) {
        // Refusing is possible only before the money has gone. After that the answer is either
        // paid or waits, and a later question about the same number must not pay again.
        if (random.chance(0.2)) return "refused";
        transferred.add(payout.number);
        give(payout);
      }
      if (random.chance(0.1)) restart();
      // The money has gone by now, even if the answer is waits. The backend has to ask again with
      // the same number and must neither give up nor take a new one.
      return server === back && random.chance(0.8) ? "paid" : "waits";
    };

  /** False when it was refused, and nothing of it stays. */
  const inTurn = (work: () => unknown) =>
    back.store
      .transaction(() => {
        // Whatever the work throws ends as false, so an expectation inside it would be swallowed
        // too. Make expectations after the turn.
        work();
        return true;
      })
      .then(
        () => true,
        () => false,
      );
  const say = (by: Account, dignity: Dignity, to: Account, customEvent: string, customExts: object) =>
    new Chats(back).keep({ account: by, dignity }, to, { type: "custom", body: { customEvent, customExts } });

  // Also used after a ban and after an account was cancelled, as the old token and, in the second
  // case, the old account are of no use then. It sets up again what the steps need, including the
  // contact with id 7 that invitations name.
  const signIn = async (phone: string) => {
    tokens.set(phone, await back.signIn(phone, dignityOf(phone)));
    await inTurn(() => {
      const one = accountOf(back, phone);
      one.unionId = phone;
      if (one.jobSeeker) one.jobSeeker.step = 0;
      if (one.recruiter) one.recruiter.step = Step.home;
    });
    if (dignityOf(phone) === 1) return;
    const contact = { id: 7, name: "王经理", phone: "13800001111", createTime: 0, updateTime: 0 };
    await inTurn(() => back.world.interviews.contacts.set(idOf(phone), [contact]));
  };
  for (const phone of people) await signIn(phone);

  /** One of the latest interviews, and a saying of one of its two sides. */
  const inInterview = (dignity: Dignity, event: string, before?: (one: Interview) => void) => async () => {
    // Chosen anew at each call and only among the last three, so that the sayings of several steps
    // often meet in the same interview.
    const latest = back.world.interviews.interviews.look().slice(-3);
    if (latest.length === 0) return;
    const { id, jobSeekerId, recruiterId } = random.pick(latest);
    // Runs before the turn, so a clock moved here stays moved even if the saying is refused.
    before?.(back.world.interviews.interviews.get(id)!);
    const { accounts } = back.world.account;
    const isDone = await inTurn(() => {
      const sides = [accounts.get(jobSeekerId)!, accounts.get(recruiterId)!] as const;
      const [by, to] = dignity === 1 ? sides : sides.toReversed();
      say(by!, dignity, to!, event, { interviewRecordId: id, interviewResult: 1 });
    });
    if (isDone) note(event);
  };

  const invite = async (by: string, to: string, interviewTime: number, nth = anyPost()) => {
    const administrator = new Members(back).administrator(companyId)?.id ?? 0;
    // Must be read before the invitation, as only a rise in the administrator's share shows that
    // this invitation was paid for with their help.
    const before = keptNow();
    const terms = {
      jobId: reds[nth],
      contactId: 7,
      interviewTime,
      redEnvelopeType: 1,
      redEnvelopeCount: PACKETS[nth],
      workPlaceName: places[0]!.address,
      workPlaceLat: "39.98",
      workPlaceLng: "116.80",
    };
    const send = () => say(accountOf(back, by), 2, accountOf(back, to), "interview_initiator", terms);
    if (!(await inTurn(send))) return note("invited in vain");
    const theirs = back.world.interviews.interviews.peekWhere("recruiterId", idOf(by));
    const invited = theirs.filter(({ jobSeekerId }) => jobSeekerId === idOf(to)).at(-1)!;
    const [had, has] = [before, keptNow()].map((kept) => kept.get(invited.id)?.get(administrator) ?? 0);
    const helps = idOf(by) !== administrator && has! > had!;
    // Help may only begin when the recruiter's own coins are used up. One who still has something
    // left should have paid with it first.
    if (helps) expect(balanceOf(back, idOf(by))).toBeLessThanOrEqual(0);
    note(helps ? "invited with help" : "invited");
    // Remembered from the terms, since an interview's own packet need not be what the job seeker
    // was first told. The comparison at the end uses this number.
    offered.set(invited.id, PACKETS[nth]!);
  };

  // One entry for each thing that may happen. The main loop calls them without an argument and
  // they pick somebody at random, while others pass a certain person or order.
  const steps: Record<string, (about?: never) => Promise<unknown> | unknown> = {
    async order(phone: string = random.pick(people)) {
      const { id: productId, dou } = random.pick(PRODUCTS);
      const payType = random.pick([1, 2, 4, 5]);
      const { data } = await ask(phone, "/pay/createOrder", { productId, payType, code: "wx" });
      const { orderId: number } = data.data;
      const { ticket } = back.world.coins.orders.where("number", number)[0]!;
      const userId = idOf(phone);
      // The backend may answer with an order it already has. Its entry is then moved to the end
      // instead of being doubled, so that the same payment isn't counted twice and the last entry
      // is the one just asked for.
      const known = orders.findIndex((one) => one.number === number);
      const [same] = known < 0 ? [] : orders.splice(known, 1); // it waits for the operator already
      orders.push(same ?? { userId, number, ticket, dou, payType, productId, creditedAt: Infinity, isRefunded: false });
    },
    async pay(order: Paid = random.pick(orders.slice(-20))) {
      const phone = people.find((one) => idOf(one) === order.userId);
      // Only the notices of the pay types 1 and 2 can announce money for later. The other two ways
      // credit at once.
      const later = random.chance(0.3) && order.payType < 4;
      if (order.payType === 5) {
        if (!atDesk(order, "已支付")) return;
        note("paid to the operator");
      } else if (order.payType === 4) {
        if (!phone) return; // they are gone
        const receipt = `${PRODUCTS.find(({ id }) => id === order.productId)!.appleProductId}/${order.number}`;
        await ask(phone, "/pay/apple/native/notify", { orderNo: order.number, receipt });
      } else await ask("", "/pay/notify", { ticket: order.ticket, later });
      // Real money has now come for an order that was credited by mistake and taken back. It
      // starts over as unpaid, and counts as late if its person has left meanwhile.
      if (order.isSlip && order.isRefunded) {
        Object.assign(order, { creditedAt: Infinity, isRefunded: false, isLate: !phone });
        note("paid after all");
      }
      order.isSlip = false;
      if (order.creditedAt < Infinity) note("paid again");
      // The earliest credit wins. If a notice has said in a minute and another one arrives at
      // once, it counts from now, and a repeated notice never credits later or a second time.
      order.creditedAt = Math.min(order.creditedAt, now() + (later ? MINUTE : 0));
    },
    refuse() {
      const order = random.pick(orders);
      if (!atDesk(order, "拒绝")) return;
      order.creditedAt = Infinity; // it may have been on its way
      note("refused");
    },
    /** The operator takes an order for paid that isn't. Its 岚豆 are in cards and red envelopes when that turns out. */
    async slip() {
      // Less left than the order had brought, so taking it back must lead into debt. That is the
      // case this step is after, and only without one does it make a new slip.
      const isSpent = ({ userId, dou }: Paid) => balanceOf(back, userId) < dou;
      const slips = orders.filter((one) => one.isSlip && !one.isRefunded && isSpent(one));
      const wrong = slips.length > 0 && random.pick(slips);
      if (wrong && atDesk(wrong, "未到账")) {
        Object.assign(wrong, { isRefunded: true, isOwed: true });
        return note("taken back though spent");
      }
      await steps.order!();
      const order = orders.at(-1)!;
      // An unpaid order can be marked as paid by the operator whatever its pay type, so the button
      // has to be there.
      expect(atDesk(order, "已支付")).toBe(true);
      Object.assign(order, { creditedAt: now(), isSlip: true });
      note("credited by mistake");
    },
    refund() {
      const order = random.pick(orders);
      if (!atDesk(order, "退款")) return;
      // Orders of 18 are refunded and that is undone at once, so the books stay as they are. The
      // second button is pressed only for these, because it is the last condition.
      if (!order.isSlip && order.dou === 18 && atDesk(order, "未退款")) return note("not refunded after all");
      order.isRefunded = true;
      note(order.isLate ? "refunded to who was gone" : "refunded");
    },
    async invoice(phone: string = random.pick(people)) {
      const path = "/payment/invoiceRecord";
      const { data } = await back.call("POST", `${path}/getInvoiceOrderList`, {}, tokens.get(phone));
      const chosen = (data.records as { id: number; totalFeeYuan: number; billed: number }[]).filter(() =>
        random.chance(0.5),
      );
      if (chosen.length === 0) return;
      const form = { headerType: 2, headerContent: "三河", taxpayerIdentificationNumber: "1310", email: "a@b.cn" };
      await ask(phone, `${path}/applyInvoice`, { ...form, orderIds: chosen.map(({ id }) => id).join() });
      const { amount } = back.world.coins.invoices.where("userId", idOf(phone)).at(-1)!;
      // The invoice must cover exactly the open rest of the chosen recharges, including one of
      // which a part was billed earlier.
      expect(amount).toBe(chosen.reduce((sum, { totalFeeYuan }) => sum + totalFeeYuan, 0));
      note(chosen.some(({ billed }) => billed > 0) ? "invoiced what had come back" : "asked for an invoice");
    },
    payOut: () => new Payouts(back).send(transferFor(back)),
    payByHand() {
      const { payouts } = back.world.coins;
      const left = payouts.peekWhere("state", random.pick(["byHand", "failed"] as const))[0];
      // Has to be read before the button is pressed, since the payout's state is another one
      // afterwards.
      const isHeld = left && new Payouts(back).isHeld(left);
      if (!left || !atDesk(left, random.pick(["已支付", "失败"]), "payouts")) return;
      const { state } = payouts.peek(left.id)!;
      // For every fifth id the operator says paid and then takes it back. Nothing is given in that
      // case, and the interview is left out of the comparison of visits.
      if (state === "paid" && left.id % 5 === 0) {
        judged.add(left.id);
        if (atDesk(left, "未支付", "payouts")) return note("not paid after all");
      }
      if (state === "paid") give(left);
      if (state === "paid" && isHeld) {
        judged.add(left.id);
        note("noted late");
      }
      note(`${state} by hand`);
    },
    async buy() {
      const phone = random.pick(people);
      // Job seekers choose among the goods of the kind REFRESH and recruiters among all others:
      // the two conditions must both hold or both fail.
      const good = random.pick(GOODS.filter(({ kind }) => (kind === "REFRESH") === SEEKERS.includes(phone)));
      const num = random.int(1, 3);
      const price = good.currentPrice * num;
      const id = idOf(phone);
      const canPay = balanceOf(back, id) >= price;
      const { code } = await ask(phone, "/prop/order/directBuy", { productId: good.id, num });
      // Works in both directions: a purchase must succeed when the balance just covers the price,
      // and fail when one coin is missing.
      expect(code === 200).toBe(canPay);
      if (canPay) spent.set(id, (spent.get(id) ?? 0) + price);
      note(canPay ? "bought" : "too dear");
    },
    async activate() {
      const phone = random.pick(people);
      const { data } = await back.call("GET", "/prop/myProps?status=0", undefined, tokens.get(phone));
      if (!data?.length) return;
      const { id, propType, num } = random.pick(data as { id: number; propType: number; num: number }[]);
      const type = propType === 2 ? "CHAT" : propType === 3 ? "EXPOSURE" : "REFRESH";
      const answer = await ask(phone, "/prop/activate", {
        belongId: id,
        type,
        postId: type === "EXPOSURE" ? reds[0] : null,
      });
      if (answer.data?.code !== 0) return;
      // Exactly one less, also when the request was sent twice with the same key.
      expect(back.world.props.bundles.get(id)!.num).toBe(num - 1);
      note("activated");
    },
    async handOut() {
      const chief = new Members(back).administrator(companyId);
      const to = random.pick(RECRUITERS);
      if (!chief) return;
      const { data } = await back.call("GET", "/prop/assignList", undefined, tokens.get(chief.phone));
      const users = [{ userId: idOf(to), num: 1 }];
      const answer = await ask(chief.phone, "/prop/appAssign", { belongId: data?.[0]?.id ?? 0, users });
      if (answer.data?.code === 0) note("handed out");
    },
    async close() {
      const phone = random.pick(RECRUITERS);
      // The post is picked for each way separately, so one may be closed while another is put up.
      // Closed posts are wanted, as invitations and props have to cope with them.
      for (const way of ["over", "up"]) await ask(phone, `/post/publishPost/${way}`, { postId: random.pick(reds) });
    },
    async invite() {
      const last = back.world.interviews.interviews.look().at(-1);
      const isSame = (phone: string) => [last?.recruiterId, last?.jobSeekerId].includes(idOf(phone));
      // Half of the time the two people of the last interview meet again, which moves their hour.
      // The filter keeps the order of people, so the job seeker comes first and the recruiter
      // second.
      const again = random.chance(0.5) ? people.filter(isSame) : [];
      const [to, by] = again.length === 2 ? again : [random.pick(SEEKERS), random.pick(RECRUITERS)];
      await invite(by!, to!, now() + random.pick([HOUR / 2, HOUR, random.int(2, 48) * HOUR]));
      for (const next of ["report", "agree", "arrive", "complain", "judge"])
        if (random.chance(0.7)) await steps[next]!();
    },
    /** Colleagues invite somebody for about the same hour, and then whatever may happen does. */
    async compete() {
      const to = random.pick(SEEKERS);
      const from = now() + 2 * HOUR;
      // The hours lie at most 45 minutes apart, close enough for several recruiters to compete for
      // one visit.
      for (const by of RECRUITERS) await invite(by, to, from + random.int(0, 3) * (HOUR / 4));
      for (const _ of RECRUITERS) await steps.agree!();
      // Between 45 and 105 minutes pass, which leaves 15 to 75 minutes to the earliest possible
      // hour.
      back.clock.advance(random.int(3, 7) * (HOUR / 4));
      const next = [
        "cancel",
        "arrive",
        "vouch",
        "confirm",
        "payOut",
        "payByHand",
        "invite",
        "leave",
        "ban",
        "complain",
        "judge",
      ];
      for (let nth = random.int(3, 8); nth > 0; nth--)
        await steps[random.chance(0.4) ? "arrive" : random.pick(next)]!();
    },
    /** The administrator pays for a colleague who has nothing, and has the rest invoiced. Some of it comes back later. */
    async help() {
      const administrator = new Members(back).administrator(companyId)?.id ?? 0;
      const by = RECRUITERS.find(
        (phone) => idOf(phone) !== administrator && balanceOf(back, idOf(phone)) < PACKETS[1]!,
      );
      const buyer = RECRUITERS.find((phone) => idOf(phone) === administrator);
      if (!by || !buyer) return;
      await steps.order!(buyer as never);
      await steps.pay!(orders.at(-1) as never);
      await invite(by, random.pick(SEEKERS), now() + HOUR);
      // The first invoice covers what the envelope leaves open. If the cancelling brings coins
      // back, the second one can bill that rest too.
      if (random.chance(0.5)) for (const next of ["invoice", "cancel", "invoice"]) await steps[next]!(buyer as never);
    },
    /** At the door, by recruiters who have spent the rest: what the old hour keeps is enough. Then whatever may happen does. */
    async move() {
      const [to, by, nth] = [random.pick(SEEKERS), random.pick(RECRUITERS), anyPost()];
      await invite(by, to, now() + HOUR, nth);
      const last = back.world.interviews.interviews.look().at(-1);
      // A refused invitation leaves somebody else's interview at the end, and going on with that
      // one would test nothing.
      if (last?.recruiterId !== idOf(by) || last.jobSeekerId !== idOf(to)) return;
      const about = { interviewRecordId: last.id };
      await inTurn(() => say(accountOf(back, to), 1, accountOf(back, by), "interview_agree", about));
      for (const phone of RECRUITERS) {
        const [id, rest] = [idOf(phone), balanceOf(back, idOf(phone))];
        if (rest <= 0 || random.chance(0.3)) continue;
        // Spends exactly what is left, so the balance is 0 and the next invitation can only be
        // covered by what the old hour keeps. The books need the same amount, or the next check
        // fails.
        await inTurn(() => moveCoins(back, id, -rest, "purchase"));
        spent.set(id, (spent.get(id) ?? 0) + rest);
      }
      const next = ["agree", "decline", "cancel", "arrive", "vouch", "confirm", "payOut", "wait", "invite", "leave"];
      for (let times = random.int(1, 5); times > 0; times--) {
        const before = balanceOf(back, idOf(by));
        await invite(by, to, now() + random.pick([HOUR / 4, HOUR, DAY]), random.chance(0.7) ? nth : anyPost());
        // Counts only if this invitation has pushed the balance further below zero. One already at
        // -200 that stays there isn't counted.
        if (balanceOf(back, idOf(by)) < Math.min(0, before)) note("moved with what was kept");
        for (const name of next) if (random.chance(0.2)) await steps[name]!();
      }
    },
    agree: inInterview(1, "interview_agree"),
    decline: inInterview(1, "interview_refuse"),
    cancel: inInterview(2, "interview_cancel"),
    arrive: inInterview(1, "interview_sign_in", (one) => {
      // Goes to one minute before the hour if the invitation was accepted: with an hour to go, 59
      // minutes pass. Never backwards, since turning back is a step of its own.
      if (one.answer?.isYes) back.clock.advance(Math.max(0, one.from - now() - MINUTE));
    }),
    end: inInterview(2, "interview_send_result"),
    async confirm() {
      const came = back.world.interviews.interviews.look().findLast(({ signedInAt }) => signedInAt !== null);
      const phone = RECRUITERS.find((one) => came && idOf(one) === witnessOf(back, came));
      if (phone) await ask(phone, "/coins/redEnvelopeLog/recruiterSure", { id: came!.id, payType: 1 });
    },
    /** Whoever pays lets in who is there and can't sign in. */
    async vouch() {
      const one = back.world.interviews.interviews.look().at(-random.int(1, 3));
      // Vouching is tried a minute, an hour and two hours ahead, so it is also tried at times when
      // it may be refused. Only an accepted one is counted.
      if (one?.answer?.isYes) back.clock.advance(Math.max(0, one.from - now() - random.pick([MINUTE, HOUR, 2 * HOUR])));
      const phone = RECRUITERS.find((phone) => one && idOf(phone) === witnessOf(back, one));
      if (!phone || one!.signedInAt !== null) return;
      const { data } = await ask(phone, "/coins/redEnvelopeLog/recruiterSure", { id: one!.id, payType: 1 });
      if (data?.code === 0) note("vouched");
    },
    /** The recruiter says that nobody has come. */
    async complain() {
      const came = back.world.interviews.interviews.look().findLast(({ from }) => from <= now() + HOUR);
      const phone = RECRUITERS.find((one) => came && idOf(one) === witnessOf(back, came));
      if (!phone || !came) return;
      if (random.chance(0.5)) back.clock.advance(Math.max(0, came.from + HOUR - now()));
      // The picture has to exist as a file of the one who complains, since the complaint names it
      // as its proof.
      const file = `license/${idOf(phone)}/a.png`;
      await inTurn(() => back.world.storage.objects.set(file, { owner: idOf(phone) }));
      const about = { respondent: came.jobSeekerId, interviewRecordId: came.id, typeId: 12, reasonIds: 1 };
      const proof = { reasonContent: "没有来", imgUrls: `[/storage/${file}]` };
      if ((await ask(phone, "/system/complaintRecord", { ...about, ...proof })).code === 200) note("complained");
    },
    /** The job seeker says so of the recruiter, also of one who calls it off at the last minute. */
    async report() {
      const last = back.world.interviews.interviews.look().findLast(({ cancelled }) => cancelled);
      const phone = SEEKERS.find((one) => idOf(one) === last?.jobSeekerId);
      if (!phone || !last) return;
      const about = { respondent: last.recruiterId, interviewRecordId: last.id, typeId: 1306, reasonIds: 1 };
      const answer = await ask(phone, "/system/complaintRecord", { ...about, reasonContent: "没有人" });
      if (answer.code === 200) note("reported");
    },
    /** Also anew, and the other way. */
    async judge() {
      const [complaint] = back.world.support.complaints.newest(3).filter(({ interviewId }) => interviewId !== null);
      const status = random.pick([0, 1, 2] as const);
      if (!complaint) return;
      // Marked before the verdict is settled, also if that is refused. It only widens the
      // exceptions of the later comparisons.
      judged.add(complaint.interviewId!);
      await inTurn(() => {
        const one = back.world.support.complaints.get(complaint.id)!;
        one.status = status;
        new NoShows(back).settle(one);
      });
      note(`judged ${status}`);
    },
    /** What happens until the ban is lifted leaves nothing that could be refunded and isn't. */
    async ban() {
      const phone = random.pick(people);
      if (!(await inTurn(() => banAccount(back, accountOf(back, phone))))) return;
      for (const name of ["arrive", "wait", "judge", "payByHand"]) if (random.chance(0.5)) await steps[name]!();
      const orders = new Orders(back);
      // Asked while the ban holds. Some order of this person must be in the list of refunds owed
      // exactly if one of theirs can be refunded.
      const owed = orders.owed();
      const all = back.world.coins.orders.peekWhere("userId", idOf(phone));
      expect(
        all.some(({ id }) => owed.has(id)),
        `${phone} banned`,
      ).toBe(all.some(orders.canRefund));
      await inTurn(() => unbanAccount(back, accountOf(back, phone)));
      await signIn(phone);
      note("banned");
    },
    wait: () => back.clock.advance(random.pick([MINUTE / 2, MINUTE, HOUR, 6 * HOUR, DAY])),
    /** What happens meanwhile is right once the time is the same again. */
    async turnBack() {
      const time = now();
      const { interviews } = back.world.interviews;
      const isOver = (one: DeepReadonly<Interview>) => (envelopeEnd(one) ?? Infinity) <= now();
      const over = interviews.look().filter(isOver);
      back.clock.advance(-random.pick([MINUTE, HOUR, DAY, 3 * DAY]));
      // Envelopes that had ended and run again at the earlier time. What they had returned may be
      // spent by now, so asking for it anew can lead into debt.
      for (const one of over) if (!isOver(one)) reopened.add(one.id);
      // The list of names is made further down, which is fine because no step runs before that. It
      // contains this step too, so the clock may be turned back several times over.
      const some = names.filter((name) => name !== "cancelAccount"); // what they have paid is decided by the time
      for (let nth = random.int(1, 4); nth > 0; nth--) await steps[random.pick(some)]!();
      // In the past only the limit of the debt is checked. The full equations follow after the
      // step, when the clock has caught up again.
      for (const phone of people)
        expect(balanceOf(back, idOf(phone)), `${phone} back in time`).toBeGreaterThanOrEqual(-owedBy(idOf(phone)));
      back.clock.advance(Math.max(0, time - now()));
    },
    async handOver() {
      const members = new Members(back);
      const heir = accountOf(back, random.pick(RECRUITERS));
      const administrator = members.administrator(companyId);
      if (!administrator || administrator.id === heir.id || !heir.recruiter?.corporationId) return;
      await inTurn(() =>
        members.handOver(back.world.account.accounts.get(administrator.id)!, accountOf(back, heir.phone)),
      );
      note("handed over");
    },
    async leave() {
      const one = accountOf(back, random.pick(RECRUITERS));
      const members = new Members(back);
      const isGone =
        one.recruiter!.corporationId &&
        (await inTurn(() => {
          members.mustBeFree(accountOf(back, one.phone));
          members.leave(accountOf(back, one.phone), accountOf(back, one.phone));
        }));
      if (isGone) note("left");
    },
    async join() {
      const one = RECRUITERS.find((phone) => !accountOf(back, phone).recruiter!.corporationId);
      const members = new Members(back);
      // The first one to join a company without an administrator becomes it. Without this, once
      // everybody had left, nobody could help or hand out props any more.
      const isAdministrator = !members.administrator(companyId); // who founds it anew
      const company = back.world.market.companies.peek(companyId)!;
      if (!one) return;
      await inTurn(() => {
        members.join(accountOf(back, one), company, 3, { isAdministrator });
        accountOf(back, one).recruiter!.step = Step.home;
      });
    },
    /** And begins anew with the same number. */
    async cancelAccount() {
      const phone = random.pick(people);
      const { id } = accountOf(back, phone);
      // The promise is made inside the turn and awaited after it. It stays undefined when the
      // account isn't free to go, and then the step ends without touching the books.
      let forgotten: Promise<void> | undefined;
      await inTurn(() => {
        new Members(back).mustBeFree(accountOf(back, phone));
        forgotten = cancelAccount(back, accountOf(back, phone));
      });
      if (!forgotten) return;
      // Has to be noted for the old id before the person signs in again. What was unpaid now and
      // is paid later is money for somebody who is gone, and must be refundable.
      for (const order of orders.filter(({ userId }) => userId === id)) order.isLate = !isPaid(order);
      await forgotten;
      expect(back.world.coins.movements.where("userId", id)).toEqual([]);
      await signIn(phone);
      note("accounts cancelled");
    },
  };

  const rare = ["leave", "cancelAccount", "handOver", "ban"];
  // A common step stands ten times in the list and a rare one once, so the four that end a
  // membership or shut somebody out leave the others enough time to build something up.
  const names = Object.keys(steps).flatMap((name) => Array(rare.includes(name) ? 1 : 10).fill(name) as string[]);
  // Paying, refusing and refunding pick from the orders and need at least one to be there.
  await steps.order!();
  for (let nth = 0; nth < STEPS; nth++) {
    const name = random.pick(names);
    await steps[name]!();
    if (random.chance(0.005)) restart();
    check(`after ${name}, step ${nth} of seed ${SEED}`);
  }

  // For people who have left, a refund is on offer exactly if their money came after they had gone
  // and hasn't been returned. Asking presses the button as well, so each order is asked about
  // once.
  for (const order of orders.filter(({ userId }) => !people.some((phone) => idOf(phone) === userId)))
    expect(atDesk(order, "退款"), order.number).toBe(order.isLate && isPaid(order) && !order.isRefunded);

  // Whoever has come gets their red envelope, once.
  back.clock.advance(30 * DAY);
  // The last round pays whatever is left. Money that had gone earlier without the backend hearing
  // of it is confirmed here but not given again.
  await new Payouts(back).send(async (payout) => {
    if (!transferred.has(payout.number)) give(payout);
    return "paid";
  });
  const { payouts } = back.world.coins;
  // Taken off its object, so the function has to work without being called on it.
  const { isHeld } = new Payouts(back);
  const { interviews } = back.world.interviews;
  for (const one of interviews.look()) {
    const { id, signedInAt, packet } = one;
    const payout = payouts.peek(id);
    if (!payout || !isHeld(payout))
      expect(payout !== undefined, `interview ${id}`).toBe(signedInAt !== null && packet > 0);
    if (signedInAt === null) continue;
    const visit = visitOf(one);
    // A verdict may say otherwise, and who cancels their account before it is confirmed goes without.
    if (visit.some(({ id, absence }) => judged.has(id) || reopened.has(id) || absence === "claimed")) continue;
    // Those who cancelled their account have another id now, and their old interviews are no
    // longer compared.
    if (!SEEKERS.some((phone) => idOf(phone) === one.jobSeekerId)) continue;
    // Also what the operator has still to pay.
    const sum = visit.reduce((all, other) => all + (payouts.peek(other.id)?.amount ?? 0), 0);
    const came = visit.filter((other) => other.signedInAt !== null);
    const most = Math.max(...came.map((other) => offered.get(other.id)!));
    // Whoever has come gets at least the highest envelope offered among the interviews they signed
    // in to. With 200, 10 and 20 for one visit that is 200.
    expect(sum, `visit ${id}`).toBeGreaterThanOrEqual(most);
    // Those of an hour before and an hour after may be two visits.
    const isOne = visit.every((other) => visitOf(other).length === visit.length);
    // If the first and second interview belong together and the second and third, but not the
    // first and third, the sizes are 2, 3 and 2. That may be two visits, so only the lower limit
    // holds; otherwise the sum must be exact.
    if (isOne) expect(sum, `visit ${id}`).toBe(most);
  }
  // What people have really got agrees with what the backend says: the full amount once for a paid
  // one, and nothing for any other state.
  for (const { id, state, amount } of payouts.look())
    expect(got.get(id) ?? 0, `${state} payout ${id}`).toBe(state === "paid" ? amount : 0);

  const figures = { orders: orders.length, paid: orders.filter(isPaid).length, ...done };
  if (process.env.RANDOM_STEPS) console.log(figures);
  const common = [
    "bought",
    "activated",
    "refunded",
    "taken back though spent",
    "paid again",
    "paid to the operator",
    "invited",
    "invited with help",
    "moved with what was kept",
    "invoiced what had come back",
    "interview_sign_in",
    "vouched",
    "complained",
    "judged 1",
    "banned",
    "paid out",
  ];
  // Without this, a run in which nearly everything was refused would pass as well. It also means
  // that a run with very few steps can fail here merely because something hasn't happened yet.
  expect(Object.keys(figures)).toEqual(expect.arrayContaining([...common, "handed over", "left", "restarts"]));
}, 600_000);
