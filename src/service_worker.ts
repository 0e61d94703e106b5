/*
 * Runs beside the app, in a script of its own, and keeps all its files on the phone: it opens from there, with a line or without. A new
 * version is fetched as a whole, and comes once the app is opened anew. No version has files of another.
 */
import { cacheNames, registerQuotaErrorCallback } from "workbox-core";
import { cleanupOutdatedCaches, createHandlerBoundToURL, precacheAndRoute } from "workbox-precaching";
import { NavigationRoute, registerRoute } from "workbox-routing";

/** The build writes them here. */
declare const FILES: { url: string; revision: string | null }[];
/** What a worker has, as far as this one needs it. */
declare const self: {
  registration: { unregister(): Promise<boolean> };
  clients: { get(id: string): Promise<{ url: string; navigate(url: string): Promise<unknown> } | undefined> };
  addEventListener(type: "fetch", listener: (event: Opening) => void): void;
  addEventListener(type: "install", listener: (event: Installing) => void): void;
};
interface Installing {
  addRoutes?(routes: { condition: object; source: string | { cacheName: string } }[]): Promise<void>;
}
interface Opening {
  request: Request;
  resultingClientId: string;
  waitUntil(work: Promise<unknown>): void;
}

const START = "/index.html";
/** Pages of the server's own. */
const ITS_OWN = /^\/(?:vl-api|storage|static|desk)(?:\/|$)/;

/** A server that has no such script, such as an older version or the one for development, gets its app through again. */
async function leaveIfUnwanted({ resultingClientId }: Opening) {
  const reply = await fetch("/service_worker.js", { method: "HEAD", cache: "no-store" }).catch(() => null);
  // Those answer with the first page; an error may be the proxy's.
  if (!reply?.ok || /javascript/.test(reply.headers.get("Content-Type") ?? "")) return;
  await self.registration.unregister();
  const page = await self.clients.get(resultingClientId);
  await page?.navigate(page.url);
}
// The first listener: whoever answers keeps the request from the others.
self.addEventListener("fetch", (event) => {
  if (event.request.mode === "navigate") event.waitUntil(leaveIfUnwanted(event));
});

// Where the browser can, it looks for itself, and need not ask this script.
self.addEventListener("install", (event) => {
  const from = (pathname: string, source: string | { cacheName: string }) => ({
    condition: { urlPattern: { pathname } },
    source,
  });
  void event.addRoutes?.([
    from("/assets/*", { cacheName: cacheNames.precache }),
    from("/(vl-api|storage|static)/*", "network"),
  ]);
});

// A phone without room for a new version beside the old one would stay on that for good: its next start comes from the server.
registerQuotaErrorCallback(() => {
  void self.registration.unregister(); // which waits for the end of the installation
  return caches.delete(cacheNames.precache);
});

precacheAndRoute(FILES, { directoryIndex: "" }); // whoever asks for the first page by a script wants the server's
cleanupOutdatedCaches();
registerRoute(new NavigationRoute(createHandlerBoundToURL(START), { denylist: [ITS_OWN] }));
