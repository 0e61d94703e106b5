import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { type WebSocket, WebSocketServer } from "ws";
import type { Data } from "./data.ts";

/** A phone asks after a minute, or up to two in the background, whether its line still holds. */
const SILENCE_ENDS_AFTER = 150_000;

function serveLine(client: WebSocket, data: Data): void {
  /** What goes wrong on a line ends that line, not the server. */
  const attempt = (step: () => void) => {
    try {
      step();
    } catch (error) {
      console.error(error);
      client.terminate();
    }
  };
  client.on("error", () => client.terminate());
  attempt(() => {
    const backend = data.open();
    const line = backend.im.connect(
      (text) => client.send(text),
      () => client.close(),
    );
    const silence = setTimeout(() => client.terminate(), SILENCE_ENDS_AFTER);
    client.on("message", (said) =>
      attempt(() => {
        silence.refresh();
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
export function messageLines(data: Data) {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });
  return (request: IncomingMessage, socket: Duplex, head: Buffer): boolean => {
    if (!/^\/im(\?|$)/.test(request.url ?? "")) return false;
    sockets.handleUpgrade(request, socket, head, (client) => serveLine(client, data));
    return true;
  };
}
