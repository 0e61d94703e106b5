import { Hono } from "hono";
import { type Backend, caller, ok } from "../kit.ts";

export function accountRoutes(backend: Backend): Hono {
  const api = new Hono();
  api.get("/user/info", (c) => {
    const me = caller(backend, c);
    return ok({ info: { userId: me.account.id, dignity: me.dignity, phone: me.account.phone } });
  });
  return api;
}
