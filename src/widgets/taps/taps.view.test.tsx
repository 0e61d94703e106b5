import { useState } from "react";
import { expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { DOUBLE_TAP } from "@/core/tap_guard";
import { eventually, until } from "@/testing/eventually";
import { draw, drawn, fingers, frame, openPage, still, touch } from "@/testing/phone";
import { CustomPopupMenu } from "@/widgets/custom_pop_up_menu";
import { Page } from "@/widgets/page";
import { Quantity } from "@/widgets/quantity";
import { TextLine } from "@/widgets/text_box";
import { VelmoraSwitch } from "@/widgets/velmora_switch";
import { guardClicks } from "./click_guard";
import { guardLayoutShifts } from "./layout_shifts";
import { tapBesideFlungLists } from "./momentum_scroll";
import { showPresses } from "./press_feedback";

const pressed = () => document.querySelector("[data-down]")?.textContent;

test("what is tapped or held shows it; what sleeps, or is passed by a scrolling finger, does not", async () => {
  draw(
    <div className="h-400 scrolls-y">
      {["可点", "不可点"].map((name) => (
        <button key={name} type="button" aria-disabled={name === "不可点"} className="block h-100 w-full presses-row">
          {name}
        </button>
      ))}
      <div className="h-900" />
    </div>,
  );
  await frame();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  showPresses();

  await touch("touchStart", [[100, 50]]);
  expect(pressed()).toBeUndefined(); // it may still become a scroll
  await touch("touchEnd", []);
  vi.advanceTimersByTime(0); // what the tap does comes first
  expect(pressed()).toBe("可点");
  vi.runAllTimers();
  expect(pressed()).toBeUndefined();

  await touch("touchStart", [[100, 50]]);
  vi.runAllTimers();
  expect(pressed()).toBe("可点");
  await touch("touchEnd", []);
  vi.runAllTimers();
  expect(pressed()).toBeUndefined();

  await touch("touchStart", [[100, 150]]);
  await touch("touchEnd", []);
  expect(pressed()).toBeUndefined();

  await fingers([[100, 90]], [[100, 10]]);
  expect(pressed()).toBeUndefined();
  vi.useRealTimers();
});

test("the second half of a double tap does nothing, unless taps are counted", async () => {
  const onNext = vi.fn();
  const Sample = () => {
    const [isDone, setDone] = useState(false);
    const [count, setCount] = useState(1);
    const [isOn, setOn] = useState(false);
    return (
      <div className="p-50">
        <button type="button" onClick={() => (isDone ? onNext() : setDone(true))}>
          {isDone ? "沟通" : "取消"}
        </button>
        <div className="my-50">
          <CustomPopupMenu items={[{ title: "举报", onTap: () => {} }]} />
        </div>
        <VelmoraSwitch aria-label="开关" value={isOn} onChanged={setOn} />
        <Quantity label="数量" value={count} onChanged={setCount} />
      </div>
    );
  };
  await openPage(binding(Sample));
  while (document.querySelector(".takes-no-taps")) await frame();
  guardClicks();
  const button = (name: string) => page.getByRole(name === "开关" ? "switch" : "button", { name });
  let time = Date.now();
  const clock = vi.spyOn(performance, "now").mockImplementation(() => time - performance.timeOrigin);
  onTestFinished(() => clock.mockRestore());
  const tap = async (name: string, after: number) => {
    const { x, y, width, height } = button(name).element().getBoundingClientRect();
    const place: [number, number] = [x + width / 2 + (after % 7), y + height / 2];
    await touch("touchStart", [place], time + after);
    await touch("touchEnd", [], time + after + 50);
    time += after;
    await frame();
  };
  await expect.element(button("取消")).toBeVisible();
  await tap("取消", 0);
  await tap("沟通", 450);
  expect(onNext).not.toHaveBeenCalled();
  await tap("沟通", 600);
  expect(onNext).toHaveBeenCalledOnce();

  await tap("更多", 600);
  await tap("更多", 200);
  await expect.element(page.getByText("举报")).toBeVisible();
  await tap("更多", 600);
  await expect.element(page.getByText("举报")).not.toBeInTheDocument();
  await tap("更多", 600);
  await expect.element(page.getByText("举报")).toBeVisible();
  navigator.back(); // leaves the page where it is
  await expect.element(page.getByText("举报")).not.toBeInTheDocument();

  await tap("开关", 600);
  await tap("开关", 200);
  await expect.element(button("开关")).toBeChecked();

  for (const after of [600, 150, 150]) await tap("增加", after);
  await expect.element(page.getByRole("textbox")).toHaveValue("4");
});

test("a tap on what has just come under the finger does nothing, however late that came", async () => {
  const onTap = vi.fn();
  const Sample = () => {
    const [isThere, setThere] = useState(true);
    return (
      <div>
        {isThere && (
          <button type="button" className="h-100 w-full" onClick={() => setThere(false)}>
            关闭
          </button>
        )}
        <button type="button" className="h-100 w-full" onClick={onTap}>
          人才
        </button>
      </div>
    );
  };
  draw(<Sample />);
  guardClicks();
  const tap = async (time: number) => {
    await touch("touchStart", [[100, 50]], time);
    await touch("touchEnd", [], time);
    for (let frames = 0; frames < 3; frames++) await frame();
  };
  await expect.element(page.getByRole("button", { name: "关闭" })).toBeVisible();
  await tap(Date.now() - DOUBLE_TAP); // a busy phone answers late
  await expect.element(page.getByRole("button", { name: "关闭" })).not.toBeInTheDocument();
  await tap(Date.now());
  expect(onTap).not.toHaveBeenCalled();
  await tap(Date.now() + DOUBLE_TAP);
  expect(onTap).toHaveBeenCalledOnce();
});

test("a double tap that closes a page does nothing on the one below; a tap elsewhere counts at once", async () => {
  const onTap = vi.fn();
  const Below = () => (
    <button type="button" className="h-400 w-full" onClick={onTap}>
      职位
    </button>
  );
  const Above = binding(() => (
    <button type="button" className="h-400 w-full" onClick={() => navigator.back()}>
      返回
    </button>
  ));
  await openPage(binding(Below));
  guardClicks();
  void navigator.openPage(Above);
  await expect.element(page.getByRole("button", { name: "返回" })).toBeVisible();
  await still();
  while (document.querySelector(".takes-no-taps")) await frame();
  const start = Date.now();
  const tap = async (y: number, time: number) => {
    await touch("touchStart", [[100, y]], time);
    await touch("touchEnd", [], time + 50);
    await frame();
  };
  await tap(100, start);
  await expect.element(page.getByRole("button", { name: "返回" })).not.toBeInTheDocument();
  await tap(100, start + 400);
  expect(onTap).not.toHaveBeenCalled();
  await tap(200, start + 450);
  expect(onTap).toHaveBeenCalledOnce();
});

test("a sheet takes the tap that follows soon, but no second half of the double tap that has opened it", async () => {
  const onTap = vi.fn();
  const Choice = () => (
    <button type="button" className="h-400 w-full" onClick={onTap}>
      确定
    </button>
  );
  const Start = () => (
    <button type="button" className="h-full w-full" onClick={() => void navigator.openSheet(<Choice />)}>
      筛选
    </button>
  );
  await openPage(binding(Start));
  while (document.querySelector(".takes-no-taps")) await frame();
  guardClicks();
  const tap = async (y: number, time: number) => {
    await touch("touchStart", [[100, y]], time);
    await touch("touchEnd", [], time + 20);
    await frame();
  };
  const start = Date.now();
  await tap(700, start);
  await expect.element(page.getByRole("button", { name: "确定" })).toBeVisible();
  await still();
  while (document.querySelector(".takes-no-taps")) await frame();
  await tap(705, start + 300);
  expect(onTap).not.toHaveBeenCalled();
  await tap(600, start + 300);
  expect(onTap).toHaveBeenCalledOnce();
});

test("quick taps on a page that opens with a field leave it the keyboard; a later one beside the field closes it", async () => {
  const Search = binding(() => (
    <Page>
      <TextLine autoFocus value="" onChange={() => {}} />
    </Page>
  ));
  const Start = () => (
    <button type="button" className="h-400 w-full" onClick={() => void navigator.openPage(Search)}>
      搜索
    </button>
  );
  await openPage(binding(Start));
  while (document.querySelector(".takes-no-taps")) await frame();
  guardClicks();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] }); // the second tap comes as soon on a busy machine
  const start = Date.now();
  const tap = async (time: number, y = 300) => {
    await touch("touchStart", [[100, y]], time);
    await touch("touchEnd", [], time + 50);
  };
  const field = page.getByRole("textbox");
  await tap(start);
  await drawn(() => document.activeElement === field.query());
  await tap(start + 250);
  await still();
  await expect.element(field).toHaveFocus();
  await tap(start + 400, field.element().getBoundingClientRect().y + 20);
  await expect.element(field).toHaveFocus();
  vi.runAllTimers();
  vi.useRealTimers();
  while (document.querySelector(".takes-no-taps")) await frame();
  await tap(start + 2000);
  await expect.element(field).not.toHaveFocus();
});

