/*
 * Runs a real `Navigator` under `NavigatorView` in a browser and checks what a user would notice:
 * which pages are visible, where the focus is, what moves, and what a finger or key closes. Each
 * test starts with a fresh `stack` on which `/home` stands. The small readers below turn the stack
 * and the document into strings such as "/home /a sheet", which the tests compare after the
 * movements have ended.
 */
import { StrictMode, useState } from "react";
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from "vitest";
import { page as screen, userEvent } from "vitest/browser";
import { eventually, until } from "@/testing/eventually";
import { draw, drawn, fingers, frame, mouse, type Point, still, touch } from "@/testing/phone";
import type { Logic } from "./layer";
import { Navigator } from "./navigator";
import { binding, useLayer, useLogic } from "./navigator_hooks";
import { NavigatorView } from "./navigator_view";
import { DOUBLE_TAP } from "./tap_guard";
import { Task } from "./task";

/**
 * Read anew at each `onBack`, so a test can make pages refuse after they have been opened. It
 * outlives a test, hence the reset in `beforeEach`.
 */
let isStubborn = false;
class PageLogic implements Logic {
  onBack = () => !isStubborn;
}

/** A page that scrolls and remembers how often it was tapped. */
function Page() {
  useLogic(PageLogic);
  const { name } = useLayer();
  // The count lives in the component alone: a page that was unmounted and drawn again would show
  // 0, which is how the tests tell that it stayed alive.
  const [taps, setTaps] = useState(0);
  return (
    <div className="h-full overflow-y-auto bg-white" data-testid={name}>
      <button type="button" className="ml-14 w-200" onClick={() => setTaps(taps + 1)}>{`${name} ${taps}`}</button>
      <div className="h-2000" />
    </div>
  );
}

/**
 * Closes its layer with `name` as the result, so whoever awaits the opening gets "choice" unless
 * another name is given.
 */
const Choice = ({ name = "choice" }) => {
  const layer = useLayer();
  return (
    <div className="h-200 w-200 bg-white">
      <button type="button" onClick={() => layer.close(name)}>
        {name}
      </button>
    </div>
  );
};

/** Its button goes with what it has done. */
function Question() {
  useLogic(PageLogic);
  const [isOpen, setOpen] = useState(true);
  // Running the task unmounts the very button that started it, while that button has the focus.
  const [accept] = useState(() => new Task(async () => setOpen(false)));
  return <div data-testid="/question">{isOpen && <button type="button" onClick={() => accept.run()} />}</div>;
}

const page = async () => binding(Page, PageLogic);
/**
 * Taken before any spy replaces it: the mocks below call this one for the real movement, where
 * calling `Element.prototype.animate` would lead back into themselves.
 */
const { animate } = Element.prototype;
let stack: Navigator;

beforeEach(async () => {
  isStubborn = false;
  stack = new Navigator({
    "/home": page,
    "/a": page,
    "/b": page,
    "/c": page,
    "/question": async () => binding(Question, PageLogic),
  });
  // Strict mode runs effects, cleans them up and runs them again in development, so the view's
  // effects have to bear a second start.
  draw(
    <StrictMode>
      <NavigatorView navigator={stack} />
    </StrictMode>,
  );
  await stands("/home");
  document.body.click(); // before a first tap the phone's "back" is the browser's
});

/**
 * Sheets and dialogs have no name and appear by their kind: "/home /a dialog".
 */
const names = () => stack.layers.map((layer) => layer.name || layer.kind).join(" ");
const view = (name: string) => document.querySelector<HTMLElement>(`[data-testid="${name}"]`);
/** The pages that are drawn, whether something lies over them or not. */
const seen = () =>
  [...document.querySelectorAll<HTMLElement>("[data-testid]")]
    .filter((element) => element.checkVisibility())
    .map((element) => element.dataset.testid)
    .join(" ");
