import { beforeEach, describe, expect, test } from "vitest";
import { UpdateMyAddressEvent } from "@/common/event_model";
import { EventBusController } from "@/controller/event_bus_controller";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { AMapLocationModel } from "@/model/amap_location_model";
import { transport } from "@/net/http_utils";
import { AMapService, LocationRefused } from "@/service/amap_service";
import { answerOnce, holdAnswer, openLogic, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { EditMyAddressLogic } from "./edit_my_address_logic";

const HOME = { latitude: 39.9829, longitude: 117.0783 };
const AROUND = "/job/map/around";
const SEARCH = "/job/map/search";
const SAVE = "/user/jobUserAddress/save";

/** What the page has asked the server, each as its path's last word and what it looked for. */
let asked: string[];
/** What it has saved. */
let sent: object[];
let events: number;

beforeEach(async () => {
  for (const layer of [...navigator.layers]) layer.close();
  const backend = startApp();
  await signIn(backend);
  asked = [];
  sent = [];
  events = 0;
  const { fetch } = transport;
  transport.fetch = async (request) => {
    const { pathname, searchParams } = new URL(request.url);
    if (pathname.endsWith(AROUND)) asked.push(`around ${searchParams.get("radius")}`);
    if (pathname.endsWith(SEARCH)) asked.push(`search ${searchParams.get("key")}`);
    if (pathname.endsWith(SAVE)) sent.push(await request.clone().json());
    return fetch(request);
  };
  const end = EventBusController.eventBus.on(UpdateMyAddressEvent, () => events++);
  return end;
});

const places = (...list: object[]) => Response.json({ code: 200, data: list });
const refusal = () => Response.json({ code: 500, msg: "系统繁忙" });

async function open(args = `${HOME.longitude},${HOME.latitude}`) {
  const logic = openLogic(EditMyAddressLogic, args);
  await settled();
  await eventually(() => expect([logic.nearby.isRefreshing, logic.locate.pending]).toEqual([false, false]));
  return logic;
}

/** The map is moved by hand, some hundred metres north. */
const drag = (logic: EditMyAddressLogic) =>
  logic.onCameraSettled({ ...logic.camera, latitude: logic.camera.latitude + 0.003 });

const rest = (logic: EditMyAddressLogic) => eventually(() => expect(logic.nearby.isRefreshing).toBe(false));

async function search(logic: EditMyAddressLogic, text: string) {
  logic.onFocusChange(true);
  logic.mapSearch(text);
  await eventually(() => expect(logic.results.state).toMatch(/ready|empty|failed/));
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
    const logic = openLogic(EditMyAddressLogic, "");
    await settled();
    logic.toCurrentLocation(); // nobody knows it yet
    expect([asked, logic.camera.zoom]).toEqual([[], 10]);
    answer();
    await eventually(() => expect(logic.nearby.state).toBe("ready"));
    expect(logic.camera).toEqual({ ...HOME, zoom: 18 });
    expect([asked, logic.selected]).toEqual([["around 500"], logic.nearby.rows[0]]);
  });

  test("a late answer of the phone does not pull away a map that was moved meanwhile", async () => {
    const answer = slowPhone();
    const logic = openLogic(EditMyAddressLogic, "");
    await settled();
    const beijing = { latitude: 39.95, longitude: 116.3, zoom: 12 };
    logic.onCameraSettled(beijing);
    answer();
    await eventually(() => expect(logic.locate.pending).toBe(false));
    expect(logic.camera).toEqual(beijing);
  });

  test("who does not let the app know can search all the same", async () => {
    find(AMapService).requestLocation = () => Promise.reject(new LocationRefused());
    const logic = await open("");
    expect([logic.nearby.state, VelmoraToast.text]).toEqual(["idle", ""]);
    await search(logic, "小区");
    logic.pick(logic.results.rows[0]!);
    await rest(logic);
    await logic.saveAddress.run();
    expect(sent).toHaveLength(1);
  });
});

