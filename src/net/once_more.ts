import { ApiResponse, NotGranted } from "./api_response";
import { HttpError, newKey, withKey } from "./http_utils";

/** A phone that changes networks or comes back from another app loses an answer, and has its connection again soon. */
const MOMENT = 500;

/** A server that has not answered for so long will not at once: the user decides. */
const PATIENCE = 5000;

/** Asks again when the answer got lost. Both tries carry the same key, so that the server does it once. */
export async function onceMore<T>(ask: () => Promise<T>, key = newKey()): Promise<T> {
  const start = Date.now();
  const isTooLate = () => Date.now() - start > PATIENCE;
  const isLost = (error: unknown) =>
    error instanceof NotGranted ? error.reply.isLost : error instanceof HttpError && error.kind !== "unknown";
  try {
    const reply = await withKey(key, ask);
    if (!(reply instanceof ApiResponse && reply.isLost) || isTooLate()) return reply;
  } catch (error) {
    if (!isLost(error) || isTooLate()) throw error;
  }
  await new Promise((resolve) => setTimeout(resolve, MOMENT));
  return withKey(key, ask);
}
