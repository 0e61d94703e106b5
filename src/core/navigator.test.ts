/*
 * Drives stacks of layers through opening, covering, closing and loading, and checks what the
 * layers are told, what their promises resolve to and which names are left. The `Diary` logic
 * writes its lifecycle calls into the shared list `told`. `standing` builds a stack, lets its
 * pages load and then starts a new list, so that a test sees just what its own action causes.
 * Layers close and get covered synchronously, while scripts and `onInit` come in microtasks; hence
 * the frequent wait for `loaded` between an action and its check.
 */
import { configure } from "mobx";
import { beforeEach, describe, expect, it, vi } from "vitest";
import type { Layer, Logic } from "./layer";
import { find, Navigator, navigator, put } from "./navigator";
import { binding } from "./navigator_hooks";

// State also changes after an `await`, outside a MobX action, as when the content of a late sheet
// arrives.
configure({ enforceActions: "never" });

let told: string[] = [];
/**
 * Pages without a route, sheets and dialogs have an empty name and appear by their kind: "page
 * closed".
 */
const say = (page: Layer, event: string) => told.push(`${page.name || page.kind} ${event}`);

/** Tells what it is told. */
class Diary implements Logic {
  /**
   * `Layer.use` sets this after the constructor, so the fields below may read it only when they
   * are called.
   */
  page!: Layer;
  onInit = () => say(this.page, "opened");
  onCovered = () => say(this.page, "covered");
  onUncovered = (result: unknown) => say(this.page, `uncovered ${result}`);
  onClose = () => say(this.page, "closed");
}

const View = () => null;
/**
 * One class serves all routes, yet each page gets its own `Diary`: a page has no opener in which
 * `use` could find another one.
 */
const page = async () => binding(View, Diary);
/**
 * A timer fires only after the pending microtasks, so the chain of fetch, `start` and `onInit` has
 * run by then. With fake timers it would not resolve by itself; those tests advance the clock
 * instead.
 */
const loaded = () => new Promise((resolve) => setTimeout(resolve));

/** A navigator on which these pages stand open. */
async function standing(...names: string[]) {
  const stack = new Navigator({ "/a": page, "/b": page, "/c": page, "/d": page });
  // Not awaited, as the promise of `open` resolves only when the page closes.
  for (const name of names) void stack.open(name);
  await loaded();
  told = [];
  return stack;
}
const names = (stack: Navigator) => stack.layers.map((layer) => layer.name || layer.kind).join(" ");

beforeEach(() => {
  told = [];
});

describe("what the layers are told", () => {
  // A row holds the pages that are open, the action, the names left and the events in order.
  // "opened" comes last because `onInit` waits for a microtask. Only a change of the top is told
  // to others: closing /b below /c leaves /a uninformed. After `replace`, /a hears nothing either,
  // since the new top was not in the old stack and the old top has closed.
  it.each<[string, string[], (stack: Navigator) => unknown, string, string[]]>([
    ["open", ["/a"], (s) => s.open("/b"), "/a /b", ["/a covered", "/b opened"]],
    ["close", ["/a", "/b"], (s) => s.top!.close(5), "/a", ["/b closed", "/a uncovered 5"]],
    ["close below", ["/a", "/b", "/c"], (s) => s.layers[1]!.close(5), "/a /c", ["/b closed"]],
    ["replace", ["/a", "/b"], (s) => s.replace("/c"), "/a /c", ["/b closed", "/c opened"]],
    ["go back to one that is not there", ["/a", "/b"], (s) => s.goBackTo("/a"), "/a /a", ["/b closed", "/a opened"]],
    ["reset", ["/a", "/b"], (s) => s.reset("/c"), "/c", ["/b closed", "/a closed", "/c opened"]],
    [
      "back to a name",
      ["/a", "/b", "/c", "/d"],
      (s) => s.backTo("/b", "paid"),
      "/a /b",
      ["/d closed", "/c closed", "/b uncovered paid"],
    ],
    ["back to where we are", ["/a", "/b"], (s) => s.backTo("/b"), "/a /b", []],
    ["back to nowhere", ["/a", "/b"], (s) => s.backTo("/c"), "/a /b", []],
  ])("%s", async (_, open, act, left, events) => {
    const stack = await standing(...open);
    act(stack);
    await loaded();
    expect([names(stack), told]).toEqual([left, events]);
  });

  it("also holds for sheets, which go with the page that is replaced", async () => {
    const stack = await standing("/a", "/b");
    const chosen = stack.openSheet(null);
    // The dialog closes before /b does, but its line is written in a promise callback, and so
    // follows "/b closed", which is written synchronously.
    void stack.openDialog(null).then((result) => told.push(`dialog ${result}`));
    stack.top!.close(true);
    void stack.replace("/c");
    await loaded();
    expect([names(stack), told, await chosen]).toEqual([
      "/a /c",
      ["/b covered", "/b closed", "dialog true", "/c opened"],
      null,
    ]);
  });

  it("reaches everybody, even when one of them fails", async () => {
    const stack = await standing("/a");
    class Broken implements Logic {
      onClose() {
        throw new Error("broken");
      }
    }
    // Has to listen before the layer closes: `each` turns the error into a rejected promise, so
    // that `Diary`, next in line, is still told.
    const reported = new Promise((resolve) => process.once("unhandledRejection", resolve));
    const result = stack.openPage(binding(View, Broken, Diary));
    // Closes in the same tick in which the logics were made. Their `onInit` is skipped, as the
    // layer is no longer open when the microtask runs, so there is no "page opened".
    stack.top!.close(1);
    expect([told, await result]).toEqual([["/a covered", "page closed", "/a uncovered 1"], 1]);
    expect(await reported).toEqual(new Error("broken"));
  });
});

