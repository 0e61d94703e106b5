import type { IncomingMessage, Server } from "node:http";
import { getRequestListener } from "@hono/node-server";
import type { Connect, Plugin } from "vite";
import { WebSocketServer } from "ws";
import { openBackend } from "./disk.ts";

const SERVED = /^\/(vl-api|storage|static|desk)(\/|$)/;
/** A phone asks every 15 seconds, or once a minute in the background, whether its line still holds. */
const SILENCE_ENDS_AFTER = 150_000;

const LOOPBACK = /^(127\.\d+\.\d+\.\d+|::1|::ffff:127\.\d+\.\d+\.\d+)$/;
const LOCAL_HOST = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/** The desk shows sign-in codes: only this machine may read it, under its own name. */
const isFromHere = ({ socket, headers }: IncomingMessage) =>
  LOOPBACK.test(socket.remoteAddress ?? "") && LOCAL_HOST.test(headers.host ?? "");

function serveMessages(server: Server, open: () => Opened): void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });
  server.on("upgrade", (request, socket, head) => {
    if (!/^\/im(\?|$)/.test(request.url ?? "")) return;
    sockets.handleUpgrade(request, socket, head, (client) => {
      const line = open().backend.im.connect(
        (text) => client.send(text),
        () => client.close(),
      );
      const silence = setTimeout(() => client.terminate(), SILENCE_ENDS_AFTER);
      client.on("message", (data) => {
        silence.refresh();
        line.receive(String(data));
      });
      client.on("close", () => {
        clearTimeout(silence);
        line.close();
      });
      client.on("error", () => client.terminate());
    });
  });
}

function openServed(folder: string) {
  const { backend, save } = openBackend(folder);
  const listener = getRequestListener((request) => backend.fetch(request), { overrideGlobalObjects: false });
  return { backend, save, listener };
}
type Opened = ReturnType<typeof openServed>;

/** Serves the local back end on the app's own port. Its data lies in `.data`, or in the folder that LOCAL_DATA names. */
export function localBackend(): Plugin {
  let opened: Opened | undefined;
  const open = () => {
    opened ??= openServed(process.env.LOCAL_DATA ?? ".data");
    return opened;
  };
  const serve = (middlewares: Connect.Server, server: unknown) => {
    middlewares.use((request, response, next) => {
      // As the back end will read it: "/vl-api/../desk" is the desk too.
      const { pathname } = new URL(`http://localhost${request.url}`);
      if (!SERVED.test(pathname)) return next();
      if (pathname.startsWith("/desk") && !isFromHere(request)) {
        response.writeHead(403).end();
        return;
      }
      void open().listener(request, response);
    });
    if (!server) return;
    serveMessages(server as Server, open);
    (server as Server).once("close", () => opened?.save());
  };
  return {
    name: "local-backend",
    configureServer: ({ middlewares, httpServer }) => serve(middlewares, httpServer),
    configurePreviewServer: ({ middlewares, httpServer }) => serve(middlewares, httpServer),
  };
}
