import { Latest } from "@/core/latest";
import { pause } from "@/core/pause";
import { fetchWithProgress } from "./fetch_with_progress";

/** The request did not get through; any HTTP status counts as an answer and is the caller's to judge. */
export class HttpError extends Error {
  constructor(
    readonly kind: "timeout" | "connection" | "server" | "unknown",
    message: string,
  ) {
    super(message);
  }
}

export const connectionLost = () => new HttpError("connection", "网络连接失败，请检查网络");

/** Who answers; tests put the in-process back end here. `onSent` hears which part of a large body has gone out. */
export const transport = {
  /** A phone that changes networks or comes back from another app has its connection again soon: so long it waits each time. */
  pauses: [500, 1500],
  async fetch(request: Request, onSent?: (part: number) => void): Promise<Response> {
    if (!request.keepalive) await nextTask(); // the picture that a tap brings comes first
    return onSent ? fetchWithProgress(request, onSent) : fetch(request);
  },
};

/** Unlike a timer, it comes as soon while the app is not to be seen. */
const nextTask = () =>
  new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = resolve;
    port2.postMessage(null);
  });

/** What a gateway answers while the server behind it starts again. */
export const isGatewayError = ({ status }: Response) => [502, 503, 504].includes(status);

/** The server does once what it is asked with one key, and then gives the same answer again. */
export const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join("-");

/** A server that has not answered for so long will not at once: the user decides. */
const PATIENCE = 5000;

/** Asks again when the answer got lost, as long as somebody waits for it. */
export async function withRetries<T>(ask: () => Promise<T>): Promise<T> {
  const { isOvertaken } = Latest;
  const start = Date.now();
  for (const time of transport.pauses) {
    try {
      return await ask();
    } catch (error) {
      const isLost = error instanceof HttpError && error.kind !== "unknown";
      if (!isLost || isOvertaken() || Date.now() - start > PATIENCE) throw error;
      await pause(time);
      if (isOvertaken()) throw error;
    }
  }
  return ask();
}
