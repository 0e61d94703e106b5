import { ours, quote, say } from "../../src/shared/sentence.ts";
import { DAY, stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { isInvented } from "../invented.ts";
import { type Backend, type Caller, caller, mine, ok, refuse } from "../kit.ts";
import { Cards } from "./cards.ts";
import { REFRESHING } from "./goods.ts";
import { give } from "./owners.ts";
import type { Assistance } from "./world.ts";

/** So long a friend may take. */
const LASTS = DAY;

/** Stands for the friend where people are real: none can help yet, so the operator does, and nobody's name or picture is shown. */
const PLATFORM = 0;

/** A job seeker whom a friend has helped gets a refresh for free. */
export function assistanceRoutes(backend: Backend): Api {
  const { assistances } = backend.world.props;
  const { accounts } = backend.world.account;
  const cards = new Cards(backend);
  const api = new Api();

  const isRunning = ({ at, helperIds, hasPrize }: Readonly<Assistance>) =>
    !hasPrize && (helperIds.length > 0 || cards.now < at + LASTS);
  const running = ({ account }: Caller) => assistances.where("userId", account.id).findLast(isRunning);

  /** Whoever has cancelled their account since has helped all the same. */
  const person = (id: number) => {
    if (id === PLATFORM) return { name: "平台", avatar: "" };
    const account = accounts.peek(id);
    return { name: account?.nickName || "已注销", avatar: account?.jobSeeker?.avatar ?? "" };
  };
  const out = ({ id, userId, at, helperIds }: Assistance) => {
    const { name, avatar } = person(userId);
    return {
      activityId: id,
      createUserName: name,
      createUserAvatar: avatar,
      status: helperIds.length > 0 ? 1 : 0,
      expireTime: stamp(at + LASTS),
      helpers: helperIds.map(person),
    };
  };

  api.get("/activity/assistance/assistanceByUser", (c) => {
    const one = running(caller(backend, c));
    return ok(one ? out(one) : null);
  });

  api.post("/activity/assistance/createAssistance", (c) => {
    const me = caller(backend, c);
    const begun = running(me);
    if (begun) return ok(out(begun));
    assistances.deleteWhere("userId", me.account.id); // nobody comes back to one that is over
    const id = backend.nextId();
    const one = { id, userId: me.account.id, at: cards.now, helperIds: [], hasPrize: false };
    return ok(out(assistances.set(id, one)));
  });

  api.get("/activity/assistance/getAssistancePrize/:id", (c) => {
    const me = caller(backend, c);
    const one = mine(me, assistances, c.req.param("id"), "活动不存在");
    if (one.hasPrize) refuse("您已领取过该道具");
    if (one.helperIds.length === 0) refuse("还没有好友助力");
    one.hasPrize = true;
    give(backend, { owner: `user/${me.account.id}`, kind: "REFRESH", holds: REFRESHING }, 1);
    return ok();
  });

  backend.desk.push({
    id: "assistances",
    title: "好友助力",
    empty: "没有等待助力的活动",
    entries: () =>
      assistances
        .peekWhere("at", cards.now - LASTS, Number.MAX_SAFE_INTEGER)
        .filter((one) => isRunning(one) && one.helperIds.length === 0)
        .reverse()
        .map(({ id, userId, at }) => ({
          id: String(id),
          by: userId,
          waits: true,
          read: () => ({
            at,
            title: quote(person(userId).name),
            facts: [say`${ours(accounts.peek(userId)?.phone ?? "")}，邀请好友助力，领取免费道具`],
            actions: [{ label: "助力", run: () => help(id) }],
          }),
        })),
  });

  const help = (id: number) => {
    const one = assistances.get(id);
    if (one) cards.market.pushChange(one.userId, [one.userId]); // who waits for it sees it at once
    const others = "SELECT id FROM seekers WHERE id <> :id LIMIT 1";
    const [friend] = isInvented(backend.world)
      ? backend.store.select<{ id: number }>(others, { id: one?.userId ?? 0 })
      : [{ id: PLATFORM }];
    if (one && isRunning(one) && friend) one.helperIds = [...one.helperIds, friend.id];
  };

  backend.onAccountDeleted.push(({ id }) => backend.store.clear(assistances, "userId", id));
  return api;
}
