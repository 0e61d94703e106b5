/*
 * Checks the area tables, the kinds of work and the routes that serve them. Some tests read the
 * tables directly, others ask a back end from `tryOut` through its routes, and two do both and
 * compare the answers. Where whole lists are compared, their order counts as well as their
 * content.
 */
import { expect, test } from "vitest";
import { tryOut } from "../testing.ts";
import { areaAbove, areaOf, areasBelow, HOME_CITY, liesIn, SERVICE_AREA } from "./areas.ts";
import { trades } from "./occupations.ts";
import { codedEntry, expectOwnCodes } from "./own_codes.ts";

const LEVELS = ["DISTRICT", "QUARTER", "STREET", "VILLAGE"] as const;

/** The last village of each street when the first people chose theirs. */
const CHOSEN = {
  3089103: "金桥社区",
  3089203: "迎宾社区",
  3089304: "夏威夷社区",
  3089403: "学院街社区",
  3089503: "潮白社区",
  3089603: "兰各庄村",
  3089703: "中门辛村",
  3089803: "大枣林村",
  3089903: "冯家府村",
  3090004: "小张各庄村",
  3090102: "灵山村",
  3090202: "东小汪村",
  3090302: "大掠马村",
  3090402: "北小庄村",
  3090502: "埝头村",
};

test("areas stay what they were when people chose them, each has an id of its own, and a name of its own in its list", () => {
  // Goes by the numbers, as stored addresses do: if one came to mean another area, or none, its
  // name would differ here.
  expect(Object.fromEntries(Object.keys(CHOSEN).map((id) => [id, areaOf(Number(id))?.name]))).toEqual(CHOSEN);
  const home = LEVELS.flatMap((level) => areasBelow(HOME_CITY, level));
  expect(new Set(home.map(({ id }) => id)).size).toBe(home.length);
  for (const { id, name } of home) {
    const villages = areasBelow(id, "VILLAGE").map((village) => village.name);
    // Districts are exempt, so two streets of a district may have villages of one name. The area's
    // name stands on both sides so that a failure tells where it is.
    if (areaOf(id)?.level !== "DISTRICT") expect([name, new Set(villages).size]).toEqual([name, villages.length]);
  }
});

test("who chooses a quarter finds the posts and villages of all its streets; an address has a street there", async () => {
  const { call } = await tryOut().phoneOf("13900000001", 1);
  const listed = async (type: string, id = SERVICE_AREA) => {
    const { list } = Object(await call("GET", `/system/area/list?type=${type}&id=${id}`));
    return list.flatMap(({ subList }: { subList: { id: number; name: string }[] }) => subList);
  };
  // One row a page is enough, as only the total is read.
  const postsIn = async (areaId: number) =>
    (await call("POST", "/post/publishPost/getListByHome", { pageNum: 1, pageSize: 1, areaId })).data.total;

  // The quarter is found among the streets because the route puts quarters in front of them.
  const quarter = (await listed("STREET")).find(({ name }: { name: string }) => name === "燕郊");
  const streets = areasBelow(quarter.id, "STREET");
  expect(streets.map(({ name }) => name).sort()).toEqual(
    ["行宫东大街街道", "迎宾北路街道", "燕顺路街道", "康城街道", "燕郊镇"].sort(),
  );
  let [posts, villages] = [0, 0];
  // Adds up street by street: a street that the quarter leaves out, or a post that it counts
  // twice, makes the two sides differ.
  for (const { id } of streets) {
    posts += await postsIn(id);
    villages += (await listed("VILLAGE", id)).length;
  }
  expect([await postsIn(quarter.id), (await listed("VILLAGE", quarter.id)).length]).toEqual([posts, villages]);
  // Without this, 0 on both sides would pass.
  expect(posts).toBeGreaterThan(0);
  expect(areasBelow(SERVICE_AREA, "STREET").map(({ id }) => id)).not.toContain(quarter.id);
  // Going up from a village has to end at its street, not at the quarter above that.
  expect(areaAbove(areasBelow(quarter.id, "VILLAGE")[0]!.id, "STREET")?.id).toBe(streets[0]!.id);
});

test("an address that only its street is known of may lie in any village there, and in none elsewhere", () => {
  const [street, other] = areasBelow(SERVICE_AREA, "STREET").map(({ id }) => id) as [number, number];
  const [village, next] = areasBelow(street, "VILLAGE").map(({ id }) => id) as [number, number];
  // The address's own area comes first, the one looked for second. A known village doesn't match
  // its neighbour.
  expect([liesIn(street, village), liesIn(other, village), liesIn(next, village)]).toEqual([true, false, false]);
});

test.each([
  ["护理", ["护理学", "护理"]],
  ["护理 学", ["护理学"]],
  ["茶树栽培", ["茶树栽培"]],
  [" ", []],
])("a specialty that is typed as %j is offered as it is, unless it is known", async (key, names) => {
  const { data } = await tryOut().call("GET", `/system/dictionary/specialty?key=${encodeURIComponent(key)}`);
  // 护理学 stands before 护理, though the second is the exact match. 护理 学 counts as known despite its
  // space, so it isn't added as typed.
  expect(data.map(({ name }: { name: string }) => name)).toEqual(names);
});

test("what is chosen on the map names its building, by which posts there are looked for", async () => {
  const { data } = await tryOut().call("GET", `/job/map/search?key=${encodeURIComponent("工业园")}`);
  expect(data.length).toBeGreaterThan(0);
  for (const { name, address } of data) expect(address).toMatch(new RegExp(`^.+号${name}$`));
});

test.each([
  ["that stands twice", 10102, /Rust and PHP both have the code 10102. Give 10103/],
  ["of another trade", 10201, /Rust stands where codes go from 10101 to 10199. If it is new, give it 10103/],
  ["that is missing", "", /Rust stands where.+ If it is new, give it 10103/],
])("a kind of work with a code %s ends the start, and hears which one is free", (_, code, words) => {
  // 10101 and 10102 are taken, so 10103 is the first free code in each case. Without the trim, the
  // line with no code would begin with a space.
  const posts = ["10101 Java", `${code} Rust`.trim(), "10102 PHP", "10199 其他"].map((line) => codedEntry(line, null));
  const fields = [codedEntry("10000 技术", [codedEntry("10100 后端开发", posts)])];
  expect(() => expectOwnCodes("occupations.ts", fields, 10000)).toThrow(words);
});

test("who tells what they can do is offered skills of their work first, and nothing that posts offer", async () => {
  const { call } = tryOut();
  const firstFor = async ({ code }: { code: number }) => {
    // The first group is the post's own: its skills, then those of its trade.
    const [own] = (await call("GET", `/system/dictionary/vocation/skill?vocation=${code}`)).data;
    return own.subList.map(({ name }: { name: string }) => name);
  };
  expect((await firstFor({ code: 140106 }))[0]).toBe("拉花"); // a barista
  const offers = new Set(trades.flatMap((trade) => trade.offers));
  for (const trade of trades) {
    const skills = await firstFor(trade.posts.at(-1)!);
    expect(skills.length, `${trade.name} needs more skills`).toBeGreaterThanOrEqual(5);
    // Offers of all trades are compared, not just those of this one.
    expect(skills.filter((skill: string) => offers.has(skill))).toEqual([]);
  }
});
