import { makeAutoObservable, observableRef } from "mobx";
import { Latest } from "./latest";
import { LOAD_FAILED, taskFeedback } from "./task";

/** What a list lacks, by its first page. */
export interface Lacking {
  /** Words of the search that no row matches, "" if all were empty words. */
  notFound?: string | null;
  /** What was asked for and is there, though not by the filter; "" if that leaves no row. */
  leftOut?: string | null;
}

/** One page. `last`: there is no further one. `failed`: the error message. */
export type PageReply<T> =
  ({ rows: readonly T[]; last: boolean; total?: number | null } & Lacking) | { failed: string | null };

export type ListState = "idle" | "loading" | "ready" | "empty" | "failed";

interface ListOptions {
  /** For a chat: the newest row is at the bottom, and older pages are added above. Page 1 still has the newest rows. */
  newestLast?: boolean;
}

/**
 * A list with infinite scroll (pagination). `PagedListView` and `HistoryView` show it.
 * - `refresh` is pull-to-refresh: page 1 again; the old rows stay until it has come
 * - `refreshSilently` reloads what is there without a loading sign, after something has changed on the server
 * - `restart` is for a new filter or keyword: the old rows go at once
 * - `loadMore` loads the next page, `loadNewer` what has been added since
 * - `update` and `add` are optimistic: they change rows without asking the server
 *
 * Rows may come or go on the server between two pages: none is listed twice, and none skipped.
 */
export class PagedList<T> {
  rows: readonly T[] = [];
  /** Of the whole list, by its first page. */
  state: ListState = "idle";
  /** Of the next page. */
  more: "idle" | "loading" | "failed" | "end" = "idle";
  isRefreshing = false;
  /** As in `Lacking`. */
  notFound: string | null = null;
  leftOut: string | null = null;
  /** The error message of the last load, or "". */
  message = "";
  /** The last page that was loaded. */
  #page = 0;
  /** Keys of rows removed since the last refresh: a page that was asked for earlier may still have them. */
  readonly #removed = new Set<unknown>();
  /** Keys of rows added while the first page was loading, which may not have them yet. */
  readonly #addedEarly = new Set<unknown>();
  readonly #requests = new Latest();
  readonly #silentRequests = new Latest();

  constructor(
    private readonly load: (page: number) => Promise<PageReply<T>>,
    readonly keyOf: (row: T) => unknown = (row) => row,
    readonly options: ListOptions = {},
  ) {
    makeAutoObservable<this, "load">(
      this,
      { rows: observableRef, load: false, keyOf: false, options: false },
      { autoBind: true },
    );
  }

