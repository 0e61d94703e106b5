/*
 * Drives RecruitmentMapLogic against a back end started for each test, without drawing a map.
 * Requests for the post list run through a replaced transport.fetch, which notes their bodies in
 * asked and passes the replies through answer, where a test can change or delay them; other
 * requests go straight through. Before each test the user is signed in at HERE with two job
 * expectations, the first of which sets the opening filter. Tests then move the user, touch the
 * filter or tap, wait with expect.poll or settled, and compare posts, camera and requests. The
 * geometry from sight is also checked directly.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { EventBusController, UpdatePostDetailActionEvent } from "@/common/event_model";
import { PLACE_UNKNOWN } from "@/controller/amap_service";
import { CommonDataService } from "@/controller/common_data_service";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { find, navigator, put } from "@/core/navigator";
import { AMapLocationModel } from "@/model/amap_location_model";
import { DefaultModel } from "@/model/default_model";
import { ResumeApi } from "@/net/apis/resume_api";
import { transport } from "@/platform/network/transport";
import { permissions } from "@/platform/permissions/permissions";
import { openLogic, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { singleChoices } from "@/widgets/filter/filter_choices";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { MORE_FILTERS } from "./filter_dialog_logic";
import { RecruitmentMapLogic } from "./recruitment_map_logic";
import { cameraAround, isInSight, stepAside } from "./sight";

const HERE = { latitude: 39.9829, longitude: 117.0783 };
/** Two post categories. */
const [FIRST, SECOND] = [60101, 140301];

let backend: TestBackend;
/** What the map has asked the server for. */
let asked: Record<string, unknown>[];
/** Changes an answer on its way, or holds it back. */
let answer: (body: Reply, nth: number) => Reply | Promise<Reply>;
/**
 * Holds only the fields that tests change. Coordinates may be null for a post without a place, and
 * data is null in a failed reply.
 */
interface Reply {
  code: number;
  msg?: string;
  data: { list: { id: number; latitude: number | null; longitude: number | null }[] } | null;
}

beforeEach(async () => {
  // The copy keeps the loop steady even if closing a layer takes it out of navigator.layers.
  for (const layer of [...navigator.layers]) layer.close();
  await settled(); // what the last map still asked for goes to its own back end
  backend = startApp();
  // The fetch below pushes to this constant and not to asked, so a late request from an earlier
  // test lands in that test's own array.
  const requests: typeof asked = [];
  asked = requests;
  answer = (body) => body;
  transport.fetch = async (sent) => {
    const isMap = sent.url.endsWith("getListByHome");
    // A request's body can be read only once, so a clone is read here and the original stays whole
    // for the back end.
    const wishes = isMap ? await sent.clone().json() : null;
    const reply = await backend.fetch(sent);
    if (!isMap) return reply;
    // Noted before answer is awaited, so a test can see a request in asked while its reply is
    // still held back. It also makes nth count from 1, with the first request at asked[0].
    requests.push(wishes);
    // The HTTP status is 200 here whatever answer returns; a failure is told by the code in the
    // body.
    return Response.json(await answer(await reply.json(), requests.length));
  };
  put(new CommonDataService());
  const profile = await signIn(backend);
  profile.location = new AMapLocationModel(HERE);
  const wish = { jobType: 0, jobCityId: 30854, jobCityName: "廊坊市", expectedMoneyStatus: 0, businessStatus: 0 };
  // One after the other, so that FIRST is stored before SECOND and becomes the expectation the map
  // opens with.
  for (const postId of [FIRST, SECOND]) await ResumeApi.addJobExpectation({ ...wish, postId });
});

/**
 * Showing the map fetches the expectations, the filter follows them, and that starts the first
 * load. Empty and failed end the wait too, so tests of those outcomes can open the map in the same
 * way.
 */
async function openMap() {
  const logic = openLogic(RecruitmentMapLogic);
  logic.onShown();
  await expect.poll(() => logic.posts.state).toMatch(/ready|empty|failed/);
  return logic;
}

