import { Dignity, PostStatus } from "../../src/shared/codes.ts";
import { PayType } from "../../src/shared/pay_type.ts";
import type { Account } from "../account/world.ts";
import { begunAt } from "../chat/chats.ts";
import { Clock, DAY } from "../clock.ts";
import { Orders, PRODUCTS } from "../coins/orders.ts";
import type { Order } from "../coins/world.ts";
import type { Backend } from "../kit.ts";
import { isAdministrator } from "../market/membership.ts";
import { Cards, paysForChats } from "./cards.ts";
import { GOODS, KINDS } from "./goods.ts";
import type { Bundle } from "./world.ts";

const WAYS = Object.values(PayType);

/** Sample recharges of companies: enough for red envelopes, next to nothing, something. */
const FUNDS = [[648, 298], [6], [298]];

/** The exposure card has been active for so many days. */
const EXPOSED = 9;
const countOf = <T>(all: readonly T[], one: T) => all.filter((other) => other === one).length;

/** The goods that are bought here. */
const Goods = { refresh: 1, refreshes: 3, chat: 13, exposure: 22 };

/** The back end as it was so many days ago. */
function doing(backend: Backend, days: number, account: Account, dignity: Dignity) {
  const now = backend.clock.now();
  const then = { ...backend, clock: new Clock(backend.world.facts, () => now - days * DAY) };
  const me = { account, dignity, token: "" };
  const orders = new Orders(then);
  const cards = new Cards(then);
  const pay = (...prices: number[]): Order[] =>
    prices.map((price, nth) => {
      const order = orders.make(
        me,
        PRODUCTS.find((one) => one.price === price)!.id,
        WAYS[(Math.floor(days) + nth) % WAYS.length]!,
      );
      orders.pay(order);
      return order;
    });
  const buy = (goodId: number, num = 1) => {
    const good = GOODS.find(({ id }) => id === goodId);
    return cards.buy(me, good, num);
  };
  const use = ({ id, kind }: Bundle, postId: number | null = null) => cards.use(me, id, kind, postId);
  return { me, orders, cards, pay, buy, use };
}

/** All that the sample people own has been paid for. Those whose numbers the README names have bought and used the most. */
export function letPeopleBuy(backend: Backend): void {
  const { account, market } = backend.world;
  const before = (days: number, one: Account, dignity: Dignity) => doing(backend, days, one, dignity);
  const seekers = market.resumes.look().map(({ userId }) => account.accounts.get(userId)!);
  const [administrator, ...others] = account.accounts.look().filter(isAdministrator);

  const followSeeker = (seeker: Account) => {
    const { pay, buy } = before(40, seeker, Dignity.jobSeeker);
    pay(30, 18);
    const refreshes = buy(Goods.refreshes);
    for (const days of [30, 21, 10, 3]) before(days, seeker, 1).use(refreshes);
  };

  const followCompany = (administrator: Account) => {
    const companyId = Number(administrator.recruiter!.corporationId);
    const first = before(85, administrator, Dignity.recruiter);
    const invoice = first.orders.invoice(first.pay(648, 648, 648), {
      headerType: 2,
      header: market.companies.get(companyId)!.name,
      taxNumber: "91131082MA0A1B2C3D",
      email: "caiwu@example.com",
      companyAddress: "",
      companyPhone: "",
      companyBank: "",
      companyBankAccount: "",
      remark: "",
    });
    first.orders.issueInvoice(invoice.id);
    const chats = first.buy(Goods.chat, 8);

    for (const [nth, price] of [648, 298, 298, 128, 68, 18, 18, 6, 6].entries())
      before(60 - 4.3 * nth, administrator, 2).pay(price);

    const { cards, buy, use } = before(15, administrator, Dignity.recruiter);
    const colleagues = account.accounts.where("recruiter.corporationId", String(companyId)).slice(1);
    const given = colleagues.map(({ id, recruiter }) => ({ userId: id, name: recruiter!.outName ?? "", num: 1 }));
    cards.handOut(companyId, [chats], given);
    for (const one of colleagues) {
      const { me, cards, use } = before(14, one, Dignity.recruiter);
      for (const bundle of cards.unused(me)) use(bundle);
    }
    use(chats);

    buy(Goods.exposure, 4);
  };

  for (const [nth, one] of others.entries())
    before(90, one, Dignity.recruiter).pay(...FUNDS[(nth + 1) % FUNDS.length]!);
  for (const [nth, one] of seekers.entries()) {
    if (nth % 20 !== 19) continue;
    const { pay, buy } = before(40, one, Dignity.jobSeeker);
    pay(6);
    before(0, one, Dignity.jobSeeker).use(buy(Goods.refresh));
  }
  followCompany(administrator!);
  followSeeker(seekers[0]!);
}

/** Recruiters with a chat card have begun their chats by it, and an exposure card works for the post that most have written about. */
export function letCardsPay(backend: Backend): void {
  const { account, chat, market, props } = backend.world;
  const bundle = props.bundles.look().find(({ kind }) => KINDS[kind].worksFor === "post")!;
  const administrator = account.accounts.look().find(isAdministrator)!;
  const since = backend.clock.now() - EXPOSED * DAY;
  const talks = chat.chats.where("recruiterId", administrator.id).filter((one) => begunAt(backend, one) > since);
  const isOpen = (id: number | null) => market.posts.peek(id ?? 0)?.status === PostStatus.OPEN;
  const about = talks.map(({ positionId }) => positionId).filter(isOpen);
  const most = about.reduce((a, b) => (countOf(about, b) > countOf(about, a) ? b : a));
  doing(backend, EXPOSED, administrator, 2).use(bundle, most);
  for (const [nth, { userId }] of market.resumes.look().slice(0, 60).entries()) {
    const { me, cards } = doing(backend, EXPOSED - 1 - (nth % 6), account.accounts.get(userId)!, Dignity.jobSeeker);
    cards.atWork.noteShown(me, [most!]);
  }
  for (const card of props.uses.look().filter(paysForChats)) {
    const me = { account: account.accounts.get(card.userId)!, dignity: Dignity.recruiter, token: "" };
    for (const one of chat.chats.where("recruiterId", card.userId)) {
      const at = begunAt(backend, one);
      const then = { ...backend, clock: new Clock(backend.world.facts, () => at) };
      if (one.begunBy === Dignity.recruiter && at > card.at)
        new Cards(then).reach(me, one.jobSeekerId, props.uses.get(card.id)!);
    }
  }
}
