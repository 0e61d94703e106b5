import dayjs from "dayjs";
import type { Table } from "./store/table.ts";

/** In milliseconds, as all times here. */
export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** The world's time: the real one, moved on by as much as a test or the desk asked for. */
export class Clock {
  private moved: number;

  constructor(
    private readonly facts: Table<number>,
    private readonly realNow: () => number,
  ) {
    this.moved = facts.get("ahead") ?? 0;
  }

  now(): number {
    return this.realNow() + this.moved;
  }

  /** How long ago a moment was. One still to come, after the clock was set back, is long past. */
  age(at: number): number {
    const age = this.now() - at;
    return age < 0 ? Number.POSITIVE_INFINITY : age;
  }

  advance(ms: number): void {
    this.moved += ms;
    this.facts.set("ahead", this.moved);
  }

  reset(): void {
    this.advance(-this.moved);
  }

  /** For what happened at another moment: it stands still there. */
  at(moment: number): Clock {
    return new Clock(this.facts, () => moment - this.moved);
  }

  /** Now, or another moment, as the app reads it. */
  stamp(ms = this.now()): string {
    return stamp(ms);
  }
}

const two = (digits: number) => (digits < 10 ? `0${digits}` : digits);

/** A moment as the app reads it, in the back end's own time zone. Lists tell hundreds: a library would take ten times as long. */
export function stamp(ms: number): string {
  const at = new Date(ms);
  return `${day(ms)} ${two(at.getHours())}:${two(at.getMinutes())}:${two(at.getSeconds())}`;
}
/** The same with its time zone: a phone in another one shows the hour that is meant. */
export const moment = (ms: number) => dayjs(ms).format();
export function day(ms: number): string {
  const at = new Date(ms);
  return `${at.getFullYear()}-${two(at.getMonth() + 1)}-${two(at.getDate())}`;
}
