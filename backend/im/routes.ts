/*
 * Answers a poll with the hub's stored events, through the same `missedBy` and rate limit as a
 * login over WebSocket.
 */
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok } from "../kit.ts";

/** Polling, for networks that block WebSockets. */
export function imRoutes(backend: Backend): Api {
  const api = new Api();
  api.get("/im/news", async (c) => {
    const { account } = caller(backend, c);
    const input = await read(c);
    // Null gets the last minute's events; 0 would reach back through all that is kept.
    return ok(backend.im.missedBy(account.hxUname, input.has("heard") ? input.int("heard") : null));
  });
  return api;
}
