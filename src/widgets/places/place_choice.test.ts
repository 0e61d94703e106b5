/*
 * Drives `PlaceChoice` as a page would and compares its camera, rows and selection with the
 * requests that reached the server. The wrapped `transport.fetch` fills `asked`, while
 * `answerOnce` and `holdAnswer` set or delay single replies. Loading goes on in the background, so
 * the tests wait for `isRefreshing`, `pending` or `take()` before they look at a result.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { AMapService, LocationRefused } from "@/controller/amap_service";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { AMapLocationModel } from "@/model/amap_location_model";
import { MapSearchModel } from "@/model/map_search_model_list";
import type { MapPosition } from "@/platform/map/map_view";
import { transport } from "@/platform/network/transport";
import { answerOnce, holdAnswer, openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "../velmora_toast";
import { forWork, type KnownAddress, PlaceChoice } from "./place_choice";

const HOME = { latitude: 39.9829, longitude: 117.0783 };
const AROUND = "/job/map/around";
const SEARCH = "/job/map/search";

/** What the server has been asked, each as its path's last word and what was looked for. */
let asked: string[];

// Layers of the test before are closed first, which drops their waiting searches. The recorder is
// put around `transport.fetch` after sign-in, so `asked` begins with the test's own requests.
beforeEach(async () => {
  for (const layer of [...navigator.layers]) layer.close();
  const backend = startApp();
  await signIn(backend);
  asked = [];
  const { fetch } = transport;
  transport.fetch = async (request) => {
    const { pathname, searchParams } = new URL(request.url);
    if (pathname.endsWith(AROUND)) asked.push(`around ${searchParams.get("radius")}`);
    if (pathname.endsWith(SEARCH)) asked.push(`search ${searchParams.get("key")}`);
    return fetch(request);
  };
});

const places = (...list: object[]) => Response.json({ code: 200, data: list });
const refusal = () => Response.json({ code: 500, msg: "系统繁忙" });

/**
 * `PlaceChoice` sets up its reactions inside `Layer.making?.whileOpen(...)`. Without a layer being
 * made the arguments aren't even evaluated, and no loaded row would be selected. Hence a logic
 * class for `openLogic` rather than a bare `new PlaceChoice()`.
 */
class PageLogic {
  readonly choice = new PlaceChoice();
}
const start = (place: MapPosition | null = null) => {
  const { choice } = openLogic(PageLogic);
  choice.open(place);
  return choice;
};

async function open(place: MapPosition | null = HOME) {
  const choice = start(place);
  await settled();
  await eventually(() => expect([choice.nearby.isRefreshing, choice.locate.pending]).toEqual([false, false]));
  return choice;
}

/** The map is moved by hand, some hundred metres north. */
const drag = (choice: PlaceChoice) =>
  choice.onCameraSettled({ ...choice.camera, latitude: choice.camera.latitude + 0.003 });

const rest = (choice: PlaceChoice) => eventually(() => expect(choice.nearby.isRefreshing).toBe(false));

async function search(choice: PlaceChoice, text: string) {
  choice.onFocusChange(true);
  choice.mapSearch(text);
  await eventually(() => expect(choice.results.state).toMatch(/ready|empty|failed/));
}

