import dayjs from "dayjs";
import type { Table } from "./store/table.ts";

/** In milliseconds, as all times here. */
export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** The current time. Tests and the desk can move it, so ask it and never `Date.now()`. */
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

  /** Milliseconds since a moment; infinite for one in the future, which the clock was set back from. */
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

  /** A clock that stands still at that moment. */
  at(moment: number): Clock {
    return new Clock(this.facts, () => moment - this.moved);
  }

  /** A moment as text, by default now. */
  stamp(ms = this.now()): string {
    return stamp(ms);
  }
}

const two = (digits: number) => (digits < 10 ? `0${digits}` : digits);

/** "2026-12-29 08:30:00", in the back end's time zone. By hand, as dayjs takes ten times as long and lists have hundreds. */
export function stamp(ms: number): string {
  const at = new Date(ms);
  return `${day(ms)} ${two(at.getHours())}:${two(at.getMinutes())}:${two(at.getSeconds())}`;
}
/** When a record was made and last changed. */
export const times = ({ createTime, updateTime }: { createTime: number; updateTime: number }) => ({
  createTime: stamp(createTime),
  updateTime: stamp(updateTime),
});
/** ISO 8601 with the time zone, for phones in another one. */
export const moment = (ms: number) => dayjs(ms).format();
export function day(ms: number): string {
  const at = new Date(ms);
  return `${at.getFullYear()}-${two(at.getMonth() + 1)}-${two(at.getDate())}`;
}