describe("closing", () => {
  it("hands back a result once, and only that of the layer itself", async () => {
    const stack = await standing("/a");
    const [first, second] = [stack.open("/b"), stack.open("/c")];
    const late = stack.layers[1]!;
    stack.top!.close("two");
    late.close("one");
    // Without effect: `remove` no longer finds the layer in the stack.
    late.close("again");
    expect([await first, await second, names(stack)]).toEqual(["one", "two", "/a"]);
  });

  it("ends what was to last while the layer is open, also what comes too late", async () => {
    const layer = (await standing("/a", "/b")).top!;
    const [first, late] = [vi.fn(), vi.fn()];
    layer.whileOpen(first);
    expect(first).not.toHaveBeenCalled();
    layer.close();
    // The layer has closed already, so this cleanup runs at once; the first one ran during
    // `close`.
    layer.whileOpen(late);
    expect([first.mock.calls.length, late.mock.calls.length]).toEqual([1, 1]);
  });

  it("by the back key closes its panels first, asks the page, spares what is not dismissible and ends at the last page", async () => {
    const stack = await standing("/a", "/b");
    let isWilling = false;
    class Form implements Logic {
      onBack = () => isWilling;
    }
    // Adds a second logic to /b. `Diary` has no `onBack`, which counts as consent, so `Form` alone
    // decides.
    stack.top!.use(Form);
    const press = () => [stack.back(), names(stack)];
    expect(press()).toEqual([true, "/a /b"]);
    isWilling = true;
    void stack.openDialog(null, { dismissible: false });
    // The key is used up, hence true, although nothing closes. `dismissible` binds only the back
    // key here; the direct `close` below still works.
    expect(press()).toEqual([true, "/a /b dialog"]);
    stack.top!.close();
    let isPanelOpen = true;
    // Panels are asked before the logics. While this handler returns true, `onBack` is not called
    // and the page stays; once it returns false, the willing `Form` lets /b close.
    stack.top!.addBackHandler(() => isPanelOpen);
    expect(press()).toEqual([true, "/a /b"]);
    isPanelOpen = false;
    expect(press()).toEqual([true, "/a"]);
    expect(press()).toEqual([false, "/a"]);
  });
});