describe("where the map opens", () => {
  /** The phone's answer comes when the test says so. */
  const slowPhone = () => {
    let answer = (_: Promise<AMapLocationModel>) => {};
    find(AMapService).requestLocation = () => new Promise((resolve) => (answer = resolve));
    return () => {
      find(ProfileController).location = new AMapLocationModel(HOME);
      answer(Promise.resolve(find(ProfileController).location!));
    };
  };

  test("where the user is, as soon as the phone knows; the nearest place is selected", async () => {
    const answer = slowPhone();
    const choice = start();
    await settled();
    void choice.locate.run(); // nobody knows it yet
    // The search near the pin hasn't begun: without a known place `open` leaves it to `locate`,
    // which waits for the phone. The zoom is still that of a town.
    expect([asked, choice.camera.zoom]).toEqual([[], 14]);
    answer();
    await eventually(() => expect(choice.nearby.state).toBe("ready"));
    expect(choice.camera).toEqual({ ...HOME, zoom: 18 });
    expect([asked, choice.selected]).toEqual([["around 500"], choice.nearby.rows[0]]);
  });

  test("a late answer of the phone does not pull away a map that was moved meanwhile", async () => {
    const answer = slowPhone();
    const choice = start();
    await settled();
    const beijing = { latitude: 39.95, longitude: 116.3, zoom: 12 };
    // `locate` has kept the camera it started with. Beijing is far from it, so the fix is noted in
    // `here` but moves nothing.
    choice.onCameraSettled(beijing);
    answer();
    await eventually(() => expect(choice.locate.pending).toBe(false));
    expect(choice.camera).toEqual(beijing);
  });

  test("who does not let the app know begins where the map does, and is asked again by the button", async () => {
    find(AMapService).requestLocation = () => Promise.reject(new LocationRefused());
    const choice = await open(null);
    expect(choice.nearby.state).toBe("ready");
    // After the refusal the places around the default position are loaded, but nobody has aimed
    // the pin, so `onListed` selects none of them.
    expect([choice.selected, choice.camera.zoom, VelmoraToast.text]).toEqual([null, 14, ""]); // nobody lives there
    await search(choice, "小区");
    choice.pick(choice.results.rows[0]!);
    const { selected } = choice;
    // Asking again empties the selection. On the second refusal `locate` puts the old one back, as
    // the map stands where it stood, and `take()` waits for that.
    void choice.locate.run();
    expect((await choice.take())?.place).toBe(selected);
    const answer = slowPhone();
    void choice.locate.run();
    answer();
    await eventually(() => expect(choice.camera).toEqual({ ...HOME, zoom: 18 }));
  });
});

describe("a place of work", () => {
  const start = async (rows: object[], known: Partial<KnownAddress> = {}, answer = () => {}) => {
    await signIn(startApp(), "13803160001", RoleType.Recruitment);
    answer();
    answerOnce("/company/address/selfList", () => Response.json({ code: 200, rows }));
    const requestLocation = vi.fn(async () => new AMapLocationModel(HOME));
    find(AMapService).requestLocation = requestLocation;
    const { choice } = openLogic(PageLogic);
    choice.openAt({ mapDetails: null, lat: null, lon: null, ...known });
    await eventually(() => expect([choice.nearby.state, choice.nearby.isRefreshing]).toEqual(["ready", false]));
    return { choice, requestLocation };
  };

  // Sorted by `addrId` from high to low, 8 comes before 3, so the map goes to 39.96, 116.83 at
  // zoom 18. An empty list leaves the default place at zoom 14.
  test.each([
    [
      "the company's newest address",
      [
        { addrId: 3, lat: "39.95", lon: "116.82" },
        { addrId: 8, lat: "39.96", lon: "116.83" },
      ],
      [39.96, 116.83, 18],
    ],
    ["the town, where it has none", [], [39.982933, 117.078269, 14]],
  ])(
    "begins at %s; only the button asks the phone, and nobody publishes what they haven't chosen",
    async (_, rows, at) => {
      const { choice, requestLocation } = await start(rows);
      const { latitude, longitude, zoom } = choice.camera;
      expect([latitude, longitude, zoom]).toEqual(at);
      // The rows are there, yet `toNewestAddress` moves the map without aiming the pin, so none is
      // selected.
      expect([await choice.take(), requestLocation.mock.calls.length]).toEqual([null, 0]);

      choice.select(choice.nearby.rows[0]!);
      expect((await choice.take())?.place).toBe(choice.nearby.rows[0]);

      // `run()` has a slack of 0, and no distance is less than 0, so the map goes to the phone
      // even from next door. The town's latitude 39.982933 is 0.000033 from HOME, which `SAME_FIX`
      // would take for the same place.
      void choice.locate.run();
      expect(await choice.take()).toMatchObject({ place: choice.nearby.rows[0] }); // waits for the phone
      expect(choice.camera).toEqual({ ...HOME, zoom: 18 });
    },
  );

  test("another branch in the same street isn't sent to the door of the first one", async () => {
    const more = { address: "", pname: "", cityname: "", adname: "", type: "", shopinfo: "" };
    const street = (location: string) => ({
      ...more,
      id: "1",
      name: "玉山镇",
      location,
      distance: "0",
      typecode: "19",
    });
    const { choice } = await start([{ addrId: 3, lat: "39.96", lon: "116.83" }], {}, () =>
      answerOnce(AROUND, () => places(street("116.83,39.96"))),
    );
    // Has to be set before `select`: as the pin isn't aimed, choosing a street looks it up by name
    // at once. The middle found there, 116.9, 39.9, replaces the position of the company's other
    // address.
    answerOnce(SEARCH, () => places(street("116.9,39.9")));
    choice.select(choice.nearby.rows[0]!);
    expect(await choice.take()).toMatchObject({ latitude: 39.9, longitude: 116.9 });
    expect([choice.selected, choice.camera.latitude]).toEqual([choice.nearby.rows[0], 39.9]);
  });

  test("one that was chosen before is still chosen", async () => {
    const { choice, requestLocation } = await start([], { mapDetails: "汀禾大厦", lat: "39.96", lon: "116.83" });
    expect(choice.camera).toEqual({ latitude: 39.96, longitude: 116.83, zoom: 18 });
    // A known position counts as aimed, so the first row is selected by itself.
    expect([choice.selected, requestLocation.mock.calls.length]).toEqual([choice.nearby.rows[0], 0]);
  });
});

