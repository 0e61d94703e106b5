/**
 * The local back end. An area plugs in with two files in its folder: `world.ts` declares its slice of the
 * world and the content it starts with (one line in backend/world.ts), `routes.ts` exports a function from
 * `Backend` to a Hono with its operations, paths as the app calls them below "/vl-api" (one line below).
 * This file and the areas also run in a browser: no Node built-ins.
 */
import { Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { addAccountDesk } from "./account/desk.ts";
import { accountRoutes } from "./account/routes.ts";
import { Clock } from "./clock.ts";
import { deskRoutes } from "./desk/routes.ts";
import { ImHub } from "./im/hub.ts";
import { type Backend, Refusal, reply } from "./kit.ts";
import { marketRoutes } from "./market/routes.ts";
import { pageRoutes } from "./pages/routes.ts";
import { referenceRoutes } from "./reference/routes.ts";
import { credentialRoutes, type FileStore, memoryFiles, storageRoutes } from "./storage/routes.ts";
import { supportRoutes } from "./support/routes.ts";
import { seedWorld, type World } from "./world.ts";

export interface BackendOptions {
  /** A world saved earlier; without it the sample world is made. */
  saved?: World;
  files?: FileStore;
  now?: () => number;
}

export interface LocalBackend extends Backend {
  fetch(request: Request): Promise<Response>;
}

export function createBackend({ saved, files = memoryFiles(), now = Date.now }: BackendOptions = {}): LocalBackend {
  const world = saved ?? seedWorld(now());
  const isImPassword = (name: string, password: string) =>
    Object.values(world.account.accounts).some(({ hxUname, hxPass }) => hxUname === name && hxPass === password);
  const backend: Backend = {
    world,
    clock: new Clock(world.clock, now),
    nextId: () => ++world.lastId,
    im: new ImHub(world.im, isImPassword),
    files,
    desk: [],
    counters: [],
  };
  addAccountDesk(backend);

  const api = new Hono();
  api.use(bodyLimit({ maxSize: 1024 * 1024, onError: () => reply({ code: 413, msg: "提交的内容过大", data: null }) }));
  api.route("/", accountRoutes(backend));
  api.route("/", credentialRoutes(backend));
  api.route("/", supportRoutes(backend));
  api.route("/", referenceRoutes(backend));
  api.route("/", marketRoutes(backend));

  const app = new Hono();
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
