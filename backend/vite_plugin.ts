import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { readFile, rename, writeFile } from "node:fs/promises";
import type { IncomingMessage, Server } from "node:http";
import { join } from "node:path";
import { getRequestListener } from "@hono/node-server";
import type { Connect, Plugin } from "vite";
import { WebSocketServer } from "ws";
import { createBackend } from "./app.ts";
import type { FileStore } from "./storage/routes.ts";
import { WORLD_VERSION, type World } from "./world.ts";

const SERVED = /^\/(vl-api|storage|static|desk)(\/|$)/;
/** Each save takes some 30 ms, during which nobody is answered. */
const SAVE_AFTER_MS = 1000;

/** Reads the saved world; one that cannot be used is set aside under another name, never overwritten. */
function readWorld(file: string): World | undefined {
  if (!existsSync(file)) return undefined;
  try {
    const world = JSON.parse(readFileSync(file, "utf8"));
    if (world?.version === WORLD_VERSION) return world;
  } catch {
    // Not JSON: set aside like one of another version.
  }
  const aside = `${file.replace(/\.json$/, "")}.${Date.now()}.old.json`;
  renameSync(file, aside);
  console.warn(`The saved data does not fit this version. It was set aside as ${aside}; starting afresh.`);
  return undefined;
}

function diskFiles(folder: string): FileStore {
  // Encoded, a key is one plain file name: no folders, nowhere to climb to.
  const pathOf = (key: string) => join(folder, encodeURIComponent(key));
  return {
    read: (key) =>
      readFile(pathOf(key)).then(
        (bytes) => new Uint8Array(bytes),
        () => null,
      ),
    async write(key, bytes) {
      const part = `${pathOf(key)}.${crypto.randomUUID()}.part`;
      await writeFile(part, bytes, { mode: 0o600 });
      await rename(part, pathOf(key));
    },
  };
}

/** The back end with its data in a folder: read on first use, written soon after every change. */
function openBackend(folder: string) {
  const file = join(folder, "world.json");
  const uploads = join(folder, "uploads");
  mkdirSync(uploads, { recursive: true });
  const backend = createBackend({ saved: readWorld(file), files: diskFiles(uploads) });

  let written = "";
  let timer: NodeJS.Timeout | undefined;
  const saveSoon = () => {
    timer ??= setTimeout(save, SAVE_AFTER_MS);
  };
  /** Writes what has happened since the last time, if anything. */
  const save = () => {
    if (!timer) return;
    clearTimeout(timer);
    timer = undefined;
    const text = JSON.stringify(backend.world);
    if (text === written) return;
    try {
      writeFileSync(`${file}.part`, text, { mode: 0o600 });
      renameSync(`${file}.part`, file);
      written = text;
    } catch (error) {
      console.error("The data could not be saved; the next change tries again.", error);
    }
  };
  process.once("exit", save);
  // Ctrl+C and a closed terminal would end the process without "exit".
  process.once("SIGINT", () => process.exit(130));
  process.once("SIGHUP", () => process.exit(129));
  const listener = getRequestListener((request) => backend.fetch(request), { overrideGlobalObjects: false });
  return { backend, saveSoon, save, listener };
}

const LOOPBACK = /^(127\.\d+\.\d+\.\d+|::1|::ffff:127\.\d+\.\d+\.\d+)$/;
const LOCAL_HOST = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/** The desk shows sign-in codes: only this machine may read it, under its own name. */
const isFromHere = ({ socket, headers }: IncomingMessage) =>
  LOOPBACK.test(socket.remoteAddress ?? "") && LOCAL_HOST.test(headers.host ?? "");

function serveMessages(server: Server, open: () => ReturnType<typeof openBackend>): void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });
  server.on("upgrade", (request, socket, head) => {
    if (!/^\/im(\?|$)/.test(request.url ?? "")) return;
    sockets.handleUpgrade(request, socket, head, (client) => {
      const { backend, saveSoon } = open();
      const line = backend.im.connect(
        (text) => client.send(text),
        () => client.close(),
      );
      client.on("message", (data) => {
        line.receive(String(data));
        saveSoon();
      });
      client.on("close", line.close);
      client.on("error", () => client.terminate());
    });
  });
}

/** Serves the local back end on the app's own port. Its data lies in `.data`, or in the folder that LOCAL_DATA names. */
export function localBackend(): Plugin {
  let opened: ReturnType<typeof openBackend> | undefined;
  const open = () => {
    opened ??= openBackend(process.env.LOCAL_DATA ?? ".data");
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
      const { listener, saveSoon } = open();
      response.once("close", saveSoon);
      void listener(request, response);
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
