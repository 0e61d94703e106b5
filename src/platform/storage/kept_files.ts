import { settled } from "./protected_storage";

/** Of more than so many the others live as long as the run. */
const MOST = 50;

interface Kept {
  name: string;
  type: string;
  bytes: ArrayBuffer;
}

/** Those of this run, also where the browser keeps none or has no room left. */
const here = new Map<string, File>();

/** One step after the other, so that nothing comes back that has been forgotten. */
let last: Promise<unknown> = Promise.resolve();

function inOrder<T>(step: (store: IDBObjectStore) => Promise<T>): Promise<T | undefined> {
  const done = last.then(async () => {
    const database = await settled<IDBDatabase>(indexedDB.open("files", 1), ({ result }) =>
      result.createObjectStore("files"),
    );
    return step(database.transaction("files", "readwrite").objectStore("files")).finally(() => database.close());
  });
  last = done.catch(() => {});
  return last as Promise<T | undefined>;
}

/** Files that the app still needs after another start, by names. */
export const keptFiles = {
  /** Its bytes are read at once: a phone may take back what was only picked. Some browsers keep bytes, but no files. */
  put(name: string, file: File) {
    here.set(name, file);
    const keep = (bytes: ArrayBuffer) =>
      inOrder(async (store) => {
        const kept: Kept = { name: file.name, type: file.type, bytes };
        if (here.has(name) && (await settled<number>(store.count())) < MOST) await settled(store.put(kept, name));
      });
    file.arrayBuffer().then(keep, () => {});
  },
  async get(name: string): Promise<File | null> {
    const known = here.get(name);
    if (known) return known;
    const kept = await inOrder((store) => settled<Kept | undefined>(store.get(name)));
    return kept ? new File([kept.bytes], kept.name, { type: kept.type }) : null;
  },
  /** Forgets all others. */
  async keepOnly(isNeeded: (name: string) => boolean) {
    for (const name of here.keys()) if (!isNeeded(name)) here.delete(name);
    await inOrder(async (store) => {
      for (const name of await settled<string[]>(store.getAllKeys()))
        if (!isNeeded(name)) await settled(store.delete(name));
    });
  },
};