const idsOf = (posts: readonly { id: number | null }[]) => posts.map(({ id }) => id);

test("the map opens with the posts of the first expectation, the nearest first, and from high enough to see some", async () => {
  const logic = await openMap();
  // The array must match in length as well, so this also proves a single request. The load goes on
  // to pages of 100 only when the first page is not the last and the limit per company leaves
  // fewer than 20 posts.
  expect(asked).toMatchObject([{ ...HERE, postId: FIRST, nearBy: true, pageNum: 1, pageSize: 20, startWorkDate: 0 }]);
  expect(logic.posts.rows.length).toBeGreaterThan(1);
  expect(logic.camera).toMatchObject(HERE);
  // The camera starts at zoom 17. As no marker is in sight from there, bringIntoSight backs off
  // until one is, with the user still in the middle.
  expect(logic.camera.zoom).toBeLessThan(17);
  expect([logic.selectPost, logic.isShowCard]).toEqual([null, false]);
});

// With 40, one company can fill the whole first page of 20, which is then cut to 5, so the load
// must look through pages of 100 to find others. With 12, the first page is mixed but still falls
// short of 20 after the cut.
test.each([40, 12])("a company that has %i of the nearest posts hides nobody else", async (count) => {
  const { posts } = backend.world.market;
  await backend.store.transaction(async () => {
    const near = posts.look().find(({ category, status, type }) => category === FIRST && status === 1 && type === 0)!;
    const place = backend.world.market.companies
      .get(near.companyId)!
      .addresses.find(({ id }) => id === near.addressId)!;
    // Moves the address itself to the user, so the copies made below, which keep its addressId,
    // come first among the nearest.
    Object.assign(place, { lat: HERE.latitude, lon: HERE.longitude });
    for (let id = 1; id <= count; id++) posts.set(id, { ...near, id });
    return true;
  }, "a burst");
  const logic = await openMap();
  const companies = logic.posts.rows.map(({ corporationId }) => corporationId);
  expect(new Set(companies).size).toBeGreaterThan(1);
  // The nearest post belongs to the crowded company, so companies[0] is the one that must be cut
  // to five.
  expect(companies.filter((id) => id === companies[0])).toHaveLength(5);
});

/** A map whose first posts are on their way until they are let go. */
async function openWaiting() {
  let arrive = () => {};
  // The resolver is handed out while the promise is being built, so arrive is already the real one
  // when it is returned as release. Once it has been called, later replies pass without waiting.
  const held = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  answer = async (body) => {
    await held;
    return body;
  };
  const logic = openLogic(RecruitmentMapLogic);
  logic.onShown();
  await expect.poll(() => asked.length).toBe(1);
  return { logic, release: arrive };
}

test("the map is drawn once it knows where to look, and stays there", async () => {
  const { logic, release } = await openWaiting();
  // Checked right after the request has gone out, because the logic also opens the map by itself
  // after 1500 ms, with or without posts.
  expect(logic.isOpen).toBe(false);
  release();
  await expect.poll(() => logic.isOpen).toBe(true);
  expect(logic.camera.zoom).toBeLessThan(17);
});

test("a map whose first fix comes while its posts are on their way is drawn as soon as they are there", async () => {
  const profile = find(ProfileController);
  profile.location = null;
  const { logic, release } = await openWaiting();
  // The new place starts a refresh while the first load is still held. getPostList may then find
  // itself overtaken and return without opening the map, so follow has to open it.
  profile.location = new AMapLocationModel({ latitude: 39.9, longitude: 116.4 });
  release();
  await expect.poll(() => logic.posts.state).toBe("ready");
  await settled();
  expect(logic.isOpen).toBe(true);
});

