import dayjs from "dayjs";
import { Hono } from "hono";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok } from "../kit.ts";
import { areaAbove, areaOf, liesIn, SERVICE_AREA } from "../reference/areas.ts";
import { postOf } from "../reference/occupations.ts";
import { postsByMonth } from "./figures.ts";
import { isAvoided, Market, monthlyPay } from "./market.ts";
import { type Opening, shelf } from "./shelves.ts";

const LISTED = 10;

/** Figures of one industry over the service area, all counted from its posts. */
export function atlasRoutes(backend: Backend): Hono {
  const market = new Market(backend);
  const api = new Hono();

  const postsIn = (industry: number) => market.shelves.openings.on(shelf.industry(industry));
  const openPostsIn = (industry: number) => {
    const { now } = market;
    return postsIn(industry).filter(({ until }) => until > now);
  };
  const areaIdOf = ({ address }: Opening) => address?.areaId ?? 0;
  const streetOf = (opening: Opening) => areaAbove(areaIdOf(opening), "STREET")?.id ?? 0;

  /** Companies by how often their posts were looked at; none that the caller's own lists leave out. */
  const hottest = (me: Caller, posts: readonly Opening[], limit: number) => {
    const looks = new Map<number, number>();
    const views = market.views(me.account.id);
    for (const { post } of posts)
      if (!isAvoided(views, post)) looks.set(post.companyId, (looks.get(post.companyId) ?? 0) + post.looks);
    return [...looks]
      .sort(([a, looksOfA], [b, looksOfB]) => looksOfB - looksOfA || a - b)
      .slice(0, limit)
      .map(([id]) => {
        const { financeStage, logo, abbreviation, scale } = market.company(id);
        return { corporationId: id, financeStage, logo, name: abbreviation, scale };
      });
  };

  api.get("/atlas/company/hot", async (c) =>
    ok(hottest(caller(backend, c), openPostsIn((await read(c)).int("industryId")), LISTED)),
  );

  api.get("/atlas/salary/top", async (c) => {
    const pays = new Map<number, number[]>();
    for (const { post } of openPostsIn((await read(c)).int("industryId"))) {
      const pay = monthlyPay(post);
      if (!pay) continue;
      const known = pays.get(post.category) ?? [];
      known.push((pay.from + pay.to) / 2);
      pays.set(post.category, known);
    }
    const averages = [...pays].map(([category, all]) => ({
      salary: Math.round((all.reduce((sum, pay) => sum + pay, 0) / all.length) * 10) / 10,
      name: postOf(category)?.name ?? "",
    }));
    return ok(averages.sort((a, b) => b.salary - a.salary).slice(0, LISTED));
  });

  // The change from each month to the next. The first month only serves to compare with; the running one says nothing yet.
  api.get("/atlas/post/chain", async (c) => {
    const posts = postsIn((await read(c)).int("industryId")).map(({ post }) => post);
    if (posts.length === 0) return ok([]);
    const months = postsByMonth(posts, dayjs(market.now).subtract(1, "month").valueOf());
    return ok(
      months.slice(1).map(({ year, month, count }, nth) => ({ year, month, chain: count - (months[nth]?.count ?? 0) })),
    );
  });

  const limitOf = (input: Input) => Math.min(50, Math.max(1, input.int("limit", 5)));

  api.get("/atlas/street/hot", async (c) => {
    const input = await read(c);
    const region = input.int("cityId", SERVICE_AREA);
    const posts = openPostsIn(input.int("industryId")).filter((one) => liesIn(areaIdOf(one), region));
    const recruiting = new Set(posts.map(({ post }) => post.companyId));
    const byStreet = new Map<number, Set<number>>();
    for (const one of posts) {
      const street = streetOf(one);
      byStreet.set(street, (byStreet.get(street) ?? new Set()).add(one.post.companyId));
    }
    const ratios = [...byStreet]
      .sort(([a, inA], [b, inB]) => inB.size - inA.size || a - b)
      .slice(0, limitOf(input))
      .map(([areaId, { size }]) => ({
        name: areaOf(areaId)?.name ?? "其他",
        areaId,
        ratio: Math.round((size / recruiting.size) * 100),
      }));
    return ok({ coms: hottest(caller(backend, c), posts, limitOf(input)), ratios });
  });

  api.get("/atlas/street/companys", async (c) => {
    const input = await read(c);
    const town = input.int("townId");
    const posts = openPostsIn(input.int("industryId")).filter((one) => streetOf(one) === town);
    return ok(hottest(caller(backend, c), posts, limitOf(input)));
  });

  return api;
}
