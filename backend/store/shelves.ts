import type { Key, Table } from "./table.ts";

/**
 * What lists ask of records, worked out beforehand. Each lies on a shelf for every mark that it bears, so that a list looks only at
 * those which may belong there. What has changed is worked out anew once somebody asks.
 */
export class Shelves<R, T extends object> {
  private readonly known = new Map<string, { one: T; on: readonly T[][] }>();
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

  /** All that bear every one of these marks, and maybe others, in no order. */
  bearing(...marks: readonly string[]): readonly T[] {
    for (const key of this.changed ?? this.table.entries().map(([key]) => key)) this.put(key);
    this.changed = new Set();
    if (marks.length === 0) return [...this.known.values()].map(({ one }) => one);
    return marks.map((mark) => this.shelves.get(mark) ?? []).reduce((a, b) => (b.length < a.length ? b : a));
  }

  private put(key: string): void {
    const known = this.known.get(key);
    const found = this.workOut(key);
    const on = [...new Set(found?.marks)].map((mark) => this.shelf(mark));
    const one = known && found ? Object.assign(known.one, found.one) : (found?.one ?? known?.one);
    if (!one) return;
    for (const shelf of known?.on ?? []) if (!on.includes(shelf)) shelf.splice(shelf.indexOf(one), 1);
    for (const shelf of on) if (!known?.on.includes(shelf)) shelf.push(one);
    if (found) this.known.set(key, { one, on });
    else this.known.delete(key);
  }

  private shelf(mark: string): T[] {
    const known = this.shelves.get(mark) ?? [];
    this.shelves.set(mark, known);
    return known;
  }
}
