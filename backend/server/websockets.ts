import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { type WebSocket, WebSocketServer } from "ws";
import { Refusal, report } from "../kit.ts";
import { clientAddress } from "./client_address.ts";
import type { Data } from "./data.ts";

/** The app sends a ping each minute, or every two in the background. */
const SILENCE_ENDS_AFTER = 150_000;
/** The app logs in at once. */
const LOGIN_ENDS_AFTER = 30_000;
/** Bytes that may wait to be sent: more than a slow phone ever misses. */
const MOST_UNREAD = 4 * 1024 * 1024;
/** From one address: a school or a company has fewer people. */
const MOST_CONNECTIONS = 5_000;

function serve(client: WebSocket, data: Data): void {
  /** An error ends this connection, not the server. */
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
    const connection = backend.im.connect(
      (text) => (client.bufferedAmount > MOST_UNREAD ? client.terminate() : client.send(text)),
      () => client.close(),
    );
    const endAfter = (ms: number) => setTimeout(() => client.terminate(), ms);
    let silence = endAfter(LOGIN_ENDS_AFTER);
    client.on("message", (said) =>
      attempt(() => {
        if (client.readyState !== client.OPEN) return client.terminate(); // it is being closed
        clearTimeout(silence);
        silence = endAfter(SILENCE_ENDS_AFTER);
        if (data.open() === backend) connection.receive(String(said));
        else client.close(); // its data has been deleted
      }),
    );
    client.on("close", () => {
      clearTimeout(silence);
      connection.close();
    });
  });
}

/** Handles WebSocket upgrades to the message service at `/im`; false for any other. */
export function webSockets(data: Data) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });
  const open = new Map<string, number>();
  return (request: IncomingMessage, socket: Duplex, head: Buffer): boolean => {
    if (!/^\/im(\?|$)/.test(request.url ?? "")) return false;
    const address = clientAddress(request);
    const count = open.get(address) ?? 0;
    if (address && count >= MOST_CONNECTIONS) {
      socket.destroy();
      return true;
    }
    open.set(address, count + 1);
    socket.once("close", () => {
      const left = open.get(address)! - 1;
      if (left > 0) open.set(address, left);
      else open.delete(address);
    });
    sockets.handleUpgrade(request, socket, head, (client) => serve(client, data));
    return true;
  };
}
