/*
 * Checks the helpers for asynchronous work: tasks, newest replies, loaded values, paged lists and
 * the event bus. Promises that the tests settle by hand let replies arrive late, in the wrong
 * order or not at all. The usual course is to start the work, settle one reply, wait until its
 * callbacks have run, and compare what can be seen. Requests are addressed by their index in the
 * order they were asked, so an additional or missing request shifts those that follow.
 */
import { configure } from "mobx";
import { beforeEach, describe, expect, it, vi } from "vitest";
import { EventBus } from "./event_bus";
import { Latest } from "./latest";
import { Layer } from "./layer";
import { Loaded } from "./loaded";
import { PagedList, type PageReply } from "./paged_list";
import { type Ask, Task, taskFeedback } from "./task";

// The tests change observable state outside of MobX actions, which would otherwise bring warnings.
configure({ enforceActions: "never" });

/** A promise that the test settles. */
function later<T = void>() {
  let resolve!: (value: T) => void;
  let reject!: (error: Error) => void;
  // The executor runs during construction, so both functions are set before `later` returns; the
  // `!` above relies on that.
  const promise = new Promise<T>((...settle) => {
    [resolve, reject] = settle;
  });
  return { promise, resolve, reject };
}

/**
 * A timer fires only after the promise callbacks that are already due, and those they queue in
 * turn, so a settled reply has been dealt with by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

const hide = vi.fn();
// `hide` is one mock for all tests and must be cleared; the other two are made anew, so their
// counts start at zero.
beforeEach(() => {
  taskFeedback.busy = vi.fn(() => hide);
  taskFeedback.failed = vi.fn();
  hide.mockClear();
});

describe("Task", () => {
  /** A task made by the logic of an open page. */
  function onPage(work: (ask: Ask) => Promise<void>) {
    class Logic {
      task = new Task(work, { busy: "" });
    }
    // This `remove` ends the layer at once, so `close()` needs neither a navigator nor a
    // transition here.
    const layer = new Layer({ remove: (gone, result) => gone.end(result) }, { kind: "page", name: "/a" });
    return { layer, task: layer.use(Logic).task };
  }

  it("runs once at a time", async () => {
    const call = later();
    const work = vi.fn(() => call.promise);
    const task = new Task(work);
    void task.run();
    void task.run();
    // The second run found the first one pending and did not call the work. Once that has settled,
    // a further run calls it again.
    expect([task.pending, work.mock.calls.length]).toEqual([true, 1]);
    call.resolve();
    await settled();
    void task.run();
    expect(work).toHaveBeenCalledTimes(2);
  });

  it.each([
    ["an open page goes on", false, false, ["after"], 0],
    ["a closed page does not", true, false, [], 0],
    ["an unexpected error becomes a message", false, true, [], 1],
    ["but not for a page that has gone", true, true, [], 0],
  ])("%s, and the overlay always goes", async (_, closes, fails, expected, messages) => {
    const reply = later();
    const steps: string[] = [];
    const { layer, task } = onPage(async (ask) => {
      await ask(reply.promise);
      steps.push("after");
    });
    const run = task.run();
    // The page closes while the reply is still on its way, so it is `ask` that must keep the step
    // after it from running.
    if (closes) layer.close();
    if (fails) reply.reject(new Error("no"));
    else reply.resolve();
    // The run settles even for a closed page, whose work stops at `ask`; otherwise the overlay
    // would stay.
    await run;
    expect(steps).toEqual(expected);
    expect(taskFeedback.failed).toHaveBeenCalledTimes(messages);
    expect([hide.mock.calls.length, task.pending]).toEqual([1, false]);
  });
});

describe("Latest", () => {
  it("uses only the newest reply, whatever becomes of the older ones", async () => {
    const latest = new Latest();
    const [first, second, third] = [later<string[]>(), later<string[]>(), later<string[]>()];
    const replies = [first, second, third].map(({ promise }) => latest.of(() => promise));
    // Answered from the newest to the oldest. The two overtaken calls give undefined, even the one
    // whose request fails.
    third.resolve(["new"]);
    second.reject(new Error("late"));
    first.resolve(["old"]);
    expect(await Promise.all(replies)).toEqual([undefined, undefined, ["new"]]);
    // A failure of the newest call is not swallowed: its caller gets the error.
    await expect(latest.of(() => Promise.reject(new Error("now")))).rejects.toThrow("now");
  });
});