test("a map that was opened before the first fix follows it", async () => {
  const profile = find(ProfileController);
  profile.location = null;
  const logic = await openMap();
  const beijing = { latitude: 39.9, longitude: 116.4 };
  profile.location = new AMapLocationModel(beijing);
  await expect.poll(() => logic.camera).toMatchObject(beijing);
  expect(logic.posts.state).toBe("ready");
  // Without a fix the first request carries no coordinates, rather than those of the default place
  // at which the camera opens.
  expect(asked).toMatchObject([{ latitude: null, longitude: null }, beijing]);
});

/**
 * Goes by markers and not by rows, so posts without a place do not count.
 */
const seesPosts = ({ markers, camera }: RecruitmentMapLogic) => markers.some((marker) => isInSight(camera, marker));

test("from the next town the nearest post comes to sight", async () => {
  const here = { latitude: 39.925, longitude: 116.93 };
  find(ProfileController).location = new AMapLocationModel(here);
  const logic = await openMap();
  await settled();
  expect([seesPosts(logic), logic.needsWayBack, logic.camera]).toMatchObject([true, false, here]);
});

test("from another city a way leads back to the town, where the map stays while the user moves on", async () => {
  const profile = find(ProfileController);
  const here = { latitude: 31.2, longitude: 121.5 };
  profile.location = new AMapLocationModel(here);
  const logic = await openMap();
  await settled();
  // Even a camera that backs off as far as cameraAround allows shows no marker from here, so
  // bringIntoSight leaves it on the user.
  expect([seesPosts(logic), logic.needsWayBack, logic.camera]).toMatchObject([false, true, here]);
  await logic.goToTown();
  expect([seesPosts(logic), logic.needsWayBack]).toEqual([true, false]);
  const loads = asked.length;
  // While the user is still far off, the middle of the search stays the town's default place. A
  // move of 0.1 degrees therefore changes nothing that was asked for.
  profile.location = new AMapLocationModel({ ...here, latitude: 31.3 });
  await settled();
  expect([asked.length, seesPosts(logic)]).toEqual([loads, true]);
  // Near enough to the town for the user's own place to be the middle again, which differs from
  // the one last asked for and so starts a load.
  const home = { latitude: 39.95, longitude: 117.0783 };
  profile.location = new AMapLocationModel(home); // the user has come back
  await expect.poll(() => asked.at(-1)).toMatchObject(home);
});

test("the map follows the user, but not while they look around on it", async () => {
  const profile = find(ProfileController);
  const logic = await openMap();
  const there = { latitude: 39.93, longitude: 117.0783 };
  // Holds the map: with posts loaded, isInUse stays true and the reaction that follows the user
  // waits.
  logic.onMoveStart();
  const { camera } = logic;
  profile.location = new AMapLocationModel(there);
  await settled();
  expect([logic.camera, asked.at(-1)]).toMatchObject([camera, HERE]);
  // Lets go of the map, and the move that was put off is made up for at once.
  logic.onShown(); // opened again
  await expect.poll(() => logic.camera).toMatchObject(there);
  expect(asked.at(-1)).toMatchObject(there);
});

test("where there are no posts the map still shows the streets around the user", () => {
  expect(cameraAround(HERE, []).zoom).toBeGreaterThan(16);
});

test("a distance needs a place", async () => {
  const profile = find(ProfileController);
  profile.location = null;
  const logic = await openMap();
  const near = new DefaultModel({ code: 3, name: "5km以内" });
  // Registered before the spies are set, so they are taken off even if an expectation fails.
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(permissions, "status").mockResolvedValue("refused for good");
  const explain = vi.spyOn(VelmoraDialog, "showPermissionLocation").mockReturnValue();
  logic.filter.chooseDistance(near);
  await expect.poll(() => logic.posts.state).toBe("failed");
  // The load gives up before it sends anything, so the only request is the one from opening the
  // map.
  expect([asked.length, logic.posts.message]).toEqual([1, PLACE_UNKNOWN]);
  // Once refused, setLocation returns before refreshing the posts, as that would ask for the place
  // again.
  await logic.setLocation.run();
  await logic.posts.refresh(); // as the list does by itself
  expect(explain).toHaveBeenCalledTimes(2); // once for each tap
  profile.location = new AMapLocationModel(HERE);
  await expect.poll(() => logic.posts.state).toBe("ready");
  expect(asked.at(-1)).toMatchObject({ ...HERE, distance: 3 });
});