describe("places near the pin", () => {
  test("an empty circle is widened once", async () => {
    const choice = await open({ latitude: 30, longitude: 100 });
    // Nothing within 500 metres leads to a second request with 1000. That is the last radius, so
    // the list ends up empty.
    expect([asked, choice.nearby.state]).toEqual([["around 500", "around 1000"], "empty"]);
    expect([await choice.take(), VelmoraToast.text]).toEqual([null, "请选择正确地址"]);
  });

  test("a tapped place is selected without a new search, and the next move by hand searches again", async () => {
    const choice = await open();
    const { rows } = choice.nearby;
    choice.select(rows[2]!);
    const { latitude, longitude } = choice.camera;
    expect([longitude, latitude]).toEqual(rows[2]!.location!.split(",").map(Number));
    // At zoom 18 two pixels are 2 * 360 / 256 / 2^18, about 0.0000107 degrees. The 0.000002 here
    // lie below that and count as arriving; the 0.003 of `drag` count as a move.
    choice.onCameraSettled({ latitude: latitude + 0.000002, longitude, zoom: 18 }); // has arrived, on a whole pixel
    expect([asked.length, choice.selected]).toEqual([1, rows[2]]);
    drag(choice);
    await rest(choice);
    expect([asked.length, choice.selected]).toEqual([2, choice.nearby.rows[0]]);
  });

  test("a place that is tapped while others are on their way stays selected", async () => {
    const choice = await open();
    const { rows } = choice.nearby;
    const release = holdAnswer(AROUND);
    drag(choice);
    // `loadNearby` began with nothing selected. It finds a selection when the reply comes, so the
    // new rows are left aside and the old ones stay.
    choice.select(rows[1]!);
    release();
    await rest(choice);
    expect([choice.nearby.rows, choice.selected]).toEqual([rows, rows[1]]);
  });

  test("a chosen street is the pin's as long as that may stand in it", async () => {
    const street = (name: string, location: string, distance: string) => ({
      ...{ id: name, name, location, distance },
      typecode: "190106",
    });
    answerOnce(AROUND, () => places(street("城关", "117.0783,39.9829", "0"), street("锦山镇", "117.3,39.9", "20000")));
    const choice = await open();
    choice.select(choice.nearby.rows[0]!);
    expect(choice.camera.zoom).toBe(18); // the pin is there already
    choice.select(choice.nearby.rows[1]!);
    expect(choice.camera).toEqual({ latitude: 39.9, longitude: 117.3, zoom: 14 });

    // The chosen name is in this reply at distance "0", so it goes on top with the first row's
    // position, 117.2, 39.91, instead of its own. At "20000", as in the reply after it, the name
    // no longer matches and the first row is selected.
    answerOnce(AROUND, () => places(street("城关", "117.2,39.91", "0"), street("锦山镇", "117.3,39.9", "0")));
    drag(choice);
    expect((await choice.take())?.place).toMatchObject({ name: "锦山镇", location: "117.2,39.91" });
    expect(choice.nearby.rows.map(({ name }) => name)).toEqual(["锦山镇", "城关"]);

    answerOnce(AROUND, () => places(street("城关", "117.08,39.98", "0"), street("锦山镇", "117.3,39.9", "20000")));
    drag(choice);
    expect((await choice.take())?.place.name).toBe("城关");
  });

  // In the first two cases `pin` is set, to the phone's position or to the camera. Opening at HOME
  // aims the map but leaves `pin` null. That decides which position a street at distance "0" gets.
  test.each<[string, isSet: boolean, (choice: PlaceChoice) => unknown]>([
    ["whoever is there has set", true, (choice) => choice.locate.run()],
    ["somebody has moved the map to", true, drag],
    ["nobody has set", false, () => {}],
  ])("another street that may hold the pin leaves it where %s it", async (_, isSet, put) => {
    find(AMapService).requestLocation = async () => new AMapLocationModel(HOME);
    const street = (name: string, location: string, distance: string) => ({
      ...{ id: name, name, location, distance },
      typecode: "190106",
    });
    const streets = [street("城关", "117.0783,39.9829", "0"), street("锦山镇", "117.3,39.9", "0")];
    const { fetch } = transport;
    transport.fetch = async (request) =>
      new URL(request.url).pathname.endsWith(AROUND)
        ? places(...streets, street("青山镇", "117.9,39.9", "70000"))
        : fetch(request);
    const choice = await open();
    await put(choice);
    await rest(choice);
    const { latitude, longitude } = choice.camera;
    const named = async (nth: number) => {
      choice.select(choice.nearby.rows[nth]!);
      const { place, ...pin } = (await choice.take())!;
      return [place.name, pin, choice.camera.latitude === pin.latitude];
    };
    // The far street comes first: at distance "70000" it can't hold the pin, so the camera leaves
    // for its middle. The next choice then shows that the pin was remembered apart from the
    // camera, because the map returns to it.
    expect(await named(2)).toEqual(["青山镇", { latitude: 39.9, longitude: 117.9 }, true]);
    const pin = isSet ? { latitude, longitude } : { latitude: 39.9, longitude: 117.3 };
    expect(await named(1)).toEqual(["锦山镇", pin, true]);
    expect(choice.isPinAlone).toBe(true);
  });

  test("a failed search says so and keeps the list, of which nothing is selected for the new place", async () => {
    const choice = await open();
    const { rows } = choice.nearby;
    answerOnce(AROUND, refusal);
    drag(choice);
    await rest(choice);
    // The move itself emptied the selection. A failed reply leaves the rows unchanged, so
    // `onListed` doesn't run and nothing fills it again.
    expect([VelmoraToast.text, choice.nearby.rows, choice.selected]).toEqual(["系统繁忙", rows, null]);
  });
});