const button = (name: string) => document.querySelector<HTMLElement>(`[data-testid="${name}"] button`)!;

/** Opens pages one after the other and waits until they stand. */
async function stands(...names: string[]) {
  // One at a time: the next page is opened only when the one before is in the document and at
  // rest. The promise of `open` itself is not awaited.
  for (const name of names) {
    void stack.open(name);
    await until(() => view(name));
    await still();
  }
}

describe("pages", () => {
  it("keeps the focus when the button that has it goes", async () => {
    await stands("/question");
    button("/question").focus();
    await userEvent.keyboard("{Enter}");
    // A browser drops the focus to the body when the focused element goes; here the frame around
    // the page must have caught it.
    await eventually(() => expect(document.activeElement).toBe(view("/question")!.closest("[data-page]")));
  });

  it("stay alive below others, hidden, at the place to which they were scrolled", async () => {
    await userEvent.click(button("/home"));
    view("/home")!.scrollTop = 500;
    await stands("/a", "/b");
    expect(seen()).toBe("/b");
    stack.backTo("/home");
    await still();
    // Tap count and scroll position together show that the page was only hidden: drawn anew, it
    // would stand at 0 with "/home 0".
    expect([seen(), view("/home")!.scrollTop, button("/home").textContent]).toEqual(["/home", 500, "/home 1"]);
  });

  it("of the same kind stand open three times, each with its own state", async () => {
    const open = async (id: string) => {
      // The differing `id` sets the pages apart although they share a name. It doubles as the
      // number of pages expected: "2" waits for two buttons.
      void stack.openAddress("/a", { id });
      const drawn = () => document.querySelectorAll<HTMLElement>('[data-testid="/a"] button');
      await until(() => drawn().length === Number(id));
      await still();
      return drawn();
    };
    await open("1");
    // Index 1 is the second page in document order. Only its count may rise, also after a third
    // has been opened.
    await userEvent.click((await open("2"))[1]!);
    const buttons = await open("3");
    expect([...buttons].map((each) => each.textContent)).toEqual(["/a 0", "/a 1", "/a 0"]);
  });

  it("slide in with what they show, and not white; a dark one is dark from the start", async () => {
    const moved: (string | null)[] = [];
    // Notes the text of the element at the moment its movement starts, so a page that slid in
    // before its content was drawn would leave "" in `moved[0]`. It has to be a `function`, since
    // `this` is the moving element.
    const moves = vi.spyOn(Element.prototype, "animate").mockImplementation(function (this: Element, ...movement) {
      moved.push(this.textContent);
      return animate.apply(this, movement);
    });
    onTestFinished(() => moves.mockRestore());
    void stack.openPage({ ...binding(() => "职位详情"), ground: "black" });
    await until(() => moved.length > 0);
    expect(moved[0]).toBe("职位详情");
    const [page] = [...document.querySelectorAll("[data-page]")].slice(-1);
    expect(getComputedStyle(page!).backgroundColor).toBe("rgb(0, 0, 0)");
  });

  it("take the focus and give it back", async () => {
    button("/home").focus();
    await stands("/a");
    // The page's frame gets the focus, not the first control inside it.
    expect(document.activeElement).toBe(document.querySelector('[data-page="/a"]'));
    stack.back();
    await still();
    expect(document.activeElement).toBe(button("/home"));
  });

  it.each([
    ["page", () => stack.open("/a")],
    ["dialog", () => stack.openDialog(<Choice />)],
  ])("draw no ring around what was tapped, though somebody has typed in the %s above", async (_, open) => {
    // Focuses as a tap would, without the ring.
    button("/home").focus({ focusVisible: false });
    void open();
    await still();
    // A key press makes the browser treat later focus as coming from the keyboard, so a plain
    // `focus()` on the way back would now draw the ring.
    await userEvent.keyboard("x");
    stack.top!.close();
    await still();
    await expect.poll(() => document.activeElement).toBe(button("/home"));
    expect(button("/home").matches(":focus-visible")).toBe(false);
  });

  // The last column lists each distinct value of `seen()` in turn, in document order. Opening `/c`
  // over `/b` gives "/b", then "/b /c" while it moves, then "/c"; a flash of `/a` in between would
  // add a stage and fail. Closing a covered page changes nothing visible, so one stage remains.
  it.each<[string, () => unknown, string[]]>([
    ["opening", () => stack.open("/c"), ["/b", "/b /c", "/c"]],
    ["closing", () => stack.top!.close(), ["/b", "/a /b", "/a"]],
    ["replacing", () => stack.replace("/c"), ["/b", "/b /c", "/c"]],
    ["closing and opening at once", () => [stack.top!.close(), stack.open("/c")], ["/b", "/b /c", "/c"]],
    ["going back to another page than the one below", () => stack.goBackTo("/a"), ["/b", "/a /b", "/a"]],
    ["a reset", () => stack.reset("/c"), ["/b", "/b /c", "/c"]],
    ["going back over several", () => stack.backTo("/home"), ["/b", "/home /b", "/home"]],
    ["closing one that is covered", () => stack.layers[1]!.close(), ["/b"]],
    [
      "closing while opening",
      () => [stack.open("/c"), until(() => view("/c")).then(() => stack.top!.close())],
      ["/b", "/b /c", "/b"],
    ],
  ])("%s shows no other page on the way", async (_, act, expected) => {
    await stands("/a", "/b");
    const movements = vi.spyOn(Element.prototype, "animate").mockImplementation(function (this: Element, ...movement) {
      const animation = animate.apply(this, movement);
      animation.pause(); // a busy machine would draw it too late to see it move
      return animation;
    });
    onTestFinished(() => movements.mockRestore());
    const stages = [seen()];
    act();
    // `quiet` counts frames without a change in `seen()`, and a change sets it back to 0. When it
    // reaches 4 with movements still there, these are finished by hand and the count starts again;
    // with none left, it goes on to 5 and the loop ends.
    for (let quiet = 0; quiet < 5; quiet++) {
      await frame();
      const moving = document.getAnimations();
      if (seen() !== stages.at(-1)) {
        stages.push(seen());
        quiet = 0;
      }
      if (quiet < 4 || moving.length === 0) continue;
      for (const each of moving) each.finish();
      quiet = 0;
    }
    expect(stages).toEqual(expected);
  });

  it("that the phone's own gesture has slid away do not slide once more", async () => {
    await stands("/a");
    // For a single event, the browser claims to have shown the way back itself.
    vi.spyOn(PopStateEvent.prototype, "hasUAVisualTransition", "get").mockReturnValueOnce(true);
    const slides = vi.spyOn(Element.prototype, "animate");
    onTestFinished(() => slides.mockRestore());
    history.back();
    await until(() => !view("/a"));
    expect([seen(), view("/home")!.getBoundingClientRect().left, slides.mock.calls]).toEqual(["/home", 0, []]);
    await stands("/a");
    // The counterpart: an ordinary way back must call `animate`, which also proves that the spy
    // would have seen a slide above.
    stack.back();
    await until(() => !view("/a"));
    expect(slides).toHaveBeenCalled();
  });

  // The finger starts at x = 8, so 90 is a pull of 82 pixels. With no rest it goes back, with a
  // rest of 200 it doesn't: distance alone does not decide.
  it.each<[string, Point, number, string]>([
    ["a long pull from the left edge goes back", [260, 400], 0, "/home"],
    ["a short and quick one too", [90, 400], 0, "/home"],
    ["one that stops early springs back", [90, 400], 200, "/home /a"],
    ["as does one that the page refuses", [260, 400], 0, "/home /a"],
    ["two fingers, one of them at the edge, do not go back", [260, 400], 0, "/home /a"],
  ])("%s", async (title, to, rests, left) => {
    await stands("/a");
    // The words "refuses" and "two" in a title switch on its special case, so rewording a title
    // can change what is tested.
    isStubborn = title.includes("refuses");
    // The second finger stays where it is: the same point is in the start and in the end.
    const others: Point[] = title.includes("two") ? [[300, 500]] : [];
    const besideButton: Point = [8, 10]; // the browser gives a finger to what takes taps nearby
    await fingers([besideButton, ...others], [to, ...others], { takes: 120, rests });
    await still();
    // The last name left must also be the only page visible: "/home /a" expects "/a".
    expect([names(), seen()]).toEqual([left, left.split(" ").at(-1)]);
    expect(view(seen())!.getBoundingClientRect().left).toBe(0);
  });

  it("a mouse that marks a line from the left margin doesn't go back", async () => {
    await stands("/a");
    while (document.querySelector(".takes-no-taps")) await frame();
    const held = { button: "left", buttons: 1, clickCount: 1 };
    await mouse("mousePressed", [8, 400], held);
    for (const x of [100, 200, 300]) await mouse("mouseMoved", [x, 400], held);
    await mouse("mouseReleased", [300, 400], { ...held, buttons: 0 });
    await still();
    expect(names()).toBe("/home /a");
  });

  it.each([
    ["page", () => void stack.open("/b"), "/home /a /b"],
    ["dialog", () => void stack.openDialog(<Choice />), "/home /a dialog"],
  ])("a %s that comes during a pull from the left edge ends it, and stays", async (_, comes, left) => {
    await stands("/a");
    while (document.querySelector(".takes-no-taps")) await frame();
    await touch("touchStart", [[4, 400]]);
    for (const x of [100, 200, 300]) await touch("touchMove", [[x, 400]]);
    // The new layer comes with the finger still down at x = 300. The move and the lift that follow
    // belong to a pull that is over, and must neither shift nor close anything.
    comes();
    await still();
    await touch("touchMove", [[320, 400]]);
    await touch("touchEnd", []);
    await still();
    expect(names()).toBe(left);
    // Takes the layers off one by one to find a page left shifted by the broken-off pull. Where no
    // page lies under the point, `?? 0` lets the check pass.
    while (stack.layers.length > 1) {
      expect(document.elementFromPoint(187, 500)?.closest("[data-page]")?.getBoundingClientRect().left ?? 0).toBe(0);
      stack.back();
      await still();
    }
    expect(view("/home")!.getBoundingClientRect().left).toBe(0);
  });
});