  /** A chat keeps its rows, and only loads the newer ones. */
  async refresh(): Promise<void> {
    if (this.options.newestLast && this.state === "ready" && !this.isRefreshing) return this.loadNewer();
    if (this.rows.length === 0 || this.state === "idle") this.state = "loading";
    if (this.more === "loading") this.more = "idle";
    this.isRefreshing = true;
    this.#silentRequests.drop();
    this.#removed.clear();
    const reply = await this.fetch(1);
    if (!reply) return;
    this.isRefreshing = false;
    const added = this.rows.filter((row) => this.#addedEarly.has(this.keyOf(row)));
    this.#addedEarly.clear();
    if ("failed" in reply) {
      this.state = this.rows.length === 0 ? "failed" : "ready";
      return;
    }
    this.#page = 1;
    this.noteLacking(reply);
    const rows = this.unlisted([], reply.rows);
    this.rows = this.joined(this.unlisted(rows, added), rows);
    this.settle(reply);
  }

  /** Adds what is new on the server; all other rows stay as they are. */
  async loadNewer(): Promise<void> {
    if (this.state !== "ready" || this.isRefreshing) return this.refresh();
    let newest: readonly T[] = [];
    const isListed = (row: T) => this.rows.some((listed) => this.keyOf(listed) === this.keyOf(row));
    for (let page = 1, last = false; !last && !newest.some(isListed); page++) {
      const reply = await (async () => this.load(page))().catch(() => null);
      if (!reply || "failed" in reply || this.state !== "ready") return;
      newest = this.joined(newest, reply.rows);
      last = reply.last || reply.rows.length === 0;
    }
    const rows = [...this.rows];
    let before = -1;
    for (const row of newest) {
      const at = rows.findIndex((listed) => this.keyOf(listed) === this.keyOf(row));
      if (at >= 0) before = at;
      else if (this.unlisted(rows, [row]).length > 0) rows.splice(++before, 0, row);
    }
    if (rows.length > this.rows.length) this.rows = rows;
  }

  /**
   * Reloads the first pages, `atMost` so many. Rows below them stay; if it isn't clear which those are, all pages are reloaded.
   * False when it failed.
   */
  async refreshSilently(atMost = Number.POSITIVE_INFINITY): Promise<boolean> {
    if (this.#page === 0 || this.isRefreshing) {
      if (this.state !== "idle") await this.refresh();
      return this.state !== "failed";
    }
    const count = Math.min(atMost, this.#page);
    const before = this.rows;
    const ask = () => Promise.all(Array.from({ length: count }, async (_, at) => this.load(at + 1)));
    const replies = await this.#silentRequests.of(ask).catch(() => null);
    if (!replies) return replies === undefined; // overtaken
    const pages = replies.filter((reply) => "rows" in reply);
    if (pages.length < count) return false;
    if (this.rows !== before) return this.refreshSilently(atMost); // changed here meanwhile: the replies may be older
    this.#removed.clear();
    const rows = this.unlisted(
      [],
      pages.flatMap(({ rows }) => rows),
    );
    const below = count < this.#page ? this.below(rows, before) : [];
    if (!below) return this.refreshSilently();
    this.rows = [...rows, ...below];
    this.noteLacking(pages[0]!);
    if (count === this.#page) this.settle(pages.at(-1)!);
    return true;
  }

  async loadMore(): Promise<void> {
    if (this.state !== "ready" || this.isRefreshing || this.more === "loading" || this.more === "end") return;
    this.more = "loading";
    const next = this.#page + 1;
    let found: readonly T[] = [];
    let last = false;
    // When rows have gone, later ones have moved up a page: goes back until a page begins with a listed row.
    for (let page = next, meets = false; !meets; page--) {
      const reply = await this.fetch(page);
      if (!reply) return;
      if ("failed" in reply) {
        this.more = "failed";
        return;
      }
      const { rows } = reply;
      const first = this.options.newestLast ? rows.slice(-1) : rows.slice(0, 1);
      const isKnown = this.unlisted(this.rows, first).length === 0;
      meets = page === 1 || (rows.length > 0 && isKnown);
      if (page === next) last = reply.last || (isKnown && rows.length <= 1);
      found = this.joined(rows, found);
    }
    this.#page = next;
    const fresh = this.unlisted(this.rows, found);
    this.rows = this.joined(this.rows, fresh);
    this.settle({ last });
    if (fresh.length === 0) await this.loadMore(); // new rows have moved the others down a page
  }

  restart(): Promise<void> {
    this.clear();
    return this.refresh();
  }

  clear() {
    this.#requests.drop();
    this.#silentRequests.drop();
    this.#removed.clear();
    this.#addedEarly.clear();
    this.rows = [];
    this.#page = 0;
    this.state = "idle";
    this.more = "idle";
    this.isRefreshing = false;
  }

  /** `change` gives the new row, the same one, or null to remove it. */
  update(change: (row: T) => T | null) {
    const rows = this.rows.flatMap((row) => {
      const changed = change(row);
      if (changed !== null) return [changed];
      this.#removed.add(this.keyOf(row));
      return [];
    });
    if (rows.length === this.rows.length && rows.every((row, at) => row === this.rows[at])) return;
    this.rows = rows;
    if (rows.length > 0 || this.state !== "ready") return;
    if (this.more === "end") this.state = "empty";
    else void this.refresh(); // all loaded rows are gone, but there are more
  }

  sort(compare: (a: T, b: T) => number) {
    if (this.rows.some((row, at) => at > 0 && compare(this.rows[at - 1]!, row) > 0))
      this.rows = [...this.rows].sort(compare);
  }

  /** Adds rows at the newest end, also before the list has been loaded. */
  add(...rows: T[]) {
    for (const row of rows) this.#removed.delete(this.keyOf(row));
    const fresh = this.unlisted(this.rows, rows);
    if (fresh.length === 0) return;
    this.rows = this.joined(fresh, this.rows);
    if (this.isRefreshing || this.state === "idle") for (const row of fresh) this.#addedEarly.add(this.keyOf(row));
    if (this.state !== "idle") this.state = "ready";
  }

  /** Undefined when a newer request has overtaken it. */
  private async fetch(page: number): Promise<PageReply<T> | undefined> {
    this.message = "";
    try {
      const reply = await this.#requests.of(async () => this.load(page));
      if (reply && "failed" in reply) this.message = reply.failed || LOAD_FAILED;
      return reply;
    } catch (error) {
      taskFeedback.failed(error);
      this.message = LOAD_FAILED;
      return { failed: LOAD_FAILED };
    }
  }

  private joined(newer: readonly T[], older: readonly T[]): readonly T[] {
    return this.options.newestLast ? [...older, ...newer] : [...newer, ...older];
  }

  private noteLacking({ notFound = null, leftOut = null }: Lacking) {
    this.notFound = notFound;
    this.leftOut = leftOut;
  }

  private settle({ last }: { last: boolean }) {
    this.state = this.rows.length === 0 ? "empty" : "ready";
    this.more = last ? "end" : "idle";
  }

  /** The rows that are neither listed nor removed. */
  private unlisted(listed: readonly T[], rows: readonly T[]): T[] {
    const known = new Set([...this.#removed, ...listed.map(this.keyOf)]);
    return rows.filter((row) => !known.has(this.keyOf(row)) && known.add(this.keyOf(row)));
  }

  /** The old rows that follow the reloaded ones. Null when that isn't clear: a row above has moved down or gone. */
  private below(first: readonly T[], old: readonly T[]): readonly T[] | null {
    const last = first.map(this.keyOf).at(-1);
    const end = old.findIndex((row) => this.keyOf(row) === last);
    if (end < 0 || this.unlisted(first, old.slice(0, end)).length > 0) return null;
    return this.unlisted(first, old.slice(end));
  }
}
