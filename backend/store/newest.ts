import type { Key, Table } from "./table.ts";

/**
 * Keeps of each owner's records the newest, so many or up to twice as many, and those that still count: to be told of each that is
 * added.
 */
export function newestOnly<T>(
  table: Table<T>,
  owner: string,
  most: number,
  counts: (record: T) => boolean = () => false,
): (name: Key) => void {
  const added = new Map<Key, number>();
  return (name) => {
    const count = (added.get(name) ?? 0) + 1;
    added.set(name, count % most);
    if (count < most) return;
    for (const [key, record] of table.entriesWhere<string>(owner, name as never).slice(0, -most))
      if (!counts(record)) table.delete(key);
  };
}
