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

// These are made by hand, as dayjs takes ten times as long and lists have thousands.

const hour = (at: Date) => `${two(at.getHours())}:${two(at.getMinutes())}:${two(at.getSeconds())}`;

/** "2026-12-29 08:30:00", in the back end's time zone. */
export const stamp = (ms: number): string => `${day(ms)} ${hour(new Date(ms))}`;
/** When a record was made and last changed. */
export const times = ({ createTime, updateTime }: { createTime: number; updateTime: number }) => ({
  createTime: stamp(createTime),
  updateTime: stamp(updateTime),
});
/** "2026-12-29T08:30:00+08:00", for phones in another time zone. */
export function moment(ms: number): string {
  const at = new Date(ms);
  const ahead = -at.getTimezoneOffset();
  const zone = `${two(Math.floor(Math.abs(ahead) / 60))}:${two(Math.abs(ahead) % 60)}`;
  return `${day(ms)}T${hour(at)}${ahead < 0 ? "-" : "+"}${zone}`;
}
export function day(ms: number): string {
  const at = new Date(ms);
  return `${at.getFullYear()}-${two(at.getMonth() + 1)}-${two(at.getDate())}`;
}
