/*
 * Answers the app's requests for what used props have brought: charts by day, pages of posts or
 * talents, and totals. A request first resolves its caller and then a use that belongs to them.
 * Looks and chats come from the daily counts between the use's `from` and `until`, while
 * impressions are read from the use itself and a chat card's contacts from `reached`. For an id
 * that isn't the caller's, charts and lists come back empty, but the two effect routes refuse.
 */
import dayjs from "dayjs";
import { Category } from "../../src/shared/codes.ts";
import { DAY, day, stamp } from "../clock.ts";
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, refuse } from "../kit.ts";
import { knownTo } from "../market/hiding.ts";
import { Market } from "../market/market.ts";
import { highestEducation, nearestFirst, plansShown } from "../market/plans.ts";
import { postOut } from "../market/serializers.ts";
import { readPage, recordsPage } from "../paging.ts";
import { nameOf } from "../reference/dictionaries.ts";
import { DailyCounts, type Seen } from "../statistics/daily_counts.ts";
import type { Figure } from "../statistics/world.ts";
import { Cards } from "./cards.ts";
import { KINDS } from "./goods.ts";
import type { Use } from "./world.ts";

/** Whom somebody talks with, whoever spoke first. */
const TALKED: readonly Figure[] = ["dzhFromMe", "dzhToMe"];