test("a tap beside a flung list does what it says; one on the list only stops it", async () => {
  const onTap = vi.fn();
  const Entries = ({ name }: { name: string }) =>
    Array.from({ length: 200 }, (_, at) => (
      <button key={at} type="button" className="block h-100 w-full" onClick={() => onTap(name)}>
        {name}
      </button>
    ));
  draw(
    <div className="flex h-700">
      <div className="w-1/2 scrolls-y">
        <Entries name="旁边" />
      </div>
      <main className="w-1/2 scrolls-y">
        <Entries name="滚动" />
      </main>
    </div>,
  );
  const list = await until(() => document.querySelector("main"));
  tapBesideFlungLists();
  const tapWhileFlung = async (x: number) => {
    const before = list.scrollTop;
    await fingers([[300, 600]], [[300, 100]], { takes: 60 });
    await until(() => list.scrollTop > before + 600);
    await touch("touchStart", [[x, 300]]);
    await touch("touchEnd", []);
    for (let frames = 0; frames < 10; frames++) await frame();
  };
  await tapWhileFlung(300);
  expect(onTap).not.toHaveBeenCalled();
  await tapWhileFlung(80);
  await eventually(() => expect(onTap.mock.calls).toEqual([["旁边"]]));

  let picture = requestAnimationFrame(function draw() {
    for (const end = performance.now() + 150; performance.now() < end; ); // as long as a slow phone takes for one
    picture = requestAnimationFrame(draw);
  });
  await tapWhileFlung(80);
  cancelAnimationFrame(picture);
  await eventually(() => expect(onTap.mock.calls).toEqual([["旁边"], ["旁边"]]));
});

