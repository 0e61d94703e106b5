/*
 * Drives SortableRows in a real browser with touches and keys, then checks the order and where the
 * rows stand. The helper show mounts the list in a scrolling box 400 high, over an observable
 * order that onMove changes as a real parent would. Finger positions are worked out from the row
 * height, so they hold while the box is at its top.
 */
import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { eventually } from "@/testing/eventually";
import { draw, fingers, frame, type Point, still, touch } from "@/testing/phone";
import { SortableRows } from "./sortable_rows";

const ROW = 76;
/**
 * HANDLE and TEXT are x positions, on the drag handle and on the row's text beside it.
 */
const HANDLE = 340;
const TEXT = 100;

async function show(count: number) {
  const order = makeAutoObservable({ rows: Array.from({ length: count }, (_, at) => at + 1) });
  const onMove = (from: number, to: number) => {
    // The inner splice runs first, so `to` counts in the list without the row: from 0 to 2 turns
    // [1, 2, 3] into [2, 3] and then [2, 3, 1].
    order.rows.splice(to, 0, ...order.rows.splice(from, 1));
  };
  // The slice reads the rows inside the observer, so a changed order draws the list again with a
  // new array.
  const List = observer(() => (
    <main className="h-400 scrolls-y">
      <SortableRows rows={order.rows.slice()} keyOf={(row) => row} nameOf={String} onMove={onMove}>
        {(row) => `岗位${row}`}
      </SortableRows>
    </main>
  ));
  draw(<List />);
  await still();
  return { order, main: document.querySelector("main")! };
}

/**
 * The middle of a row: row 2 gives y = 2.5 * 76 = 190.
 */
const at = (x: number, row: number): Point => [x, (row + 0.5) * ROW];
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test("a row goes where its handle is pulled, and the others make room", async () => {
  const { order } = await show(3);
  await fingers([at(HANDLE, 0)], [at(HANDLE, 2.4)]);
  await eventually(() => expect(order.rows).toEqual([2, 3, 1]));
  await still();
  // The finger ends above the list, and the row still stops at the first place.
  await fingers([at(HANDLE, 2)], [at(HANDLE, -1)]);
  await eventually(() => expect(order.rows).toEqual([1, 2, 3]));
  await still();
  const rows = [...document.querySelectorAll("li")];
  expect(rows.map((row) => Math.round(row.getBoundingClientRect().top))).toEqual([0, ROW, 2 * ROW]);
});

test("beside the handle a finger scrolls", async () => {
  const { order, main } = await show(20);
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] }); // on a busy machine it would rest before it moves
  await fingers([at(TEXT, 3)], [at(TEXT, 1)]);
  await eventually(() => expect(main.scrollTop).toBeGreaterThan(ROW));
  vi.useRealTimers();
  expect(order.rows.slice(0, 3)).toEqual([1, 2, 3]);
});

test("a finger that has rested beside the handle moves the row", async () => {
  const { order, main } = await show(20);
  await touch("touchStart", [at(TEXT, 0)]);
  // The finger has to rest in real time before its first move, or the touch would count as
  // scrolling.
  await wait(400);
  for (const row of [0.3, 0.7, 1, 1.3, 2]) {
    await touch("touchMove", [at(TEXT, row)]);
    await frame();
  }
  await touch("touchEnd", []);
  await eventually(() => expect(order.rows.slice(0, 3)).toEqual([2, 3, 1]));
  expect(main.scrollTop).toBe(0);
});

test("the list scrolls under a row that is held near its edge", async () => {
  const { order, main } = await show(20);
  await touch("touchStart", [at(HANDLE, 0)]);
  await frame();
  // This is 5 px above the bottom edge of the box; the finger then stays still while the list runs
  // to its end.
  await touch("touchMove", [[HANDLE, 395]]);
  await eventually(() => expect(main.scrollTop).toBe(20 * ROW - main.clientHeight));
  await touch("touchEnd", []);
  await eventually(() => expect(order.rows.at(-1)).toBe(1));
});

test("a row that a call takes from under the finger goes back to its place", async () => {
  const { order } = await show(3);
  await touch("touchStart", [at(HANDLE, 0)]);
  for (const row of [0.5, 1, 1.5, 2]) await touch("touchMove", [at(HANDLE, row)]);
  const tops = () => [...document.querySelectorAll("li")].map((row) => row.getBoundingClientRect().top);
  // Makes sure the row is really lifted before the new page opens over it.
  await eventually(() => expect(tops()[0]).toBeGreaterThan(ROW));
  void navigator.openPage(binding(() => null));
  await touch("touchEnd", []);
  await eventually(() => expect(tops()).toEqual([0, ROW, 2 * ROW]));
  expect(order.rows).toEqual([1, 2, 3]);
});

test("a keyboard moves a row by steps and stays with it", async () => {
  const { order } = await show(3);
  // The first row's two buttons come first in the tab order, so two tabs reach its 下移. Two presses
  // take the row to the end; the third finds no row below and changes nothing.
  await userEvent.keyboard("{Tab}{Tab}{Enter}{Enter}{Enter}");
  expect(order.rows).toEqual([2, 3, 1]);
  expect(document.activeElement?.getAttribute("aria-label")).toBe("下移1");
});
