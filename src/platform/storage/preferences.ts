import type { Kind } from "@/core/record";

export type Preference = string | boolean | number | string[] | number[];

/** What localStorage has refused (cookies blocked, or full): kept in memory. */
const unkept = new Map<string, string>();

/** Null where there is no localStorage, as inside some apps, or it refuses. */
export function kept<T>(use: (store: Storage) => T): T | null {
  try {
    return use(localStorage);
  } catch {
    return null;
  }
}

/** Parses a stored value; null when this version of the app can't read it. */
export function restore<T>(text: string | null, { read }: Pick<Kind<T>, "read">): T | null {
  try {
    return text ? read(JSON.parse(text)) : null;
  } catch {
    return null;
  }
}

/** The kind of a value that was stored as JSON in a string. */
export const jsonText = { read: (text: unknown) => JSON.parse(text as string) };

/** localStorage, for anything that isn't secret. */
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
