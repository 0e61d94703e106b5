import { reaction } from "mobx";
import { serverNow } from "./server_time";

const MINUTE = 60_000;
const DAY = 1440 * MINUTE;
/** Of UTC, all year: there is no summer time. */
const AHEAD = 480 * MINUTE;

/** As the server writes it: a date, or the beginning of one, maybe with a time. Whatever names its own zone is no match. */
const PLAIN = /^(\d{4})(?:[-/](\d{1,2})(?:[-/](\d{1,2})(?:[T ](\d{1,2}):(\d{2})(?::(\d{2})(?:\.\d+)?)?)?)?)?$/;

function read(text: string): number {
  const parts = PLAIN.exec(text);
  if (!parts) return Date.parse(text);
  const [, year = 0, month = 1, day = 1, hour = 0, minute = 0, second = 0] = parts;
  return Date.UTC(+year, +month - 1, +day, +hour, +minute, +second) - AHEAD;
}

const units = { year: "YYYY", month: "YYYY-MM", day: "YYYY-MM-DD" };
type Unit = keyof typeof units;

/**
 * A moment by the town's clock and calendar: what happens there is shown and chosen in its time, wherever the phone is and whatever
 * its zone. Made of a text of the server's or of milliseconds; anything else is no time, and shows as nothing.
 */
export class TownTime {
  /** In milliseconds, as everywhere. */
  readonly at: number;
  /** The town's clock, in the place of UTC's. */
  private readonly clock: Date;

  constructor(time: string | number | null | undefined) {
    this.at = typeof time === "string" ? read(time) : (time ?? Number.NaN);
    this.clock = new Date(this.at + AHEAD);
  }

  static now = () => new TownTime(serverNow());

  get isValid(): boolean {
    return !Number.isNaN(this.at);
  }
  get year(): number {
    return this.clock.getUTCFullYear();
  }
  /** From 1 on. */
  get month(): number {
    return this.clock.getUTCMonth() + 1;
  }
  get day(): number {
    return this.clock.getUTCDate();
  }
  /** From Sunday on, which is 0. */
  get weekday(): number {
    return this.clock.getUTCDay();
  }
  get hour(): number {
    return this.clock.getUTCHours();
  }
  get minute(): number {
    return this.clock.getUTCMinutes();
  }

  /** Such as "YYYY-MM-DD HH:mm:ss"; a single letter leaves out the zero in front. */
  format(pattern: string): string {
    if (!this.isValid) return "";
    const { year, month, day, hour, minute } = this;
    const parts: Record<string, number> = {
      Y: year,
      M: month,
      D: day,
      H: hour,
      m: minute,
      s: this.clock.getUTCSeconds(),
    };
    return pattern.replace(/YYYY|([MDHms])\1?/g, (letters) => String(parts[letters[0]!]).padStart(letters.length, "0"));
  }

  isSame(unit: Unit, other: TownTime): boolean {
    return this.format(units[unit]) === other.format(units[unit]);
  }

  startOf(unit: Unit): TownTime {
    return new TownTime(this.format(units[unit]));
  }

  /** At the same time of day; the last day of a month that is too short. */
  add(count: number, unit: Unit): TownTime {
    if (unit === "day") return new TownTime(this.at + count * DAY);
    const to = new Date(this.clock);
    to.setUTCMonth(to.getUTCMonth() + count * (unit === "year" ? 12 : 1));
    if (to.getUTCDate() !== this.day) to.setUTCDate(0);
    return new TownTime(to.getTime() - AHEAD);
  }

  /** How many midnights lie between. */
  daysSince(other: TownTime): number {
    return (this.startOf("day").at - other.startOf("day").at) / DAY;
  }
}

/**
 * Calls back whenever a day has begun, with the one that was today until then, as "yyyy-MM-dd". A minute late: by then it has begun
 * for the server, too. Hands back how to end that.
 */
export const onNewDay = (act: (before: string) => void) =>
  reaction(
    () => new TownTime(serverNow() - MINUTE).format(units.day),
    (_, before) => act(before),
  );
