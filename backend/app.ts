/**
 * The local back end. An area plugs in with two files in its folder: `world.ts` declares its slice of the
 * world and the content it starts with (one line in backend/world.ts), `routes.ts` exports a function from
 * `Backend` to a Hono with its operations, paths as the app calls them below "/vl-api" (one line in `areas`).
 * This file and the areas also run in a browser: no Node built-ins.
 */
import { Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { compress } from "hono/compress";
import { accountRoutes } from "./account/routes.ts";
import { chatRoutes } from "./chat/routes.ts";
import { Clock } from "./clock.ts";
import { deskRoutes } from "./desk/routes.ts";
import { ImHub } from "./im/hub.ts";
import { interviewRoutes } from "./interviews/routes.ts";
import { type Backend, Refusal, reply } from "./kit.ts";
import { Ledger, type LedgerFiles, noFiles } from "./ledger.ts";
import { marketRoutes } from "./market/routes.ts";
import { pageRoutes } from "./pages/routes.ts";
import { propRoutes } from "./props/routes.ts";
import { referenceRoutes } from "./reference/routes.ts";
import { credentialRoutes, type FileStore, memoryFiles, storageRoutes } from "./storage/routes.ts";
import { supportRoutes } from "./support/routes.ts";
import { openWorld, type World } from "./world.ts";

const areas = [
  accountRoutes,
  credentialRoutes,
  supportRoutes,
  referenceRoutes,
  marketRoutes,
  chatRoutes,
  interviewRoutes,
  propRoutes,
];

export interface BackendOptions {
  /** A world saved earlier; without it the sample world is made. */
  saved?: World;
  /** Told when the world has to be saved again; no reply goes out before what it gives has settled. */
  changed?: () => void | Promise<void>;
  ledgerFiles?: LedgerFiles;
  files?: FileStore;
  now?: () => number;
}

export interface LocalBackend extends Backend {
  fetch(request: Request): Promise<Response>;
}

export function createBackend({
  saved,
  changed = () => {},
  ledgerFiles = noFiles,
  files = memoryFiles(),
  now = Date.now,
}: BackendOptions = {}): LocalBackend {
  const world = openWorld(now(), saved);
  const ledgers = new Map<string, Ledger<unknown>>();
  const ledger = <T>(name: string) => {
    const known = ledgers.get(name) ?? new Ledger(name, ledgerFiles);
    ledgers.set(name, known);
    return known as Ledger<T>;
  };
  const isImPassword = (name: string, password: string) =>
    Object.values(world.account.accounts).some(({ hxUname, hxPass }) => hxUname === name && hxPass === password);
  const im = new ImHub(ledger("im"), isImPassword);
  let saving: void | Promise<void>;
  const backend: Backend = {
    world,
    changed() {
      saving = changed();
    },
    ledger,
    clock: new Clock(world.clock, now),
    nextId() {
      backend.changed();
      return ++world.lastId;
    },
    im,
    files,
    desk: [],
    counters: [],
    said: {},
    chatStatus: [],
    farewells: [({ hxUname }) => im.drop(hxUname)],
  };

  const api = new Hono();
  api.use(bodyLimit({ maxSize: 1024 * 1024, onError: () => reply({ code: 413, msg: "提交的内容过大", data: null }) }));
  for (const routes of areas) api.route("/", routes(backend));
  backend.farewells.push(() => {
    for (const one of ledgers.values()) one.compact();
  });

  const app = new Hono();
  app.use(compress(), async (c, next) => {
    await next();
    c.header("Date", new Date(backend.clock.now()).toUTCString());
    // Replies hold credentials and what people say: nobody keeps them but files that say so.
    if (!c.res.headers.has("Cache-Control")) c.header("Cache-Control", "no-store");
    if (c.req.method !== "GET" && !/\/get[A-Z]/.test(c.req.path)) backend.changed();
    await saving;
  });
  app.route("/vl-api", api);
  app.route("/storage", storageRoutes(backend));
  app.route("/static", pageRoutes());
  app.route("/desk", deskRoutes(backend));
  app.notFound(() => reply({ code: 404, msg: "接口不存在", data: null }, 404));
  app.onError((error) => {
    if (error instanceof Refusal) return reply({ code: error.code, msg: error.message, data: null });
    console.error(error);
    return reply({ code: 500, msg: "服务器开小差了，请稍后再试", data: null });
  });
  return { ...backend, fetch: async (request) => app.fetch(request) };
}
