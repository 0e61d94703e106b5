import type { IncomingMessage, Server } from "node:http";
import { resolve } from "node:path";
import { getRequestListener } from "@hono/node-server";
import { type Connect, type Plugin, resolveConfig } from "vite";
import { type WebSocket, WebSocketServer } from "ws";
import { claim } from "./claim.ts";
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
    sockets.handleUpgrade(request, socket, head, (client) => serveLine(client, open));
  });
}

function serveLine(client: WebSocket, open: () => Opened): void {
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
    const served = open();
    const line = served.backend.im.connect(
      (text) => client.send(text),
      () => client.close(),
    );
    const silence = setTimeout(() => client.terminate(), SILENCE_ENDS_AFTER);
    client.on("message", (data) =>
      attempt(() => {
        silence.refresh();
        if (open() === served) line.receive(String(data));
        else client.close(); // its data has been deleted
      }),
    );
    client.on("close", () => {
      clearTimeout(silence);
      line.close();
    });
  });
}

function openServed(folder: string) {
  const { backend, save, isGone } = openBackend(folder);
  // A request of the platform's own: nothing can be made of the listener's, as the limit on bodies does.
  const answer = (request: Request) => backend.fetch(new Request(request.url, request));
  return { backend, save, isGone, listener: getRequestListener(answer, { overrideGlobalObjects: false }) };
}
type Opened = ReturnType<typeof openServed>;

const dataFolder = () => resolve(process.env.LOCAL_DATA ?? ".data");

/** Two servers would write over each other's data. */
async function claimData() {
  const folder = dataFolder();
  const owner = await claim(folder);
  if (!owner) return;
  console.error(
    `The data in ${folder} is in use by ${owner}: end that one first, or name another folder in LOCAL_DATA.`,
  );
  process.exit(1);
}

/** The name of a built file tells its content. */
const BUILT = /^\/assets\//;

/** Lets browsers keep the built files for good; `index.html` is asked for at every start. */
function keepBuiltFiles(middlewares: Connect.Server) {
  middlewares.use(({ url = "" }, response, next) => {
    if (BUILT.test(url)) response.setHeader("Cache-Control", "public, max-age=31536000, immutable");
    // A new build may take a file away that is just being sent: that ends the reply, not the server.
    response.on("pipe", (file) => file.on("error", () => response.destroy()));
    next();
  });
  // Where a built file has gone, the server would answer with the app's first page.
  return () =>
    void middlewares.use(({ originalUrl = "" }: Connect.IncomingMessage, response, next) => {
      if (!BUILT.test(originalUrl)) return next();
      response.writeHead(404, { "Cache-Control": "no-store" }).end();
    });
}

/** Serves the local back end on the app's own port. Its data lies in `.data`, or in the folder that LOCAL_DATA names. */
export function localBackend(): Plugin {
  let opened: Opened | undefined;
  const open = () => {
    if (!opened || opened.isGone()) opened = openServed(dataFolder());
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
    const save = () => opened?.save();
    (server as Server).once("close", save);
    process.once("exit", save);
    // Ctrl+C and a closed terminal would end the process without "exit".
    process.once("SIGINT", () => process.exit(130));
    process.once("SIGHUP", () => process.exit(129));
  };
  return {
    name: "local-backend",
    // The development server gives out any file of the project but these; one's own list replaces the usual one.
    async config() {
      const { server } = await resolveConfig({ configFile: false }, "serve");
      return { server: { fs: { deny: [...server.fs.deny, "**/.data/**", `${dataFolder()}/**`] } } };
    },
    async configureServer({ middlewares, httpServer }) {
      await claimData();
      serve(middlewares, httpServer);
    },
    async configurePreviewServer({ middlewares, httpServer }) {
      await claimData();
      serve(middlewares, httpServer);
      return keepBuiltFiles(middlewares);
    },
  };
}
