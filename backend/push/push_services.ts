import type { Backend } from "../kit.ts";

/** Those of the browsers that exist: Chrome and all that are built on it, Firefox, Safari, Edge. */
const HOSTS =
  /^(fcm\.googleapis\.com|([\w-]+\.)*push\.services\.mozilla\.com|([\w-]+\.)*push\.apple\.com|([\w-]+\.)*notify\.windows\.com)$/;

/** Whether notices may be sent there. A phone names the address, and must not have the server call its own network. */
export function isPushService(address: string, { hasStandIns }: Pick<Backend, "hasStandIns">): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname, port, username } = new URL(address);
  if (hasStandIns && hostname === "localhost") return true; // to be tried on one's own machine
  return protocol === "https:" && port === "" && username === "" && HOSTS.test(hostname);
}

/** Requests at once to one service. */
const AT_ONCE = 20;
/** In milliseconds: a service that can't be reached is left alone for so long. */
const REST = 60_000;
const TIMEOUT = 10_000;

export type Outcome = "taken" | "gone" | "failed";

/** Sends to push services. One that is slow or down holds up none of the others. */
export class PushServices {
  private readonly lanes = new Map<string, { running: number; waiting: (() => void)[]; restsUntil: number }>();

  /** `pack` is called when it is this one's turn, as it takes its time. */
  async send(endpoint: string, pack: () => Pick<RequestInit, "headers" | "body">): Promise<Outcome> {
    const { origin } = new URL(endpoint);
    const lane = this.lanes.get(origin) ?? { running: 0, waiting: [], restsUntil: 0 };
    this.lanes.set(origin, lane);
    if (lane.running >= AT_ONCE) await new Promise<void>((begin) => lane.waiting.push(begin));
    else lane.running++;
    try {
      if (Date.now() < lane.restsUntil) return "failed";
      const signal = AbortSignal.timeout(TIMEOUT);
      // biome-ignore lint/style/noRestrictedGlobals: no request waits for it
      const { ok, status } = await fetch(endpoint, { ...pack(), method: "POST", redirect: "error", signal });
      if (status === 404 || status === 410) return "gone";
      return ok ? "taken" : "failed";
    } catch {
      lane.restsUntil = Date.now() + REST;
      return "failed";
    } finally {
      const next = lane.waiting.shift(); // takes over this one's place
      if (next) next();
      else lane.running--;
    }
  }
}
