import { Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import { finishCancelling } from "./account/cancel_account.ts";
import { ownDeviceOf } from "./account/devices.ts";
import { accountRoutes } from "./account/routes.ts";
import type { Texter } from "./account/sms.ts";
import { chatRoutes } from "./chat/routes.ts";
import { Clock } from "./clock.ts";
import { coinRoutes } from "./coins/routes.ts";
import { ownCompanyRoutes } from "./company/routes.ts";
import { deskRoutes } from "./desk/routes.ts";
import { idempotent } from "./idempotency.ts";
import { ImHub } from "./im/hub.ts";
import { imRoutes } from "./im/routes.ts";
import { interviewRoutes } from "./interviews/routes.ts";
import { type Backend, Refusal, refusal, report } from "./kit.ts";
import { keepMarketLists } from "./market/lists.ts";
import { marketRoutes } from "./market/routes.ts";
import { type BankAccount, bankAccountIn } from "./onboarding/remittances.ts";
import { onboardingRoutes } from "./onboarding/routes.ts";
import { pageRoutes } from "./pages/routes.ts";
import { propRoutes } from "./props/routes.ts";
import { letPeopleBuy } from "./props/sample.ts";
import { Phones } from "./push/phones.ts";
import { pushRoutes } from "./push/routes.ts";
import { addressOf, rateLimits } from "./rate_limits.ts";
import { isSampleTown } from "./reference/areas.ts";
import { referenceRoutes } from "./reference/routes.ts";
import { keepDayCounts } from "./statistics/counts.ts";
import { statisticRoutes } from "./statistics/routes.ts";
import { keepFileUses } from "./storage/references.ts";
import { credentialRoutes, type FileStore, memoryFiles, storageRoutes } from "./storage/routes.ts";
import type { Store } from "./store/store.ts";
import { supportRoutes } from "./support/routes.ts";
import { teamRoutes } from "./team/routes.ts";
import { openWorld, seedWorld, type World } from "./world.ts";

/** The routes of each area, below "/vl-api", and its sections at the desk, in this order. */
const areas = [
  accountRoutes,
  supportRoutes,
  referenceRoutes,
  ownCompanyRoutes,
  onboardingRoutes,
  marketRoutes,
  teamRoutes,
  imRoutes,
  pushRoutes,
  chatRoutes,
  interviewRoutes,
  coinRoutes,
  propRoutes,
  statisticRoutes,
  credentialRoutes, // deletes somebody's files once their records are gone
];

export interface BackendOptions {
  store: Store;
  /** The store's tables, if they are open already. */
  world?: World;
  /** Whether new data begins with sample people. */
  sample?: boolean;
  standIns?: boolean;
  bankAccount?: BankAccount | null;
  texter?: Texter | null;
  files?: FileStore;
  lastBackup?: Backend["lastBackup"];
  now?: () => number;
}

export interface LocalBackend extends Backend {
  /** The API's routes, for tests. */
  routes: readonly { method: string; path: string }[];
  fetch(request: Request): Promise<Response>;
}

/** The largest body in characters, several times the longest text that is allowed. Parsing a million would block everybody. */
const LONGEST = 100_000;

const BROKEN = "服务器开小差了，请稍后再试";

/** The sample data has smaller ids. */
const FIRST_ID = 100_001;

export function createBackend({
  store,
  world = openWorld(store),
  sample = true,
  standIns = false,
  bankAccount,
  texter = null,
  files = memoryFiles(),
  lastBackup = () => undefined,
  now = Date.now,
}: BackendOptions): LocalBackend {
  const { facts } = world;
  const isNew = sample && isSampleTown && !facts.has("lastId");
  if (isNew) {
    seedWorld(world, now());
    store.commit(); // for the lists
  }
  keepDayCounts(world, store);
  keepFileUses(world, store);
  keepMarketLists(world, store);
  if (!facts.has("lastId")) facts.set("lastId", FIRST_ID - 1);
  // After a restore phones may still know what had the next numbers: no server gives one out each second.
  if (!standIns) facts.set("lastId", Math.max(facts.get("lastId")!, Math.floor(now() / 1000)));
  const imAccount = (name: string, password: string, token: string) => {
    const account = world.account.accounts.peek(world.account.sessions.peek(token)?.accountId ?? 0);
    return account?.hxUname === name && account.hxPass === password ? account.id : undefined;
  };
  const clock = new Clock(facts, now);
  if (!standIns) clock.reset(); // a real server runs in real time
  const limits = rateLimits(clock);
  const im = new ImHub(store, world.news, limits.words, imAccount);
  const backend: Backend = {
    world,
    store,
    isNew,
    hasStandIns: standIns,
    bankAccount: bankAccount === undefined ? bankAccountIn(world, standIns) : bankAccount,
    texter,
    clock,
    nextId: () => facts.set("lastId", facts.get("lastId")! + 1),
    limits,
    im,
    phones: new Phones({ world, store, clock, im }),
    files,
    lastBackup,
    desk: [],
    counters: [],
    said: {},
    chatStatus: [],
    onAccountDeleted: [({ hxUname }) => backend.im.drop(hxUname)],
  };

  if (isNew) letPeopleBuy(backend); // before other sample data spends it

  const api = new Hono();
  const tooLong = () => refusal(413, "提交的内容过大", 200);
  api.use(bodyLimit({ maxSize: 1024 * 1024, onError: tooLong }));
  api.use(async (c, next) => {
    // Reads the whole body before the request takes the store's lock. No character has more than three bytes. What is too long is read,
    // too: else the connection would end, and with it whatever a proxy sends by the same one.
    const isHuge = Number(c.req.header("Content-Length")) > 3 * LONGEST;
    if (isHuge) await c.req.arrayBuffer();
    if (isHuge || (await c.req.text()).length > LONGEST) return tooLong();
    const login = world.account.sessions.peek(c.req.header("Velmora") ?? "");
    await store.transaction(
      async () => {
        await next();
        return !c.error;
      },
      login?.accountId ?? ownDeviceOf(backend, c) ?? addressOf(c),
      c.req.raw.signal, // whoever has gone asks again, if they still want it
    );
  }, idempotent(backend));
  for (const routes of areas) api.route("/", routes(backend) as unknown as Hono);
  backend.onAccountDeleted.push(({ id }) => void world.answers.deleteWhere("accountId", id));
  store.commit();
  void store.lists.refresh().catch((error) => report("lists", error));
  if (world.account.leaving.look().length > 0) void finishCancelling(backend);

  const app = new Hono();
  app.use(async (c, next) => {
    await next();
    c.header("Date", new Date(backend.clock.now()).toUTCString());
    c.header("X-Content-Type-Options", "nosniff"); // or what somebody has written might pass for a script
    // Replies are private: only files set a cache header of their own.
    if (!c.res.headers.has("Cache-Control")) c.header("Cache-Control", "no-store");
  });
  app.route("/vl-api", api);
  app.route("/storage", storageRoutes(backend));
  app.route("/static", pageRoutes());
  app.route("/desk", deskRoutes(backend));
  app.notFound(() => refusal(404, "接口不存在"));
  app.onError((error, c) => {
    c.res = undefined; // or this reply would get the headers of the one before
    if (error instanceof Refusal) return refusal(error.code, error.message, 200, error.data);
    if (!c.req.raw.signal.aborted) report(c, error);
    return refusal(500, BROKEN);
  });
  return { ...backend, routes: api.routes, fetch: async (request) => app.fetch(request) };
}
