import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, refuse } from "../kit.ts";
import { isPushService } from "./push_services.ts";

/** Where a phone hears of news while the app is closed. */
export function pushRoutes(backend: Backend): Api {
  const { subscriptions } = backend.world.push;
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
    const keys = { p256dh: input.text("p256dh", undefined, 100), auth: input.text("auth", undefined, 50) };
    const origin = c.req.header("Origin") ?? "";
    const site = /^https:/.test(origin) && URL.canParse(origin) ? origin : "mailto:nobody@localhost";
    const known = subscriptions.peek(endpoint);
    const isSame = known?.token === token && known.keys.auth === keys.auth && known.site === site;
    if (!isSame) subscriptions.set(endpoint, { accountId: account.id, token, site, keys });
    return ok();
  });

  return api;
}