test.each([
  { what: "at the same address", east: 0, north: 0, down: [40, 60] },
  { what: "under the label", east: 40, north: 60, down: [-35, -15] },
  { what: "beside the pin", east: 60, north: 5, down: [20, 40] },
  { what: "above the label", east: 0, north: 90, down: [0, 0] },
  { what: "right of the label", east: 150, north: 40, down: [0, 0] },
])("a logo $what steps aside as far as it must", ({ east, north, down }) => {
  // Degrees of longitude per pixel at zoom 15: the world is 256 * 2^15 = 8,388,608 px wide, so one
  // pixel is about 0.0000429 degrees.
  const degrees = 360 / (256 * 2 ** 15);
  // The map's projection stretches latitude by 1 / cos, so a pixel northwards is fewer degrees. At
  // this latitude the cosine is about 0.766, and 60 px north come to about 0.00197 degrees.
  const latitude = HERE.latitude + north * degrees * Math.cos((HERE.latitude * Math.PI) / 180);
  const step = stepAside({ latitude, longitude: HERE.longitude + east * degrees }, HERE, 15);
  // Both bounds count, so [0, 0] asks for no step at all. Negative steps go up.
  expect(step).toBeGreaterThanOrEqual(down[0]!);
  expect(step).toBeLessThanOrEqual(down[1]!);
});

describe("one selection", () => {
  /** Three posts; the second has no place. */
  const openThree = async () => {
    // Rewrites every reply of the test, so the second post is without a place after later loads
    // too.
    answer = ({ data }) => {
      const [first, second, third] = data!.list;
      const list = [first!, { ...second!, latitude: null, longitude: null }, third!];
      return { code: 200, data: { ...data!, list } };
    };
    const logic = await openMap();
    const [first, second, third] = idsOf(logic.posts.rows);
    return { logic, first: first!, second: second!, third: third! };
  };

  test("markers, cards and camera follow it by the post's id, also past a post without a place", async () => {
    const { logic, first, second, third } = await openThree();
    // From here on, indexes into markers differ from those into rows: markers[1] is the third
    // post.
    expect(idsOf(logic.markers)).toEqual([first, third]);
    // A zoom other than the opening one shows that moving to a post keeps what the user has set.
    const opened = { ...logic.camera, zoom: 13 };
    logic.onCameraSettled(opened);

    logic.onTapMarker(first);
    logic.onCardShown(first); // the pager has jumped to it
    // The label is in sight already, so the tap leaves the camera alone, and onCardShown returns
    // early for the id that is selected.
    expect([logic.selectPost?.id, logic.isShowCard, logic.camera]).toEqual([first, true, opened]);

    logic.onCardShown(second);
    expect([logic.selectPost?.id, logic.camera]).toEqual([second, opened]);

    logic.onCardShown(third);
    const at = (nth: number) => ({ latitude: logic.markers[nth]!.latitude, longitude: logic.markers[nth]!.longitude });
    expect([logic.selectPost?.id, logic.camera]).toEqual([third, { ...at(1), zoom: opened.zoom }]);

    // At zoom 13, 0.02 degrees of latitude are about 150 px. That puts the first post's label out
    // of sight, so this tap moves the camera where the earlier one did not.
    logic.onCameraSettled({ ...logic.camera, latitude: at(0).latitude + 0.02 }); // far below the middle
    logic.onTapMarker(first);
    expect(logic.camera).toEqual({ ...at(0), zoom: opened.zoom });
  });

  test("the cards go when the map is moved by hand, and come back with the selected marker", async () => {
    const { logic, first } = await openThree();
    logic.onTapMarker(first);
    logic.onMoveStart();
    logic.onCameraSettled({ ...HERE, zoom: 12.3 });
    // Moving by hand only withdraws the wish for cards; the selection stays.
    expect([logic.isShowCard, logic.selectPost?.id, logic.camera.zoom]).toEqual([false, first, 12.3]);
    logic.showBottomDialog();
    logic.onTapMarker(first);
    expect([logic.isShowCard, logic.isShowList]).toEqual([true, false]);
  });

  test("nothing of it outlives a new filter", async () => {
    const { logic, first } = await openThree();
    logic.onTapMarker(first);
    logic.filter.chooseExpectation(find(ResumeController).jobExpectationList[1]!);
    // Checked without waiting: the old posts and the selection must be gone before the server has
    // answered.
    expect([logic.posts.rows.length, logic.selectPost, logic.isShowCard]).toEqual([0, null, false]);
  });
});