describe("Loaded", () => {
  it("shows the newest answer, and keeps what is there when a load fails", async () => {
    const asked: ReturnType<typeof later<string>>[] = [];
    const name = new Loaded(() => {
      asked.push(later<string>());
      return asked.at(-1)!.promise;
    });
    const seen: unknown[] = [];
    const step = async (act: () => void) => {
      act();
      await settled();
      // `join` writes a missing value as nothing, so ",loading," means that there is neither a
      // value nor a message.
      seen.push([name.value, name.state, name.message].join());
    };
    taskFeedback.reason = (error) => (error as Error).message;
    await step(() => void name.load());
    await step(() => asked[0]!.reject(new Error("没有网络")));
    // Two loads overlap as requests 1 and 2. Request 2 answers first with "new", and the "old" of
    // request 1 is then ignored.
    await step(() => [name.load(), name.load()]);
    await step(() => asked[2]!.resolve("new"));
    await step(() => asked[1]!.resolve("old"));
    await step(() => void name.load());
    // A value is there this time, so it stays and `message` remains empty. The error goes to
    // `taskFeedback.failed` instead, which the count at the end confirms: the first failure,
    // without a value, was not reported there.
    await step(() => asked[3]!.reject(new Error("没有网络")));
    // Setting a value overtakes the load in progress, so "late" changes nothing.
    await step(() => [name.load(), name.set("mine"), asked[4]!.resolve("late")]);
    expect(seen).toEqual([
      ",loading,",
      ",failed,没有网络",
      ",loading,",
      "new,ready,",
      "new,ready,",
      "new,loading,",
      "new,failed,",
      "mine,ready,",
    ]);
    expect(taskFeedback.failed).toHaveBeenCalledOnce();
  });

  it("hands the newer answer to whoever waits for one that is overtaken", async () => {
    const asked = [later<string>(), later<string>()];
    const name = new Loaded(() => asked.shift()!.promise);
    // Taken before the first request, because each request shifts its promise off `asked`.
    const [older, newer] = asked;
    const known = name.known();
    void name.load();
    // `known()` began with this request, but a newer load is running. It must wait for that one
    // and not hand out "old".
    older!.resolve("old");
    await settled();
    newer!.resolve("new");
    expect(await known).toBe("new");
  });
});

