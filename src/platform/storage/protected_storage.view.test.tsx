import { expect, test, vi } from "vitest";
import { eventually } from "@/testing/eventually";

/** Another window of the browser, which remembers nothing by itself. */
const openWindow = async () => {
  const module: typeof import("./protected_storage") = await import(
    /* @vite-ignore */ `./protected_storage.ts?window=${crypto.randomUUID()}`
  );
  await module.protectedStorage.open();
  return module.protectedStorage;
};

test("a window removes its own login and none that another has stored, for whom it keeps nothing more either", async () => {
  const [one, other] = await Promise.all([openWindow(), openWindow()]);
  other.set("tokenKey", "first");
  await eventually(() => expect(one.isOvertaken()).toBe(true));
  one.set("tokenKey", "second");
  await eventually(() => expect(other.isOvertaken()).toBe(true));
  other.set("userInfoKey", "the first one's");
  other.remove("tokenKey");
  one.set("sentCodeKey", "the second one's");
  await eventually(() => expect(localStorage.getItem("sentCodeKey")).not.toBeNull());
  const next = await openWindow();
  const kept = (["tokenKey", "userInfoKey", "sentCodeKey"] as const).map(next.get);
  expect(kept).toEqual(["second", null, "the second one's"]);

  next.remove("tokenKey");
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
