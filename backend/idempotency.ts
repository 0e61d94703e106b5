import { createHash } from "node:crypto";
import type { MiddlewareHandler } from "hono";
import { DAY } from "./clock.ts";
import type { Backend } from "./kit.ts";
import { newestOnly } from "./store/newest.ts";

/** What has been answered to a request that may come again. */
export interface Answer {
  accountId: number | null;
  /** Of the login with which it came. */
  login: string;
  /** The visit to a page that brought it about. */
  visit?: string;
  at: number;
  text: string;
}

/** A phone may have been without a network for so long. */
const REMEMBERED = 30 * DAY;
/** Of one account. */
const MOST_REMEMBERED = 1_000;
/** In characters. Only lists are longer, which can be worked out anew. */
const LONGEST = 10_000;

/** These only read, whatever is noted on the way. Nothing that they tell of people is kept. */
const READS = /\/get\w*$/;

const digest = (...parts: unknown[]) => createHash("sha256").update(JSON.stringify(parts)).digest("base64url");

/** These GETs note on the way what may as well be noted twice: a device, a credential, an invitation seen, a search. */
const NOTES = /\/(user\/info|upload\/credential|invite\/view\/[^/]+|messageChatDetail\/search\/[^/]+)$/;

/** While the app is tried out, a GET that would be done twice when its answer got lost fails. */
function expectUnchanged({ store }: Backend, path: string): void {
  if (!NOTES.test(path) && store.hasChanged())
    throw new Error("A GET has changed something: name it in CHANGING_GETS (src/shared/changing_gets.ts)");
}

/**
 * Browsers and phones ask once more when an answer got lost. What carries a key is done once: who comes with the same key, and
 * wants the same, hears what was answered first. What has changed nothing, as a refusal, is worked out anew. Behind a stroke the
 * key may name the user's visit to a page: another one hears that it `isEarlier`.
 */
export function idempotent(backend: Backend): MiddlewareHandler {
  const { account, answers } = backend.world;
  const dropOld = newestOnly(answers, "accountId", MOST_REMEMBERED);
  return async (c, next) => {
    const [key, visit] = (c.req.header("Idempotency-Key") ?? "").split("/");
    if (!key || (c.req.method === "POST" && READS.test(c.req.path))) {
      await next();
      if (!import.meta.env?.PROD && c.req.method === "GET" && !c.error) expectUnchanged(backend, c.req.path);
      return;
    }
    const token = c.req.header("Velmora") ?? "";
    const login = digest(token);
    const accountId = account.sessions.peek(token)?.accountId ?? null;
    const name = digest(key, c.req.method, c.req.url, await c.req.text());
    /** For whoever comes with a key that is another's already. */
    const ownName = digest(name, accountId ?? login);
    // Who has signed in again meanwhile is the same, and so is whoever has just cancelled their account.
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
    const signedIn = account.sessions.peek(String(data?.token ?? data)); // its answer goes with the account, too
    const owner = (account.sessions.peek(token) ?? signedIn)?.accountId ?? null;
    answers.set(answers.has(name) ? ownName : name, { accountId: owner, login, visit, at: now, text });
    if (owner !== null) dropOld(owner);
  };
}
