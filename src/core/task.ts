import { makeAutoObservable } from "mobx";
import { keepFocusOnPage } from "./focus";
import { Layer } from "./layer";

/** The message of a failed load when there is no better one. */
export const LOAD_FAILED = "加载失败";

/** How tasks show loading and errors. Set by the app in config.ts, since `core` has no widgets. */
export const taskFeedback = {
  /** Shows the loading overlay, over `page` if given; returns what hides it. */
  busy:
    (_text: string, _page?: Layer | null): (() => void) =>
    () => {},
  failed: (_error: unknown) => {},
  /** The server has refused; not true of a lost answer. */
  isRefusal: (_error: unknown): boolean => false,
  /** A refusal that another try would only bring again. */
  isFinal: (_error: unknown): boolean => false,
  /** The error message for the user; empty when there is none. */
  reason: (_error: unknown): string => "",
};

class PageClosed extends Error {}

/** Awaits a call; when the page has closed meanwhile, the task ends there. */
export type Ask = <T>(call: Promise<T> | T) => Promise<T>;

interface TaskOptions {
  /** Shows the loading overlay with this text, or "" for none, for the whole run. Not for a task that opens a page. */
  busy?: string;
}

/**
 * An async action, for a button say: `new Task(async (ask) => { await ask(call); … })`. A second `run` meanwhile does nothing, an
 * error is shown as a toast, and the code after an `ask` runs only while the page is open.
 */
export class Task<A extends unknown[] = []> {
  pending = false;
  readonly #page = Layer.making;

  constructor(
    private readonly work: (ask: Ask, ...args: A) => Promise<void>,
    private readonly options: TaskOptions = {},
  ) {
    makeAutoObservable<this, "work" | "options">(this, { work: false, options: false }, { autoBind: true });
  }

  async run(...args: A): Promise<void> {
    if (this.pending) return;
    this.pending = true;
    const keepFocus = keepFocusOnPage();
    const hide = this.options.busy === undefined ? undefined : taskFeedback.busy(this.options.busy, this.#page);
    try {
      await this.work(this.ask, ...args);
    } catch (error) {
      if (!(error instanceof PageClosed)) taskFeedback.failed(error);
    } finally {
      hide?.();
      this.pending = false;
      globalThis.requestAnimationFrame?.(keepFocus); // after the next render
    }
  }

  private async ask<T>(call: Promise<T> | T): Promise<T> {
    await Promise.allSettled([call]);
    if (this.#page && !this.#page.isOpen) throw new PageClosed();
    return call;
  }
}