describe("places near the pin", () => {
  test("an empty circle is widened once", async () => {
    const logic = await open("100,30");
    expect([asked, logic.nearby.state]).toEqual([["around 500", "around 1000"], "empty"]);
    await logic.saveAddress.run();
    expect([VelmoraToast.text, sent]).toEqual(["请选择正确地址", []]);
  });

  test("a tapped place is selected without a new search, and the next move by hand searches again", async () => {
    const logic = await open();
    const { rows } = logic.nearby;
    logic.select(rows[2]!);
    const { latitude, longitude } = logic.camera;
    expect([longitude, latitude]).toEqual(rows[2]!.location.split(",").map(Number));
    logic.onCameraSettled({ latitude: latitude + 0.000002, longitude, zoom: 18 }); // has arrived, on a whole pixel
    expect([asked.length, logic.selected]).toEqual([1, rows[2]]);
    drag(logic);
    await rest(logic);
    expect([asked.length, logic.selected]).toEqual([2, logic.nearby.rows[0]]);
  });

  test("a place that is tapped while others are on their way stays selected", async () => {
    const logic = await open();
    const { rows } = logic.nearby;
    const release = holdAnswer(AROUND);
    drag(logic);
    logic.select(rows[1]!);
    release();
    await rest(logic);
    expect([logic.nearby.rows, logic.selected]).toEqual([rows, rows[1]]);
  });

  test("a failed search says so and keeps the list, of which nothing is selected for the new place", async () => {
    const logic = await open();
    const { rows } = logic.nearby;
    answerOnce(AROUND, refusal);
    drag(logic);
    await rest(logic);
    expect([VelmoraToast.text, logic.nearby.rows, logic.selected]).toEqual(["系统繁忙", rows, null]);
  });
});

describe("search by name", () => {
  test("every change asks, only the newest answer is shown, and an empty text shows none", async () => {
    const logic = await open();
    asked = [];
    const release = holdAnswer(SEARCH);
    logic.onFocusChange(true);
    logic.mapSearch("小");
    await search(logic, "小区");
    const { rows } = logic.results;
    release();
    await settled();
    expect([asked, logic.results.rows]).toEqual([["search 小", "search 小区"], rows]);
    logic.onFocusChange(false); // the keyboard has closed
    expect([logic.isSearching, rows.length > 0]).toEqual([true, true]);
    logic.mapSearch("");
    expect([asked.length, logic.results.rows]).toEqual([2, []]);
    logic.onFocusChange(false);
    expect([logic.isSearching, logic.endSearch()]).toEqual([false, false]);
  });

  const shop = { name: "便利店", location: "116.1,39.1", id: "shop" };
  const home = { name: "幸福小区", location: "116.2,39.2", id: "home" };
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
    const logic = await open();
    answerOnce(SEARCH, () => places(home));
    await search(logic, "幸福");
    asked = [];
    answerOnce(AROUND, answer);
    logic.pick(logic.results.rows[0]!);
    expect([logic.isSearching, logic.text, logic.selected?.name]).toEqual([false, "", "幸福小区"]);
    await rest(logic);
    expect(logic.nearby.rows.map(({ name }) => name)).toEqual(listed);
    expect([logic.selected, logic.camera]).toEqual([
      logic.nearby.rows[0],
      { latitude: 39.2, longitude: 116.2, zoom: 18 },
    ]);
  });
});

describe("saving", () => {
  test("a double tap saves the selected place once, and the open post hears of it", async () => {
    const logic = await open();
    const { cityname, adname, pname, address, location } = logic.selected!;
    const [lon, lat] = location.split(",").map(Number);
    await Promise.all([logic.saveAddress.run(), logic.saveAddress.run()]);
    await logic.saveAddress.run(); // the second tap came after a quick answer
    await settled();
    const place = { city: cityname, district: adname, province: pname, details: address, lat, lon };
    expect(sent).toEqual([{ id: null, street: null, ...place }]);
    expect([events, VelmoraToast.text, logic.page.isOpen]).toEqual([1, "", true]);
    logic.select(logic.nearby.rows[1]!);
    await logic.saveAddress.run();
    expect(sent).toHaveLength(2);
  });

  test("where the map has just been moved to is waited for", async () => {
    const logic = await open();
    const before = logic.selected;
    const release = holdAnswer(AROUND);
    drag(logic);
    const saving = logic.saveAddress.run();
    await settled();
    expect(sent).toEqual([]);
    release();
    await saving;
    expect(logic.selected).not.toBe(before);
    expect(sent).toMatchObject([{ details: logic.selected!.address }]);
  });

  test("the post hears of it also when the user has gone back meanwhile", async () => {
    const logic = await open();
    const release = holdAnswer(SAVE);
    const saving = logic.saveAddress.run();
    await settled();
    logic.page.close();
    release();
    await saving;
    await settled();
    expect(events).toBe(1);
  });

  test("a refusal is told and can be tried again; a place behind search results is not meant", async () => {
    const logic = await open();
    await search(logic, "小区");
    await logic.saveAddress.run();
    expect([VelmoraToast.text, sent]).toEqual(["请选择正确地址", []]);
    logic.endSearch();
    answerOnce(SAVE, refusal);
    await logic.saveAddress.run();
    expect([VelmoraToast.text, events]).toEqual(["系统繁忙", 0]);
    await logic.saveAddress.run();
    await settled();
    expect(events).toBe(1);
  });
});