describe("a page that is on top already", () => {
  // Pages without a route are compared by their view, not by the binding object: another
  // `binding(View)` is the same page, a new arrow function is not.
  const kind = binding(View);
  const other = binding(() => null);
  // The last column says whether the second action opens a layer. The check looks at the topmost
  // page, so a sheet above does not hide it, and ignores a page that has parameters; `reset` makes
  // no such check.
  it.each<[string, (stack: Navigator) => unknown, (stack: Navigator) => unknown, boolean]>([
    ["is not opened twice", (s) => s.open("/b"), (s) => s.open("/b", { id: 1 }), false],
    ["nor put in its own place", (s) => s.open("/b"), (s) => s.replace("/b"), false],
    ["nor with parameters over the bare page", (s) => s.open("/b"), (s) => s.openAddress("/b", { id: "1" }), false],
    ["unless it was opened with parameters", (s) => s.openAddress("/b", { id: "1" }), (s) => s.open("/b"), true],
    ["nor when a sheet lies over it", (s) => [s.open("/b"), s.openSheet(null)], (s) => s.open("/b"), false],
    ["without a name: known by its view", (s) => s.openPage(kind), (s) => s.openPage(binding(View)), false],
    ["without a name: another kind", (s) => s.openPage(kind), (s) => s.openPage(other), true],
    ["but a reset makes it anew", (s) => s.open("/b"), (s) => s.reset("/b"), true],
  ])("%s", async (_, first, second, opens) => {
    const stack = await standing("/a");
    first(stack);
    const before = stack.top;
    expect(second(stack) !== null).toBe(opens);
    expect(stack.top !== before).toBe(opens);
  });

  it("reads the parameters of its address", async () => {
    const stack = await standing();
    void stack.openAddress("/a", { title: "协议 & 条款", url: "https://x.cn/?b=1" });
    expect(stack.top!.parameters).toEqual({ title: "协议 & 条款", url: "https://x.cn/?b=1" });
  });
});

describe("a page that is still loading", () => {
  it("can be covered and closed, and starts no logic once it has gone", async () => {
    const stack = await standing("/a");
    // Both pages are still without logics, so /b is covered silently. Its early close ends the
    // wait for the script, and `start` is not called for it.
    const [gone, covered] = [stack.open("/b"), stack.open("/c")];
    void stack.openSheet(null);
    stack.layers[1]!.close("early");
    await loaded();
    expect([names(stack), told, await gone]).toEqual(["/a /c sheet", ["/a covered", "/c opened"], "early"]);
    // With /b gone, index 1 is now /c.
    stack.layers[1]!.close("late");
    expect(await covered).toBe("late");
  });

  it.each<[string, () => Promise<never>]>([
    ["cannot be fetched", () => Promise.reject(new Error("offline"))],
    ["has no name in the table", undefined as never],
  ])("closes when it %s", async (_, load) => {
    const stack = await standing("/a");
    // In the second case neither table knows the name, so calling the missing route throws and
    // ends in the same `catch` as a failed fetch.
    stack.setRoutes(load ? { "/b": load } : {});
    stack.onFailed = vi.fn();
    expect(await stack.open("/b")).toBe(null);
    expect([names(stack), told]).toEqual(["/a", ["/a covered", "/a uncovered null"]]);
    expect(stack.onFailed).toHaveBeenCalledOnce();
  });

  it("closes and says so when its script never comes", async () => {
    vi.useFakeTimers();
    const stack = new Navigator({ "/a": page, "/b": () => new Promise(() => {}) });
    stack.onFailed = vi.fn();
    void stack.open("/a");
    const result = stack.open("/b");
    // Beyond the 15 seconds of `scripts.patience`. As /b is not the lowest layer, it is closed
    // with null rather than tried again.
    await vi.advanceTimersByTimeAsync(20_000);
    expect([await result, names(stack)]).toEqual([null, "/a"]);
    expect(stack.onFailed).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });

  it("opens at once when it was loaded before", async () => {
    const stack = await standing("/a");
    stack.preload("/b", "/c");
    await loaded();
    void stack.open("/b");
    // No wait is needed: for a loaded route, `open` starts the layer synchronously.
    expect(stack.top!.binding?.view).toBe(View);
  });

  it("is at hand before something that is done only once, or says that it isn't", async () => {
    const stack = new Navigator({ "/a": vi.fn(page).mockRejectedValueOnce(new Error("offline")) });
    stack.onFailed = vi.fn();
    // The failed fetch leaves nothing in the cache, so the second call runs the route again, which
    // now succeeds.
    expect([await stack.isAtHand("/a"), await stack.isAtHand("/a")]).toEqual([false, true]);
    expect(stack.onFailed).toHaveBeenCalledOnce();
    void stack.open("/a");
    expect(stack.top!.binding?.view).toBe(View);
  });

  it("is tried again when nothing else is left to see", async () => {
    vi.useFakeTimers();
    const stack = new Navigator({ "/a": vi.fn(page).mockRejectedValueOnce(new Error("offline")) });
    void stack.reset("/a");
    // Also runs the retry timer of the lowest page. It loads into the same layer, so the name
    // appears once and the logic is opened once.
    await vi.runAllTimersAsync();
    expect([names(stack), told]).toEqual(["/a", ["/a opened"]]);
    vi.useRealTimers();
  });
});

