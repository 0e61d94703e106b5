import type { RequestListener, ServerResponse } from "node:http";
import { clientAddress } from "./client_address.ts";

/** Of one address. Each may hold some hundred kilobytes of memory. */
const MOST_SLOW = 300;

/** Whether the client is late: with the rest of its request, or in reading the answer. One that waits for the server is not. */
const isSlow = ({ req, headersSent }: ServerResponse) => !req.complete || headersSent;

/** Against clients that fill the memory with half requests and unread answers: an address that has too many gets no more. */
export function limitSlow(listener: RequestListener): RequestListener {
  const open = new Map<string, Set<ServerResponse>>();
  return (request, response) => {
    if (request.socket.destroyed) return; // it was over the limit
    const address = clientAddress(request);
    const theirs = open.get(address) ?? new Set();
    for (const one of theirs) if (one.req.socket.destroyed) theirs.delete(one); // those in a queue don't say "close"
    if (address && [...theirs].filter(isSlow).length >= MOST_SLOW) return void request.socket.destroy();
    open.set(address, theirs.add(response));
    response.once("close", () => {
      theirs.delete(response);
      if (theirs.size === 0 && open.get(address) === theirs) open.delete(address);
    });
    return listener(request, response);
  };
}
