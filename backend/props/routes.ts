/*
 * Answers the phone's requests about cards: what is on sale, what the caller owns, putting a card
 * to use and paying for a chat. The rules lie in one `Cards` instance shared by the routes, while
 * this code reads the input, finds the caller and shapes bundles (not yet used) and uses
 * (activated) into one form. A talent is first checked for being reachable, then for being paid
 * for already, and only then does a card pay. Deleting an account also clears its rows here.
 */
import { type PropKind, PropState, propTypes } from "../../src/shared/prop_kind.ts";
import { chatBetween, mustBeKnown } from "../chat/chats.ts";
import { stamp } from "../clock.ts";
import { balanceOf } from "../coins/coins.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { isInvented } from "../invented.ts";
import { type Backend, type Caller, caller, ok, own, Refusal, refuse } from "../kit.ts";
import { countedAs } from "../rate_limits.ts";
import { allocationRoutes } from "./allocation.ts";
import { assistanceRoutes } from "./assistance.ts";
import { Cards, paysForChats } from "./cards.ts";
import { effectRoutes } from "./effects.ts";
import { GOODS, goodOut, KINDS } from "./goods.ts";
import { countOf } from "./owners.ts";
import { isReached } from "./reached.ts";
import { letCardsPay } from "./sample.ts";
import type { Bundle, Use } from "./world.ts";

