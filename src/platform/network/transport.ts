import { Latest } from "@/core/latest";
import { pause } from "@/core/pause";
import { fetchWithProgress } from "./fetch_with_progress";

/** There was no answer. An HTTP status, even 500, is an answer, and no error. */
export class HttpError extends Error {
  constructor(
    readonly kind: "timeout" | "connection" | "server" | "unknown",
    message: string,
  ) {
    super(message);
  }
}

export const connectionLost = () => new HttpError("connection", "网络连接失败，请检查网络");

/** The network; tests put the in-process back end here. */
export const transport = {
  /** In milliseconds, before each retry: a phone that changes networks is soon online again. */
  pauses: [500, 1500],
  /** `onSent` reports the upload progress, from 0 to 1. */
  async fetch(request: Request, onSent?: (part: number) => void): Promise<Response> {
    if (!request.keepalive) await nextTask(); // renders first what the tap has changed
    return onSent ? fetchWithProgress(request, onSent) : fetch(request);
  },
};

/** As `setTimeout(0)`, but not slowed down in the background. */
const nextTask = () =>
  new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = resolve;
    port2.postMessage(null);
  });

/** The gateway's answer while the server restarts: counts as none. */
export const isGatewayError = ({ status }: Response) => [502, 503, 504].includes(status);

/** A random key, such as an idempotency key. */
export const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join("-");

/** In milliseconds: after that no further retry, the user decides. */
const TIMEOUT = 5000;

/** In milliseconds: a pause takes so long only if the phone has slept meanwhile, and what was meant then may be over. */
const ASLEEP = 10 * 60_000;

/** Retries when the answer got lost, unless a newer request has overtaken this one (`Latest`). */
export async function withRetries<T>(ask: () => Promise<T>): Promise<T> {
  const { isOvertaken } = Latest;
  const start = Date.now();
  for (const time of transport.pauses) {
    try {
      return await ask();
    } catch (error) {
      const isLost = error instanceof HttpError && error.kind !== "unknown";
      if (!isLost || isOvertaken() || Date.now() - start > TIMEOUT) throw error;
      await pause(time);
      if (isOvertaken() || Date.now() - start > ASLEEP) throw error;
    }
  }
  return ask();
}
