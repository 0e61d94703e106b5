import type { RequestListener, ServerResponse } from "node:http";
import { buffer } from "node:stream/consumers";
import { setImmediate } from "node:timers/promises";
import { clientAddress } from "./client_address.ts";

/**
 * Bytes of memory for the requests of one address. Thousands of phones may share it: there is room for as many small requests as the
 * server answers in the ten seconds that a phone waits.
 */
const MOST_HELD = 150_000_000;
/** What a client holds that is late, with the rest of its request or in reading the answer. */
const SLOW = 350_000;
/** What one holds that waits for the server, besides what it has sent. */
const WAITING = 18_000;

function heldBy({ req, headersSent }: ServerResponse): number {
  if (!req.complete || headersSent) return SLOW;
  const { "content-length": length, "transfer-encoding": isUnmeasured } = req.headers;
  return Math.min(WAITING + Number(length ?? (isUnmeasured ? SLOW : 0)), SLOW);
}

/**
 * Against clients that fill the memory with requests, half requests and unread answers: an address that has too many gets no more, until
 * some are done. The app tries again by itself.
 */
export function limitMemory(listener: RequestListener): RequestListener {
  const open = new Map<string, Set<ServerResponse>>();
  return (request, response) => {
    if (request.socket.destroyed) return; // it was over the limit
    const address = clientAddress(request);
    const theirs = open.get(address) ?? new Set();
    let held = 0;
    for (const one of theirs) {
      if (one.req.socket.destroyed)
        theirs.delete(one); // those in a queue don't say "close"
      else held += heldBy(one);
    }
    if (address && held >= MOST_HELD) return void request.socket.destroy();
    open.set(address, theirs.add(response));
    response.once("close", () => {
      theirs.delete(response);
      if (theirs.size === 0 && open.get(address) === theirs) open.delete(address);
    });
    return listener(request, response);
  };
}

/** In bytes: only files are longer. */
const SHORT = 300_000;
/** Turns of the event loop after which the server knows that a client has hung up right behind its request: three, and one to spare. */
const UNTIL_HEARD = 4;

/** Against clients that ask and hang up: only whoever is still there once their request has been read gets an answer. */
export function whileThere(listener: RequestListener): RequestListener {
  return async (request, response) => {
    if (Number(request.headers["content-length"]) <= SHORT) {
      const rawBody = await buffer(request).catch(() => null);
      Object.assign(request, { rawBody }); // where the listener looks first
    }
    for (let turn = 0; turn < UNTIL_HEARD; turn++) await setImmediate();
    if (!request.socket.destroyed) listener(request, response);
  };
}
