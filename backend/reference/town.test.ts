/*
 * Starts servers for other towns than the sample one and checks how their settings become streets,
 * places and stored street numbers. Settings are stubbed as environment variables first, and the
 * modules are imported after that, so that they are evaluated with them. `serverFor` hands out
 * small helpers around the area and place functions. `kunshanIn` goes further and opens a whole
 * back end on one folder several times, so that data written under one list of streets meet
 * another list.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import type { Company } from "../market/world.ts";
import { newFolder } from "../testing.ts";

/** The places of a server that is started with these settings. */
async function serverFor(settings: Record<string, string>) {
  // Has to come before the imports below: modules that are already evaluated wouldn't notice a
  // changed setting.
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(`VITE_${name}`, value);
  const { areaAbove, areasBelow, SERVICE_AREA } = await import("./areas.ts");
  const { isOnMap, pinFor, placeFound, placeOf, placesAround, placesNamed } = await import("./places.ts");
  const names = (level: "STREET" | "VILLAGE") => areasBelow(SERVICE_AREA, level).map(({ name }) => name);
  // The 500 metres don't keep streets out here: the tests below get streets that are many
  // kilometres away.
  const near = (lat: number, lon: number) => placesAround(lat, lon, 500).map(({ place }) => placeFound(place));
  /** Each street in which a point may lie has a mark. */
  const listed = (lat: number, lon: number) =>
    placesAround(lat, lon, 500).map(({ place, metres }) => (metres === 0 ? "*" : "") + place.name);
  return { areaAbove, SERVICE_AREA, names, near, listed, placesNamed, isOnMap, pinFor, placeFound, placeOf };
}

// Without fresh modules, the second test would go on with the town of the first; without the
// unstubbing, a setting such as DEFAULT_CITY_ID would leak into the next.
beforeEach(() => vi.resetModules());
afterEach(() => vi.unstubAllEnvs());

test("another town has the streets of its setting, and any point in it is a place of the nearest one", async () => {
  // The streets are written in several ways on purpose: full-width colon and comma, a line break
  // or a bar between them, longitude first, and no point at all. 121.0889 can't be a latitude, as
  // those end at 90, so the order can be told.
  const town = await serverFor({
    DEFAULT_CITY_NAME: "苏州市",
    DEFAULT_DISTRICT_NAME: "昆山市",
    DEFAULT_PLACE: "31.385264,120.980737",
    TOWN_STREETS: "玉山镇 31.3853,120.9537：亭林社区、玉龙社区\r\n花桥镇 121.0889， 31.2986 | 周庄镇",
  });
  expect([town.names("STREET"), town.names("VILLAGE")]).toEqual([
    ["玉山镇", "花桥镇", "周庄镇"],
    ["亭林社区", "玉龙社区"],
  ]);
  // The place has the street's name but the asker's point, longitude first and with six decimals.
  expect(town.near(31.301, 121.08)[0]).toMatchObject({
    pname: "江苏省",
    cityname: "苏州市",
    adname: "昆山市",
    name: "花桥镇",
    location: "121.080000,31.301000",
  });
  for (const typed of ["昆山 花桥", "花桥镇绿地大道16号"])
    expect(town.placesNamed(typed)).toMatchObject([{ lat: 31.2986, lon: 121.0889 }]);
  // Nobody knows where 周庄镇 is: whoever stands there can say so, and from elsewhere the map goes into the town. Nobody is taken there.
  expect(town.near(31.385264, 120.980737)[0]?.name).toBe("玉山镇");
  // This point is some 30 km from DEFAULT_PLACE and is taken as it is; the next is about 1000 km
  // away and gives DEFAULT_PLACE instead.
  expect(town.near(31.12, 120.85).find(({ name }) => name === "周庄镇")?.location).toBe("120.850000,31.120000");
  expect(town.near(39.9, 116.4).find(({ name }) => name === "周庄镇")?.location).toBe("120.980737,31.385264");
});

describe("where an address lies, as only the middles of streets are known", () => {
  const open = () =>
    serverFor({
      DEFAULT_CITY_NAME: "深圳市",
      DEFAULT_DISTRICT_NAME: "南山区",
      DEFAULT_PLACE: "22.5333,113.9304",
      TOWN_STREETS:
        "南头街道 22.5436,113.9236|沙河街道 22.5400,113.9815|西丽街道 22.5800,113.9540|蛇口街道 22.4900,113.9190|粤海街道 22.5170,113.9370",
    });
  const door = { lat: 22.5547, lon: 113.943 }; // 朗山路16号, in 粤海街道
  const fair = { lat: 22.5333, lon: 114.06 }; // 福田会展中心

  test("the nearest street is where the pin is, each other one where its middle is", async () => {
    const town = await open();
    // After the nearest, the others follow by distance: about 3.3 and 5.1 km, then 沙河街道 and 蛇口街道,
    // both just under 6 km and some 20 metres apart. A small change of the points can swap these
    // two.
    expect(town.listed(22.5435, 113.9237)).toEqual([
      ...["*南头街道", "粤海街道", "西丽街道", "沙河街道", "蛇口街道"],
      "*南山区以外", // the border may run between
    ]);
    expect(
      town
        .near(22.5435, 113.9237)
        .map(({ location }) => location)
        .slice(0, 2),
    ).toEqual(["113.923700,22.543500", "113.937000,22.517000"]);
  });

  test("a street that was chosen is the address's, also where another middle is nearer, and nothing moves its pin", async () => {
    const town = await open();
    // From the door it is about 2.3 km to the middle of 南头街道 and 4.2 km to that of 粤海街道, which
    // still has to count as possible.
    expect(town.listed(door.lat, door.lon)).toContain("*粤海街道");
    const streetOf = (address: string) => town.placeOf(address, door)?.street.name;
    // A text that begins with a street's name settles the street; 科技园 names none, so the nearest
    // middle decides.
    expect(["粤海街道", "粤海街道科技园社区", "科技园"].map(streetOf)).toEqual(["粤海街道", "粤海街道", "南头街道"]);
    expect(town.pinFor("粤海街道16号", door, [fair])).toEqual(door);
  });

  test("what lies over the border is in no street of the town, though in its lists", async () => {
    const town = await open();
    const [there] = town.near(fair.lat, fair.lon);
    expect(there).toMatchObject({ name: "南山区以外", pname: "", adname: "", location: "114.060000,22.533300" });
    // The address gets the number of the district itself, which is no street's.
    expect([town.isOnMap("南山区以外"), town.placeOf("南山区以外", fair)?.street.id]).toEqual([
      true,
      town.SERVICE_AREA,
    ]);
    // About 4.5 km from the middle of 沙河街道, where the point before was about 8 km away.
    const between = town.listed(22.535, 114.025);
    expect([between[0], between.at(-1)]).toEqual(["*沙河街道", "*南山区以外"]); // may be either
  });
});

