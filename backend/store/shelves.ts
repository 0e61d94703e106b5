import { setImmediate, setTimeout } from "node:timers/promises";
import type { Store } from "./store.ts";
import type { Key, Table } from "./table.ts";

/** Of very many records so many are read at once. */
const PORTION = 200;
/** So long, in milliseconds, nobody else has their turn. */
const AT_ONCE = 10;
/** Whoever only looks around needs no more to begin with. */
const ENOUGH = 20_000;
/** In so many rounds of the server's work a request is read and answered. */
const ROUNDS = 20;

/** The list that somebody asks for is still being filled. */
export class Unready extends Error {
  constructor(readonly until: Promise<void>) {
    super("The list isn't ready");
  }
}

/** Where the records of a list stand. */
interface Source {
  /** Reads at once what else is worked out of these. */
  bring?: (keys: readonly string[]) => void;
  /** The keys of those that may belong there; without it all are looked at. */
  keys?: () => string[];
}

interface Laid<T> {
  one: T;
  shelves: readonly string[];
  /** It is not among all. */
  isApart?: boolean;
}

/**
 * What lists ask of records, worked out beforehand. Each lies on the shelves that are named with it, so that a list looks only at
 * those which may belong there. What has changed is worked out anew once somebody asks. The records themselves stay in the file: of
 * hundreds of thousands only what `workOut` returns is kept.
 */
export class Shelves<R, T extends object> {
  private readonly known = new Map<string, { one: T; shelves: readonly string[] }>();
  private readonly shelves = new Map<string, T[]>();
  /** What has to leave which shelf. */
  private readonly gone = new Map<string, Set<T>>();
  /** The keys of what has changed since they have been filled. */
  private readonly changed = new Set<string>();
  /** Each name once. */
  private readonly names = new Map<string, string>();
  private state: "new" | "filling" | "full" = "new";
  private place = Number.MAX_SAFE_INTEGER;
  /** Of those that may belong there, as they were when the first was read: what is left of them. */
  private keys: string[] | undefined;
  /** Resolves once all are there, where that is done beside other work. */
  filled: Promise<void> | null = null;
  private isEnough = () => {};
  private readonly enough = new Promise<void>((resolve) => {
    this.isEnough = resolve;
  });

  /** `workOut` leaves out what no list shows. */
  constructor(
    private readonly table: Table<R>,
    private readonly source: Source,
    private readonly workOut: (key: string) => Laid<T> | undefined,
  ) {
    table.follow((key) => this.renew(key));
  }

  /** Something else has changed on which this one depends. */
  renew(key: Key): void {
    if (this.state !== "new") this.changed.add(String(key));
  }

  /** The same for all that lies on a shelf. */
  renewOn(name: string, keyOf: (one: T) => Key): void {
    for (const one of this.shelves.get(name) ?? []) this.renew(keyOf(one));
  }

  /** Fills them beside all other work, once others are ready. Whoever asks before that has to wait. */
  fill(store: Store, isOver: () => boolean, after: Promise<void> = Promise.resolve()): Promise<void> {
    if (this.state === "full") this.on(); // whatever a new world has begun with
    this.filled ??= after.then(() => this.fillBeside(store, isOver));
    return this.filled;
  }

  /** In no turn of its own: where thousands wait for theirs, it would hardly ever come. */
  private async fillBeside(store: Store, isOver: () => boolean): Promise<void> {
    let isClearing = false;
    while (this.state !== "full" && !isOver()) {
      const end = performance.now() + AT_ONCE;
      while (this.take() && performance.now() < end);
      if (this.hasEnough) this.isEnough();
      for (let round = 0; round < ROUNDS; round++) await setImmediate();
      if (store.crowd > 0) await setTimeout(Math.min(store.crowd, 4 * AT_ONCE));
      if (isClearing) continue;
      isClearing = true;
      const clear = store.turn(() => true, "lists"); // the records that were read are not kept at hand
      clear.then(() => {
        isClearing = false;
      }, console.error);
    }
    if (this.state !== "full") await new Promise(() => {}); // closed before that: whoever waits asks the next server
  }

  get isFilling(): boolean {
    return this.filled !== null && this.state !== "full";
  }

  private get hasEnough(): boolean {
    return !this.isFilling || this.known.size >= ENOUGH;
  }

  /** Takes in some more; false once all are there. */
  private take(): boolean {
    const { table, source } = this;
    this.state = "filling";
    this.keys ??= source.keys?.();
    const keys = this.keys?.splice(-PORTION) ?? this.readNext();
    table.bring(keys);
    source.bring?.(keys);
    for (const key of keys) this.put(key);
    if (keys.length === PORTION) return true;
    this.state = "full";
    return false;
  }

  private readNext(): string[] {
    const found = this.table.readBefore(this.place, PORTION);
    this.place = found.at(-1)?.[0] ?? 0;
    return found.map(([, key]) => key);
  }

  /** All that lie on a shelf, or simply all, in no order. */
  on(name = ""): readonly T[] {
    if (this.filled && this.isFilling) throw new Unready(this.filled);
    return this.upToDate(name);
  }

  /** The same for whoever only looks around: while very many are still to come, the newest are enough. */
  soFar(name = ""): readonly T[] {
    if (!this.hasEnough) throw new Unready(this.enough);
    return this.upToDate(name);
  }

  /** Whether it is among all. */
  has(key: Key): boolean {
    this.upToDate("");
    return this.known.get(String(key))?.shelves.includes("") ?? false;
  }

  private upToDate(name: string): readonly T[] {
    if (this.state !== "full" && !this.filled) {
      while (this.take());
      for (const key of this.table.unstored()) this.put(key);
    }
    for (const key of this.changed) this.put(key);
    this.changed.clear();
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
    const wanted = found ? new Set([...(found.isApart ? [] : [""]), ...found.shelves]) : [];
    const names = [...wanted].map((name) => this.nameOf(name));
    for (const name of before) if (!names.includes(name)) this.remove(one, name);
    for (const name of names) if (!before.includes(name)) this.lay(one, name);
    if (found) this.known.set(key, { one, shelves: names });
    else this.known.delete(key);
  }

  private nameOf(name: string): string {
    const known = this.names.get(name);
    if (known === undefined) this.names.set(name, name);
    return known ?? name;
  }

  private lay(one: T, name: string): void {
    const shelf = this.shelves.get(name);
    if (shelf) shelf.push(one);
    else this.shelves.set(name, [one]);
  }

  private remove(one: T, name: string): void {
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
