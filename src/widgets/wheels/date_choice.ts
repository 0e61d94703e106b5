import { makeAutoObservable } from "mobx";
import { TownTime } from "@/core/town_time";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { steps } from "./steps";

export interface DateOptions {
  /** What is stored, on which the wheels open: a date as the server writes it, also a year or month alone, or "至今". */
  current?: string | null;
  /** Where they open when nothing is stored, and the date that the year mode counts from; now when absent. */
  dateTime?: TownTime;
  /** Offers "至今" beside the years. */
  isUpNow?: boolean;
  isVisibleDay?: boolean;
  /** The years offered, in place of those that the mode gives. */
  years?: [first: number, last: number];
  /** False ends the wheels with today. */
  isFuture?: boolean;
}

const UP_NOW = "至今";
/** Years offered: who is seventy had their first job long ago, while no post is planned that far ahead. */
const PAST = 75;
const AHEAD = 50;

const labels = (first: number, last: number, mark: string) =>
  steps(first, last).map((number) => VelmoraUtils.zeroFill(number) + mark);

/** Of a choice, 2006年05月01日, what is stored: 2006-05-01. */
export const plainDate = (chosen: string) => chosen.match(/\d+/g)?.join("-") ?? chosen;

/** The years of a mode: 1 for those up to the date's, 2 for those from it on, anything else for both. */
const yearsOf = (mode: number, year: number): [number, number] => [
  year - (mode === 2 ? 0 : PAST - 1),
  year + (mode === 1 ? 0 : AHEAD - 1),
];

/** A date on three wheels; year, month and day are places on them. */
export class DateChoice {
  readonly years: readonly string[];
  readonly isVisibleDay: boolean;
  year: number;
  /** What was asked for; a year or month that ends before it shows its last one instead. */
  private wantedMonth = 0;
  private wantedDay = 0;
  private readonly start: TownTime;
  /** The last day offered. */
  private readonly end: TownTime;

  constructor(yearMode: number, options: DateOptions = {}) {
    const { current, isUpNow = false, isVisibleDay = true, isFuture = true } = options;
    const today = TownTime.now();
    const usual = options.dateTime ?? today;
    const stored = new TownTime(current);
    this.start = stored.isValid ? stored : usual;
    const [first, last] = options.years ?? yearsOf(yearMode, usual.year);
    // What is stored is offered in any case.
    const from = Math.min(first, this.start.year);
    const to = Math.max(isFuture ? last : Math.min(last, today.year), this.start.year);
    this.end = isFuture ? new TownTime(`${to}-12-31`) : today;

    const years = labels(from, to, "年");
    if (isUpNow) years.splice(yearMode === 1 ? years.length : 0, 0, UP_NOW);
    this.years = years;
    this.isVisibleDay = isVisibleDay;
    this.year = years.indexOf(isUpNow && current === UP_NOW ? UP_NOW : `${this.start.year}年`);
    this.restart();
    makeAutoObservable<this, "start" | "end">(this, { years: false, start: false, end: false }, { autoBind: true });
  }

  get isUpNow(): boolean {
    return this.years[this.year] === UP_NOW;
  }

  get months(): readonly string[] {
    return labels(1, this.shownYear === this.end.year ? this.end.month : 12, "月");
  }

  get month(): number {
    return Math.min(this.wantedMonth, this.months.length - 1);
  }

  get days(): readonly string[] {
    const month = new TownTime(`${this.shownYear}-${this.month + 1}`);
    const last = month.isSame("month", this.end) ? this.end : month.add(1, "month").add(-1, "day");
    return labels(1, last.day, "日");
  }

  get day(): number {
    return Math.min(this.wantedDay, this.days.length - 1);
  }

  turnYear(at: number) {
    const wasUpNow = this.isUpNow;
    this.year = at;
    if (wasUpNow && !this.isUpNow) this.restart();
  }

  turnMonth(at: number) {
    this.wantedMonth = at;
  }

  turnDay(at: number) {
    this.wantedDay = at;
  }

  /** What a short month has put in place stays; one that was only passed on the way changes nothing. */
  rest() {
    this.wantedMonth = this.month;
    this.wantedDay = this.day;
  }

  /** 2024年03月05日, 2024年03月 or 至今. */
  get text(): string {
    if (this.isUpNow) return UP_NOW;
    return `${this.years[this.year]}${this.months[this.month]}${this.isVisibleDay ? this.days[this.day] : ""}`;
  }

  private get shownYear(): number {
    return Number.parseInt(this.years[this.year] ?? "", 10);
  }

  private restart() {
    this.wantedMonth = this.start.month - 1;
    this.wantedDay = this.start.day - 1;
  }
}