describe("sheets and dialogs", () => {
  const tapOutside = () => fingers([[30, 60]], [[30, 60]], { takes: 20 });
  it.each<[string, "sheet" | "dialog", () => unknown]>([
    ["a tap outside", "sheet", tapOutside],
    ["a tap outside", "dialog", tapOutside],
    ["Escape", "sheet", () => userEvent.keyboard("{Escape}")],
    ["Escape", "dialog", () => userEvent.keyboard("{Escape}")],
    ["a pull downwards", "sheet", () => fingers([[100, 640]], [[100, 800]])],
    ["the back key", "sheet", () => history.back()],
    ["the back key", "dialog", () => history.back()],
  ])("%s closes the upper %s alone, unless it must be answered", async (_, kind, act) => {
    const open = (dismissible: boolean) =>
      (kind === "sheet" ? stack.openSheet : stack.openDialog)(<Choice />, { dismissible });
    await stands("/a");
    const results: unknown[] = [];
    // The lowest must be answered, the two above it needn't be. Three acts therefore leave 2, 1
    // and again 1.
    for (const dismissible of [false, true, true]) {
      void open(dismissible).then((result) => results.push(result));
      await still();
    }
    for (const left of [2, 1, 1]) {
      await act();
      await new Promise((resolve) => setTimeout(resolve, 50)); // time for closing too much
      await eventually(() => expect(names()).toBe(`/home /a${` ${kind}`.repeat(left)}`));
      await still();
      await new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP)); // the next tap outside is one of its own
    }
    // A dismissed layer resolves to null. The third promise is still pending, so there are two
    // results, not three.
    expect(results).toEqual([null, null]);
    expect(document.querySelectorAll('[role="dialog"]').length).toBe(1);
  });

  it("stay open below a page that is opened above them", async () => {
    const chosen = stack.openSheet(<Choice />);
    await still();
    const choice = document.querySelector<HTMLElement>('[role="dialog"] button')!;
    choice.focus();
    await stands("/a");
    // Without this option, `checkVisibility` would not count `visibility: hidden` as hidden.
    expect(choice.checkVisibility({ visibilityProperty: true })).toBe(false);
    await userEvent.click(button("/a"));
    // The page on top is no sheet, and Escape must not reach through it to the sheet below.
    await userEvent.keyboard("{Escape}");
    expect(names()).toBe("/home sheet /a");
    stack.top!.close();
    await still();
    expect(document.activeElement).toBe(choice);
    await userEvent.click(choice);
    expect([await chosen, names()]).toEqual(["choice", "/home"]);
  });

  it("take the focus and give it back", async () => {
    button("/home").focus();
    const before = [document.activeElement];
    for (const open of [stack.openSheet, stack.openDialog, stack.openSheet]) {
      void open(<Choice />);
      await still();
      await expect.poll(() => before.includes(document.activeElement)).toBe(false); // the first sheet's frame comes late
      await userEvent.tab();
      before.push(document.activeElement);
    }
    // `before` serves as a stack: the button of `/home` at the bottom, then the element focused in
    // each opened layer. Every closing must bring back the one that was noted before it.
    for (const _ of [1, 2, 3]) {
      expect(document.activeElement).toBe(before.pop());
      stack.top!.close();
      await still();
    }
    expect(document.activeElement).toBe(button("/home"));
  });
});