test("a town of which nothing else is known is a place by itself, also where no province lists its city", async () => {
  const town = await serverFor({
    DEFAULT_CITY_NAME: "仙桃市",
    DEFAULT_CITY_ID: "7",
    DEFAULT_DISTRICT_NAME: "仙桃市",
    DEFAULT_DISTRICT_ID: "8",
    DEFAULT_PLACE: "113.4539,30.3649",
  });
  expect([town.SERVICE_AREA, town.areaAbove(town.SERVICE_AREA, "CITY")?.id, town.names("STREET")]).toEqual([
    8,
    7,
    ["仙桃市"],
  ]);
  const location = "113.500000,30.400000";
  // Arrays have to match in length too, so there are exactly these two places.
  expect(town.near(30.4, 113.5)).toMatchObject([
    { name: "仙桃市", location },
    { name: "仙桃市以外", location },
  ]);
  expect(town.placeOf("仙桃市以外", { lat: 30.4, lon: 113.5 })).toMatchObject({ kind: "外" });
});

const YUSHAN = "玉山镇 31.3853,120.9537";
const HUAQIAO = "花桥镇 31.2986,121.0889";
const QIANDENG = "千灯镇 31.2680,121.0020";

/** Opens a folder as the server of 昆山市 does, with these streets; `settle` has a company begin in the first one. */
function kunshanIn(folder: string) {
  return async (...streets: string[]) => {
    // One test opens several servers, so the reset before each test isn't enough.
    vi.resetModules();
    const { SERVICE_AREA } = await serverFor({
      DEFAULT_CITY_NAME: "苏州市",
      DEFAULT_DISTRICT_NAME: "昆山市",
      TOWN_STREETS: streets.join("|"),
    });
    const { openBackend } = await import("../disk.ts");
    const { backend, close } = openBackend(folder);
    const settle = (mapDetails: string) => {
      // The number after the district's is that of the first street, whatever the settings call
      // it.
      const addresses = [{ areaId: SERVICE_AREA + 1, mapDetails }];
      const company = { id: 200_001, name: "昆山茶社", abbreviation: "", addresses };
      backend.world.market.companies.set(company.id, company as unknown as Company);
    };
    return { backend, close, settle };
  };
}

test("a street that takes another's number ends the start; one that is added behind them or renamed doesn't", async () => {
  const open = kunshanIn(newFolder());
  const { backend, close, settle } = await open(YUSHAN, HUAQIAO);
  settle("玉山镇");
  // With no names stored, the start can go only by the addresses: the one here says 玉山镇, and its
  // number now belongs to 千灯镇.
  for (const [number] of backend.world.streets.entries()) backend.world.streets.delete(number); // as an older version leaves it
  close();
  const wrong = () => expect(open(QIANDENG, YUSHAN, HUAQIAO)).rejects.toThrow("千灯镇 has the number of 玉山镇");
  await wrong();
  // A start in the right order stores the street names, so the same mistake is next found by
  // comparing those.
  (await open(YUSHAN, HUAQIAO)).close();
  await wrong();
  // 玉山街道 counts as 玉山镇 renamed, because the endings are left off; so it has moved to the second
  // number.
  await expect(open(QIANDENG, "玉山街道 31.3853,120.9537")).rejects.toThrow("千灯镇 has the number of 玉山镇");
  for (const streets of [
    [YUSHAN, HUAQIAO, QIANDENG],
    ["玉山街道 31.3853,120.9537", QIANDENG, HUAQIAO], // where nobody has an address yet
  ])
    (await open(...streets)).close();
});

test("a town that names its streets later keeps its own name in front, where its posts are", async () => {
  const open = kunshanIn(newFolder());
  const { close, settle } = await open();
  settle("昆山市");
  close();
  // Only one street was stored, the town itself, so a new name on its number isn't taken for a
  // renaming.
  await expect(open(YUSHAN, HUAQIAO)).rejects.toThrow("玉山镇 has the number of 昆山市");
  (await open("昆山市 31.3853,120.9807", YUSHAN, HUAQIAO)).close();
  // The start before has stored a second street, and from then on the first may be renamed.
  (await open("城区 31.3853,120.9807", YUSHAN, HUAQIAO)).close(); // by now a street as any other
});
