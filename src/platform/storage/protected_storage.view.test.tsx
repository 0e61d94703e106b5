/*
 * Checks how the protected storage behaves when several windows share it, when the browser's
 * stores fail and when IndexedDB answers late. Each window is a separate copy of the module, while
 * `localStorage` and IndexedDB are common to them, so a window learns of another's login only
 * through what the browser shares. The tests therefore wait with `eventually` for such news, and
 * mostly judge the outcome by opening one more window and reading from it.
 */
import { expect, test, vi } from "vitest";
import { eventually } from "@/testing/eventually";

/** Another window of the browser, which remembers nothing by itself. */
const newWindow = async () => {
  // The random query gives each import a URL of its own, so the module runs again with fresh
  // state; without it, two windows would be one and the same object.
  const module: typeof import("./protected_storage") = await import(
    /* @vite-ignore */ `./protected_storage.ts?window=${crypto.randomUUID()}`
  );
  return module.protectedStorage;
};
type Storage_ = Awaited<ReturnType<typeof newWindow>>;

const openWindow = async () => {
  const storage = await newWindow();
  await storage.open();
  return storage;
};

test("a window removes its own login and none that another has stored, for whom it keeps nothing more either", async () => {
  const [one, other] = await Promise.all([openWindow(), openWindow()]);
  other.set("tokenKey", "first");
  await eventually(() => expect(one.isOvertaken()).toBe(true));
  one.set("tokenKey", "second");
  await eventually(() => expect(other.isOvertaken()).toBe(true));
  // By now `other` is overtaken, so neither this `set` nor the `remove` after it may touch what is
  // stored: "second" survives and `userInfoKey` reads null.
  other.set("userInfoKey", "the first one's");
  other.remove("tokenKey");
  one.set("sentCodeKey", "the second one's");
  await eventually(() => expect(localStorage.getItem("sentCodeKey")).not.toBeNull());
  const next = await openWindow();
  // `get` is passed without its object, so it must not rely on `this`.
  const kept = (["tokenKey", "userInfoKey", "sentCodeKey"] as const).map(next.get);
  expect(kept).toEqual(["second", null, "the second one's"]);

  next.remove("tokenKey");
  // Nothing is waited for before the first two answers: `one` has to know of the removal at once.
  expect([next.isOvertaken(), one.isOvertaken(), (await openWindow()).get("tokenKey")]).toEqual([false, true, null]);
});

const nothing = () => null as unknown as Storage;
const refuse = () => {
  throw new DOMException("", "SecurityError");
};
const silent = () => ({}) as IDBOpenDBRequest;

test.each([
  {
    inside: "an app without localStorage",
    breakIt: () => vi.spyOn(window, "localStorage", "get").mockImplementation(nothing),
  },
  { inside: "one that refuses it", breakIt: () => vi.spyOn(window, "localStorage", "get").mockImplementation(refuse) },
  {
    inside: "one whose IndexedDB never answers",
    breakIt: () => vi.spyOn(indexedDB, "open").mockImplementation(silent),
  },
])("inside $inside the storage opens all the same, and a login lasts for the visit", async ({ breakIt }) => {
  const broken = breakIt();
  try {
    const storage = await openWindow();
    storage.set("tokenKey", "mine");
    const overtaken = vi.fn();
    storage.onOvertaken(overtaken);
    // The event that another window's write would cause; with a broken store it must not pass for
    // a newer login.
    window.dispatchEvent(new Event("storage"));
    expect([storage.get("tokenKey"), await storage.isOvertakenSoon(), overtaken.mock.calls]).toEqual([
      "mine",
      false,
      [],
    ]);
  } finally {
    broken.mockRestore();
  }
});

/** Opens the storage of a window whose IndexedDB answers so many milliseconds late. The clock stands until it is told to go on. */
function openLate(storage: Storage_, by: number) {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  const open = indexedDB.open.bind(indexedDB);
  // The storage hangs its handler on this empty request. Only `onsuccess` is passed on, so the
  // database must exist already, which `signedIn` sees to.
  const late = vi.spyOn(indexedDB, "open").mockImplementation((...asked) => {
    const request = {} as IDBOpenDBRequest;
    setTimeout(() => {
      const real = open(...asked);
      real.onsuccess = (event) => Object.assign(request, { result: real.result }).onsuccess?.(event);
    }, by);
    return request;
  });
  const opened = storage.open();
  // Restored at once, so `storage.open` has to call `indexedDB.open` before its first wait.
  late.mockRestore();
  return opened;
}

const signedIn = async (as: string) => {
  // An entry left by an earlier test would end the wait below too soon.
  localStorage.clear();
  const storage = await openWindow();
  storage.set("tokenKey", as);
  await eventually(() => expect(localStorage.getItem("tokenKey")).not.toBeNull());
  return storage;
};

test("a login that is stored is waited for", async () => {
  await signedIn("mine");
  const storage = await newWindow();
  const opened = openLate(storage, 10_000);
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await opened;
  expect(storage.get("tokenKey")).toBe("mine");
});

test.each<{ next: string | null; who: string; act: (late: Storage_, other: Storage_) => unknown }>([
  { who: "has done nothing", next: "old", act: (late) => late.remove("tokenKey") }, // as each start without a login does
  { who: "has signed in", next: "new", act: (late) => late.set("tokenKey", "new") },
  {
    who: "has signed in and out",
    next: null,
    act(late) {
      late.set("tokenKey", "new");
      late.remove("tokenKey");
    },
  },
  {
    who: "has signed in, and then in another window,",
    next: "newest",
    act(late, other) {
      late.set("tokenKey", "new");
      other.set("tokenKey", "newest");
      return eventually(() => expect(localStorage.getItem("tokenKey")).not.toBeNull());
    },
  },
])("whoever $who before the storage answers finds that at the next start", async ({ act, next }) => {
  const other = await signedIn("old");
  const late = await newWindow();
  const opened = openLate(late, 20_000);
  // The database needs 20 000 ms, yet `open` must have stopped waiting by 15 000; the test above
  // has it still waiting at 10 000.
  await vi.advanceTimersByTimeAsync(15_000);
  await opened;
  await act(late, other);
  late.set("sentCodeKey", "the last that it stores");
  await vi.advanceTimersByTimeAsync(5_000);
  vi.useRealTimers();
  // An overtaken window may never store its last entry, so either sign ends the wait.
  await eventually(() => expect(late.isOvertaken() || localStorage.getItem("sentCodeKey")).toBeTruthy());
  expect((await openWindow()).get("tokenKey")).toBe(next);
});

test("whoever signs in while a full disk refuses the storage stays so once it has room", async () => {
  await signedIn("old");
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  const refused = vi.spyOn(indexedDB, "open").mockImplementation(refuse);
  const storage = await openWindow().finally(() => refused.mockRestore());
  storage.set("tokenKey", "new");
  // The old login is gone at once, although the new one cannot be kept yet.
  expect(localStorage.getItem("tokenKey")).toBeNull();
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await eventually(async () => expect((await openWindow()).get("tokenKey")).toBe("new"));
});
