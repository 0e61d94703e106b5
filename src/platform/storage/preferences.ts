import type { Kind } from "@/core/record";

export type Preference = string | boolean | number | string[] | number[];

/** What the browser doesn't keep (with all cookies blocked, or no room left) lives as long as the run. */
const unkept = new Map<string, string>();

/** Null where the browser has no store. */
function kept<T>(use: (store: Storage) => T): T | null {
  try {
    return use(localStorage);
  } catch {
    return null;
  }
}

/** The one way to read what was stored: a value that this version of the app can't read counts as none. */
export function restore<T>(text: string | null, { read }: Pick<Kind<T>, "read">): T | null {
  try {
    return text ? read(JSON.parse(text)) : null;
  } catch {
    return null;
  }
}

/** Reads what was stored as its JSON text. */
export const jsonText = { read: (text: unknown) => JSON.parse(text as string) };

/** The phone's plain preference store: opened with the app, read and written at once. */
export const preferences = {
  get: <T>(key: string, kind: Pick<Kind<T>, "read">): T | null =>
    restore(unkept.get(key) ?? kept((store) => store.getItem(key)), kind),
  set(key: string, value: Preference) {
    const text = JSON.stringify(value);
    unkept.set(key, text);
    kept((store) => {
      store.setItem(key, text);
      unkept.delete(key);
    });
  },
  remove(key: string) {
    unkept.delete(key);
    kept((store) => store.removeItem(key));
  },
  clear() {
    unkept.clear();
    kept((store) => store.clear());
  },
};
