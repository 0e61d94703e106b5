import type { Key, Table } from "./table.ts";

/**
 * A retention limit: keeps of each owner's records only the newest, between `most` and twice as many, and those that still count.
 * Call the result after each record that is added.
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
