import type { Kind } from "@/core/record";

export type Preference = string | boolean | number | string[];

const memory = new Map<string, string>();
const memoryStore = {
  getItem: (key: string) => memory.get(key) ?? null,
  setItem: (key: string, value: string) => void memory.set(key, value),
  removeItem: (key: string) => void memory.delete(key),
  clear: () => memory.clear(),
};

/** Where the browser keeps nothing (with all cookies blocked, say) the values live as long as the run. */
function openStore(): Pick<Storage, "getItem" | "setItem" | "removeItem" | "clear"> {
  try {
    localStorage.setItem("isOpen", "1");
    localStorage.removeItem("isOpen");
    return localStorage;
  } catch {
    return memoryStore;
  }
}
const store = openStore();

/** The one way to read what was stored: a value that this version of the app can't read counts as none. */
export function restore<T>(text: string | null, { read }: Pick<Kind<T>, "read">): T | null {
  try {
    return text ? read(JSON.parse(text)) : null;
  } catch {
    return null;
  }
}

/** The phone's plain preference store: opened with the app, read and written at once. */
export const preferences = {
  get: <T>(key: string, kind: Pick<Kind<T>, "read">): T | null => restore(store.getItem(key), kind),
  set(key: string, value: Preference) {
    store.setItem(key, JSON.stringify(value));
  },
  remove(key: string) {
    store.removeItem(key);
  },
  clear: () => store.clear(),
};
