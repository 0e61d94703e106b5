import { compress } from "hono/compress";
import { asSeen } from "../../src/shared/as_seen.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { ok, refuse, reply } from "../kit.ts";
import { areaAbove, areaOf, areasBelow, grouped, HOME_CITY, isSampleTown, type Level, SERVICE_AREA } from "./areas.ts";
import { dictionaries } from "./dictionaries.ts";
import { industries } from "./industries.ts";
import { certificates, schools, specialties } from "./learning.ts";
import { kinds, occupations, postOf, skillsOf, tradeOf, trades } from "./occupations.ts";
import { placeFound, placesAround, placesNamed } from "./places.ts";

const LEVELS: readonly string[] = ["PROVINCE", "CITY", "DISTRICT", "STREET", "VILLAGE"] satisfies Level[];
const SUGGESTIONS = 30;

/** Lists that never change while the back end runs: open to anyone, also before signing in. */
export function referenceRoutes(): Api {
  const api = new Api();
  api.use("/system/dictionary/posts", compress()); // the longest of all, for phones that ask without a proxy between

  api.get("/system/dictionary/list", async (c) => {
    const category = (await read(c)).int("category");
    return ok(dictionaries.get(category) ?? refuse("字典不存在"));
  });
  api.get("/system/dictionary/listby/:categories", (c) => {
    const asked = c.req.param("categories").split(",").filter(Boolean);
    return ok(Object.fromEntries(asked.map((category) => [category, dictionaries.get(Number(category)) ?? []])));
  });

  api.get("/system/dictionary/industry", () => ok(industries));
  api.get("/system/dictionary/posts", () => ok(occupations));
  api.get("/system/dictionary/certification", () => ok(certificates));
  api.get("/system/dictionary/school", async (c) => ok(namesFor(schools, (await read(c)).text("key", ""))));
  api.get("/system/dictionary/specialty", async (c) => ok(namesFor(specialties, (await read(c)).text("key", ""))));

  api.get("/system/dictionary/getPostDicts/:title", (c) => {
    const found = kinds.find(c.req.param("title")).slice(0, SUGGESTIONS);
    return ok(found.map(({ code, name }, sort) => ({ id: code, name, type: 0, level: 3, sort })));
  });

  // Of the post itself, with what all in its trade do; then what others there do besides, and in the same field.
  api.get("/system/dictionary/vocation/skill", async (c) => {
    const post = postOf((await read(c)).int("vocation")) ?? refuse("职位类别不存在");
    const own = tradeOf(post.code)!;
    const near = trades.filter((trade) => trade.field === own.field && trade !== own);
    const listed = new Set<string>();
    const isNew = ({ name }: { name: string }) => !listed.has(name) && listed.add(name);
    const groups = [{ ...post, posts: [own] }, own, ...near].map((group) => {
      const skills = [group, ...group.posts].flatMap(skillsOf);
      return { ...entry(group.code, group.name), subList: entriesIn(group, skills).filter(isNew) };
    });
    return ok(groups.filter(({ subList }) => subList.length > 0));
  });

  api.get("/post/tags/list", async (c) => {
    const post = { code: (await read(c)).int("postCode") };
    const trade = tradeOf(post.code) ?? refuse("职位类别不存在");
    const keywords = new Set([...skillsOf(post), ...trade.skills, ...trade.offers]);
    return ok(entriesIn(trade, [...keywords]).map(({ code, name }) => ({ k: name, v: code })));
  });

  // Replies in the area service's own shapes: no "data" around the lists.
  api.get("/system/area/list", async (c) => {
    const input = await read(c);
    const id = input.int("id", SERVICE_AREA);
    const type = input.text("type", "STREET");
    if (!LEVELS.includes(type)) refuse("区域类型不正确");
    // Whoever chooses a street may as well mean a whole quarter.
    const quarters = type === "STREET" ? areasBelow(id, "QUARTER") : [];
    return reply({ code: 200, msg: "操作成功", list: grouped([...quarters, ...areasBelow(id, type as Level)]) });
  });
  api.get("/system/area/listBy", async (c) => {
    const id = (await read(c)).int("id", HOME_CITY);
    if (!areaOf(id)) refuse("区域不存在");
    const province = areaAbove(id, "PROVINCE");
    const city = areaAbove(id, "CITY");
    return reply({
      code: 200,
      msg: "操作成功",
      DISTRICT: grouped(city ? areasBelow(city.id, "DISTRICT") : []),
      CITY: grouped(province ? areasBelow(province.id, "CITY") : []),
      PROVINCE: grouped(areasBelow(0, "PROVINCE")),
      STREET: grouped(areasBelow(id, "STREET")),
    });
  });

  // "location" comes latitude first; the places go out longitude first.
  api.get("/job/map/around", async (c) => {
    const input = await read(c);
    const [lat, lon] = input.text("location").split(",").map(Number);
    if (!Number.isFinite(lat) || !Number.isFinite(lon)) refuse("坐标格式不正确");
    const around = placesAround(lat!, lon!, Math.min(input.number("radius", 1000), 50000));
    const found = isSampleTown ? around.slice(0, SUGGESTIONS) : around; // all streets, as the last choice lies beyond them
    return ok(
      found.map(({ place, metres }) => ({
        ...placeFound(place),
        parent: null,
        distance: String(Math.round(metres)),
        adcode: String(place.district.id),
        ...(isSampleTown && { pcode: "130000", citycode: "0316" }),
      })),
    );
  });
  api.get("/job/map/search", async (c) => {
    const found = placesNamed((await read(c)).text("key", "", 100)).slice(0, SUGGESTIONS);
    return ok(found.map((place) => ({ ...placeFound(place), shopinfo: "" })));
  });

  return api;
}

const entry = (code: number, name: string) => ({ id: String(code), code, name, remark: null });

const entriesIn = ({ code }: { code: number }, names: readonly string[]) =>
  names.map((name, place) => ({ ...entry(code * 100 + place + 1, name), subList: null }));

/** Whether a name begins so and has the other letters in that order. */
function isShortFor(text: string, name: string): boolean {
  let rest = name;
  for (const letter of text) {
    const at = rest.indexOf(letter);
    if (at < 0 || (rest === name && at > 0)) return false;
    rest = rest.slice(at + 1);
  }
  return true;
}

/** Not all that there are stand in the lists: what was typed is offered too, behind those that hold it. */
function namesFor<T extends { name: string; code: number }>(list: readonly T[], key: string) {
  const wanted = asSeen(key);
  if (wanted === "") return [];
  const seen = list.map((one) => ({ one, name: asSeen(one.name) }));
  const holding = seen.filter(({ name }) => name.includes(wanted));
  const beginning = holding.filter(({ name }) => name.startsWith(wanted));
  // Long names are said by some of their letters, 三河一中, and the shortest is meant most: 北大 is in 河北大学 only by chance.
  const short = seen
    .filter(({ name }) => [name, name.replace(/^中国/, "")].some((one) => isShortFor(wanted, one)))
    .sort((a, b) => a.name.length - b.name.length);
  const meant = new Set([...(beginning.length > 0 ? beginning : short), ...holding]);
  const found = [...meant].map(({ one }) => one).slice(0, SUGGESTIONS);
  return found.some(({ name }) => asSeen(name) === wanted) ? found : [...found, { name: key, code: 0 }];
}