it("opens a sheet whose content is still on its way, and closes it when that does not come", async () => {
  const stack = await standing("/a");
  stack.onFailed = vi.fn();
  void stack.openSheet(Promise.resolve("content"));
  await loaded();
  expect(stack.top!.content).toBe("content");
  expect(await stack.openSheet(Promise.reject(new Error("offline")))).toBe(null);
  // The sheet that is left is the first one; only the second was closed, by its failed content.
  expect(names(stack)).toBe("/a sheet");
  expect(stack.onFailed).toHaveBeenCalledOnce();
});

it.each([
  ["made", true],
  ["started", false],
])("shows an error of a logic that is being %s in its page, and starts anew when asked", async (_, isEarly) => {
  let isBroken = true;
  const fail = () => {
    if (isBroken) throw new Error("broken");
  };
  class Fragile implements Logic {
    /**
     * Exactly one of the two places fails in each case: the constructor inside `start`, or
     * `onInit` in a later microtask.
     */
    onInit = () => isEarly || fail();
    constructor() {
      if (isEarly) fail();
    }
  }
  // `Diary` comes first so that it exists even when the constructor of `Fragile` throws. In the
  // other order `start` would stop before making it, and the first "opened" and "closed" would be
  // missing.
  const stack = new Navigator({ "/a": async () => binding(View, Diary, Fragile) });
  [stack.onFailed, stack.onBroken] = [vi.fn(), vi.fn()];
  void stack.open("/a");
  await loaded();
  const layer = stack.top!;
  expect([layer.failure, stack.onBroken, stack.onFailed]).toEqual([
    new Error("broken"),
    stack.onBroken,
    stack.onFailed,
  ]);
  expect([vi.mocked(stack.onBroken).mock.calls.length, vi.mocked(stack.onFailed).mock.calls.length]).toEqual([1, 0]);
  isBroken = false;
  layer.restart();
  await loaded();
  expect([layer.failure, told]).toEqual([null, ["/a opened", "/a closed", "/a opened"]]);
});

it("lets a sheet use the logics of the page that it was opened from, whatever opens above", async () => {
  const stack = await standing("/a", "/b");
  const below = stack.top!.peek(Diary);
  void stack.openSheet(null);
  const sheet = stack.top!;
  void stack.open("/c");
  // Until /c has its logics, `use` in the dialog would find none there and make a `Diary` of its
  // own.
  await loaded();
  void stack.openDialog(null);
  expect([sheet.use(Diary), stack.top!.use(Diary)]).toEqual([below, stack.page!.peek(Diary)]);
});

it("finds the nearest logic of a class, or a service of the run", async () => {
  class Service {}
  // `find` searches the shared navigator, not a stack made by `standing`. The check that nothing
  // is there relies on no earlier test having opened a page on it.
  navigator.setRoutes({ "/login": page, "/choose_role": page } as never);
  expect(() => find(Diary)).toThrow("Diary is not there");
  for (const name of ["/login", "/choose_role"] as const) void navigator.open(name);
  await loaded();
  const above = find(Diary);
  expect([above.page.name, above === navigator.top!.use(Diary)]).toEqual(["/choose_role", true]);
  navigator.top!.close();
  expect(find(Diary).page.name).toBe("/login");
  expect(find.optional(Service)).toBe(undefined);
  // Registered under its constructor, and found before any logic of the stack is searched.
  const service = put(new Service());
  expect(find(Service)).toBe(service);
});
