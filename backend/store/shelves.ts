import type { Key, Table } from "./table.ts";

/**
 * What lists ask of records, worked out beforehand. Each lies on the shelf of every mark that it bears, so that a list looks only
 * at those which may belong there. What has changed is worked out anew once somebody asks.
 */
export class Shelves<R, T extends object> {
  private readonly known = new Map<string, { one: T; marks: readonly string[] }>();
  private readonly shelves = new Map<string, T[]>();
  /** The keys of what has changed; before anybody has asked that is everything. */
  private changed: Set<string> | null = null;

  /** `workOut` leaves out what no list shows. */
  constructor(
    private readonly table: Table<R>,
    private readonly workOut: (key: string) => { one: T; marks: readonly string[] } | undefined,
  ) {
    table.follow((key) => this.renew(key));
  }

  /** Something else has changed on which this one depends. */
  renew(key: Key): void {
    this.changed?.add(String(key));
  }

  /** All that bear this mark, or simply all, in no order. */
  on(mark = ""): readonly T[] {
    for (const key of this.changed ?? this.table.entries().map(([key]) => key)) this.put(key);
    this.changed = new Set();
    return this.shelves.get(mark) ?? [];
  }

  private put(key: string): void {
    const known = this.known.get(key);
    const before = known?.marks ?? [];
    const found = this.workOut(key);
    const one = known && found ? Object.assign(known.one, found.one) : (known?.one ?? found?.one);
    if (!one) return;
    const marks = found ? [...new Set(["", ...found.marks])] : [];
    for (const mark of before) if (!marks.includes(mark)) this.take(one, mark);
    for (const mark of marks) if (!before.includes(mark)) this.lay(one, mark);
    if (found) this.known.set(key, { one, marks });
    else this.known.delete(key);
  }

  private lay(one: T, mark: string): void {
    const shelf = this.shelves.get(mark);
    if (shelf) shelf.push(one);
    else this.shelves.set(mark, [one]);
  }

  private take(one: T, mark: string): void {
    const shelf = this.shelves.get(mark)!;
    shelf.splice(shelf.indexOf(one), 1);
    if (shelf.length === 0) this.shelves.delete(mark);
  }
}
