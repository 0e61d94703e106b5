import dayjs from "dayjs";
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok } from "../kit.ts";
import { areaAbove, areaOf, areasIn, SERVICE_AREA } from "../reference/areas.ts";
import { postOf } from "../reference/occupations.ts";
import { postsByMonth } from "./charts.ts";
import { Market } from "./market.ts";
import { avoidedBy, NOT_AVOIDED } from "./post_search.ts";

const LISTED = 10;

/** The posts of an industry, or of a group of them. */
const OF_INDUSTRY = "(industry = :industry OR industry_group = :industry)";
const OPEN = `${OF_INDUSTRY} AND until > :now`;
const IN_AREAS = "coalesce(area, 0) IN (SELECT value FROM json_each(:areas))";

/** Figures of one industry over the service area, all counted from its posts. */
export function industryMapRoutes(backend: Backend): Api {
  const { store } = backend;
  const market = new Market(backend);
  const api = new Api();

  /** Companies by how often their posts were looked at; none that the caller's own lists leave out. */
  const hottest = (me: Caller, industry: number, limit: number, areas?: readonly number[]) => {
    const sql = `
      SELECT company, sum(looks) AS looks FROM open_posts WHERE ${OPEN} AND ${NOT_AVOIDED} ${areas ? `AND ${IN_AREAS}` : ""}
      GROUP BY company ORDER BY looks DESC, company LIMIT :limit`;
    const values = { industry, now: market.now, limit, areas: JSON.stringify(areas ?? []), ...avoidedBy(market, me) };
    return store.select<{ company: number }>(sql, values).map(({ company: id }) => {
      const { financeStage, logo, abbreviation, scale } = market.company(id);
      return { corporationId: id, financeStage, logo, name: abbreviation, scale };
    });
  };

  api.get("/atlas/company/hot", async (c) =>
    ok(hottest(caller(backend, c), (await read(c)).int("industryId"), LISTED)),
  );

  // The middle of what companies offer: however much or often one does, it moves little.
  api.get("/atlas/salary/top", async (c) => {
    const industry = (await read(c)).int("industryId");
    const sql = `
      WITH offers AS (
        SELECT kind, avg((pay_from + pay_to) / 2) AS pay, min(id) AS id FROM open_posts
        WHERE ${OPEN} AND pay_from IS NOT NULL GROUP BY kind, company
      ), ranked AS (
        SELECT *, row_number() OVER (PARTITION BY kind ORDER BY pay) AS nth, count(*) OVER (PARTITION BY kind) AS companies FROM offers
      )
      SELECT kind, avg(pay) AS pay FROM ranked WHERE 2 * nth BETWEEN companies AND companies + 2
      GROUP BY kind ORDER BY round(avg(pay), 1) DESC, min(id) LIMIT ${LISTED}`;
    const found = store.select<{ kind: number; pay: number }>(sql, { industry, now: market.now });
    return ok(found.map(({ kind, pay }) => ({ salary: Math.round(pay * 10) / 10, name: postOf(kind)?.name ?? "" })));
  });

  // The change from each month to the next. The first month only serves to compare with; the running one says nothing yet.
  api.get("/atlas/post/chain", async (c) => {
    const industry = (await read(c)).int("industryId");
    const sql = `SELECT created FROM openings WHERE ${OF_INDUSTRY}`;
    const published = store.select<{ created: number }>(sql, { industry }).map(({ created }) => created);
    if (published.length === 0) return ok([]);
    const months = postsByMonth(published, dayjs(market.now).subtract(1, "month").valueOf());
    return ok(
      months.slice(1).map(({ year, month, count }, nth) => ({ year, month, chain: count - (months[nth]?.count ?? 0) })),
    );
  });

  const limitOf = (input: Input<"limit">) => Math.min(50, Math.max(1, input.int("limit", 5)));

  api.get("/atlas/street/hot", async (c) => {
    const input = await read(c);
    const [industry, areas] = [input.int("industryId"), areasIn(input.int("cityId", SERVICE_AREA))];
    const sql = `SELECT DISTINCT area, company FROM open_posts WHERE ${OPEN} AND ${IN_AREAS}`;
    const values = { industry, now: market.now, areas: JSON.stringify(areas) };
    const recruiting = store.select<{ area: number; company: number }>(sql, values);
    const byStreet = new Map<number, Set<number>>();
    for (const { area, company } of recruiting) {
      const street = areaAbove(area, "STREET")?.id ?? 0;
      byStreet.set(street, (byStreet.get(street) ?? new Set()).add(company));
    }
    const count = new Set(recruiting.map(({ company }) => company)).size;
    const ratios = [...byStreet]
      .sort(([a, inA], [b, inB]) => inB.size - inA.size || a - b)
      .slice(0, limitOf(input))
      .map(([areaId, { size }]) => ({
        name: areaOf(areaId)?.name ?? "其他",
        areaId,
        ratio: Math.round((size / count) * 100),
      }));
    return ok({ coms: hottest(caller(backend, c), industry, limitOf(input), areas), ratios });
  });

  api.get("/atlas/street/companys", async (c) => {
    const input = await read(c);
    const town = input.int("townId");
    const areas = town === 0 ? [0, SERVICE_AREA] : areasIn(town); // what lies in no street
    return ok(hottest(caller(backend, c), input.int("industryId"), limitOf(input), areas));
  });

  return api;
}
