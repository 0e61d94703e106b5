/** The phone's plain preference store: opened with the app, read and written at once. */
export type Preference = string | boolean | number | string[];

const memory = new Map<string, string>();
const memoryStore = {
  getItem: (key: string) => memory.get(key) ?? null,
  setItem: (key: string, value: string) => void memory.set(key, value),
  removeItem: (key: string) => void memory.delete(key),
  clear: () => memory.clear(),
};
const store = typeof localStorage === "undefined" ? memoryStore : localStorage;

export const preferences = {
  get<T extends Preference>(key: string): T | null {
    const text = store.getItem(key);
    try {
      return text === null ? null : (JSON.parse(text) as T);
    } catch {
      return null;
    }
  },
  set(key: string, value: Preference) {
    store.setItem(key, JSON.stringify(value));
  },
  remove(key: string) {
    store.removeItem(key);
  },
  clear: () => store.clear(),
};
