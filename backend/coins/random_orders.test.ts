import { copyFileSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { createBackend } from "../app.ts";
import { chatBetween } from "../chat/chats.ts";
import { DAY, HOUR, MINUTE } from "../clock.ts";
import { GOODS } from "../props/goods.ts";
import { Random } from "../random.ts";
import { Store } from "../store/store.ts";
import { accountOf, type Envelope, tryOut } from "../testing.ts";
import { balanceOf } from "./coins.ts";
import { PRODUCTS } from "./orders.ts";
import type { Owner } from "./world.ts";

/** RANDOM_STEPS=10000 RANDOM_SEED=7 npx vitest run backend/coins looks longer, and elsewhere. */
const STEPS = Number(process.env.RANDOM_STEPS ?? 3000);
const SEED = Number(process.env.RANDOM_SEED ?? 1);

const folder = mkdtempSync(join(tmpdir(), "orders-"));
afterAll(() => rmSync(folder, { recursive: true }));

/** What a person has paid for, as they remember it. */
interface Paid {
  owner: Owner;
  number: string;
  ticket: string;
  dou: number;
  payType: number;
  productId: number;
  creditedAt: number;
  isRefunded: boolean;
}

/** A red envelope: what the company and the recruiter have given for it, and until when it is kept as things stand. */
interface Kept {
  parts: Partial<Record<Owner, number>>;
  until: number;
}

test("whatever happens, a balance is what was paid in less what was spent", async () => {
  const file = join(folder, "data.sqlite");
  copyFileSync(process.env.SAMPLE_WORLD!, file);
  const realNow = Date.now();
  const open = () => {
    const store = new Store(file, false);
    return tryOut(createBackend({ store, standIns: true, now: () => realNow }));
  };
  let back = open();
  const random = new Random(SEED);
  const now = () => back.clock.now();

  const phones = ["13903160001", "13903160002", "13803160001", "13803160002"] as const;
  const people: { owner: Owner; dignity: 1 | 2; token: string }[] = [];
  for (const phone of phones) {
    const { id, recruiter } = accountOf(back, phone);
    const isCompany = recruiter?.role === "1";
    const owner: Owner = isCompany ? `company/${Number(recruiter.corporationId)}` : `user/${id}`;
    const dignity = recruiter ? 2 : 1;
    people.push({ owner, dignity, token: await back.signIn(phone, dignity) });
  }
  // Invitations come out of what the company has, or the recruiter: theirs begins again here.
  const { interviews, contacts } = back.world.interviews;
  for (const [id] of interviews.entries()) interviews.delete(id);
  const recruiter = accountOf(back, phones[2]);
  contacts.set(recruiter.id, [{ id: 7, name: "王经理", phone: "13800001111", createTime: 0, updateTime: 0 }]);
  const red = back.world.market.posts.where("belonger", recruiter.id).find(({ type }) => type === 0)!;
  Object.assign(red, { redPacket: 1, packetMoney: 50, status: 1 });
  for (const one of back.world.coins.movements.look()) if (one.at > now()) back.world.coins.movements.delete(one.id);
  back.store.commit();

  const orders: Paid[] = [];
  const envelopes = new Map<number, Kept>();
  const began = new Map(people.map(({ owner }) => [owner, balanceOf(back, owner)]));
  began.set(`user/${recruiter.id}`, balanceOf(back, `user/${recruiter.id}`));
  const spent = new Map<Owner, number>();
  const done: Record<string, number> = {};
  const note = (what: string) => {
    done[what] = (done[what] ?? 0) + 1;
  };

  const isPaid = ({ creditedAt }: Paid) => creditedAt <= now();
  const expected = (owner: Owner) =>
    began.get(owner)! +
    orders
      .filter((one) => one.owner === owner && isPaid(one) && !one.isRefunded)
      .reduce((sum, one) => sum + one.dou, 0) -
    (spent.get(owner) ?? 0) -
    [...envelopes.values()].reduce((sum, { parts, until }) => sum + (now() < until ? (parts[owner] ?? 0) : 0), 0);

  const restart = () => {
    back.store.close();
    back = open();
    note("restarts");
  };

  /** Now and then the answer is lost, or the process ends before it arrives, and the app asks again. */
  const ask = async (token: string, path: string, body: object): Promise<Envelope> => {
    const key = crypto.randomUUID();
    const send = async () => {
      const headers = { Velmora: token, "Idempotency-Key": key };
      const request = { method: "POST", headers, body: JSON.stringify(body) };
      return (await back.fetch(new Request(`http://localhost/vl-api${path}`, request))).json();
    };
    const answer = await send();
    if (!random.chance(0.15)) return answer;
    if (random.chance(0.1)) restart();
    note("lost answers");
    expect(await send()).toEqual(answer);
    return answer;
  };

  const atDesk = (order: Paid, label: string) => {
    const entries = back.desk.find(({ id }) => id === "orders")!.entries();
    const shown = entries.find(({ text }) => text?.endsWith(order.number));
    const action = shown?.actions?.find((one) => one.label === label);
    action?.run("");
    back.store.commit();
    return action !== undefined;
  };

  const say = async (dignity: 1 | 2, event: string, data: Record<string, unknown>) => {
    const [from, to] = [accountOf(back, phones[0]), accountOf(back, phones[2])];
    const sides = dignity === 1 ? { from, to } : { from: to, to: from };
    const chat = chatBetween(back, from.id, to.id)!;
    const saying = { chat, ...sides, dignity, at: now(), data };
    return back.store
      .turn(() => {
        back.said[event]!(saying);
        return true;
      })
      .then(
        () => true,
        () => false,
      );
  };
  const latest = () => back.world.interviews.interviews.look().at(-1);

  const steps: Record<string, () => Promise<unknown> | unknown> = {
    async order() {
      const { owner, token } = random.pick(people);
      const { id: productId, dou } = random.pick(PRODUCTS);
      const payType = random.pick([1, 2, 4]);
      const { data } = await ask(token, "/pay/createOrder", { productId, payType, code: "wx" });
      const number = data.data.orderId;
      const { ticket } = back.world.coins.orders.where("number", number)[0]!;
      orders.push({ owner, number, ticket, dou, payType, productId, creditedAt: Infinity, isRefunded: false });
    },
    async pay() {
      const order = random.pick(orders);
      const later = random.chance(0.3);
      if (order.payType === 4) {
        const { token } = people.find(({ owner }) => owner === order.owner)!;
        const receipt = `${PRODUCTS.find(({ id }) => id === order.productId)!.appleProductId}/${order.number}`;
        await ask(token, "/pay/apple/native/notify", { orderNo: order.number, receipt });
      } else await ask("", "/pay/notify", { ticket: order.ticket, later });
      if (order.creditedAt < Infinity) note("paid again");
      order.creditedAt = Math.min(order.creditedAt, now() + (later && order.payType !== 4 ? MINUTE : 0));
    },
    refuse() {
      const order = random.pick(orders);
      if (!atDesk(order, "拒绝")) return;
      order.creditedAt = Infinity; // it may have been on its way
      note("refused");
    },
    refund() {
      const order = random.pick(orders);
      if (!atDesk(order, "退款")) return;
      order.isRefunded = true;
      note("refunded");
    },
    async buy() {
      const { owner, dignity, token } = random.pick(people);
      const good = random.pick(GOODS.filter(({ kind }) => (kind === "REFRESH") === (dignity === 1)));
      const num = random.int(1, 3);
      const price = good.currentPrice * num;
      const canPay = expected(owner) >= price;
      const { code } = await ask(token, "/prop/order/directBuy", { productId: good.id, num });
      expect(code === 200).toBe(canPay);
      if (canPay) spent.set(owner, (spent.get(owner) ?? 0) + price);
      note(canPay ? "bought" : "too dear");
    },
    async activate() {
      const { token } = random.pick(people);
      const { data } = await back.call("GET", "/prop/myProps?status=0", undefined, token);
      if (data.length === 0) return;
      const { id, propType, num } = random.pick(data as { id: number; propType: number; num: number }[]);
      const type = propType === 2 ? "CHAT" : propType === 3 ? "EXPOSURE" : "REFRESH";
      const postId = type === "EXPOSURE" ? red.id : null;
      const answer = await ask(token, "/prop/activate", { belongId: id, type, postId });
      if (answer.data.code !== 0) return;
      expect(back.world.props.bundles.get(id)!.num).toBe(num - 1);
      note("activated");
    },
    async invite() {
      const data = {
        jobId: red.id,
        contactId: 7,
        interviewTime: now() + random.int(1, 48) * HOUR,
        redEnvelopeType: 1,
        redEnvelopeCount: 50,
        workPlaceLat: "39.98",
        workPlaceLng: "116.80",
      };
      const company: Owner = `company/${red.companyId}`;
      const ofCompany = Math.min(expected(company), data.redEnvelopeCount);
      if (!(await say(2, "interview_initiator", data))) return;
      const { id, from, signedInAt } = latest()!;
      const before = envelopes.get(id);
      const parts = { [company]: ofCompany, [`user/${recruiter.id}`]: data.redEnvelopeCount - ofCompany };
      const isKept = before && now() < before.until; // the same invitation, asked anew
      envelopes.set(id, { parts: isKept ? before.parts : parts, until: signedInAt === null ? from : Infinity });
      note("invited");
    },
    async answer() {
      const one = latest();
      const isYes = random.chance(0.7);
      if (!one || !(await say(1, isYes ? "interview_agree" : "interview_refuse", { interviewRecordId: one.id })))
        return;
      const kept = envelopes.get(one.id)!;
      if (kept.until < Infinity) kept.until = isYes ? one.from + HOUR : now();
      note(isYes ? "agreed" : "declined");
    },
    async cancel() {
      const one = latest();
      const data = { interviewRecordId: one?.id, interviewCancelReason: "有事" };
      if (!one || !(await say(2, "interview_cancel", data))) return;
      const kept = envelopes.get(one.id)!;
      if (kept.until < Infinity) kept.until = now();
      note("cancelled");
    },
    async arrive() {
      const one = latest();
      if (one?.answer?.isYes) back.clock.advance(Math.max(0, one.from - now() - MINUTE));
      if (!one || !(await say(1, "interview_sign_in", { interviewRecordId: one.id }))) return;
      envelopes.get(one.id)!.until = Infinity;
      note("earned");
    },
    end: () => back.call("PUT", `/interview/interviewRecord/endInterview/${latest()?.id}`, undefined, people[2]!.token),
    wait: () => back.clock.advance(random.pick([MINUTE / 2, MINUTE, HOUR, 6 * HOUR, DAY])),
  };

  await steps.order!();
  const names = Object.keys(steps);
  for (let nth = 0; nth < STEPS; nth++) {
    const name = random.pick(names);
    await steps[name]!();
    if (random.chance(0.005)) restart();
    for (const owner of began.keys()) {
      const balance = balanceOf(back, owner);
      expect(balance, `${owner} after ${name}, step ${nth} of seed ${SEED}`).toBe(expected(owner));
      expect(balance).toBeGreaterThanOrEqual(0);
    }
  }

  for (const { number, creditedAt } of orders) {
    const { id } = back.world.coins.orders.where("number", number)[0]!;
    const credits = back.world.coins.movements.where("of", id).filter(({ cause }) => cause === "deposit");
    expect(credits).toHaveLength(creditedAt < Infinity ? 1 : 0);
  }
  const figures = { orders: orders.length, paid: orders.filter(isPaid).length, ...done };
  if (process.env.RANDOM_STEPS) console.log(figures);
  const common = ["bought", "too dear", "activated", "refunded", "paid again", "invited", "cancelled", "lost answers"];
  expect(Object.keys(figures)).toEqual(expect.arrayContaining([...common, "restarts"]));
}, 600_000);
