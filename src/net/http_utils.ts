import { plainText, readJson, writeJson } from "@/core/json";
import { hearServerTime } from "@/core/server_time";
import { VelmoraLog } from "@/core/velmora_logger";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { device } from "@/platform/device/device";
import {
  connectionLost,
  HttpError,
  isGatewayError,
  newKey,
  transport,
  withRetries,
} from "@/platform/network/transport";
import { protectedStorage } from "@/platform/storage/protected_storage";
import { CHANGING_GETS } from "@/shared/changing_gets";
import { startupRequests } from "./startup_requests";

export type Query = Record<string, unknown>;
export type Body = Record<string, unknown>;

const TIMEOUT = 10_000;

/** What concerns every screen. Set by the app in config.ts. */
export const httpEvents = {
  /** The server no longer accepts the token. */
  loginExpired: (_news?: unknown) => {},
  unknownError: (_message: string) => {},
  /** For operations with `toastFailure`. */
  refused: (_reason: string | null) => {},
};

let forNext: { key: string; isTaken: boolean } | null = null;

/**
 * Sends the request that `ask` makes with this Idempotency-Key; any other request has a random one. `ask` must make its request
 * before any `await`, or this throws.
 */
export function withIdempotencyKey<T>(key: string, ask: () => T): T {
  const outer = forNext;
  const mine = { key, isTaken: false };
  forNext = mine;
  try {
    const answer = ask();
    if (!mine.isTaken) throw new Error("No request has taken its key: what comes before it has to be done before");
    return answer;
  } finally {
    forNext = outer;
  }
}

function takeKey(): string {
  if (!forNext) return newKey();
  forNext.isTaken = true;
  return forNext.key;
}

/** Has the server begin page 2 and later ones with the last row before, by which `PagedList` sees whether rows have moved. */
const overlapOf = (asked: unknown): Query => (Object(asked).pageNum > 1 ? { overlap: 1 } : {});

const get = (path: string, params?: Query) => send("GET", withQuery(path, { ...params, ...overlapOf(params) }));
const post = (path: string, data?: unknown) => send("POST", withQuery(path, overlapOf(data)), data);
const put = (path: string, data?: unknown) => send("PUT", path, data);
const remove = (path: string, data?: unknown) => send("DELETE", path, data);

/** The HTTP client. Resolves to the JSON object of the reply. */
export const HttpUtils = { get, post, put, delete: remove };

/** A value as a part of a path: `/chat/${part(name)}/${part(id)}`. */
export const part = (value: unknown) => encodeURIComponent(plainText(value));

/** Null gives "key", an empty text "key=". */
function withQuery(path: string, params: Query): string {
  const pairs = Object.entries(params).map(([key, value]) =>
    value === null || value === undefined ? key : `${key}=${encodeURIComponent(plainText(value))}`,
  );
  if (pairs.length === 0) return path;
  return `${path}${path.includes("?") ? "&" : "?"}${pairs.join("&")}`;
}

async function send(method: string, path: string, data?: unknown): Promise<Body> {
  const token = protectedStorage.get("tokenKey");
  const headers = new Headers();
  if (token) headers.set("Velmora", token);
  if (method !== "GET") headers.set("Content-Type", "application/json");
  if (method !== "GET" || CHANGING_GETS.test(path)) headers.set("Idempotency-Key", takeKey());
  const address = EnvConfig.current.apiHost + plainText(path);
  const content = data === undefined ? undefined : writeJson(data);
  const request = () =>
    new Request(address, {
      method,
      headers,
      body: content,
      cache: "no-store",
      keepalive: device.isClosing(),
      signal: AbortSignal.timeout(TIMEOUT),
    });

  const ask = () => startupRequests.answerTo(token, { method, address, body: content }) ?? transport.fetch(request());
  const { status, text } = await withRetries(() => answer(ask));
  const body = parse(text);
  const { code, data: news } = Object(body) as Body;
  VelmoraLog.d(method, path.split("?")[0], status, code);
  const isOthers = text !== "" && body === undefined; // a proxy may want a login of its own
  const isExpired = (status === 401 && !isOthers) || (status === 200 && code === 401);
  // Unless it answers an earlier login: another window may have taken over, too.
  if (isExpired && !(await protectedStorage.isOvertakenSoon()) && token === protectedStorage.get("tokenKey"))
    httpEvents.loginExpired(news);

  if (body === undefined || (status >= 500 && code === undefined)) {
    const error = new HttpError("unknown", "请求失败，请检查网络连接");
    httpEvents.unknownError(error.message);
    throw error;
  }
  if (typeof body !== "object" || body === null || Array.isArray(body)) {
    throw new TypeError("The reply is not a JSON object");
  }
  return body as Body;
}

async function answer(ask: () => Promise<Response>): Promise<{ status: number; text: string }> {
  try {
    const response = await ask();
    if (isGatewayError(response)) throw new Error("Nobody is behind the gateway");
    const isOurs = /json/.test(response.headers.get("Content-Type") ?? ""); // the clock of a proxy may be wrong
    if (isOurs) hearServerTime(response.headers.get("Date"));
    return { status: response.status, text: await response.text() };
  } catch (error) {
    throw (error as Error).name === "TimeoutError"
      ? new HttpError("timeout", "请求超时，请稍后再试")
      : connectionLost();
  }
}

/** Undefined when it is no JSON. */
function parse(text: string): unknown {
  try {
    return readJson(text);
  } catch {
    return undefined;
  }
}