describe("the second half of a double tap", () => {
  /** However busy the machine is, it comes as soon after what has opened. */
  const tap = async (at: Point) => {
    // The explicit times keep the tap 100 ms after `start`, however long the opening really took.
    await touch("touchStart", [at], start + 100);
    await touch("touchEnd", [], start + 150);
  };
  let start: number;
  beforeEach(() => {
    start = Date.now();
    // Only timeouts are held; the clock and the animation frames go on, so pages still move.
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  });
  afterEach(() => void vi.useRealTimers());

  it.each<[string, () => unknown, string]>([
    ["a page that it has opened", () => stack.open("/b"), "/b"],
    ["one in the place of another", () => stack.replace("/b"), "/b"],
    ["the only one", () => stack.reset("/b"), "/b"],
  ])("does nothing on %s, which already scrolls", async (_, act, name) => {
    await stands("/a");
    act();
    await drawn(() => view(name));
    await still();
    await tap([30, 8]);
    // A drag upwards right after the tap: the first point puts the finger down, the others move
    // it.
    for (const y of [600, 500, 400, 300]) await touch(y === 600 ? "touchStart" : "touchMove", [[100, y]]);
    await touch("touchEnd", []);
    // The tap was swallowed, as the count is still 0, but the drag has scrolled the page.
    expect([button(name).textContent, view(name)!.scrollTop > 0]).toEqual([`${name} 0`, true]);
    // Lets the held timeouts run out, after which a click has to count again.
    vi.runAllTimers();
    await userEvent.click(button(name));
    expect(button(name).textContent).toBe(`${name} 1`);
  });

  it("is over once what has closed is out of sight: the next tap counts", async () => {
    await stands("/a");
    stack.top!.close();
    await vi.waitUntil(() => !view("/a"));
    await tap([30, 8]);
    await vi.waitUntil(() => button("/home").textContent === "/home 1");
  });

  it("leaves the sheet or dialog open that it has opened", async () => {
    await stands("/a");
    for (const open of [stack.openSheet, stack.openDialog]) {
      void open(<Choice />);
      await still();
      // The same point closes a dismissible layer in `tapOutside`; so soon after the opening it
      // must not.
      await tap([30, 60]);
    }
    await still();
    expect(names()).toBe("/home /a sheet dialog");
  });
});

