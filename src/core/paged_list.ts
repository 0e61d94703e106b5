import { makeAutoObservable, observableRef } from "mobx";
import { Latest } from "./latest";
import { LOAD_FAILED, taskFeedback } from "./task";

/**
 * One page of rows; `last` when no further page follows, `total` where the server counts them all, `notFound` what of a search none of
 * them has. A failed page says why.
 */
export type PageReply<T> =
  { rows: readonly T[]; last: boolean; total?: number | null; notFound?: string | null } | { failed: string | null };

export type ListState = "idle" | "loading" | "ready" | "empty" | "failed";

interface ListOptions {
  /** The newest row stands last and further pages go above: page 1 holds the newest rows, each page its oldest row first. */
  newestLast?: boolean;
}

/**
 * Rows that arrive page by page. Page number, filter and reply belong together: a refresh starts again at page 1 and
 * overtakes whatever is under way, a failed page is asked for again, and a row that is already listed is not doubled. Nor is
 * one skipped after others have gone, which moves the server's later pages up.
 */
export class PagedList<T> {
  rows: readonly T[] = [];
  /** Of the first page: what the list as a whole shows. */
  state: ListState = "idle";
  /** Of the next page: what stands below the rows. */
  more: "idle" | "loading" | "failed" | "end" = "idle";
  /** The first page is being asked for, with or without rows to be seen meanwhile. */
  isRefreshing = false;
  /** What was searched for and none of the rows has: they answer the rest. */
  notFound = "";
  /** Why the last load failed; empty when it did not. */
  message = "";
  private page = 0;
  /** What went since the first page was asked for. */
  private readonly gone = new Set<unknown>();
  /** What was added before the first page had come. */
  private readonly late = new Set<unknown>();
  private readonly latest = new Latest();
  private readonly renewals = new Latest();

  constructor(
    private readonly load: (page: number) => Promise<PageReply<T>>,
    readonly keyOf: (row: T) => unknown = (row) => row,
    readonly options: ListOptions = {},
  ) {
    makeAutoObservable<this, "load" | "latest" | "renewals" | "page" | "gone" | "late">(
      this,
      {
        rows: observableRef,
        load: false,
        keyOf: false,
        options: false,
        latest: false,
        renewals: false,
        page: false,
        gone: false,
        late: false,
      },
      { autoBind: true },
    );
  }

  /** Starts again at page 1. The rows that are there stay until the new ones have arrived, those of a history for good. */
  async refresh(): Promise<void> {
    if (this.options.newestLast && this.state === "ready" && !this.isRefreshing) return this.loadNewer();
    if (this.rows.length === 0 || this.state === "idle") this.state = "loading";
    if (this.more === "loading") this.more = "idle";
    this.isRefreshing = true;
    this.renewals.drop();
    this.gone.clear();
    const reply = await this.fetch(1);
    if (!reply) return;
    this.isRefreshing = false;
    const late = this.rows.filter((row) => this.late.has(this.keyOf(row)));
    this.late.clear();
    if ("failed" in reply) {
      this.state = this.rows.length === 0 ? "failed" : "ready";
      return;
    }
    this.page = 1;
    this.notFound = reply.notFound ?? "";
    const rows = this.fresh([], reply.rows);
    this.rows = this.joined(this.fresh(rows, late), rows);
    this.settle(reply);
  }

