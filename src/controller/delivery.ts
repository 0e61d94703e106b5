import { StorageManager } from "@/common/storage";
import { serverNow } from "@/core/server_time";
import { ApiResponse, granted, NotGranted } from "@/net/api_response";
import { withIdempotencyKey } from "@/net/http_utils";
import { onReconnect } from "@/platform/im/on_reconnect";
import { newKey } from "@/platform/network/transport";

/** Backoff, in milliseconds: the pauses before each retry, the last one for all further ones. */
const PAUSES = [500, 2_000, 5_000, 10_000];

/** Resolves after `ms`, or earlier when the phone is online again. */
export const wait = (ms = 0) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      forget();
      resolve();
    };
    const timer = setTimeout(end, ms);
    const forget = onReconnect(end);
  });

/** Thrown to give up a message without an error message. */
export const unwanted = () => new NotGranted(Object.assign(new ApiResponse(), { isTold: true }));

/** Thrown for what was said more than a day ago: what it promises may be over, so its owner decides whether it still goes out. */
export class TooLate extends NotGranted {
  constructor() {
    super(Object.assign(new ApiResponse(), { msg: "消息超过一天未发出，请确认后再发送" }));
  }
}

const DAY = 24 * 60 * 60_000;
export const isTooLate = (saidAt: number): boolean => serverNow() - saidAt > DAY;

interface Delivery {
  /** The idempotency key. */
  key?: string;
  /** The login that sends it; given up when that ends. */
  token?: string | null;
  /** Given up at this time. */
  until?: number;
}

/** Sends a message, and retries until there is an answer. */
export async function deliver<T>(
  post: () => Promise<ApiResponse<T>>,
  { key = newKey(), token = StorageManager.getToken(), until = Number.POSITIVE_INFINITY }: Delivery = {},
): Promise<T> {
  for (let tries = 0; token === StorageManager.getToken() && Date.now() < until; tries++) {
    const reply = await withIdempotencyKey(key, post);
    if (!reply.isLost) return granted(reply);
    await wait(PAUSES[Math.min(tries, PAUSES.length - 1)]);
  }
  throw unwanted();
}
