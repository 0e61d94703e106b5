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
  if (kept) return kept; // a full disk leaves an empty file, which would open to everybody
  const made = secret();
  writeFileSync(file, made, { mode: 0o600, flush: true });
  return made;
}

const digest = (text: string) => createHash("sha256").update(text).digest();

/** The desk shows sign-in codes: it opens to whoever brings its key, in its address once and in a cookie from then on. */
export const deskLock =
  (key: string): MiddlewareHandler =>
  async (c, next) => {
    const opens = (tried = "") => timingSafeEqual(digest(tried), digest(key));
    const cookie = `desk${new URL(c.req.url).port}`; // browsers don't tell a machine's ports apart
    const isBrought = opens(c.req.query("key"));
    if (!isBrought && !opens(getCookie(c, cookie)))
      return c.text("控制台只供运营人员使用。带密钥的地址在服务器启动时显示。", 403, { "Cache-Control": "no-store" });
    await next();
    if (isBrought) keepCookie(c, "/desk", cookie, key);
  };
