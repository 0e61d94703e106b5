import { computed, reaction } from "mobx";
import { serverNow } from "./server_time";

const MINUTE = 60_000;
const DAY = 1440 * MINUTE;
/** The town's time zone, UTC+8, which has no summer time. */
const OFFSET = 480 * MINUTE;

/** The server's format: "2026", "2026-12", "2026-12-29" or "2026-12-29 08:30:00". A text with a time zone doesn't match. */
const PLAIN = /^(\d{4})(?:[-/](\d{1,2})(?:[-/](\d{1,2})(?:[T ](\d{1,2}):(\d{2})(?::(\d{2})(?:\.\d+)?)?)?)?)?$/;

function read(text: string): number {
  const parts = PLAIN.exec(text);
  if (!parts) return Date.parse(text);
  const [, year = 0, month = 1, day = 1, hour = 0, minute = 0, second = 0] = parts;
  return Date.UTC(+year, +month - 1, +day, +hour, +minute, +second) - OFFSET;
}

const units = { year: "YYYY", month: "YYYY-MM", day: "YYYY-MM-DD" };
type Unit = keyof typeof units;

const today = computed(() => new TownTime(serverNow()).format(units.day));

/**
 * A date and time in the town's time zone, whatever the phone's is. Made from the server's text or from milliseconds; anything
 * else is invalid, and formats as "".
 */
export class TownTime {
  /** Milliseconds since 1970 (UTC). */
  readonly at: number;
  /** Shifted, so that its UTC fields give the town's time. */
  private readonly clock: Date;

  constructor(time: string | number | null | undefined) {
    this.at = typeof time === "string" ? read(time) : (time ?? Number.NaN);
    this.clock = new Date(this.at + OFFSET);
  }

  static now = () => new TownTime(serverNow());
  /** Its beginning. Views that use it render again after midnight, and not every minute. */
  static today = () => new TownTime(today.get());

  get isValid(): boolean {
    return !Number.isNaN(this.at);
  }
  get year(): number {
    return this.clock.getUTCFullYear();
  }
  /** 1 to 12. */
  get month(): number {
    return this.clock.getUTCMonth() + 1;
  }
  get day(): number {
    return this.clock.getUTCDate();
  }
  /** 0 is Sunday. */
  get weekday(): number {
    return this.clock.getUTCDay();
  }
  get hour(): number {
    return this.clock.getUTCHours();
  }
  get minute(): number {
    return this.clock.getUTCMinutes();
  }

  /** "YYYY-MM-DD HH:mm:ss"; a single letter has no leading zero. */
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

  /** The same for a pattern that begins with the month: a day of another year has its year before it. */
  formatDay(pattern = "MM月DD日"): string {
    return this.format(this.isSame("year", TownTime.today()) ? pattern : `YYYY年${pattern}`);
  }

  isSame(unit: Unit, other: TownTime): boolean {
    return this.format(units[unit]) === other.format(units[unit]);
  }

  startOf(unit: Unit): TownTime {
    return new TownTime(this.format(units[unit]));
  }

  /** The 31st becomes the last day of a shorter month. */
  add(count: number, unit: Unit): TownTime {
    if (unit === "day") return new TownTime(this.at + count * DAY);
    const to = new Date(this.clock);
    to.setUTCMonth(to.getUTCMonth() + count * (unit === "year" ? 12 : 1));
    if (to.getUTCDate() !== this.day) to.setUTCDate(0);
    return new TownTime(to.getTime() - OFFSET);
  }

  /** Calendar days, not 24 hours. */
  daysSince(other: TownTime): number {
    return (this.startOf("day").at - other.startOf("day").at) / DAY;
  }
}

/** Calls back after midnight, with the day before as "YYYY-MM-DD"; a minute late, to be after the server. Returns what ends it. */
export const onNewDay = (act: (before: string) => void) =>
  reaction(
    () => new TownTime(serverNow() - MINUTE).format(units.day),
    (_, before) => act(before),
  );
