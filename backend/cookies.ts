import type { Context } from "hono";
import { setCookie } from "hono/cookie";

/** Browsers keep none for longer. */
const LONGEST = 400 * 24 * 60 * 60;

/** One that no script reads, and that goes back to this path alone. */
export function keepCookie(c: Context, path: string, name: string, value: string): void {
  const secure = new URL(c.req.url).protocol === "https:" || c.req.header("X-Forwarded-Proto") === "https";
  void c.res; // it begins with this, and the answer that comes later takes over its headers
  setCookie(c, name, value, { path, httpOnly: true, sameSite: "Strict", secure, maxAge: LONGEST });
}