/** Refreshes of resumes, chat cards and exposure cards: bought, handed out, put to use. */
export function propRoutes(backend: Backend): Api {
  const { props } = backend.world;
  const cards = new Cards(backend);
  const { market } = cards;
  const api = new Api();
  if (backend.isNew) letCardsPay(backend);
  for (const routes of [allocationRoutes, assistanceRoutes, effectRoutes]) api.route("/", routes(backend));

  /** How many will see a post is only known where all of them are invented: elsewhere no card promises it. */
  const onSale = isInvented(backend.world)
    ? GOODS
    : GOODS.map((good) => ({ ...good, holds: { ...good.holds, exposure: 0 } }));

  const cardOut = ({ kind, holds }: Bundle | Use) => ({
    name: KINDS[kind].name,
    propType: propTypes[kind],
    days: holds.days,
    exposure: holds.exposure,
    times: holds.times,
    usedExpire: holds.days,
  });
  const bundleOut = (bundle: Bundle) => {
    const end = cards.keepsUntil(bundle);
    // `end` is the first moment at which the bundle no longer holds, so one millisecond less shows
    // the last one at which it does. Uses, by contrast, show `until` itself.
    const time = end === null ? null : stamp(end - 1);
    return { ...cardOut(bundle), id: bundle.id, num: bundle.num, expireTime: time, commonDate: time };
  };
  const useOut = (use: Use) => ({
    ...cardOut(use),
    id: use.id,
    num: 1,
    residueTimes: use.left,
    postTitle: use.positionId === null ? null : market.post(use.positionId).title,
    activationTime: stamp(use.at),
    usedTime: stamp(use.from),
    expireTime: stamp(use.until),
    commonDate: stamp(use.at),
  });

  api.get("/prop/payInfo", async (c) => {
    caller(backend, c);
    const kind = (await read(c)).text("propType");
    return ok(onSale.filter((good) => good.kind === kind).map(goodOut));
  });

  // Whose money it is, what it costs and who owns the cards is the server's to say.
  api.post("/prop/order/directBuy", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const postId = input.has("postId") ? input.int("postId") : undefined;
    const productId = input.int("productId");
    // Looked up in `onSale` and not in `GOODS`, so that a bought card holds what was shown, with
    // an exposure of 0 where people are real. An unknown id gives undefined, which is passed on to
    // `cards.buy`.
    const good = onSale.find(({ id }) => id === productId);
    return ok({ belongId: cards.buy(me, good, input.int("num", 1), postId).id });
  });

  api.get("/prop/wechat/count", (c) => {
    const me = caller(backend, c);
    const used = cards.usesOf(me).length;
    // With 2 uses, 3 unused cards and 1 expired, `used` is 2, `left` is 3 and `all` is 6.
    return ok({
      dou: balanceOf(backend, me.account.id),
      used,
      left: countOf(cards.unused(me)),
      all: used + countOf(cards.bundlesOf(me)), // what has expired too
    });
  });

  api.get("/prop/myProps", async (c) => {
    const me = caller(backend, c);
    const state = (await read(c)).int("status");
    if (state === PropState.unused) return ok(cards.unused(me).map(bundleOut));
    // Asking for those that are over keeps the finished uses, and any other status keeps the
    // running ones.
    const uses = cards.usesOf(me).filter((use) => cards.atWork.isOver(use) === (state === PropState.over));
    // A bundle that expired before it was used has no use row, so it is added to what is over by
    // hand.
    const expired = state === PropState.over ? cards.bundlesOf(me).filter(cards.isExpired) : [];
    return ok([...uses.map(useOut), ...expired.map(bundleOut)]);
  });

  api.get("/prop/assignList", (c) =>
    ok(
      cards.stacksOf(caller(backend, c)).map((stack) => {
        // The first bundle stands for its whole stack: its id is what the phone sends back as
        // `belongId`, while `num` adds up all of them.
        const { id, kind, holds } = stack[0]!;
        return {
          id,
          propType: propTypes[kind],
          num: countOf(stack),
          times: holds.times,
          validityDay: holds.days,
          exposure: String(holds.exposure),
        };
      }),
    ),
  );

  // Whether it was done is said in the data.
  api.post("/prop/activate", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const kind = input.text("type") as PropKind;
    // Makes the cast above true, as the text could be anything. It stands outside the `try`, so a
    // wrong type is an ordinary refusal and not a code 1 in the data.
    if (!own(propTypes, kind)) refuse("请选择道具");
    try {
      cards.use(me, input.int("belongId"), kind, input.has("postId") ? input.int("postId") : null);
      return ok({ code: 0, msg: "使用成功" });
    } catch (error) {
      // Only refusals become an answer with code 1. Other errors go on, so that a failure is not
      // shown to the user as a reason.
      if (error instanceof Refusal) return ok({ code: 1, msg: error.message });
      throw error;
    }
  });

  api.get("/prop/using", (c) => ok(cards.atWork.refreshedBy(caller(backend, c).account.id) ? 1 : 0));

  /** Somebody with whom a chat can begin, or has begun: nothing is paid for others. */
  const mustBeReachable = (me: Caller, id: number) => {
    mustBeKnown(market, me, id);
    // The limit on talks is asked only where no chat exists, so a chat that has begun is not held
    // up by it.
    if (!chatBetween(backend, id, me.account.id)) backend.limits.talks.check(countedAs(me.account));
    return id;
  };

  api.get("/prop/checkChatActive/:talentId", (c) => {
    const me = caller(backend, c);
    const talentId = mustBeReachable(me, Number(c.req.param("talentId")));
    // 0 means the chat can go ahead, being paid for or having a card that serves. 1 means a card
    // must be activated first, and 2 that there is none.
    if (isReached(backend, me.account.id, talentId) || cards.serving(me).length > 0) return ok(0);
    return ok(cards.unused(me).some(paysForChats) ? 1 : 2);
  });

  api.post("/prop/use", async (c) => {
    const me = caller(backend, c);
    const talentId = mustBeReachable(me, (await read(c)).int("contacts"));
    // Comes before the search for a card: otherwise a second tap would take another talent off the
    // card, or be refused once the card is empty.
    if (isReached(backend, me.account.id, talentId)) return ok(); // and is not paid for again
    const [card] = cards.serving(me);
    if (!card) refuse("没有可用的搜索畅聊卡");
    cards.reach(me, talentId, card);
    market.pushChange(talentId, [me.account.id]);
    return ok();
  });

  backend.onAccountDeleted.push(async ({ id }) => {
    const { store } = backend;
    await store.clear(props.reached, "recruiterId", id);
    await store.clear(props.reached, "talentId", id);
    await store.clear(props.exposed, "seenBy", id);
    const owner = `user/${id}` as const;
    // The uses must still be there at this point, since their ids lead to the `exposed` rows.
    // Clearing them first would leave those rows behind. Only what `user/` owns goes, and the
    // company's cards stay.
    for await (const [, use] of store.each(props.uses, "owner", owner))
      await store.clear(props.exposed, "useId", use.id);
    await store.clear(props.bundles, "owner", owner);
    await store.clear(props.uses, "owner", owner);
  });
  return api;
}
