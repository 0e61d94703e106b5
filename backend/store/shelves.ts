import type { Key, Table } from "./table.ts";

/**
 * What lists ask of records, worked out beforehand. Each lies on the shelves that are named with it, so that a list looks only at
 * those which may belong there. What has changed is worked out anew once somebody asks.
 */
export class Shelves<R, T extends object> {
  private readonly known = new Map<string, { one: T; shelves: readonly string[] }>();
  private readonly shelves = new Map<string, T[]>();
  /** What has to leave which shelf. */
  private readonly gone = new Map<string, Set<T>>();
  /** The keys of what has changed; before anybody has asked that is everything. */
  private changed: Set<string> | null = null;

  /** `workOut` leaves out what no list shows; it looks into `others` too, which are read as a whole before the first list. */
  constructor(
    private readonly table: Table<R>,
    private readonly others: readonly Pick<Table<unknown>, "look">[],
    private readonly workOut: (key: string) => { one: T; shelves: readonly string[] } | undefined,
  ) {
    table.follow((key) => this.renew(key));
  }

  /** Something else has changed on which this one depends. */
  renew(key: Key): void {
    this.changed?.add(String(key));
  }

  /** All that lie on a shelf, or simply all, in no order. */
  on(name = ""): readonly T[] {
    if (!this.changed) for (const other of this.others) other.look();
    for (const key of this.changed ?? this.table.entries().map(([key]) => key)) this.put(key);
    this.changed = new Set();
    for (const [name, ones] of this.gone) this.clear(name, ones);
    this.gone.clear();
    return this.shelves.get(name) ?? [];
  }

  /** The shortest of these shelves: what lies on all of them is there, among others. */
  onShortest(names: readonly string[]): readonly T[] {
    return names.map((name) => this.on(name)).reduce((a, b) => (b.length < a.length ? b : a), this.on());
  }

  private put(key: string): void {
    const known = this.known.get(key);
    const before = known?.shelves ?? [];
    const found = this.workOut(key);
    const one = known && found ? Object.assign(known.one, found.one) : (known?.one ?? found?.one);
    if (!one) return;
    const names = found ? [...new Set(["", ...found.shelves])] : [];
    for (const name of before) if (!names.includes(name)) this.take(one, name);
    for (const name of names) if (!before.includes(name)) this.lay(one, name);
    if (found) this.known.set(key, { one, shelves: names });
    else this.known.delete(key);
  }

  private lay(one: T, name: string): void {
    const shelf = this.shelves.get(name);
    if (shelf) shelf.push(one);
    else this.shelves.set(name, [one]);
  }

  private take(one: T, name: string): void {
    const gone = this.gone.get(name);
    if (gone) gone.add(one);
    else this.gone.set(name, new Set([one]));
  }

  /** For many that go at the same time, one look at the shelf is enough. */
  private clear(name: string, gone: ReadonlySet<T>): void {
    let shelf = this.shelves.get(name)!;
    if (gone.size > 20) shelf = shelf.filter((one) => !gone.has(one));
    else for (const one of gone) shelf.splice(shelf.indexOf(one), 1);
    if (shelf.length > 0) this.shelves.set(name, shelf);
    else this.shelves.delete(name);
  }
}
