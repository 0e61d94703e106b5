import { getRequestListener, type HttpBindings } from "@hono/node-server";
import { Hono } from "hono";
import { SCRIPT } from "../desk/page.ts";
import { ADDRESS } from "../rate_limits.ts";
import { clientAddress } from "./client_address.ts";
import { type DataOptions, dataIn } from "./data.ts";
import { deskKey, deskLock } from "./desk_lock.ts";
import { pageHeaders } from "./page_headers.ts";
import { limitMemory, whileThere } from "./slow_clients.ts";
import { webSockets } from "./websockets.ts";

const PARTS = ["vl-api", "storage", "static", "desk"];

/** Whether a URL is the back end's, after resolving "..": "/vl-api/../desk" is the desk too. */
export const isBackends = (url = "/") => PARTS.includes(new URL(`http://localhost${url}`).pathname.split("/")[1] ?? "");

/** Requests of one address that start before others get a turn. */
const AT_ONCE = 4;

/** Fairness between clients: one with hundreds of requests delays only their own. Resolves when the next one can start. */
export function inTurns(): (who: string) => Promise<void> {
  const begun = new Map<string, number>();
  const waiting = new Map<string, (() => void)[]>();
  const look = () => {
    begun.clear();
    for (const [who, theirs] of waiting) {
      begun.set(who, AT_ONCE); // later requests wait behind these
      for (const begin of theirs.splice(0, AT_ONCE)) begin();
      if (theirs.length === 0) waiting.delete(who);
    }
    if (begun.size > 0) setImmediate(look);
  };
  return (who) =>
    new Promise((begin) => {
      if (begun.size === 0) setImmediate(look);
      const count = begun.get(who) ?? 0;
      begun.set(who, count + 1);
      if (count < AT_ONCE) return begin();
      const theirs = waiting.get(who) ?? [];
      waiting.set(who, theirs);
      theirs.push(begin);
    });
}

/** All routes of a server: the back end, the desk and the built app, if there is one. */
export function openSite(folder: string, { app, ...options }: DataOptions & { app?: Hono }) {
  const data = dataIn(folder, options);
  const key = deskKey(folder);
  const site = new Hono<{ Bindings: HttpBindings }>();
  const turnOf = inTurns();
  site.use(async (c, next) => {
    await turnOf(clientAddress(c.env.incoming));
    await next();
  });
  site.use("/desk/*", pageHeaders(`${SCRIPT}`), deskLock(key));
  for (const part of PARTS)
    site.all(`/${part}/*`, (c) => {
      // A copy: the listener's own request can't be wrapped, as the body limit does.
      const request = new Request(c.req.url, c.req.raw);
      request.headers.set(ADDRESS, clientAddress(c.env.incoming));
      return data.open().fetch(request);
    });
  if (app) site.route("/", app);
  return {
    data,
    listener: limitMemory(whileThere(getRequestListener(site.fetch, { overrideGlobalObjects: false }))),
    takeWebSocket: webSockets(data),
    deskPath: `/desk?key=${encodeURIComponent(key)}`,
  };
}

/** Saves and closes the data when the process ends, however that happens. */
export function saveAtEnd({ close }: { close: () => void }): void {
  process.once("exit", close);
  // These would end the process without "exit".
  process.once("SIGINT", () => process.exit(130));
  process.once("SIGHUP", () => process.exit(129));
  process.once("SIGTERM", () => process.exit(0));
}
