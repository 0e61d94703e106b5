/*
 * Serves the greeting, notification and privacy settings of the two roles that an account can
 * have. Handlers reach the settings through the caller's account; a user id in the path or body is
 * only compared with the caller, never used for the lookup. Most writes change the settings object
 * in place. A job seeker's privacy goes through `changePrivacy`, which also passes the effect on
 * to the market.
 */
import type { Context } from "hono";
import { Api, type Asked } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, caller, ok, ownOnly, refuse } from "../kit.ts";
import { shownTo } from "../market/hiding.ts";
import { Market } from "../market/market.ts";
import { GREETINGS, greetingOf, readable } from "./greetings.ts";
import type { Flag, JobSeeker } from "./world.ts";

const readFlag = <K extends string>(input: Input<K>, key: K): Flag => {
  const value = input.int(key);
  return value === 0 || value === 1 ? value : refuse(`参数格式不正确：${key}`);
};

/**
 * Distributes over a union, so the keys of each member are allowed. Plain `keyof` on the two
 * roles' notifications would leave only `chatNotify`, the one key they share.
 */
type NamesOf<S> = S extends unknown ? keyof S & string : never;

/** The app sends one switch or all of them; the others stay. */
function setSwitches<S extends object, K extends NamesOf<S> | "userId">(switches: S, input: Input<K>): void {
  // Goes by the keys already stored, so other input such as `userId` is never written into the
  // switches.
  const sent = (Object.keys(switches) as K[]).filter((key) => input.has(key));
  // All values are read before any is assigned: one bad flag refuses the request with every switch
  // unchanged.
  Object.assign(switches, Object.fromEntries(sent.map((key) => [key, readFlag(input, key)])));
}

export function settingsRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const api = new Api();

  // Depends on the account having this role, not on the role that the session is signed in with.
  const jobSeeker = (c: Context) => caller(backend, c).account.jobSeeker ?? refuse("求职者身份不存在");
  const recruiter = (c: Context) => caller(backend, c).account.recruiter ?? refuse("招聘者身份不存在");
  /** The id that the app puts into the path must be the caller's own. */
  const checkId = (c: Context) => ownOnly(caller(backend, c), c.req.param("userId") ?? "");

  api.get("/chat/greetings/getList", (c) => {
    const { dignity } = caller(backend, c);
    const ofRole = GREETINGS.filter(({ userIdentity }) => userIdentity === dignity);
    return ok(ofRole.map((greeting) => ({ ...greeting, content: readable(greeting) })));
  });

  // The number is the role whose greetings a path accepts. It comes from the path, whereas the
  // greeting list above follows the session's role.
  const roles = [
    ["/user/jobSeekerPersonalSettings", 1, jobSeeker],
    ["/user/recruiterPersonalSettings", 2, recruiter],
  ] as const;
  for (const [path, dignity, settings] of roles) {
    api.get(`${path}/greeting/:userId`, (c) => {
      checkId(c);
      const { greeting } = settings(c);
      // Overrides the stored id with that of the greeting `greetingOf` finds, or null if it finds
      // none.
      return ok({ ...greeting, greetingsId: greetingOf(dignity, greeting)?.id ?? null });
    });
    api.post(`${path}/greeting/:userId`, async (c) => {
      checkId(c);
      const input = await read(c);
      const { greeting } = settings(c);
      if (input.has("greetingsId")) {
        const id = input.int("greetingsId");
        // An id that exists but belongs to the other role is refused too.
        if (!GREETINGS.some((entry) => entry.id === id && entry.userIdentity === dignity)) refuse("该打招呼语不存在");
        greeting.greetingsId = id;
      }
      if (input.has("useGreetings")) greeting.useGreetings = readFlag(input, "useGreetings");
      return ok(greeting);
    });
    api.get(`${path}/notificationAndReminder/:userId`, (c) => {
      checkId(c);
      return ok(settings(c).notifications);
    });
    api.post(`${path}/notificationAndReminder`, async (c) => {
      const me = caller(backend, c);
      const input = await read(c);
      ownOnly(me, input.text("userId"));
      const { notifications } = settings(c);
      setSwitches(notifications, input);
      return ok(notifications);
    });
  }

  const changePrivacy = async <K extends string>(
    c: Asked<string, K>,
    change: (privacy: JobSeeker["privacy"], input: Input<K>) => void,
  ) => {
    const { id } = caller(backend, c).account;
    const input = await read(c);
    // Has to be taken before the change, because afterwards the earlier audience could no longer
    // be worked out. Reading the body comes first, so nothing is awaited between this snapshot,
    // the change and the push.
    const wasShownTo = shownTo(market, id);
    change(jobSeeker(c).privacy, input);
    market.pushToRecruiters(id, wasShownTo);
    return ok();
  };

  api.get("/user/jobSeekerPersonalSettings/privacyProtectionBoss/:userId", (c) => {
    checkId(c);
    return ok(jobSeeker(c).privacy);
  });
  api.post("/user/jobSeekerPersonalSettings/privacyProtectionBoss/:userId", (c) => {
    checkId(c);
    return changePrivacy(c, setSwitches);
  });

  // Maps the ending of a path to the privacy field behind it: `setHideResumeToBoss` writes
  // `hideResumeFromBoss`. The reads are POST requests as well.
  const hidden = { HideResumeToBoss: "hideResumeFromBoss", HomepageHideResume: "homepageHideResume" } as const;
  for (const [name, key] of Object.entries(hidden) as [keyof typeof hidden, (typeof hidden)[keyof typeof hidden]][]) {
    api.post(`/user/jobSeekerPersonalSettings/get${name}`, (c) => ok(jobSeeker(c).privacy[key]));
    api.post(`/user/jobSeekerPersonalSettings/set${name}`, (c) =>
      changePrivacy(c, (privacy, input) => {
        privacy[key] = readFlag(input, "status");
      }),
    );
  }

  // Read and written under two names.
  api.get("/user/recruiterPersonalSettings/privacyProtectionTalent/:userId", (c) => {
    checkId(c);
    return ok(recruiter(c).hideActivity);
  });
  api.put("/user/recruiterPersonalSettings/privacyProtectionBoss/:userId", async (c) => {
    checkId(c);
    recruiter(c).hideActivity = readFlag(await read(c), "status");
    return ok();
  });

  return api;
}
