/*
 * Answers three requests about the company of whoever asks: a summary in figures, who entered in a
 * given month, and who hasn't been seen lately. The lists and the summary share their helpers, so
 * a figure there can't differ in its rules from the list it stands for. All of them take the time
 * from the market.
 */
import dayjs from "dayjs";
import type { Account } from "../account/world.ts";
import { stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, refuse } from "../kit.ts";
import { Market } from "../market/market.ts";
import { Cards } from "../props/cards.ts";
import { countOf } from "../props/owners.ts";
import { colleagueRecord, Members } from "../team/members.ts";

const AWAY_DAYS = 30;

/** Figures about a company's members and cards. Disabled members don't count. */
export function censusRoutes(backend: Backend): Api {
  const market = new Market(backend);
  const members = new Members(backend);
  const cards = new Cards(backend);
  const api = new Api();

  const people = (companyId: number) => members.of(companyId).filter(({ recruiter }) => !recruiter!.disabledAt);
  // The start is included and the end isn't, so nobody falls into two neighbouring months.
  const joined = (companyId: number, from: dayjs.Dayjs, to: dayjs.Dayjs) =>
    people(companyId)
      .filter(({ recruiter }) => recruiter!.enteredAt! >= from.valueOf() && recruiter!.enteredAt! < to.valueOf())
      .reverse();
  const away = (companyId: number) => {
    const since = dayjs(market.now).subtract(AWAY_DAYS, "day").valueOf();
    return people(companyId).filter((one) => market.lastSeen(one) < since);
  };

  const row = (one: Account) => ({
    ...colleagueRecord(one, market.company(one.recruiter!.corporationId!)),
    lastLoginTime: stamp(market.lastSeen(one)),
  });

  api.get("/company/census", (c) => {
    const me = caller(backend, c);
    const { id } = market.companyOf(me);
    const now = dayjs(market.now);
    // Covers this month and the eleven before it. As the end isn't included, one millisecond more
    // lets in who entered just now.
    return ok({
      enter: joined(id, now.startOf("month").subtract(11, "month"), now.add(1, "ms")).length, // whom the months below list
      nologin: away(id).length,
      prop: countOf(cards.stockOf(me)),
    });
  });

  // The month is named without its year: the latest such month that has begun.
  api.get("/company/enterList", async (c) => {
    const { id } = market.companyOf(caller(backend, c));
    const month = (await read(c)).int("month");
    if (month < 1 || month > 12) refuse("请选择月份");
    const now = dayjs(market.now);
    // Months count from 0 in dayjs. In March, asking for 3 gives 0 months ago, and asking for 4
    // gives 11: April of last year.
    const ago = (now.month() + 1 - month + 12) % 12;
    const from = now.startOf("month").subtract(ago, "month");
    return ok(joined(id, from, from.add(1, "month")).map(row));
  });

  api.get("/company/noLoginList", (c) => ok(away(market.companyOf(caller(backend, c)).id).map(row)));

  return api;
}
