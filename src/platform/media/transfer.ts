import { makeAutoObservable } from "mobx";

/** In which nothing moves: then the storage has gone, and must not hold the screen for good. */
const SILENCE = 60_000;

/** Files on their way out: whoever shows them reads how far they are, and may call them off. */
export class Transfer {
  private gone = 0;
  private part = 0;
  private silence?: ReturnType<typeof setTimeout>;
  private readonly ending = new AbortController();
  isCancelled = false;

  constructor(private readonly files = 1) {
    makeAutoObservable<this, "silence" | "ending" | "files">(
      this,
      { silence: false, ending: false, signal: false, files: false },
      { autoBind: true },
    );
  }

  get signal(): AbortSignal {
    return this.ending.signal;
  }

  /** Of all files, from 0 to 1. */
  get share(): number {
    return Math.min(1, (this.gone + this.part) / this.files);
  }

  /** Which part of the present file has gone out. */
  sent(part: number) {
    this.part = part;
    clearTimeout(this.silence);
    this.silence = setTimeout(() => this.ending.abort(), SILENCE);
  }

  /** The present file has arrived, or failed. */
  ended() {
    clearTimeout(this.silence);
    this.gone++;
    this.part = 0;
  }

  cancel() {
    this.isCancelled = true;
    this.ending.abort();
  }
}
