import { StrictMode, useState } from "react";
import { beforeEach, describe, expect, it } from "vitest";
import { userEvent } from "vitest/browser";
import { eventually } from "@/testing/eventually";
import { draw, fingers, frame, type Point, still } from "@/testing/phone";
import { binding, type Logic } from "./layer";
import { Navigator } from "./navigator";
import { DOUBLE_TAP, NavigatorView, useLayer, useLogic } from "./navigator_view";

let isStubborn = false;
class PageLogic implements Logic {
  onBack = () => !isStubborn;
}

/** A page that scrolls and remembers how often it was tapped. */
function Page() {
  useLogic(PageLogic);
  const { name } = useLayer();
  const [taps, setTaps] = useState(0);
  return (
    <div className="h-full overflow-y-auto bg-white" data-testid={name}>
      <button type="button" className="w-200" onClick={() => setTaps(taps + 1)}>{`${name} ${taps}`}</button>
      <div className="h-2000" />
    </div>
  );
}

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

const page = async () => binding(Page, PageLogic);
let stack: Navigator;

beforeEach(async () => {
  isStubborn = false;
  stack = new Navigator({ "/home": page, "/a": page, "/b": page, "/c": page });
  draw(
    <StrictMode>
      <NavigatorView navigator={stack} />
    </StrictMode>,
  );
  await stands("/home");
});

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
  for (const name of names) {
    stack.open(name);
    await still();
  }
}

describe("pages", () => {
  it("stay alive below others, hidden, at the place to which they were scrolled", async () => {
    await userEvent.click(button("/home"));
    view("/home")!.scrollTop = 500;
    await stands("/a", "/b");
    expect(seen()).toBe("/b");
    stack.backTo("/home");
    await still();
    expect([seen(), view("/home")!.scrollTop, button("/home").textContent]).toEqual(["/home", 500, "/home 1"]);
  });

  it("of the same kind stand open three times, each with its own state", async () => {
    const open = async (id: string) => {
      stack.open("/a", null, { id });
      await still();
      return document.querySelectorAll<HTMLElement>('[data-testid="/a"] button');
    };
    await open("1");
    await userEvent.click((await open("2"))[1]!);
    const buttons = await open("3");
    expect([...buttons].map((each) => each.textContent)).toEqual(["/a 0", "/a 1", "/a 0"]);
  });

  it.each<[string, () => unknown, string[]]>([
    ["opening", () => stack.open("/c"), ["/b", "/b /c", "/c"]],
    ["closing", () => stack.top!.close(), ["/b", "/a /b", "/a"]],
    ["replacing", () => stack.replace("/c"), ["/b", "/b /c", "/c"]],
    ["closing and opening at once", () => [stack.top!.close(), stack.open("/c")], ["/b", "/b /c", "/c"]],
    ["a reset", () => stack.reset("/c"), ["/b", "/b /c", "/c"]],
    ["going back over several", () => stack.backTo("/home"), ["/b", "/home /b", "/home"]],
    ["closing one that is covered", () => stack.layers[1]!.close(), ["/b"]],
    [
      "closing while opening",
      () => [stack.open("/c"), setTimeout(() => stack.top!.close(), 120)],
      ["/b", "/b /c", "/b"],
    ],
  ])("%s shows no other page on the way", async (_, act, expected) => {
    await stands("/a", "/b");
    const stages = [seen()];
    act();
    for (let quiet = 0; quiet < 5; quiet++) {
      await frame();
      if (seen() !== stages.at(-1)) stages.push(seen());
      if (document.getAnimations().length > 0) quiet = 0;
    }
    expect(stages).toEqual(expected);
  });

  it.each<[string, Point, number, string]>([
    ["a long pull from the left edge goes back", [260, 400], 0, "/home"],
    ["a short and quick one too", [90, 400], 0, "/home"],
    ["one that stops early springs back", [90, 400], 200, "/home /a"],
    ["as does one that the page refuses", [260, 400], 0, "/home /a"],
  ])("%s", async (title, to, rests, left) => {
    await stands("/a");
    isStubborn = title.includes("refuses");
    await fingers([[4, 400]], [to], { takes: 120, rests });
    await still();
    expect([names(), seen()]).toEqual([left, left.split(" ").at(-1)]);
    expect(view(seen())!.getBoundingClientRect().left).toBe(0);
  });
});

describe("sheets and dialogs", () => {
  const tapOutside = async () => {
    await new Promise((later) => setTimeout(later, DOUBLE_TAP));
    await userEvent.click(document.elementFromPoint(30, 60)!, { position: { x: 30, y: 60 } });
  };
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
    for (const dismissible of [false, true, true]) {
      open(dismissible).then((result) => results.push(result));
      await still();
    }
    for (const left of [2, 1, 1]) {
      await act();
      await new Promise((resolve) => setTimeout(resolve, 50)); // time for closing too much
      await eventually(() => expect(names()).toBe(`/home /a${` ${kind}`.repeat(left)}`));
      await still();
    }
    expect(results).toEqual([null, null]);
    expect(document.querySelectorAll('[role="dialog"]').length).toBe(1);
  });

  it("stay open below a page that is opened above them", async () => {
    const chosen = stack.openSheet(<Choice />);
    await still();
    const choice = document.querySelector('[role="dialog"] button')!;
    await stands("/a");
    expect(choice.checkVisibility({ visibilityProperty: true })).toBe(false);
    await userEvent.click(button("/a"));
    await userEvent.keyboard("{Escape}");
    expect(names()).toBe("/home sheet /a");
    stack.top!.close();
    await still();
    await userEvent.click(choice);
    expect([await chosen, names()]).toEqual(["choice", "/home"]);
  });

  it("take no harm from the second half of a double tap", async () => {
    await stands("/a");
    for (const open of [stack.openSheet, stack.openDialog]) {
      open(<Choice />);
      await fingers([[30, 60]], [[30, 60]], { takes: 20 });
    }
    await still();
    expect(names()).toBe("/home /a sheet dialog");
  });

  it("take the focus and give it back", async () => {
    button("/home").focus();
    const before = [document.activeElement];
    for (const open of [stack.openSheet, stack.openDialog, stack.openSheet]) {
      open(<Choice />);
      await still();
      expect(before).not.toContain(document.activeElement);
      await userEvent.tab();
      before.push(document.activeElement);
    }
    for (const _ of [1, 2, 3]) {
      expect(document.activeElement).toBe(before.pop());
      stack.top!.close();
      await still();
    }
    expect(document.activeElement).toBe(button("/home"));
  });
});

it("leaves nothing behind, however quickly layers come and go", async () => {
  const count = () => document.querySelectorAll("*").length;
  const before = count();
  for (let round = 0; round < 12; round++) {
    stack.open("/a");
    stack.openSheet(<Choice />);
    if (round % 3) await frame();
    stack.openDialog(<Choice />);
    if (round % 2) await frame();
    if (round % 4) stack.backTo("/home");
    else for (const layer of stack.layers.slice(1)) layer.close();
  }
  await still();
  expect([count(), names(), seen()]).toEqual([before, "/home", "/home"]);
});

it("the back key closes one layer with each press, also after others have closed and when pressed in haste", async () => {
  await stands("/a", "/b", "/c");
  stack.backTo("/b");
  history.back();
  history.back();
  await eventually(() => expect(names()).toBe("/home"));
  await stands("/b");
  history.back();
  await eventually(() => expect(names()).toBe("/home"));
});