test("for a place of work the server is asked once the map and the keyboard are at rest", async () => {
  const { choice, page } = openLogic(
    class {
      readonly choice = new PlaceChoice(forWork);
    },
  );
  choice.open(HOME);
  await eventually(() => expect(choice.nearby.state).toBe("ready"));
  // Each move restarts the wait of 1000 ms, so three moves lead to one request. The first load,
  // from `open`, has no such wait.
  for (let times = 0; times < 3; times++) drag(choice);
  const taken = choice.take();
  expect([choice.selected, asked]).toEqual([null, ["around 1000"]]);
  expect((await taken)?.place).toBe(choice.nearby.rows[0]);
  choice.mapSearch("小");
  await search(choice, "小区");
  expect(asked).toEqual(["around 1000", "around 1000", "search 小区"]);
  // Both waiting requests are given up: emptying the text drops the search by name, closing the
  // page drops the one near the pin. The 1100 ms below outlast the longer wait of 1000, so either
  // would have shown up in `asked`.
  choice.mapSearch("小");
  choice.mapSearch("");
  drag(choice);
  page.close();
  await new Promise((resolve) => setTimeout(resolve, 1100));
  expect(asked).toHaveLength(3);
});

describe("search by name", () => {
  test("every change asks, only the newest answer is shown, and an empty text shows none", async () => {
    const choice = await open();
    asked = [];
    const release = holdAnswer(SEARCH);
    choice.onFocusChange(true);
    choice.mapSearch("小");
    await search(choice, "小区");
    const { rows } = choice.results;
    // The answer for 小 comes after that for 小区. It no longer belongs to the newest request, so its
    // rows are left out.
    release();
    await settled();
    expect([asked, choice.results.rows]).toEqual([["search 小", "search 小区"], rows]);
    choice.onFocusChange(false); // the keyboard has closed
    expect([choice.isSearching, rows.length > 0]).toEqual([true, true]);
    choice.mapSearch("");
    expect([asked.length, choice.results.rows]).toEqual([2, []]);
    choice.onFocusChange(false);
    expect([choice.isSearching, choice.endSearch()]).toEqual([false, false]);
  });

  const shop = { name: "便利店", location: "116.1,39.1", id: "shop" };
  const home = { name: "幸福小区", location: "116.2,39.2", id: "home" };
  // `pick` lists the result by itself at first. A reply whose first row lies elsewhere goes below
  // it; one whose first row has the same location replaces it, and the shop is selected instead.
  // After an empty reply or a refusal the result remains alone.
  test.each([
    { near: "another place", answer: () => places(shop), listed: ["幸福小区", "便利店"] },
    {
      near: "a place on the same spot",
      answer: () => places({ ...shop, location: home.location }),
      listed: ["便利店"],
    },
    { near: "nothing", answer: () => places(), listed: ["幸福小区"] },
    { near: "no answer", answer: refusal, listed: ["幸福小区"] },
  ])("a result with $near near it is listed first and selected", async ({ answer, listed }) => {
    const choice = await open();
    answerOnce(SEARCH, () => places(new MapSearchModel(home).toJson()));
    await search(choice, "幸福");
    asked = [];
    answerOnce(AROUND, answer);
    choice.pick(choice.results.rows[0]!);
    expect([choice.isSearching, choice.text, choice.selected?.name]).toEqual([false, "", "幸福小区"]);
    await rest(choice);
    expect(choice.nearby.rows.map(({ name }) => name)).toEqual(listed);
    expect([choice.selected, choice.camera]).toEqual([
      choice.nearby.rows[0],
      { latitude: 39.2, longitude: 116.2, zoom: 18 },
    ]);
  });
});

describe("taking the place", () => {
  test("where the map has just been moved to is waited for", async () => {
    const choice = await open();
    const before = choice.selected;
    const release = holdAnswer(AROUND);
    drag(choice);
    // `drag` has emptied the selection, so `take()` waits until the held reply has been listed,
    // instead of returning the place from before the move.
    const taken = choice.take();
    release();
    const [longitude, latitude] = ((await taken)?.place.location ?? "").split(",").map(Number);
    expect(choice.selected).not.toBe(before);
    expect(await taken).toEqual({ place: choice.selected, longitude, latitude });
  });

  test("a place behind search results is not meant", async () => {
    const choice = await open();
    await search(choice, "小区");
    // The place near the pin is still selected, but `isSearching` makes `take()` pass it over.
    // `endSearch` uncovers it without a new load.
    expect([await choice.take(), VelmoraToast.text]).toEqual([null, "请选择正确地址"]);
    choice.endSearch();
    expect(await choice.take()).toMatchObject({ place: choice.selected });
  });
});
