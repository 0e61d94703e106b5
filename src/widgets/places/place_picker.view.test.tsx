/*
 * Drives the picker in a browser against a faked server, to check when a moved map asks for other
 * places and when it must not. Requests end in the replaced `transport.fetch`: one with a location
 * is noted in `asked` and answered by `around`, while one without it gets the same single place.
 * The tests then compare the rows on the page with what `asked` has gathered.
 */
import { beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { AMapService } from "@/controller/amap_service";
import { ProfileController } from "@/controller/profile_controller";
import { navigator, put } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { MapSearchModel } from "@/model/map_search_model_list";
import { transport } from "@/platform/network/transport";
import { fingers, openPage } from "@/testing/phone";
import { Page } from "../page";
import { PlaceChoice } from "./place_choice";
import { PlacePicker } from "./place_picker";

/** Where the server was asked to look around, and how it answers: two places, named after the question. */
let asked: string[];
/**
 * The question comes as latitude,longitude and the answers go back as longitude,latitude:
 * "39.9,117.2" gives places at about 117.2001 and 117.201, both on latitude 39.9. The names carry
 * the number of questions so far, so a row tells which question brought it.
 */
const around = (location: string) => {
  const [latitude, longitude] = location.split(",").map(Number) as [number, number];
  return [0.0001, 0.001].map((east, at) => ({
    id: `${location}${at}`,
    name: `第${asked.length}次${at === 0 ? "近" : "远"}`,
    location: `${longitude + east},${latitude}`,
  }));
};

class SampleLogic {
  readonly choice = new PlaceChoice();
  onInit = () => this.choice.open({ latitude: 39.98, longitude: 117.07 });
}

const Sample = binding(
  () => (
    <Page title="工作地址" scrolls={false}>
      <PlacePicker choice={useLogic(SampleLogic).choice} hint="请输入办公大楼" />
    </Page>
  ),
  SampleLogic,
);

beforeEach(async () => {
  // Emptied before the page opens, because opening it already asks for the first places.
  asked = [];
  transport.fetch = async ({ url }) => {
    const { searchParams } = new URL(url);
    const location = searchParams.get("location");
    // Noted before `around` runs, which reads the length: the first answer is thus 第1次, not 第0次.
    if (location) asked.push(location);
    const found = new MapSearchModel({ id: "found", name: "汀禾大厦", location: "117.2,39.9" }).toJson();
    const data = location ? around(location) : [found];
    return Response.json({ code: 200, data });
  };
  put(new ProfileController());
  // This promise never settles, so no device position can come from it and move the map during a
  // test.
  put(new AMapService()).requestLocation = () => new Promise(() => {});
  await openPage(Sample);
});

const row = (name: string) => page.getByRole("button", { name });
const expectSelected = (name: string) => expect.element(row(name)).toHaveAttribute("aria-pressed", "true");
/** Long enough for a map that has been sent somewhere to say that it has arrived. */
const arrive = () => new Promise((resolve) => setTimeout(resolve, 800));

test("a finger on the map brings other places; a tap on one moves the map and keeps the list", async () => {
  await expectSelected("第1次近");
  await row("第1次远").click();
  await expectSelected("第1次远");
  await arrive();
  expect(asked).toHaveLength(1);

  await fingers([[180, 260]], [[80, 200]]);
  await expectSelected("第2次近");
  // `before` is where the map started. The tapped place lies 0.001 further east, hence the margin
  // below.
  const [before, after] = asked.map((location) => location.split(",").map(Number));
  expect(after![1]).toBeGreaterThan(before![1]! + 0.001); // pulled to the left, it shows what lies east of the tapped place
});

test("results cover the map until one is taken; the back key leaves the search first", async () => {
  await expectSelected("第1次近");
  const field = page.getByRole("searchbox");
  await field.fill("汀禾");
  await expect.element(row("汀禾大厦")).toBeVisible();
  navigator.back();
  await expect.element(row("汀禾大厦")).not.toBeInTheDocument();
  // The page is still open, as back was used up by ending the search.
  expect(navigator.layers).toHaveLength(2);

  await field.fill("汀禾");
  await row("汀禾大厦").click();
  await expectSelected("汀禾大厦");
  await expect.element(field).toHaveValue("");
  await arrive();
  // Taking the result leads to exactly one more question, its "117.2,39.9" now with the latitude
  // first.
  expect(asked.slice(1)).toEqual(["39.9,117.2"]);
});