/** Statistics of used refreshes and cards: who has looked or written while they were active. */
export function effectRoutes(backend: Backend): Api {
  const cards = new Cards(backend);
  const market = new Market(backend);
  const dailyCounts = new DailyCounts(backend.world);
  const api = new Api();

  /** Recruiters for a refresh, talents for a card that works for a post. */
  const seen = (use: Use, figures: readonly Figure[], from: number, until: number): Seen[] => {
    if (use.positionId === null)
      return figures.flatMap((figure) => dailyCounts.seenBy(figure, use.userId, from, until));
    // Company and recruiter are read from the post at the time of the request, and the post's id
    // keeps the recruiter's other posts out.
    const post = market.post(use.positionId);
    const scope = { companyId: post.companyId, recruiterId: post.belonger, positionId: post.id };
    return figures.flatMap((figure) => dailyCounts.seen(figure, scope, from, until));
  };

  /** Each person once, the latest first. */
  const people = (use: Use | undefined, figures: readonly Figure[]): Seen[] => {
    if (!use) return [];
    const last = new Map<number, Seen>();
    // The order matters: a later entry overwrites an earlier one of the same person, so the map
    // ends up with their last. If one comes at 1 and 5 and another at 3, the result is 5, 3.
    const all = seen(use, figures, use.from, use.until).sort((a, b) => a.at - b.at);
    for (const one of all) last.set(one.id, one);
    return [...last.values()].sort((a, b) => b.at - a.at);
  };

  /** The days on which it was active. */
  const datesOf = (use: Use): string[] => {
    const first = dayjs(use.from).startOf("day");
    // `until` is exclusive, so a card that ends at midnight gets no extra date, while a refresh
    // from 10:00 to 10:00 covers two. A running card stops at today. On the day before it begins
    // the difference is -1, the length 0 and the list empty.
    const end = Math.min(use.until - 1, backend.clock.now());
    return Array.from({ length: dayjs(end).startOf("day").diff(first, "day") + 1 }, (_, nth) =>
      first.add(nth, "day").format("YYYY-MM-DD"),
    );
  };

  /** How many people on each day, and on the day before it began. */
  const chart = (use: Use | undefined, figures: readonly Figure[]) => {
    if (!use) return { xdata: [], ydata: [], before: null };
    const first = dayjs(use.from).startOf("day").valueOf();
    const all = seen(use, figures, use.from, use.until).map(({ id, at }) => ({ id, date: day(at) }));
    // Somebody who comes on two days counts on both, but only once on each.
    const countOn = (date: string) => new Set(all.flatMap((one) => (one.date === date ? one.id : []))).size;
    const dates = datesOf(use);
    // This is the whole calendar day before the first date. What happened on the first date before
    // `from` is in neither figure.
    const before = new Set(seen(use, figures, first - DAY, first).map(({ id }) => id)).size;
    return { xdata: dates, ydata: dates.map(countOn), before };
  };

  // Paths give the id as text, queries as a number. `Cards.mine` also takes a bundle's id, and
  // then finds its last use that isn't over.
  const mine = (me: Caller, id: string | number) => cards.mine(me, Number(id));

  const charts = [
    ["/prop/refresh/getLookPropChart", ["lookFromMe"]],
    ["/prop/refresh/getConcatPropChart", ["dzhFromMe"]],
    ["/prop/exposure/getLookPropChart", ["lookToMe"]],
    ["/prop/exposure/getConcatPropChart", TALKED],
  ] as const;
  for (const [path, figures] of charts)
    api.get(`${path}/:id`, (c) => ok(chart(mine(caller(backend, c), c.req.param("id")), figures)));

  // Impressions aren't counted before the card begins.
  api.get("/prop/exposure/getPostExposureChart/:id", (c) => {
    // `shownTo.days` is keyed by the same date text that `datesOf` builds; a date without an entry
    // shows 0.
    const use = mine(caller(backend, c), c.req.param("id"));
    const dates = use ? datesOf(use) : [];
    return ok({ xdata: dates, ydata: dates.map((date) => use?.shownTo?.days[date] ?? 0), before: null });
  });

  /** One post of each recruiter: the one they looked for, or else their newest, preferably open. */
  const postsOf = (me: Caller, found: readonly Seen[], input: Input<"pageNum" | "pageSize" | "overlap">) => {
    // A recruiter without any post drops out here, so the list can be shorter than the number of
    // people in the chart. `market` is passed to `findLast` as the `this` of `isOpen`.
    const posts = found.flatMap(({ id, positionId = 0 }) => {
      const all = market.data.posts.peekWhere("belonger", id);
      return all.find((post) => post.id === positionId) ?? all.findLast(market.isOpen, market) ?? all.at(-1) ?? [];
    });
    return ok(recordsPage(posts, readPage(input), (post) => postOut(market, post, me)));
  };
  for (const [path, figures] of [
    ["/prop/refresh/getLookedPropData", ["lookFromMe"]],
    ["/prop/refresh/getConcatPropData", ["dzhFromMe"]],
  ] as const)
    api.get(path, async (c) => {
      const me = caller(backend, c);
      const input = await read(c);
      return postsOf(me, people(mine(me, input.int("id")), figures), input);
    });

  /** Those whom the caller's company may know. */
  const talentsOf = (
    me: Caller,
    found: readonly Seen[],
    use: Use | undefined,
    input: Input<"pageNum" | "pageSize" | "overlap">,
  ) => {
    // Without a company nobody is listed, whatever was found. As `knownTo` filters only here, a
    // list can be shorter than the counts of the effect routes.
    const company = market.data.companies.peek(me.account.recruiter?.corporationId ?? 0);
    const category = market.data.posts.peek(use?.positionId ?? 0)?.category ?? 0;
    const userIds = found.map(({ id }) => id);
    const known = company ? [...knownTo(market, { company, recruiterId: me.account.id }, userIds)] : [];
    return ok(recordsPage(known, readPage(input), (id) => talentRow(market, id, category)));
  };
  // Contacts that this card paid for. `Cards.reach` keeps an entry under a second key when a later
  // card pays for the same talent, so an earlier card doesn't lose it.
  const greeted = (use: Use | undefined): Seen[] =>
    (use ? backend.world.props.reached.peekWhere("useId", use.id) : [])
      .map(({ talentId, at }) => ({ id: talentId, at }))
      .reverse();
  const talents = [
    ["/prop/exposure/getLookedPropData", (use?: Use) => people(use, ["lookToMe"])],
    ["/prop/exposure/getConcatPropData", (use?: Use) => people(use, TALKED)],
    ["/prop/chat/getTalkPropData", greeted],
  ] as const;
  for (const [path, found] of talents)
    api.get(path, async (c) => {
      const me = caller(backend, c);
      const input = await read(c);
      const use = mine(me, input.int("id"));
      return talentsOf(me, found(use), use, input);
    });
  api.get("/prop/chat/effect/:id", (c) => {
    const use = mine(caller(backend, c), c.req.param("id")) ?? refuse("道具不存在");
    return ok({ useTime: stamp(use.at), chatNum: greeted(use).length });
  });

  api.get("/prop/exposure/effect/:id", (c) => {
    const use = mine(caller(backend, c), c.req.param("id"));
    // Needs a card that works for a post; a refresh or a chat card is refused like an unknown id.
    if (!use || use.positionId === null) return refuse("道具不存在");
    const { now } = cards;
    // The status is 1 before `from`, 2 from that very moment, and 3 once `until` is reached.
    // `useTime` is the start at midnight, not the moment of activation.
    return ok({
      cardInfo: {
        name: KINDS[use.kind].name,
        days: use.holds.days,
        useTime: stamp(use.from),
        postName: market.post(use.positionId).title,
        status: now < use.from ? 1 : now < use.until ? 2 : 3,
        exposure: use.holds.exposure,
        exposureNum: use.shownTo?.people ?? 0,
      },
      countInfo: {
        interviewCount: people(use, ["interviewInvitation"]).length,
        lookCount: people(use, ["lookToMe"]).length,
        chatCount: people(use, TALKED).length,
      },
    });
  });

  return api;
}

/** A talent in a short row, with the pay that they want for such work. */
function talentRow(market: Market, userId: number, category: number) {
  // The user must have both an account and a resume, or the fields below can't be read.
  const [account, resume] = [market.account(userId)!, market.resume(userId)!];
  // The expectation nearest to the post's category sets the pay: 8 and 12 become "8-12", and
  // without a maximum it is null.
  const [wish] = nearestFirst(plansShown(account, resume).expectations, category);
  // Only full years count: two years and eleven months give "2".
  const { startWorkDate } = account;
  const education = highestEducation(resume);
  return {
    userId: account.id,
    resumeId: resume.id,
    nickName: account.nickName,
    background: education ? nameOf(Category.education, education) : null,
    avatar: account.jobSeeker?.avatar,
    sex: account.sex,
    workYear: startWorkDate && String(dayjs(market.now).diff(startWorkDate, "year")),
    salary: wish?.maximumMoney ? `${wish.lowestMoney}-${wish.maximumMoney}` : null,
  };
}
