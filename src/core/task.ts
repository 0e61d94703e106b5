import { makeAutoObservable } from "mobx";
import { keepFocusOnPage } from "./focus";
import { Layer } from "./layer";

/** What a failed load says where nobody knows more. */
export const LOAD_FAILED = "加载失败";

/** What a task shows while it runs and when it fails; the app says how. */
export const taskFeedback = {
  /** Shows that something is going on, perhaps for a page below the one on top, and returns what hides it. */
  busy:
    (_text: string, _page?: Layer | null): (() => void) =>
    () => {},
  failed: (_error: unknown) => {},
  /** The server has said no; a lost answer says nothing. */
  isRefusal: (_error: unknown): boolean => false,
  /** The words for users that an error stands for; empty when there are none. */
  reason: (_error: unknown): string => "",
};

class PageClosed extends Error {}

/** Waits for a call, and goes on only while the page that asked is still open. */
export type Ask = <T>(call: Promise<T> | T) => Promise<T>;

interface TaskOptions {
  /** The text of the loading overlay; an empty text shows the overlay alone. Not for a task that waits for a page. */
  busy?: string;
}

/**
 * One call at a time. A second run while one is going does nothing; an unexpected error becomes a message. A task made
 * by a page's logic belongs to that page: whatever stands behind an `ask` is not reached once the page has closed.
 */
export class Task<A extends unknown[] = []> {
  pending = false;
  private readonly page = Layer.making;

  constructor(
    private readonly work: (ask: Ask, ...args: A) => Promise<void>,
    private readonly options: TaskOptions = {},
  ) {
    makeAutoObservable<this, "work" | "page" | "options">(
      this,
      { work: false, page: false, options: false },
      { autoBind: true },
    );
  }

  async run(...args: A): Promise<void> {
    if (this.pending) return;
    this.pending = true;
    const keepFocus = keepFocusOnPage();
    const hide = this.options.busy === undefined ? undefined : taskFeedback.busy(this.options.busy, this.page);
    try {
      await this.work(this.ask, ...args);
    } catch (error) {
      if (!(error instanceof PageClosed)) taskFeedback.failed(error);
    } finally {
      hide?.();
      this.pending = false;
      globalThis.requestAnimationFrame?.(keepFocus); // drawn anew by then
    }
  }

  private async ask<T>(call: Promise<T> | T): Promise<T> {
    await Promise.allSettled([call]);
    if (this.page && !this.page.isOpen) throw new PageClosed();
    return call;
  }
}