test("only the answer to the newest filter is shown, whenever the others arrive", async () => {
  const logic = await openMap();
  let release = () => {};
  answer = async (body, nth) => {
    const isLate = asked[nth - 1]!.distance === 1;
    if (isLate) await new Promise<void>((resolve) => (release = resolve));
    // The late reply is a failure, so if it were taken in, it would show in the state and as a
    // toast.
    return isLate ? { code: 500, msg: "太迟了", data: null } : body;
  };
  logic.filter.chooseDistance(new DefaultModel({ code: 1, name: "1km以内" }));
  // The slow request must be out before the next choice, or there would be nothing to overtake.
  await expect.poll(() => asked.at(-1)!.distance).toBe(1);
  logic.filter.chooseDistance(new DefaultModel({ code: 5, name: "20km以内" }));
  await expect.poll(() => logic.posts.state).toBe("ready");
  const shown = logic.posts.rows;
  release();
  await settled();
  expect([logic.posts.rows, logic.posts.state, VelmoraToast.text]).toEqual([shown, "ready", ""]);
  // Repeats are dropped because one load may send several requests, for its first page and for the
  // larger ones.
  expect([...new Set(asked.map(({ distance }) => distance))]).toEqual([null, 1, 5]);
});

test("a failed load says why and can be tried again; an empty one says so", async () => {
  answer = () => ({ code: 500, msg: "系统繁忙", data: null });
  const logic = await openMap();
  expect([logic.posts.state, VelmoraToast.text]).toEqual(["failed", "系统繁忙"]);
  answer = () => ({ code: 200, data: { list: [] } });
  await logic.getPostList();
  expect([logic.posts.state, VelmoraToast.text]).toEqual(["empty", "周边暂无职位"]);
});

