import { Hono } from "hono";
import { DAY, stamp } from "../clock.ts";
import { type Backend, type Caller, caller, ok, refuse } from "../kit.ts";
import { Cards } from "./cards.ts";
import type { Assistance } from "./world.ts";

/** So long a friend may take. */
const LASTS = DAY;

/** A job seeker whom a friend has helped gets a refresh for free. */
export function assistanceRoutes(backend: Backend): Hono {
  const { assistances } = backend.world.props;
  const { accounts } = backend.world.account;
  const cards = new Cards(backend);
  const api = new Hono();

  const isRunning = ({ at, helpers, hasPrize }: Readonly<Assistance>) =>
    !hasPrize && (helpers.length > 0 || cards.now < at + LASTS);
  const running = ({ account }: Caller) => assistances.where("userId", account.id).findLast(isRunning);

  const out = ({ id, userId, at, helpers }: Assistance) => {
    const account = accounts.peek(userId);
    return {
      activityId: id,
      createUserName: account?.nickName ?? "",
      createUserAvatar: account?.jobSeeker?.avatar ?? "",
      status: helpers.length > 0 ? 1 : 0,
      expireTime: stamp(at + LASTS),
      helpers,
    };
  };

  api.get("/activity/assistance/assistanceByUser", (c) => {
    const one = running(caller(backend, c));
    return ok(one ? out(one) : null);
  });

  api.post("/activity/assistance/createAssistance", (c) => {
    const me = caller(backend, c);
    const id = backend.nextId();
    const begun = { id, userId: me.account.id, at: cards.now, helpers: [], hasPrize: false };
    return ok(out(running(me) ?? assistances.set(id, begun)));
  });

  api.get("/activity/assistance/getAssistancePrize/:id", (c) => {
    const me = caller(backend, c);
    const one = assistances.get(c.req.param("id"));
    if (one?.userId !== me.account.id) refuse("活动不存在");
    if (one.hasPrize) refuse("您已领取过该道具");
    if (one.helpers.length === 0) refuse("还没有好友助力");
    one.hasPrize = true;
    cards.give(`user/${me.account.id}`, "REFRESH", { days: 1, times: 0, exposure: 0 }, 1);
    return ok();
  });

  backend.desk.push({
    id: "assistances",
    title: "好友助力",
    empty: "没有等待助力的活动",
    entries: () =>
      assistances
        .look()
        .filter((one) => isRunning(one) && one.helpers.length === 0)
        .map(({ id, userId, at }) => ({
          id: String(id),
          at,
          title: accounts.peek(userId)?.nickName ?? "",
          text: "邀请好友助力，领取免费道具",
          actions: [{ label: "助力", run: () => help(id) }],
        })),
  });

  const help = (id: number) => {
    const one = assistances.get(id);
    const friend = accounts.look().find(({ id, jobSeeker }) => jobSeeker?.step === 0 && id !== one?.userId);
    if (one && isRunning(one) && friend)
      one.helpers.push({ name: friend.nickName ?? "", avatar: friend.jobSeeker?.avatar ?? "" });
  };

  backend.farewells.push(({ id }) => assistances.deleteWhere("userId", id));
  return api;
}
