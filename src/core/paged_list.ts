import { makeAutoObservable, observableRef } from "mobx";
import { Latest } from "./latest";

/** One page of rows; `last` when no further page follows. A failed page says why. */
export type PageReply<T> = { rows: readonly T[]; last: boolean } | { failed: string };

export type ListState = "idle" | "loading" | "ready" | "empty" | "failed";

/**
 * Rows that arrive page by page. Page number, filter and reply belong together: a refresh starts again at page 1 and
 * overtakes whatever is under way, a failed page is asked for again, and a row that is already listed is not doubled.
 */
export class PagedList<T> {
  rows: readonly T[] = [];
  /** Of the first page: what the list as a whole shows. */
  state: ListState = "idle";
  /** Of the next page: what stands below the rows. */
  more: "idle" | "loading" | "failed" | "end" = "idle";
  message = "";
  private page = 0;
  private readonly latest = new Latest();

  constructor(
    private readonly load: (page: number) => Promise<PageReply<T>>,
    private readonly keyOf: (row: T) => unknown = (row) => row,
  ) {
    makeAutoObservable<this, "load" | "keyOf" | "latest" | "page">(
      this,
      { rows: observableRef, load: false, keyOf: false, latest: false, page: false },
      { autoBind: true },
    );
  }

  /** Starts again at page 1. The rows that are there stay until the new ones have arrived. */
  async refresh(): Promise<void> {
    if (this.rows.length === 0) this.state = "loading";
    this.more = "idle";
    const reply = await this.fetch(1);
    if (!reply) return;
    if ("failed" in reply) {
      this.message = reply.failed;
      if (this.rows.length === 0) this.state = "failed";
      return;
    }
    this.page = 1;
    this.rows = this.distinct([], reply.rows);
    this.settle(reply.last);
  }

  async loadMore(): Promise<void> {
    if (this.state !== "ready" || this.more === "loading" || this.more === "end") return;
    this.more = "loading";
    const reply = await this.fetch(this.page + 1);
    if (!reply) return;
    if ("failed" in reply) {
      this.message = reply.failed;
      this.more = "failed";
      return;
    }
    this.page++;
    this.rows = this.distinct(this.rows, reply.rows);
    this.settle(reply.last);
  }

  /** For a new filter or keyword: nothing of the old rows stays, and the first page is loaded. */
  restart(): Promise<void> {
    this.clear();
    return this.refresh();
  }

  clear() {
    this.latest.drop();
    this.rows = [];
    this.page = 0;
    this.state = "idle";
    this.more = "idle";
  }

  /** Rows that the user changed elsewhere: `change` gives the new row, the same one, or null to remove it. */
  update(change: (row: T) => T | null) {
    const rows = this.rows.map(change).filter((row) => row !== null) as T[];
    if (rows.length === this.rows.length && rows.every((row, at) => row === this.rows[at])) return;
    this.rows = rows;
    if (rows.length === 0 && this.state === "ready") this.state = "empty";
  }

  /** Puts a row on top, unless it is already listed. */
  add(row: T) {
    this.rows = this.distinct([row], this.rows);
    this.state = "ready";
  }

  private async fetch(page: number): Promise<PageReply<T> | undefined> {
    const reply = (async () => this.load(page))();
    return this.latest.of(reply.catch((error: Error) => ({ failed: error.message })));
  }

  private settle(last: boolean) {
    this.state = this.rows.length === 0 ? "empty" : "ready";
    this.more = last ? "end" : "idle";
  }

  private distinct(before: readonly T[], rows: readonly T[]): T[] {
    const known = new Set(before.map(this.keyOf));
    const fresh = rows.filter((row) => !known.has(this.keyOf(row)) && known.add(this.keyOf(row)));
    return [...before, ...fresh];
  }
}
