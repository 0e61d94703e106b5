import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, refuse } from "../kit.ts";
import { isPushService } from "./push_services.ts";

/** A browser's keys, of 65 and 16 bytes. */
const [P256DH, AUTH] = [/^B[\w-]{86}$/, /^[\w-]{22}$/];

/** Where a phone hears of news while the app is closed. */
export function pushRoutes(backend: Backend): Api {
  const { subscriptions, due } = backend.world.push;
  backend.onAccountDeleted.push(({ id }) => {
    subscriptions.deleteWhere("accountId", id);
    due.deleteWhere("accountId", id);
  });
  const api = new Api();

  api.get("/user/phone/noticeKey", (c) => {
    caller(backend, c);
    return ok(backend.phones.publicKey);
  });

  api.put("/user/phone/notices", async (c) => {
    const { account, token } = caller(backend, c);
    const input = await read(c);
    const endpoint = input.text("endpoint", undefined, 1_000);
    if (!isPushService(endpoint, backend)) refuse("无法向该地址发送通知");
    const keys = { p256dh: input.text("p256dh"), auth: input.text("auth") };
    if (!P256DH.test(keys.p256dh) || !AUTH.test(keys.auth)) refuse("无法向该地址发送通知");
    const origin = c.req.header("Origin") ?? "";
    const site = /^https:/.test(origin) && URL.canParse(origin) ? origin : "mailto:nobody@localhost";
    for (const [other, one] of subscriptions.entriesWhere("accountId", account.id))
      if (one.token === token && other !== endpoint) subscriptions.delete(other); // a login is on one phone
    subscriptions.set(endpoint, { accountId: account.id, token, site, keys });
    return ok();
  });

  return api;
}
