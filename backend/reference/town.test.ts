import { afterEach, beforeEach, expect, test, vi } from "vitest";

/** The places of a server that is started with these settings. */
async function serverFor(settings: Record<string, string>) {
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(`VITE_${name}`, value);
  const { areaAbove, areasBelow, SERVICE_AREA } = await import("./areas.ts");
  const { placeFound, placesAround, placesNamed } = await import("./places.ts");
  const names = (level: "STREET" | "VILLAGE") => areasBelow(SERVICE_AREA, level).map(({ name }) => name);
  const near = (lat: number, lon: number) => placesAround(lat, lon, 500).map(({ place }) => placeFound(place));
  return { areaAbove, SERVICE_AREA, names, near, placesNamed };
}

beforeEach(() => vi.resetModules());
afterEach(() => vi.unstubAllEnvs());

test("another town has the streets of its setting, and any point in it is a place of the nearest one", async () => {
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
  expect(town.near(31.301, 121.08)[0]).toMatchObject({
    pname: "江苏省",
    cityname: "苏州市",
    adname: "昆山市",
    name: "花桥镇",
    location: "121.080000,31.301000",
  });
  expect(town.near(39.9, 116.4)).toEqual([]);
  expect(town.placesNamed("昆山 花桥")).toMatchObject([{ lat: 31.2986, lon: 121.0889 }]);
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
  expect(town.near(30.4, 113.5)).toMatchObject([{ name: "仙桃市", location: "113.500000,30.400000" }]);
});
