/*
 * Opens the pickers in a real browser, works them with touches, clicks and buttons, and compares
 * what they hand back with what stood on the centre line. `beforeEach` sets up a small dictionary
 * and a transport that never answers, so no test depends on a backend. The helpers find a wheel by
 * its label, measure which row is in its middle and move fingers over it. Two tests follow
 * gestures through a sheet, and a table covers the sheets that are confirmed untouched.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { DictionaryController, DictionaryEnum } from "@/common/dictionary_controller";
import { CommonDataService } from "@/controller/common_data_service";
import { put } from "@/core/navigator";
import { TownTime } from "@/core/town_time";
import { DefaultModel } from "@/model/default_model";
import { transport } from "@/platform/network/transport";
import { eventually } from "@/testing/eventually";
import { fingers, openPage, type Point, still, touch } from "@/testing/phone";
import { VelmoraToast } from "../velmora_toast";
import { contactBottomSheetView } from "./contact_bottom_sheet_view";
import { dateSelectDialog } from "./date_select_dialog";
import { showEduBackgroundPicker } from "./education_background_picker";
import { partTimeSheetView, TimeModel } from "./part_time_sheet_view";
import { redEnvelopeSelector } from "./red_envelope_selector";
import { salaryRangeSheetView } from "./salary_range_sheet_view";
import { singleRollerDialog } from "./single_roller_dialog";
import { steps } from "./steps";
import { WorkTimeBottomSheetView } from "./worktime_bottom_sheet_view";

/**
 * The name carries the code, not the position: `levels[2]` has code 5 and is called "第5项".
 */
const listOf = (...codes: number[]) => codes.map((code) => new DefaultModel({ id: code, code, name: `第${code}项` }));
const levels = listOf(1, 3, 5);

beforeEach(async () => {
  put(new DictionaryController()).dictionaryData = {
    [DictionaryEnum.education]: levels,
    [DictionaryEnum.settlementUnit]: listOf(4, 3, 1),
  };
  // The promise never settles, so a request neither replaces the dictionary set above nor fails in
  // the middle of a test.
  transport.fetch = () => new Promise(() => {});
  put(new CommonDataService());
  await openPage();
});

/**
 * Exact, as "年" would otherwise also match any longer label that contains it.
 */
const wheel = (name: string) => page.getByRole("listbox", { name, exact: true }).element() as HTMLElement;
const tap = (name: string) => userEvent.click(page.getByRole("button", { name, exact: true }));
const sheetTop = () => document.querySelector("[role=dialog]")!.getBoundingClientRect().top;

const BETWEEN = "between two rows";

/** What is to be seen on the centre line, whatever the wheel says of itself. */
function shown(name: string): string {
  // The rectangle includes the row's transform, so this is the place where the row is drawn.
  const middle = (element: Element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2 };
  };
  const line = middle(wheel(name));
  // Both distances together must stay under one pixel, so a wheel that has stopped slightly off a
  // row counts as between two rows.
  const row = [...wheel(name).children].find((option) => {
    const { x, y } = middle(option);
    return Math.abs(x - line.x) + Math.abs(y - line.y) < 1;
  });
  return row?.textContent ?? BETWEEN;
}

/**
 * The row is read before the wait and returned after it: a wheel that opened elsewhere and then
 * turned to its value would give the wrong row here.
 */
async function opened(name: string) {
  await expect.element(page.getByRole("listbox", { name, exact: true })).toBeVisible();
  const first = shown(name);
  await still();
  return first;
}

const middleOf = (name: string): Point => {
  const { left, top, width, height } = wheel(name).getBoundingClientRect();
  return [left + width / 2, top + height / 2];
};

/** The last finger pulls by so much while the others hold still. */
function pull(way: number, points: Point[], rests = 0) {
  // Only y changes. A positive `way` pulls down and brings earlier rows to the centre, a negative
  // one brings later rows.
  const [x, y] = points.at(-1)!;
  return fingers(points, [...points.slice(0, -1), [x, y + way]], { takes: 100, rests });
}

const atRest = (...names: string[]) => eventually(() => expect(names.map(shown)).not.toContain(BETWEEN));

test("a date opens where it stands; thrown, the years run on until a finger stops them, and the sheet stays", async () => {
  const picked = dateSelectDialog("出生年月", 1, { dateTime: new TownTime("2024-05-20") });
  expect(await opened("年")).toBe("2024年");
  const top = sheetTop();

  await pull(100, [middleOf("年")]);
  // A wheel renders five rows to either side of its centre, so "2022年" is gone only once the
  // centre is at 2016 or earlier. That is further than the finger's 100 pixels carry it, so the
  // wheel must be running on by itself.
  await eventually(() => expect(wheel("年").textContent).not.toContain("2022年"));
  await touch("touchStart", [middleOf("年")]);
  const caught = wheel("年").innerHTML;
  await new Promise((resolve) => setTimeout(resolve, 100));
  // The markup holds the transform of every row, so equal markup after 100 ms means that the
  // finger has really stopped the wheel.
  expect(wheel("年").innerHTML).toBe(caught);
  await touch("touchEnd", []);

  await atRest("年");
  // The downward pull belongs to the wheel and must not drag the sheet along.
  expect(sheetTop()).toBe(top);
  const year = shown("年");
  expect(Number.parseInt(year, 10)).toBeLessThan(2018);
  await tap("确定");
  // Month and day come back as they were given: turning the years leaves them alone.
  expect(await picked).toBe(`${year}05月20日`);
});

