import { StorageManager } from "@/common/storage";
import { ApiResponse, granted, NotGranted } from "@/net/api_response";
import { withIdempotencyKey } from "@/net/http_utils";
import { onReconnect } from "@/platform/im/on_reconnect";
import { newKey } from "@/platform/network/transport";

/** How long after a lost answer a message goes out again; the last holds for all further times. */
const PAUSES = [500, 2_000, 5_000, 10_000];

/** Until it is time, or a lost connection is back. */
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

/** Ends a message that nobody wants to send any more; nothing is shown of it. */
export const unwanted = () => new NotGranted(Object.assign(new ApiResponse(), { isTold: true }));

interface Delivery {
  /** By which the server knows it again. */
  key?: string;
  /** Whoever has signed in meanwhile has not said it. */
  token?: string | null;
  /** By then nobody needs it any more. */
  until?: number;
}

/** Says something until there is an answer; the server takes it once. */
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
