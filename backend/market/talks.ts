import { Hono } from "hono";
import { type Backend, caller, ok, ownOnly, read, refuse } from "../kit.ts";
import { Market } from "./market.ts";

/** What pages outside the chat ask of it: whether two people have talked, and what waits to be read. */
export function talkRoutes(backend: Backend): Hono {
  const market = new Market(backend);
  const { greetings } = backend.world.account;
  const api = new Hono();

  api.get("/message/messageChatSession/isFirstChat", async (c) => {
    const { account, dignity } = caller(backend, c);
    const input = await read(c);
    // The caller's own side is known; only the other one is asked for.
    const other = input.int(dignity === 1 ? "recruiterId" : "jobSeekerId");
    if (!market.account(other)) refuse("对方账号不存在");
    const [jobSeekerId, recruiterId] = dignity === 1 ? [account.id, other] : [other, account.id];
    const talk = market.talkBetween(jobSeekerId, recruiterId);
    const choice = (dignity === 1 ? account.jobSeeker : account.recruiter)?.greeting;
    const greeting =
      greetings.find(({ id }) => id === choice?.greetingsId) ?? greetings.find((one) => one.userIdentity === dignity);
    return ok({
      greetings: choice?.useGreetings === 1 ? (greeting?.template ?? null) : null,
      chatSessionId: talk?.id ?? null,
      isFirstChat: !talk,
      positionId: talk?.positionId ?? null,
    });
  });

  api.get("/message/messageChatSession/unreadCount", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    if (input.has("userId")) ownOnly(me, input.text("userId"));
    const isMine = ({ jobSeekerId, recruiterId }: { jobSeekerId: number; recruiterId: number }) =>
      (me.dignity === 1 ? jobSeekerId : recruiterId) === me.account.id;
    return ok(
      market.data.talks.filter(isMine).reduce((sum, { unread }) => sum + (unread[String(me.account.id)] ?? 0), 0),
    );
  });

  return api;
}
