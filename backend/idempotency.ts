import { createHash } from "node:crypto";
import type { MiddlewareHandler } from "hono";
import { DAY } from "./clock.ts";
import type { Backend } from "./kit.ts";
import { newestOnly } from "./store/newest.ts";

/** The stored reply to a request that may be retried. */
export interface Answer {
  accountId: number | null;
  /** A hash of its session's token. */
  login: string;
  /** The visit to a page from which it was sent. */
  visit?: string;
  at: number;
  text: string;
}

/** A phone may have been offline for so long. */
const REMEMBERED = 30 * DAY;
/** Of one account. */
const MOST_REMEMBERED = 1_000;
/** In characters. Only lists are longer, and these can be asked for again. */
const LONGEST = 10_000;

/** POSTs that only note what somebody has looked at: their replies aren't stored. */
const LOOKS = /\/(publishPost\/(getListByHome|getPublishPost)|resumeNotes\/(getListByScore|getResumeNotes))$/;

const digest = (...parts: unknown[]) => createHash("sha256").update(JSON.stringify(parts)).digest("base64url");

/** GETs that may write twice without harm: a device, a credential, an invitation seen, interviews, a search. */
const NOTES =
  /\/(user\/info|upload\/credential|invite\/view\/[^/]+|interviewRecord\/((getBySessionId\/)?\d+|jobSeekerJobRecord)|messageChatDetail\/search\/[^/]+)$/;

/** In development and in tests, fails a GET that writes but carries no key: a retry would write twice. */
function expectUnchanged({ store }: Backend, path: string): void {
  if (!NOTES.test(path) && store.hasChanged())
    throw new Error("A GET has changed something: name it in CHANGING_GETS (src/shared/changing_gets.ts)");
}

/**
 * Middleware that makes retries safe: browsers and phones send a request again when its reply got lost. The first reply for an
 * `Idempotency-Key` is stored, and a retry of the same request gets it. Requests that changed nothing, such as refused ones, run
 * again. The key may end with "/" and the user's visit to a page: a retry from another visit is told that it `isEarlier`.
 */
export function idempotent(backend: Backend): MiddlewareHandler {
  const { account, answers } = backend.world;
  const dropOld = newestOnly(answers, "accountId", MOST_REMEMBERED);
  return async (c, next) => {
    const [key, visit] = (c.req.header("Idempotency-Key") ?? "").split("/");
    if (!key || (c.req.method === "POST" && LOOKS.test(c.req.path))) {
      await next();
      if (!import.meta.env?.PROD && c.req.method === "GET" && !c.error) expectUnchanged(backend, c.req.path);
      return;
    }
    const token = c.req.header("Velmora") ?? "";
    const login = digest(token);
    const accountId = account.sessions.peek(token)?.accountId ?? null;
    const name = digest(key, c.req.method, c.req.url, await c.req.text());
    /** If two accounts happen to send the same key. */
    const ownName = digest(name, accountId ?? login);
    // By the account after signing in again; by the token after cancelling the account.
    const known = [answers.peek(name), answers.peek(ownName)].find(
      (answer) => answer?.login === login || (accountId !== null && answer?.accountId === accountId),
    );
    if (known)
      return new Response(known.visit === visit ? known.text : known.text.replace("{", '{"isEarlier":true,'), {
        headers: { "Content-Type": "application/json" },
      });
    await next();
    if (c.error || !backend.store.hasChanged()) return;
    const now = backend.clock.now();
    answers.deleteExpired("at", now - REMEMBERED);
    const text = await c.res.clone().text();
    if (text.length + (visit?.length ?? 0) > LONGEST) return;
    const { data } = JSON.parse(text);
    const signedIn = account.sessions.peek(String(data?.token ?? data)); // of the account that this request has signed in
    const owner = (account.sessions.peek(token) ?? signedIn)?.accountId ?? null;
    answers.set(answers.has(name) ? ownName : name, { accountId: owner, login, visit, at: now, text });
    if (owner !== null) dropOld(owner);
  };
}
