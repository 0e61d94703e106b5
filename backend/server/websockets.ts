import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { type WebSocket, WebSocketServer } from "ws";
import { Refusal, report } from "../kit.ts";
import { clientAddress } from "./client_address.ts";
import type { Data } from "./data.ts";

/** A phone asks after a minute, or up to two in the background, whether its line still holds. */
const SILENCE_ENDS_AFTER = 150_000;
/** The app logs in at once. */
const LOGIN_ENDS_AFTER = 30_000;
/** In bytes, more than all that a phone with a slow network has missed. Whoever lets more wait doesn't read. */
const MOST_UNREAD = 4 * 1024 * 1024;
/** From one address: a school or a company has fewer people. */
const MOST_LINES = 5_000;

function serveLine(client: WebSocket, data: Data): void {
  /** What goes wrong on a line ends that line, not the server. */
  const attempt = (step: () => void) => {
    try {
      step();
    } catch (error) {
      if (!(error instanceof Refusal)) report("/im", error);
      client.terminate();
    }
  };
  client.on("error", () => client.terminate());
  attempt(() => {
    const backend = data.open();
    const line = backend.im.connect(
      (text) => (client.bufferedAmount > MOST_UNREAD ? client.terminate() : client.send(text)),
      () => client.close(),
    );
    const endAfter = (ms: number) => setTimeout(() => client.terminate(), ms);
    let silence = endAfter(LOGIN_ENDS_AFTER);
    client.on("message", (said) =>
      attempt(() => {
        if (client.readyState !== client.OPEN) return client.terminate(); // it has been told to go
        clearTimeout(silence);
        silence = endAfter(SILENCE_ENDS_AFTER);
        if (data.open() === backend) line.receive(String(said));
        else client.close(); // its data has been deleted
      }),
    );
    client.on("close", () => {
      clearTimeout(silence);
      line.close();
    });
  });
}

/** Takes the web sockets to the message service; false for any other. */
export function webSockets(data: Data) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });
  const held = new Map<string, number>();
  return (request: IncomingMessage, socket: Duplex, head: Buffer): boolean => {
    if (!/^\/im(\?|$)/.test(request.url ?? "")) return false;
    const address = clientAddress(request);
    const count = held.get(address) ?? 0;
    if (address && count >= MOST_LINES) {
      socket.destroy();
      return true;
    }
    held.set(address, count + 1);
    socket.once("close", () => {
      const left = held.get(address)! - 1;
      if (left > 0) held.set(address, left);
      else held.delete(address);
    });
    sockets.handleUpgrade(request, socket, head, (client) => serveLine(client, data));
    return true;
  };
}
