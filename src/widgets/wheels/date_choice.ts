import dayjs from "dayjs";
import { makeAutoObservable } from "mobx";
import { VelmoraUtils } from "@/utils/velmora_utils";
import { steps } from "./steps";

export interface DateOptions {
  /** Where the wheels open; now when absent. */
  dateTime?: Date;
  /** Offers "至今" beside the years. */
  isUpNow?: boolean;
  isVisibleDay?: boolean;
}

const UP_NOW = "至今";
const SPAN = 50;

const labels = (first: number, last: number, mark: string) =>
  steps(first, last).map((number) => VelmoraUtils.zeroFill(number) + mark);

/** A date on three wheels; year, month and day are places on them. */
export class DateChoice {
  readonly years: readonly string[];
  readonly months = labels(1, 12, "月");
  readonly isVisibleDay: boolean;
  year: number;
  month: number;
  /** The day asked for; a short month shows its last one instead. */
  private wantedDay: number;
  private readonly start: dayjs.Dayjs;

  /** The years offered: 1 for those up to the date's, 2 for those from it on, anything else for both. */
  constructor(yearMode: number, { dateTime, isUpNow = false, isVisibleDay = true }: DateOptions = {}) {
    this.start = dayjs(dateTime);
    const first = this.start.year() - (yearMode === 2 ? 0 : SPAN - 1);
    const last = this.start.year() + (yearMode === 1 ? 0 : SPAN - 1);
    const years = labels(first, last, "年");
    if (isUpNow) years.splice(yearMode === 1 ? years.length : 0, 0, UP_NOW);
    this.years = years;
    this.isVisibleDay = isVisibleDay;
    this.year = years.indexOf(`${this.start.year()}年`);
    this.month = this.start.month();
    this.wantedDay = this.start.date() - 1;
    makeAutoObservable<this, "start">(this, { years: false, months: false, start: false }, { autoBind: true });
  }

  get isUpNow(): boolean {
    return this.years[this.year] === UP_NOW;
  }

  get days(): readonly string[] {
    const month = dayjs(new Date(Number.parseInt(this.years[this.year] ?? "", 10), this.month));
    return labels(1, month.daysInMonth(), "日");
  }

  get day(): number {
    return Math.min(this.wantedDay, this.days.length - 1);
  }

  turnYear(at: number) {
    const wasUpNow = this.isUpNow;
    this.year = at;
    if (!wasUpNow || this.isUpNow) return;
    this.month = this.start.month();
    this.wantedDay = this.start.date() - 1;
  }

  turnMonth(at: number) {
    this.month = at;
  }

  turnDay(at: number) {
    this.wantedDay = at;
  }

  /** The day that a short month has put in place stays; one that was only passed on the way changes nothing. */
  rest() {
    this.wantedDay = this.day;
  }

  /** 2024年03月05日, 2024年03月 or 至今. */
  get text(): string {
    if (this.isUpNow) return UP_NOW;
    return `${this.years[this.year]}${this.months[this.month]}${this.isVisibleDay ? this.days[this.day] : ""}`;
  }
}
