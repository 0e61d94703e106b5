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
const AT_ONCE = 40;
/** In milliseconds: how long one is left alone that is busy, or that nobody reaches. */
const [BUSY, REST] = [500, 60_000];
const TIMEOUT = 10_000;

export type Outcome = "taken" | "gone" | "failed";

/** Sends to push services. One that is slow or down holds up none of the others. */
export class PushServices {
  private readonly known = new Map<string, { running: number; restsUntil: number; answeredAt: number }>();

  private of(endpoint: string) {
    const { origin } = new URL(endpoint);
    const service = this.known.get(origin) ?? { running: 0, restsUntil: 0, answeredAt: 0 };
    this.known.set(origin, service);
    return service;
  }

  /** For how many milliseconds nothing more should be sent there; 0 for now. `share` of its room may be used. */
  waitFor(endpoint: string, share = 1): number {
    const { running, restsUntil } = this.of(endpoint);
    return running < share * AT_ONCE ? Math.max(0, restsUntil - Date.now()) : BUSY;
  }

  async send(endpoint: string, { headers, body }: Pick<RequestInit, "headers" | "body">): Promise<Outcome> {
    const service = this.of(endpoint);
    const begun = Date.now();
    service.running++;
    try {
      const how = { method: "POST", redirect: "manual", signal: AbortSignal.timeout(TIMEOUT) } as const;
      // biome-ignore lint/style/noRestrictedGlobals: no request waits for it
      const { ok, status } = await fetch(endpoint, { headers, body, ...how });
      service.answeredAt = Date.now();
      if (status === 404 || status === 410) return "gone";
      return ok ? "taken" : "failed";
    } catch {
      if (service.answeredAt < begun) service.restsUntil = Date.now() + REST;
      return "failed";
    } finally {
      service.running--;
    }
  }
}
