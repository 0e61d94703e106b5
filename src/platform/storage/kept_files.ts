import { settled } from "./protected_storage";

/** Further files are only kept until the app closes. */
const MOST = 50;

interface Kept {
  name: string;
  type: string;
  bytes: ArrayBuffer;
}

/** In memory, too: the browser may have no room, or no IndexedDB. */
const here = new Map<string, File>();

/** A queue: operations run one after the other. */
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

/** Files that survive a restart, such as a picture that is still to be sent. In IndexedDB, by name. */
export const keptFiles = {
  /** Reads the bytes at once: phones may withdraw a picked file. (And some browsers can't store `File` objects.) */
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
  /** Deletes all others. */
  async keepOnly(isNeeded: (name: string) => boolean) {
    for (const name of here.keys()) if (!isNeeded(name)) here.delete(name);
    await inOrder(async (store) => {
      for (const name of await settled<string[]>(store.getAllKeys()))
        if (!isNeeded(name)) await settled(store.delete(name));
    });
  },
};
