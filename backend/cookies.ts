import type { Context } from "hono";
import { setCookie } from "hono/cookie";

/** In seconds, the browsers' limit. */
const LONGEST = 400 * 24 * 60 * 60;

/** Sets an HttpOnly cookie for one path. */
export function keepCookie(c: Context, path: string, name: string, value: string): void {
  const secure = new URL(c.req.url).protocol === "https:" || c.req.header("X-Forwarded-Proto") === "https";
  void c.res; // creates the response now: a later one takes over its headers
  setCookie(c, name, value, { path, httpOnly: true, sameSite: "Strict", secure, maxAge: LONGEST });
}
