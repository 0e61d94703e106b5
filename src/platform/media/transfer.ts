import { makeAutoObservable } from "mobx";

/** In milliseconds without progress, after which a try is given up. */
const SILENCE = 60_000;

/** An upload of one or more files: its progress, and how to cancel it. */
export class Transfer {
  private done = 0;
  private part = 0;
  private silence?: ReturnType<typeof setTimeout>;
  private ending = new AbortController();
  isCancelled = false;

  constructor(private readonly files = 1) {
    makeAutoObservable<this, "silence" | "ending" | "files">(
      this,
      { silence: false, ending: false, signal: false, files: false },
      { autoBind: true },
    );
  }

  /** Ends the try that runs; the next one has its own. */
  get signal(): AbortSignal {
    return this.ending.signal;
  }

  /** The progress, from 0 to 1. */
  get share(): number {
    return Math.min(1, (this.done + this.part) / this.files);
  }

  /** The progress of the current file, from 0 to 1. */
  sent(part: number) {
    this.part = part;
    clearTimeout(this.silence);
    this.silence = setTimeout(() => this.giveUp(), SILENCE);
  }

  private giveUp() {
    this.ending.abort();
    this.ending = new AbortController();
  }

  /** The current file has been sent, or has failed. */
  ended() {
    clearTimeout(this.silence);
    this.done++;
    this.part = 0;
  }

  cancel() {
    this.isCancelled = true;
    this.ending.abort();
  }
}