describe("PagedList", () => {
  type Row = { id: number; name?: string };
  const rows = (...ids: number[]): Row[] => ids.map((id) => ({ id }));

  /** A list whose requests the test answers, in any order. */
  function list(options?: ConstructorParameters<typeof PagedList<Row>>[2]) {
    // Holds one entry for each request, in the order asked. Its functions settle the reply and
    // then wait, so the list has taken the reply in when they return.
    const asked: {
      page: number;
      answer(...ids: number[]): Promise<unknown>;
      end(...ids: number[]): Promise<unknown>;
      fail(message?: string): Promise<unknown>;
    }[] = [];
    const paged = new PagedList<Row>(
      (page) => {
        const { promise, resolve, reject } = later<PageReply<Row>>();
        const after = (settle: () => void) => {
          settle();
          return settled();
        };
        asked.push({
          page,
          answer: (...ids) => after(() => resolve({ rows: rows(...ids), last: false })),
          end: (...ids) => after(() => resolve({ rows: rows(...ids), last: true })),
          // There are two ways to fail: with a message the server has answered with a refusal,
          // without one the request itself is rejected.
          fail: (message) => after(() => (message ? resolve({ failed: message }) : reject(new Error("odd")))),
        });
        return promise;
      },
      (row) => row.id,
      options,
    );
    const seen = () => [paged.rows.map((row) => row.id).join(), paged.state, paged.more];
    return { paged, asked, seen, pages: () => asked.map((request) => request.page).join() };
  }

  // Of the two calls of `loadMore` in a row only one asks. Page 2 is asked again after its
  // failure, and the call after the last page asks nothing, which gives pages 1, 2, 2, 3. Rows 2
  // and 3 come twice and are listed once.
  it("asks page by page, again for a failed one, and doubles no row", async () => {
    const { paged, asked, seen, pages } = list();
    void paged.refresh();
    expect(seen()).toEqual(["", "loading", "idle"]);
    await asked[0]!.answer(1, 2);
    void paged.loadMore();
    void paged.loadMore();
    expect(seen()).toEqual(["1,2", "ready", "loading"]);
    await asked[1]!.fail("没有网络");
    expect([...seen(), paged.message]).toEqual(["1,2", "ready", "failed", "没有网络"]);
    void paged.loadMore();
    await asked[2]!.answer(2, 3);
    void paged.loadMore();
    await asked[3]!.end(3, 4);
    void paged.loadMore();
    expect([...seen(), paged.message]).toEqual(["1,2,3,4", "ready", "end", ""]);
    expect(pages()).toBe("1,2,2,3");
  });

  it("keeps its rows through a refresh, which nothing overtakes but another refresh", async () => {
    const { paged, asked, seen, pages } = list();
    void paged.refresh();
    await asked[0]!.answer(1);
    void paged.loadMore();
    void paged.refresh();
    void paged.loadMore(); // the end of the old rows is still in sight
    // This page 2 was asked before the refresh began, so its row is dropped: it belongs to the old
    // order of pages.
    await asked[1]!.answer(2);
    expect([...seen(), paged.isRefreshing]).toEqual(["1", "ready", "idle", true]);
    void paged.refresh();
    // Request 3 is the newer refresh. Its 7 stands, although request 2 answers after it with 6.
    await asked[3]!.answer(7);
    await asked[2]!.answer(6);
    expect([...seen(), paged.isRefreshing]).toEqual(["7", "ready", "idle", false]);
    void paged.refresh();
    // A refresh that fails keeps the rows and reports the error, since the state stays "ready" and
    // would not show it.
    await asked[4]!.fail();
    expect([...seen(), paged.isRefreshing]).toEqual(["7", "ready", "idle", false]);
    expect(taskFeedback.failed).toHaveBeenCalledOnce();
    void paged.refresh();
    await asked[5]!.end();
    expect(seen()).toEqual(["", "empty", "end"]);
    expect(pages()).toBe("1,2,1,1,1,1");
  });

  it("starts anew for another filter", async () => {
    const { paged, asked, seen } = list();
    void paged.refresh();
    await asked[0]!.answer(1);
    void paged.loadMore();
    // Unlike a refresh, this empties the list at once. The page 2 still on its way is ignored, and
    // with no rows left a failure becomes the state of the list.
    void paged.restart();
    expect(seen()).toEqual(["", "loading", "idle"]);
    await asked[1]!.answer(2);
    await asked[2]!.fail("没有网络");
    expect(seen()).toEqual(["", "failed", "idle"]);
  });

  it("follows what the user changed elsewhere", async () => {
    const { paged, asked, seen } = list();
    void paged.refresh();
    await asked[0]!.end(1, 2);
    const before = paged.rows;
    // When each row comes back as it was, the array stays the same object, so whoever observes
    // `rows` is not disturbed.
    paged.update((row) => row);
    expect(paged.rows).toBe(before);
    // Returning null takes a row out: row 1 is replaced and row 2 goes.
    paged.update((row) => (row.id === 1 ? { ...row, name: "new" } : null));
    expect(paged.rows).toEqual([{ id: 1, name: "new" }]);
    // Row 1 is already listed, so adding it changes nothing, not even its name. Row 3 is new and
    // goes to the top.
    paged.add({ id: 1 });
    paged.add({ id: 3 });
    expect(paged.rows).toEqual([{ id: 3 }, { id: 1, name: "new" }]);
    paged.update(() => null);
    expect(seen()).toEqual(["", "empty", "end"]);
  });

  it("is still to be loaded when a row is added before anybody has asked for it", async () => {
    const { paged, asked, seen } = list();
    // Adding a row is not loading: the state stays "idle", and the first page is still asked for.
    // Its rows 7 and 8 then come below the 9.
    paged.add({ id: 9 });
    expect(seen()).toEqual(["9", "idle", "idle"]);
    void paged.refresh();
    expect(seen()).toEqual(["9", "loading", "idle"]);
    await asked[0]!.answer(7, 8);
    expect(seen()).toEqual(["9,7,8", "ready", "idle"]);
  });

  it("brings back no row that has gone while its page was on its way", async () => {
    const { paged, asked, seen, pages } = list();
    void paged.refresh();
    await asked[0]!.answer(1, 2);
    void paged.loadMore();
    paged.update((row) => (row.id === 1 ? null : row));
    // Row 1 was removed after this page had been asked for, so the reply is out of date for it.
    // Row 2 is a double, and only 3 is added.
    await asked[1]!.answer(2, 1, 3);
    void paged.loadMore();
    await asked[2]!.answer(2, 3); // nothing new: the page below follows by itself
    await asked[3]!.end(3, 4);
    expect([...seen(), pages()]).toEqual(["2,3,4", "ready", "end", "1,2,3,4"]);
    void paged.refresh();
    // This request began after the removal, so the server's word counts again and row 1 returns.
    await asked[4]!.end(1, 2);
    expect(paged.rows.map((row) => row.id)).toEqual([1, 2]);
  });

  it.each([
    ["knows which row stands before a page", 1],
    ["does not", 0],
  ])("leaves out no row of a list in which much happens, when its server %s", async (_, overlap) => {
    let server = Array.from({ length: 50 }, (_, at) => at);
    const paged = new PagedList<number>(async (page) => {
      // With an overlap of 1, page 2 begins one row early, at index 9 instead of 10, and so
      // repeats the last row of page 1.
      const from = 10 * (page - 1) - (page > 1 ? overlap : 0);
      return { rows: server.slice(from, 10 * page), last: 10 * page >= server.length };
    });
    const followed = async (before: number) => {
      await paged.loadMore();
      // The numbers must run on without a gap up to the first row below the earlier ones.
      expect(paged.rows.slice(0, before + 1)).toEqual(Array.from({ length: before + 1 }, (_, at) => at));
    };
    await paged.refresh();
    // The rows now stand six places higher. Page 2 would begin with 16, or with 15 given the
    // overlap, and 10 to 14 at least would be lost if the list simply went on.
    server = server.filter((row) => row < 2 || row > 7); // six are answered, of which only the server knows
    await followed(10);
    server = [...server.slice(12), 50, 51]; // more than a page goes, and others come below
    await followed(paged.rows.length);
    server = [...server.slice(1, 30), server[0]!, ...server.slice(30)]; // the first moves down
    while (paged.more !== "end") await paged.loadMore();
    // Loading more takes no listed row away, so even those the server has dropped are among the
    // 52.
    expect(paged.rows).toEqual(Array.from({ length: 52 }, (_, at) => at));
  });

  it("grows upwards from the newest row", async () => {
    const { paged, asked, seen } = list({ newestLast: true });
    void paged.refresh();
    await asked[0]!.answer(8, 9);
    paged.add({ id: 10 });
    void paged.loadMore();
    // Within a page the newest row is last too, so 6 and 7 go above 8, and the repeated 8 is left
    // out.
    await asked[1]!.end(6, 7, 8); // the new row has moved the pages down
    expect(seen()).toEqual(["6,7,8,9,10", "ready", "end"]);
  });

  it("keeps what is added while the first page is on its way, and catches up without losing its place", async () => {
    const { paged, asked, seen, pages } = list({ newestLast: true });
    void paged.refresh();
    paged.add({ id: 9 });
    await asked[0]!.answer(7, 8);
    expect(seen()).toEqual(["7,8,9", "ready", "idle"]);
    void paged.loadMore();
    await asked[1]!.answer(5, 6, 7);
    paged.add({ id: 12 });
    void paged.loadNewer();
    // The added 12 does not mark the place up to which the list is complete: 10 and 11 are put in
    // before it, and 13 after it.
    await asked[2]!.answer(9, 10, 11, 12, 13);
    expect(seen()).toEqual(["5,6,7,8,9,10,11,12,13", "ready", "idle"]);
    void paged.refresh();
    // Neither 16 nor 17 is known, so there may be a gap after 13. The list asks for page 2 by
    // itself, and finds the 13 there that closes it.
    await asked[3]!.answer(16, 17); // more than a page has come
    await asked[4]!.answer(13, 14, 15);
    expect(seen()).toEqual(["5,6,7,8,9,10,11,12,13,14,15,16,17", "ready", "idle"]);
    void paged.loadMore();
    // Pages 3 and 4 hold known rows only, so the list asks on until page 5 brings 3 and 4.
    await asked[5]!.answer(10, 11, 12, 13); // the new rows have moved the older pages up
    await asked[6]!.answer(7, 8, 9, 10);
    await asked[7]!.end(3, 4, 5);
    expect([...seen(), pages()]).toEqual(["3,4,5,6,7,8,9,10,11,12,13,14,15,16,17", "ready", "end", "1,2,1,1,2,3,4,5"]);
  });

  it("renews its first pages or all of them, without a sign, around what is done meanwhile", async () => {
    const { paged, asked, seen, pages } = list();
    void paged.refresh();
    await asked[0]!.answer(1, 2, 3);
    void paged.loadMore();
    await asked[1]!.answer(3, 4, 5, 6);
    void paged.refreshSilently(1); // 5 has moved up
    expect(seen()).toEqual(["1,2,3,4,5,6", "ready", "idle"]);
    // Only page 1 is renewed: 5 moves to the top and is not doubled further down. Row 3 is missing
    // from the reply but stays, as it may have slipped to a page that was not asked for.
    await asked[2]!.answer(5, 1, 2);
    expect(seen()[0]).toBe("5,1,2,3,4,6");

    void paged.refreshSilently();
    paged.update((row) => (row.id === 1 ? null : row));
    // Row 1 was removed during this renewal, so its replies are not applied. Both pages are asked
    // for again, and only that second round takes out 2 and 4.
    await asked[3]!.answer(5, 1, 3);
    await asked[4]!.end(6);
    expect(seen()[0]).toBe("5,2,3,4,6"); // the replies are older than that
    await asked[5]!.answer(5, 3, 6);
    await asked[6]!.end();
    expect(seen()).toEqual(["5,3,6", "ready", "end"]);
    void paged.refreshSilently(1);
    await asked[7]!.answer(1, 5, 3); // back again
    expect(seen()[0]).toBe("1,5,3,6");

    const failed = paged.refreshSilently(1);
    await asked[8]!.fail("没有网络");
    // The caller learns of the failure from false; rows and state show nothing of it.
    expect([await failed, ...seen()]).toEqual([false, "1,5,3,6", "ready", "end"]);
    void paged.refreshSilently();
    // The restart comes in the middle of a silent renewal. The requests from here are for pages 1,
    // 2 and 1; the 8 of the first two is not kept, and the last reply leaves the list empty.
    void paged.restart();
    await asked[9]!.answer(8);
    await asked[10]!.answer(8);
    await asked[11]!.end();
    expect([...seen(), pages()]).toEqual(["", "empty", "end", "1,2,1,1,2,1,2,1,1,1,2,1"]);
    void paged.refreshSilently();
    // The state does not turn to "loading", so the note of an empty list stays in view until a row
    // comes.
    expect(seen()[1]).toBe("empty");
    await asked[12]!.end(9);
    expect(seen()).toEqual(["9", "ready", "end"]);
  });

  // A page has two rows here, so three pages are loaded before the server changes. In the second
  // case page 1 becomes 7, 8 and shares no row with the list. The silent renewal asks for one page
  // at first, yet the list must end in the server's order, without rows that have gone.
  it.each([
    ["those furthest down have moved up", [5, 6, 1, 2, 3, 4]],
    ["more than a page has come", [7, 8, 9, 1, 2, 3, 4, 5, 6]],
    ["the first have gone", [4, 5, 6]],
  ])("renews all its pages when %s", async (_, after) => {
    let server = [1, 2, 3, 4, 5, 6];
    const paged = new PagedList<number>(async (page) => ({
      rows: server.slice(2 * (page - 1), 2 * page),
      last: 2 * page >= server.length,
      notFound: `all but ${server[0]}`,
    }));
    await paged.refresh();
    while (paged.more !== "end") await paged.loadMore();
    server = after;
    await paged.refreshSilently(1);
    while (paged.more !== "end") await paged.loadMore();
    expect([paged.rows, paged.notFound]).toEqual([after, `all but ${after[0]}`]);
  });

  it("looks for further rows when the user has removed all that were listed", async () => {
    const { paged, asked, seen } = list();
    void paged.refresh();
    await asked[0]!.answer(1);
    // The page was not the last one, so the empty list asks for page 2 by itself. After the last
    // page it would be "empty" instead.
    paged.update(() => null);
    await asked[1]!.end(2);
    expect(seen()).toEqual(["2", "ready", "end"]);
  });
});

describe("EventBus", () => {
  class Saved {
    constructor(readonly id: number) {}
  }
  class Removed {}

  it("brings each event to those who listened when it was fired and still do, in order, after the firing code", async () => {
    const bus = new EventBus();
    const heard: string[] = [];
    const first = ({ id }: Saved) => heard.push(`first ${id}`);
    const ends = [bus.on(Saved, first), bus.on(Saved, ({ id }) => heard.push(`second ${id}`))];
    bus.on(Removed, () => heard.push("removed"));

    bus.fire(new Saved(1));
    bus.fire(new Removed());
    bus.fire(new Saved(2));
    // Firing only queues: no listener runs before the firing code is done.
    expect(heard).toEqual([]);
    await settled();
    expect(heard).toEqual(["first 1", "second 1", "removed", "first 2", "second 2"]);

    heard.length = 0;
    bus.fire(new Saved(3));
    // `first` stops listening before the event is brought round, and so misses it. Listening again
    // does not help, because that began after the event was fired; only the second listener hears
    // 3.
    ends[0]!();
    bus.on(Saved, first);
    await settled();
    expect(heard).toEqual(["second 3"]);
  });
});
