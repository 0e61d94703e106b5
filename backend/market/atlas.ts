import dayjs from "dayjs";
import { Hono } from "hono";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok } from "../kit.ts";
import { areaAbove, areaOf, liesIn, SERVICE_AREA } from "../reference/areas.ts";
import { postOf } from "../reference/occupations.ts";
import { postsByMonth } from "./figures.ts";
import { isAvoided, Market, monthlyPay } from "./market.ts";
import { shelf } from "./shelves.ts";
import type { Company, Post } from "./world.ts";

const LISTED = 10;

/** Figures of one industry over the service area, all counted from its posts. */
export function atlasRoutes(backend: Backend): Hono {
  const market = new Market(backend);
  const api = new Hono();

  const postsIn = (industry: number) => market.shelves.openings.on(shelf.industry(industry)).map(({ post }) => post);
  const openPostsIn = (industry: number) => postsIn(industry).filter((post) => market.isOpen(post));
  const areaIdOf = (post: Post) =>
    market.company(post.companyId).addresses.find(({ id }) => id === post.addressId)?.areaId ?? 0;
  const streetOf = (post: Post) => areaAbove(areaIdOf(post), "STREET")?.id ?? 0;

  /** Companies by how often their posts were looked at; none that the caller's own lists leave out. */
  const hottest = (me: Caller, posts: readonly Post[], limit: number) => {
    const looks = new Map<Company, number>();
    const views = market.views(me.account.id);
    for (const post of posts) {
      if (isAvoided(views, post)) continue;
      const company = market.company(post.companyId);
      looks.set(company, (looks.get(company) ?? 0) + post.looks);
    }
    return [...looks]
      .sort(([a, looksOfA], [b, looksOfB]) => looksOfB - looksOfA || a.id - b.id)
      .slice(0, limit)
      .map(([{ id, financeStage, logo, abbreviation, scale }]) => ({
        corporationId: id,
        financeStage,
        logo,
        name: abbreviation,
        scale,
      }));
  };

  api.get("/atlas/company/hot", async (c) =>
    ok(hottest(caller(backend, c), openPostsIn((await read(c)).int("industryId")), LISTED)),
  );

  api.get("/atlas/salary/top", async (c) => {
    const pays = new Map<number, number[]>();
    for (const post of openPostsIn((await read(c)).int("industryId"))) {
      const pay = monthlyPay(post);
      if (pay) pays.set(post.category, [...(pays.get(post.category) ?? []), (pay.from + pay.to) / 2]);
    }
    const averages = [...pays].map(([category, all]) => ({
      salary: Math.round((all.reduce((sum, pay) => sum + pay, 0) / all.length) * 10) / 10,
      name: postOf(category)?.name ?? "",
    }));
    return ok(averages.sort((a, b) => b.salary - a.salary).slice(0, LISTED));
  });

  // The change from each month to the next. The first month only serves to compare with; the running one says nothing yet.
  api.get("/atlas/post/chain", async (c) => {
    const posts = postsIn((await read(c)).int("industryId"));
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
    const posts = openPostsIn(input.int("industryId")).filter((post) => liesIn(areaIdOf(post), region));
    const recruiting = new Set(posts.map(({ companyId }) => companyId));
    const byStreet = new Map<number, Set<number>>();
    for (const post of posts) {
      const street = streetOf(post);
      byStreet.set(street, (byStreet.get(street) ?? new Set()).add(post.companyId));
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
    const posts = openPostsIn(input.int("industryId")).filter((post) => streetOf(post) === town);
    return ok(hottest(caller(backend, c), posts, limitOf(input)));
  });

  return api;
}