test("a wheel that depends on another starts anew with it, unless a finger lies on it", async () => {
  const picked = contactBottomSheetView(20, 30);
  // Amounts are in tenths of what the labels say: 30 is shown as "3万".
  expect(await opened("最高")).toBe("3万");

  await userEvent.click(page.getByRole("option", { name: "2.1万" }).first());
  // The upper wheel has left 3万 for the amount two tenths above the new lower one.
  await eventually(() => expect([shown("最低"), shown("最高")]).toEqual(["2.1万", "2.3万"]));

  await userEvent.click(page.getByRole("option", { name: "2.7万" }));
  await eventually(() => expect(shown("最高")).toBe("2.7万"));

  // The order matters: the first finger rests on "最高" while the last one pulls "最低" up to higher
  // amounts.
  await pull(-60, [middleOf("最高"), middleOf("最低")], 500);
  await atRest("最低", "最高");
  const [lowest, highest] = [shown("最低"), shown("最高")].map((label) => Number.parseFloat(label) * 10);
  // Starting anew would have put the upper wheel exactly 2 above the lower one, as 21 gave 23. A
  // larger gap shows that the held wheel kept its amount.
  expect(highest).toBeGreaterThan(lowest! + 2);
  await tap("确定");
  expect(await picked).toEqual({ lowest, highest });
});

// Each case gives the button, the sheet and the answer; a plain string stands for the message of a
// sheet that refuses. Stored values that fall between the usual amounts, such as 1250 and 1480,
// must come back unchanged. A value the wheel lacks falls back to the first row: "08:15" gives
// "00:00", and 500 out of 0 to 200 gives 0.
test.each<[string, () => Promise<unknown>, unknown]>([
  ["确定", () => salaryRangeSheetView(2), { unitCode: 3, lowest: 100, highest: 100, text: "100第3项" }],
  [
    "确定",
    () => salaryRangeSheetView(2, { unitCode: 3, lowest: 1200, highest: 1500 }),
    { unitCode: 3, lowest: 1200, highest: 1500, text: "1200-1500第3项" },
  ],
  ["确定", () => contactBottomSheetView(13, 22), { lowest: 13, highest: 22 }],
  ["确定", () => contactBottomSheetView(32, 41), { lowest: 32, highest: 41 }],
  [
    "确定",
    () => salaryRangeSheetView(2, { unitCode: 3, lowest: 1250, highest: 1480 }),
    { unitCode: 3, lowest: 1250, highest: 1480, text: "1250-1480第3项" },
  ],
  ["确定", () => singleRollerDialog("", listOf(5)[0]!, levels), levels[2]],
  ["确定", () => singleRollerDialog("", null, levels), levels[0]],
  [
    "确定",
    () => WorkTimeBottomSheetView({ startTime: "08:15", endTime: "18:00" }),
    { startTime: "00:00", endTime: "18:00" },
  ],
  ["确认", () => redEnvelopeSelector(200, steps(0, 200)), 200],
  ["确认", () => redEnvelopeSelector(500, steps(0, 200)), 0],
  ["确认", () => showEduBackgroundPicker(1, 3), [levels[1], expect.objectContaining({ name: "全日制" })]],
  ["确认", () => showEduBackgroundPicker(1, 5), [levels[2], expect.objectContaining({ name: "非全日制" })]],
  ["确认", () => showEduBackgroundPicker(null, 5), "请选择是否是全日制"],
  ["确定", () => partTimeSheetView(), new TimeModel("09:00", "18:00")],
  ["确定", () => WorkTimeBottomSheetView({ startTime: "", endTime: "" }), "开始时间不能大于结束时间"],
])("untouched, %s hands back what is shown or says what is wrong (%#)", async (button, open, answer) => {
  // `refused` takes whatever text the toast holds, so a message left by an earlier case would win
  // the race below.
  VelmoraToast.show("");
  // Not awaited here: the promise is still open while the sheet is, and the button has yet to be
  // tapped.
  const closed = open();
  await tap(button);
  const refused = eventually(() => {
    if (!VelmoraToast.text) throw new Error("no message");
    return VelmoraToast.text;
  });
  // A sheet that refuses stays open and its promise pending, so the message decides; otherwise the
  // result of the closed sheet does.
  expect(await Promise.race([closed, refused])).toEqual(answer);
});