describe("the filter", () => {
  const choice = (code: number, name: string) => new DefaultModel({ code, name });

  test("ticks count once they are confirmed", async () => {
    const logic = await openMap();
    const { filter } = logic;
    filter.toggle("more");
    filter.selectMoreItem("salary", choice(7, "50K以上"));
    filter.selectMoreItem("experience", choice(4, "3-5年"));
    filter.selectMoreItem("enterpriseNature", choice(2, "国有企业"));
    await settled();
    // Ticking alone sends nothing and leaves the panel open; only confirmMore starts a load.
    expect([asked.length, filter.openPanel]).toEqual([1, "more"]);
    filter.confirmMore();
    await expect.poll(() => asked.length).toBe(2);
    expect(filter.openPanel).toBeNull();
    // The salary choice goes out as two bounds, the other two as their codes.
    expect(asked[1]).toMatchObject({ lowestMoney: 50, maximumMoney: 0, startWorkDate: 4, enterpriseNature: 2 });
    expect(filter.moreTitle).toBe("更多筛选(3)");

    filter.filterReset();
    filter.confirmMore();
    await expect.poll(() => asked.length).toBe(3);
    // Compared whole, so a wish left over from the ticks would fail here.
    expect(asked[2]).toEqual(asked[0]);
  });

  test("what leaves nothing is told in place of an empty neighbourhood, and taken back at once", async () => {
    const logic = await openMap();
    const { filter, posts } = logic;
    filter.chooseDistance(choice(1, "1km以内"));
    filter.selectMoreItem("education", choice(1, "初中及以下"));
    filter.selectMoreItem("salary", choice(7, "50K以上"));
    filter.confirmMore();
    await expect.poll(() => posts.state).toBe("empty");
    // The toast for an empty neighbourhood needs leftOut to be null. An empty string already
    // counts as an explanation, so no toast appears.
    expect([posts.leftOut, VelmoraToast.text]).toEqual(["", ""]);
    filter.clear();
    await expect.poll(() => posts.state).toBe("ready");
    // Clearing takes back the distance as well as the ticks, so the request equals the very first
    // one.
    expect([asked.at(-1), filter.moreTitle]).toEqual([asked[0], "更多筛选"]);
  });

  test.each([
    { title: "stays when the list is loaded again", change: () => {}, loads: 1, chosen: FIRST },
    {
      title: "goes with its expectation",
      // Removes it on the server only; the logic learns of it when onShown fetches the list again.
      change: (id: number) => ResumeApi.removeJobExp(id),
      loads: 2,
      chosen: SECOND,
    },
  ])("the chosen expectation $title", async ({ change, loads, chosen }) => {
    const logic = await openMap();
    await change(logic.filter.expectation!.id!);
    logic.onShown();
    const loaded = () => asked.filter(({ pageSize }) => pageSize === 20).length; // it may look through more
    await expect.poll(loaded).toBe(loads);
    await settled();
    // Counted again once all is settled, because a poll for one load succeeds at once and would
    // miss a second that comes later.
    expect([loaded(), logic.filter.expectation?.postId]).toEqual([loads, chosen]);
  });
});

test("back closes the filter's panel, then the list, then nothing of the map's", async () => {
  const logic = await openMap();
  logic.showBottomDialog();
  logic.filter.toggle("distance");
  const open = () => [logic.filter.openPanel, logic.isShowList];
  // Array items are evaluated in order, so open() reads the state after closePanel() has done its
  // work.
  expect([logic.closePanel(), ...open()]).toEqual([true, null, true]);
  expect([logic.closePanel(), ...open()]).toEqual([true, null, false]);
  expect(logic.closePanel()).toBe(false);
});

test("the map's panel has each filter but those of part-time posts and of talents", () => {
  // A filter added to singleChoices but not to MORE_FILTERS turns up here and fails the test until
  // it has been placed.
  const left = Object.keys(singleChoices).filter((one) => !MORE_FILTERS.some((group) => group === one));
  expect(left, "put it into MORE_FILTERS, or here").toEqual(["settlementMethod", "jobWantedStatus"]);
});

test("collecting sends the other state of the post, and what happens on its page shows here", async () => {
  const logic = await openMap();
  const id = logic.posts.rows[0]!.id!;
  // Reads the row afresh each time, as a refresh may put another object in its place.
  const collected = () => logic.posts.rows[0]!.collected;
  for (const state of [1, 0]) {
    await logic.onTapCollect.run(logic.posts.rows[0]!);
    await settled();
    // The new state gets here through the event that onTapCollect fires, before any reload; the
    // refresh after it compares with what the server has stored.
    expect(collected()).toBe(state);
    await logic.posts.refresh(); // the server knows it, too
    expect(collected()).toBe(state);
  }
  // Fired by hand, in place of the post's own page. Only the fields it names are to change.
  EventBusController.eventBus.fire(new UpdatePostDetailActionEvent(id, { collected: 1, latest: false }));
  await settled();
  expect(logic.posts.rows[0]).toMatchObject({ collected: 1, latest: false });
});
