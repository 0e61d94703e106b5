/*
 * Answers the app's requests for recruiting figures once it is settled whose figures the caller
 * may see. `scopeOf` turns the input into a scope or refuses, `periodsOf` and `daysOf` turn the
 * key into dates, and `figures` joins the two into one record per period. When an account is
 * deleted, its person is also forgotten here, date by date, in the daily counts.
 */
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { Members } from "../team/members.ts";
import { censusRoutes } from "./census.ts";
import { countsOf } from "./counts.ts";
import { DailyCounts, type Period, type Scope } from "./daily_counts.ts";
import { daysOf, periodsOf } from "./periods.ts";

/** Recruiting statistics: recruiters see their own, the administrator everybody's. */
export function statisticRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const members = new Members(backend);
  const dailyCounts = new DailyCounts(backend.world);
  backend.onAccountDeleted.push(async ({ id }) => {
    for (const date of dailyCounts.dates()) {
      dailyCounts.forget(id, date);
      await backend.store.yieldLock();
    }
  });

  /** The app says 0, -1 or nothing for all posts and for the whole company. */
  const scopeOf = (me: Caller, input: Input<"userId" | "positionId">, unnamed: number): Scope => {
    const company = market.companyOf(me);
    // Anything up to 0 falls back to `unnamed`: the caller in one route, 0 for the whole company
    // in the other. As 0 isn't the caller's id, it needs the right to manage just as a colleague's
    // id does.
    const recruiterId = Math.max(0, input.int("userId", 0)) || unnamed;
    if (recruiterId !== me.account.id) market.companyToManage(me);
    if (recruiterId !== 0) members.one(company, { userId: recruiterId });
    const positionId = Math.max(0, input.int("positionId", 0));
    if (positionId !== 0 && market.post(positionId).companyId !== company.id) refuse("无权查看该职位", 403);
    return { companyId: company.id, recruiterId, positionId };
  };

  const figures = (scope: Scope, period: Period) => ({
    dateStr: period.from === period.to ? period.from : `${period.from}#${period.to}`,
    ...countsOf(backend, scope, period),
  });

  const api = new Api();
  api.route("/", censusRoutes(backend));

  // A day beside the one before, or each day from one to another.
  api.get("/system/recruitmentStatistics/recruitmentData", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    const scope = scopeOf(me, input, me.account.id);
    const [type, key] = [input.int("type"), input.text("key")];
    if (type === 2) return ok(daysOf(key, market.now).map((date) => figures(scope, { from: date, to: date })));
    const { current, previous } = periodsOf(type === 1 ? 1 : refuse("统计类型不正确"), key, market.now);
    // `yesterDay` is the day before the named one, not before today: the key 2024-12-30 gives 30
    // and 29 December.
    return ok({ today: figures(scope, current), yesterDay: figures(scope, previous) });
  });

  api.get("/system/recruitmentStatistics/recruitmentDataByType", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    // Without a `userId` this asks for the whole company, so recruiters who don't manage it must
    // name themselves.
    const scope = scopeOf(me, input, 0);
    const { current, previous } = periodsOf(input.int("type"), input.text("key"), market.now);
    return ok({ current: figures(scope, current), previous: figures(scope, previous) });
  });

  return api;
}
