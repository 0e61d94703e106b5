import { Hono } from "hono";
import { chatBetween } from "../chat/chats.ts";
import { stamp } from "../clock.ts";
import { balanceOf } from "../coins/coins.ts";
import { read } from "../input.ts";
import { type Backend, type Caller, caller, ok, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { CardState, chatCardsOf, endOf } from "./chat_cards.ts";
import { isReached, pairOf } from "./reached.ts";
import { refreshCount } from "./refreshes.ts";

const CHAT_CARD = 2;

/** Refreshes on sale: how many, and what each costs. */
const REFRESHES = [
  { num: 1, price: 6 },
  { num: 3, price: 5 },
  { num: 7, price: 4 },
];

export function propRoutes(backend: Backend): Hono {
  const { props, coins } = backend.world;
  const market = new Market(backend);
  const api = new Hono();

  const cardsOf = (me: Caller, state: number) => chatCardsOf(backend, market.companyOf(me).id, state);

  /** Somebody with whom a chat can begin, or has begun: nothing is paid for others. */
  const talent = (me: Caller, id: number) => {
    const account = market.account(id);
    if (!account?.jobSeeker) refuse("该求职者不存在");
    if (!chatBetween(backend, id, me.account.id)) market.mustAcceptChat(account, me);
    return id;
  };

  api.get("/prop/myProps", async (c) => {
    const me = caller(backend, c);
    if (me.dignity === 1) return ok([]);
    return ok(
      cardsOf(me, (await read(c)).int("status")).map((card) => {
        const end = endOf(card);
        return {
          id: card.id,
          name: "搜索畅聊卡",
          num: 1,
          propType: CHAT_CARD,
          times: card.times,
          residueTimes: card.left,
          usedExpire: card.days,
          usedTime: card.activatedAt === null ? null : stamp(card.activatedAt),
          expireTime: end === null ? null : stamp(end),
        };
      }),
    );
  });

  api.get("/prop/payInfo", async (c) => {
    caller(backend, c);
    if ((await read(c)).text("propType") !== "REFRESH") return ok([]);
    return ok(
      REFRESHES.map(({ num, price }, nth) => ({
        id: nth + 1,
        name: "简历刷新",
        originalPrice: num * REFRESHES[0]!.price,
        currentPrice: num * price,
        buyNum: 1,
        relation: [{ num, card: { propName: "简历刷新", price, days: 365, exposure: null } }],
      })),
    );
  });

  api.get("/prop/wechat/count", (c) => {
    const { account } = caller(backend, c);
    return ok({ dou: balanceOf(backend, `user/${account.id}`), ...refreshCount(backend, account.id) });
  });

  api.get("/prop/checkChatActive/:talentId", (c) => {
    const me = caller(backend, c);
    const talentId = talent(me, Number(c.req.param("talentId")));
    if (isReached(backend, me.account.id, talentId) || cardsOf(me, CardState.inUse).length > 0) return ok(0);
    return ok(cardsOf(me, CardState.unused).length > 0 ? 1 : 2);
  });

  api.post("/prop/use", async (c) => {
    const me = caller(backend, c);
    const talentId = talent(me, (await read(c)).int("contacts"));
    if (isReached(backend, me.account.id, talentId)) return ok(); // and is not paid for again
    const [card] = cardsOf(me, CardState.inUse).sort((a, b) => (endOf(a) ?? 0) - (endOf(b) ?? 0));
    if (!card) refuse("没有可用的搜索畅聊卡");
    card.left -= 1;
    const recruiterId = me.account.id;
    props.reached.set(pairOf(recruiterId, talentId), { recruiterId, talentId, at: backend.clock.now() });
    market.show(talentId, [recruiterId]);
    return ok();
  });

  backend.farewells.push(({ id }) => {
    props.reached.deleteWhere("recruiterId", id);
    props.reached.deleteWhere("talentId", id);
    props.refreshes.deleteWhere("userId", id);
    coins.movements.deleteWhere("purse", `user/${id}`);
  });
  return api;
}