  /** Takes in what has come meanwhile at the newest end, and keeps everything that is there in its place. */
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
      else if (this.fresh(rows, [row]).length > 0) rows.splice(++before, 0, row);
    }
    if (rows.length > this.rows.length) this.rows = rows;
  }

  /**
   * For rows that change on the server, and then move to the top: takes the first pages anew, or all that are here, without a
   * sign. Rows below them stay as they are; where the first pages don't tell which those are, all are taken. False when that failed.
   */
  async refreshSilently(atMost = Number.POSITIVE_INFINITY): Promise<boolean> {
    if (this.page === 0 || this.isRefreshing) {
      if (this.state !== "idle") await this.refresh();
      return this.state !== "failed";
    }
    const count = Math.min(atMost, this.page);
    const before = this.rows;
    const ask = () => Promise.all(Array.from({ length: count }, async (_, at) => this.load(at + 1)));
    const replies = await this.renewals.of(ask).catch(() => null);
    if (!replies) return replies === undefined; // overtaken
    const pages = replies.filter((reply) => "rows" in reply);
    if (pages.length < count) return false;
    if (this.rows !== before) return this.refreshSilently(atMost); // what has changed here meanwhile is newer
    this.gone.clear();
    const rows = this.fresh(
      [],
      pages.flatMap(({ rows }) => rows),
    );
    const below = count < this.page ? this.below(rows, before) : [];
    if (!below) return this.refreshSilently();
    this.rows = [...rows, ...below];
    if (count === this.page) this.settle(pages.at(-1)!);
    return true;
  }

  /** Does nothing while a refresh is under way, whose reply it would overtake. */
  async loadMore(): Promise<void> {
    if (this.state !== "ready" || this.isRefreshing || this.more === "loading" || this.more === "end") return;
    this.more = "loading";
    const next = this.page + 1;
    let found: readonly T[] = [];
    let last = false;
    // Back to a page that begins with what is here: between it and the next one nothing is left out.
    for (let page = next, meets = false; !meets; page--) {
      const reply = await this.fetch(page);
      if (!reply) return;
      if ("failed" in reply) {
        this.more = "failed";
        return;
      }
      const { rows } = reply;
      const first = this.options.newestLast ? rows.slice(-1) : rows.slice(0, 1);
      const isKnown = this.fresh(this.rows, first).length === 0;
      meets = page === 1 || (rows.length > 0 && isKnown);
      if (page === next) last = reply.last || (isKnown && rows.length <= 1);
      found = this.joined(rows, found);
    }
    this.page = next;
    const fresh = this.fresh(this.rows, found);
    this.rows = this.joined(this.rows, fresh);
    this.settle({ last });
    if (fresh.length === 0) await this.loadMore(); // what came has moved the pages down
  }

  /** For a new filter or keyword: nothing of the old rows stays, and the first page is loaded. */
  restart(): Promise<void> {
    this.clear();
    return this.refresh();
  }

  clear() {
    this.latest.drop();
    this.renewals.drop();
    this.gone.clear();
    this.late.clear();
    this.rows = [];
    this.page = 0;
    this.state = "idle";
    this.more = "idle";
    this.isRefreshing = false;
  }

  /** Rows that the user changed elsewhere: `change` gives the new row, the same one, or null to remove it. */
  update(change: (row: T) => T | null) {
    const rows = this.rows.flatMap((row) => {
      const changed = change(row);
      if (changed !== null) return [changed];
      this.gone.add(this.keyOf(row));
      return [];
    });
    if (rows.length === this.rows.length && rows.every((row, at) => row === this.rows[at])) return;
    this.rows = rows;
    if (rows.length > 0 || this.state !== "ready") return;
    if (this.more === "end") this.state = "empty";
    else void this.refresh(); // the server has more than what was listed
  }

  /** Brings rows into their order that came in another one. */
  sort(compare: (a: T, b: T) => number) {
    if (this.rows.some((row, at) => at > 0 && compare(this.rows[at - 1]!, row) > 0))
      this.rows = [...this.rows].sort(compare);
  }

  /** Puts rows where the newest stand, but for those already listed. A list that nobody has asked for is still to be loaded. */
  add(...rows: T[]) {
    for (const row of rows) this.gone.delete(this.keyOf(row));
    const fresh = this.fresh(this.rows, rows);
    if (fresh.length === 0) return;
    this.rows = this.joined(fresh, this.rows);
    if (this.isRefreshing || this.state === "idle") for (const row of fresh) this.late.add(this.keyOf(row));
    if (this.state !== "idle") this.state = "ready";
  }

  /** The reply, or undefined when a newer request has overtaken it. */
  private async fetch(page: number): Promise<PageReply<T> | undefined> {
    this.message = "";
    try {
      const reply = await this.latest.of(async () => this.load(page));
      if (reply && "failed" in reply) this.message = reply.failed || LOAD_FAILED;
      return reply;
    } catch (error) {
      taskFeedback.failed(error);
      this.message = LOAD_FAILED;
      return { failed: LOAD_FAILED };
    }
  }

  /** With the newer ones where the newest stand. */
  private joined(newer: readonly T[], older: readonly T[]): readonly T[] {
    return this.options.newestLast ? [...older, ...newer] : [...newer, ...older];
  }

  private settle({ last }: { last: boolean }) {
    this.state = this.rows.length === 0 ? "empty" : "ready";
    this.more = last ? "end" : "idle";
  }

  /** Those that are neither listed nor gone. */
  private fresh(listed: readonly T[], rows: readonly T[]): T[] {
    const known = new Set([...this.gone, ...listed.map(this.keyOf)]);
    return rows.filter((row) => !known.has(this.keyOf(row)) && known.add(this.keyOf(row)));
  }

  /** The old rows below a new beginning. Null when others may have come between: all that stood above its end is still there else. */
  private below(first: readonly T[], old: readonly T[]): readonly T[] | null {
    const last = first.map(this.keyOf).at(-1);
    const end = old.findIndex((row) => this.keyOf(row) === last);
    if (end < 0 || this.fresh(first, old.slice(0, end)).length > 0) return null;
    return this.fresh(first, old.slice(end));
  }
}