describe("an error while drawing", () => {
  let isBroken: boolean;
  const Fragile = () => {
    if (isBroken) throw new Error("broken");
    return <p>whole</p>;
  };
  beforeEach(() => {
    isBroken = true;
    // Shown in place of what threw; its button draws the layer anew through `restart`.
    stack.broken = ({ layer }) => (
      <button type="button" onClick={layer.restart}>
        {layer.kind} again
      </button>
    );
    stack.onBroken = vi.fn();
    vi.spyOn(console, "error").mockReturnValue();
  });

  it.each<[string, () => unknown]>([
    ["page", () => stack.openPage(binding(Fragile))],
    ["sheet", () => stack.openSheet(<Fragile />)],
    ["dialog", () => stack.openDialog(<Fragile />)],
  ])("stays in its %s, which can be tried again and closed", async (kind, open) => {
    await stands("/a");
    open();
    const again = screen.getByText(`${kind} again`);
    // Still broken, so each retry throws again and must bring the button back. Only the third,
    // after the repair, shows "whole".
    await again.click();
    await again.click();
    expect(stack.onBroken).toHaveBeenCalledWith(new Error("broken"));
    isBroken = false;
    await again.click();
    await expect.element(screen.getByText("whole")).toBeVisible();
    stack.back();
    await still();
    // The page below has to be untouched by the error and take taps as before.
    await userEvent.click(button("/a"));
    expect(button("/a").textContent).toBe("/a 1");
  });
});

