import { createHash, timingSafeEqual } from "node:crypto";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { MiddlewareHandler } from "hono";
import { getCookie } from "hono/cookie";
import { keepCookie } from "../cookies.ts";
import { secret } from "../secret.ts";

/** The key in the setting DESK_KEY, or one that is made once and kept with the data. */
export function deskKey(folder: string): string {
  if (process.env.DESK_KEY) return process.env.DESK_KEY;
  const file = join(folder, "desk_key");
  const kept = existsSync(file) ? readFileSync(file, "utf8").trim() : "";
  if (kept) return kept; // a full disk may have left an empty file
  const made = secret();
  writeFileSync(file, made, { mode: 0o600, flush: true });
  return made;
}

const digest = (text: string) => createHash("sha256").update(text).digest();

/** Authentication for the admin panel: its key, once in the URL and from then on in a cookie. */
export const deskLock =
  (key: string): MiddlewareHandler =>
  async (c, next) => {
    const opens = (tried = "") => timingSafeEqual(digest(tried), digest(key));
    const cookie = `desk${new URL(c.req.url).port}`; // cookies are shared by all ports of a machine
    const isBrought = opens(c.req.query("key"));
    if (!isBrought && !opens(getCookie(c, cookie)))
      return c.text("控制台只供运营人员使用。带密钥的地址在服务器启动时显示。", 403, { "Cache-Control": "no-store" });
    await next();
    if (isBrought) keepCookie(c, "/desk", cookie, key);
  };
