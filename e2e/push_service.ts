/*
 * Runs a local HTTP server that takes push messages and hands them to the service worker of the
 * phone they are meant for. `serve` gives a phone an endpoint and keys and makes `subscribe` in
 * its pages return them. A message posted to that endpoint is opened with the phone's keys and
 * delivered through the DevTools protocol. A page of the phone has to be open by then.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import type { BrowserContext, CDPSession } from "playwright/test";
import { subscriber } from "../backend/push/testing.ts";

interface Registered {
  registrationId: string;
  scopeURL: string;
}

/** Stands in for the push services of browsers, which no test reaches: what it is sent arrives in the phone's service worker. */
export async function pushService() {
  const phones = new Map<string, (sent: Uint8Array) => Promise<void>>();
  const server = createServer(async (request, response) => {
    const parts: Buffer[] = [];
    for await (const part of request) parts.push(part);
    // Awaited, so the sender gets its 201 only after the browser has accepted the message.
    await phones.get(request.url!)!(Buffer.concat(parts));
    response.writeHead(201).end();
  });
  await new Promise<void>((done) => server.listen(0, "localhost", done));
  const { port } = server.address() as AddressInfo;

  /** Before its first page opens. */
  const serve = async (phone: BrowserContext) => {
    // The first phone gets `/0`, the next `/1`; entries are not removed, so no path is given out
    // twice.
    const path = `/${phones.size}`;
    const { keys, open } = subscriber();
    phones.set(path, async (sent) => {
      const devtools = await phone.newCDPSession(phone.pages()[0]!);
      const { registrationId, scopeURL } = await registrationOf(devtools);
      const data = JSON.stringify(open(sent));
      await devtools.send("ServiceWorker.deliverPushMessage", {
        origin: new URL(scopeURL).origin,
        registrationId,
        data,
      });
      await devtools.detach();
    });
    const made = { endpoint: `http://localhost:${port}${path}`, keys };
    // An init script runs before the page's own scripts, but only in pages loaded after this call.
    // The subscription it fakes has nothing but `toJSON`.
    await phone.addInitScript((json) => {
      PushManager.prototype.subscribe = async () => ({ toJSON: () => json }) as unknown as PushSubscription;
    }, made);
  };
  return { serve, close: () => server.close() };
}

/**
 * Enabling the domain makes the browser report its registrations, so the listener has to be there
 * first. Empty reports are passed over, and reports after the first registration change nothing,
 * as the promise is already resolved.
 */
const registrationOf = (devtools: CDPSession) =>
  new Promise<Registered>((done) => {
    devtools.on("ServiceWorker.workerRegistrationUpdated", ({ registrations: [one] }) => one && done(one));
    void devtools.send("ServiceWorker.enable");
  });