it("on an enlarged page, what opens comes into sight", async () => {
  const scale = vi.spyOn(visualViewport!, "scale", "get").mockReturnValue(2);
  const scroll = vi.spyOn(Element.prototype, "scrollIntoView").mockReturnValue();
  onTestFinished(() => {
    scale.mockRestore();
    scroll.mockRestore();
  });
  void stack.openDialog(<Choice name="dialog" />);
  // `contexts` holds the `this` of each call, here the element that was scrolled to; its text
  // tells the dialog from the sheet.
  await eventually(() => expect(scroll.mock.contexts.at(-1)).toHaveTextContent("dialog"));
  void stack.openSheet(<Choice name="sheet" />);
  await eventually(() => expect(scroll.mock.contexts.at(-1)).toHaveTextContent("sheet"));
});

it("leaves nothing behind, however quickly layers come and go", async () => {
  const count = () => document.querySelectorAll("*").length;
  const before = count();
  // Twelve rounds go once through all combinations of the remainders by 3, 2 and 4. In round 0 no
  // frame passes at all, so three layers open and close before anything can be drawn.
  for (let round = 0; round < 12; round++) {
    void stack.open("/a");
    void stack.openSheet(<Choice />);
    if (round % 3) await frame();
    void stack.openDialog(<Choice />);
    if (round % 2) await frame();
    // `slice` gives a copy, so closing a layer can't disturb the loop over them.
    if (round % 4) stack.backTo("/home");
    else for (const layer of stack.layers.slice(1)) layer.close();
  }
  await still();
  expect([count(), names(), seen()]).toEqual([before, "/home", "/home"]);
});

it("the back key closes one layer with each press, also after others have closed and when pressed in haste", async () => {
  await stands("/a", "/b", "/c");
  // `/c` closes without the back key. The two presses that follow at once must then close `/b` and
  // `/a`, none being lost on the page that has already gone.
  stack.backTo("/b");
  history.back();
  history.back();
  await eventually(() => expect(names()).toBe("/home"));
  await stands("/b");
  history.back();
  await eventually(() => expect(names()).toBe("/home"));
});