test("a tap means what the finger came down on, and nothing where something else had only just come there", async () => {
  const onTap = vi.fn();
  let turn = (_: string[]) => {};
  const Chats = () => {
    const [names, setNames] = useState(["甲", "乙"]);
    turn = setNames;
    return names.map((name) => (
      <button key={name} type="button" className="block h-100 w-full" onClick={() => onTap(name)}>
        {name}
      </button>
    ));
  };
  draw(<Chats />);
  guardClicks();
  guardLayoutShifts();
  const row = (name: string) => page.getByRole("button", { name }).element();
  const isKnown = () => new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP));
  await expect.element(page.getByText("甲")).toBeVisible();
  await isKnown();

  await touch("touchStart", [[100, 50]]);
  turn(["乙", "甲"]);
  await expect.poll(() => row("乙").getBoundingClientRect().y).toBe(0);
  await touch("touchEnd", []);
  await expect.poll(() => onTap.mock.calls).toEqual([["甲"]]);

  await isKnown();
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] }); // the taps come as soon on a busy machine
  turn(["丙", "乙", "甲"]);
  await expect.element(page.getByText("丙")).toBeVisible();
  await frame();
  for (const y of [50, 150]) {
    await touch("touchStart", [[100, y]]);
    await touch("touchEnd", []);
  }
  await still();
  vi.runAllTimers();
  vi.useRealTimers();
  await isKnown();
  await touch("touchStart", [[100, 150]]);
  await touch("touchEnd", []);
  await expect.poll(() => onTap.mock.calls).toEqual([["甲"], ["乙"]]);
});
