import { TownTime } from "@/core/town_time";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { chooseRow } from "@/widgets/sheets/row_sheet";

interface Kind {
  /** The server's number for it. */
  type: number;
  /** Stands over the ones that can be chosen: this one, and so many before it. */
  title: string;
  earlier: number;
  key: (end: TownTime) => string;
  text: (end: TownTime) => string;
  /** A day in the period before. */
  before: (end: TownTime) => TownTime;
}

const dayOf = (end: TownTime) => end.format("YYYY-MM-DD");
const monthOf = (end: TownTime) => end.format("YYYY-MM");
const mondayOf = (end: TownTime) => DateTimeUtils.getWeekBeginEnd(end)[0];
/** The last day of its week that has come. */
const lastOf = (end: TownTime) => {
  const [sunday, now] = [mondayOf(end).add(6, "day"), today()];
  return sunday.at < now.at ? sunday : now;
};

const kinds = {
  天: { type: 1, title: "往期日报数据", earlier: 30, key: dayOf, text: dayOf, before: (end) => end.add(-1, "day") },
  周: {
    type: 2,
    title: "往期周报数据",
    earlier: 6,
    key: dayOf,
    text: (end) => `${mondayOf(end).format("YYYY/MM/DD")}-${lastOf(end).format("MM/DD")}`,
    before: (end) => mondayOf(end).add(-1, "day"),
  },
  月: {
    type: 3,
    title: "往期月报数据",
    earlier: 6,
    key: monthOf,
    text: monthOf,
    before: (end) => end.startOf("month").add(-1, "month"),
  },
  季: {
    type: 4,
    title: "往期季报数据",
    earlier: 6,
    key: (end) => `${end.year}#${Math.ceil(end.month / 3)}`,
    text: (end) => DateTimeUtils.getYYYYSEASON(end),
    before: (end) => end.startOf("month").add(-((end.month - 1) % 3) - 1, "month"),
  },
  年: {
    type: 5,
    title: "往期年报数据",
    earlier: 4,
    key: (end) => end.format("YYYY"),
    text: (end) => end.format("YYYY年"),
    before: (end) => end.startOf("year").add(-1, "year"),
  },
} satisfies Record<string, Kind>;

/** How long a period is. Which one it is, is told by a day in it: the last one, or today. */
export type Dimension = keyof typeof kinds;

export const today = TownTime.now;
/** What ended with today goes on with the day that has begun since. */
export const goingOn = (end: TownTime, before: string) => (dayOf(end) === before ? today() : end);

export const StatisticUtils = {
  getAllDimensions: () => Object.keys(kinds) as Dimension[],
  getType: (dimension: Dimension) => kinds[dimension].type,
  /** By which the server knows a period. */
  getKey: (dimension: Dimension, end: TownTime) => kinds[dimension].key(end),
  getText: (dimension: Dimension, end: TownTime) => kinds[dimension].text(end),
  /** The days of a week, as far as they have come; and those of the week before. */
  getWeekKeys: (end: TownTime) =>
    [end, kinds.周.before(end)].map((day) => `${dayOf(mondayOf(day))}#${dayOf(lastOf(day))}`),
  /** The periods up to now that can be chosen, the running one first. */
  getPeriods(dimension: Dimension): TownTime[] {
    const periods = [today()];
    while (periods.length <= kinds[dimension].earlier) periods.push(kinds[dimension].before(periods.at(-1)!));
    return periods;
  },
};

export const StatisticSwitchDimensionBottomSheet = {
  show: (current: Dimension) =>
    chooseRow({
      title: "切换维度",
      rows: StatisticUtils.getAllDimensions(),
      isCurrent: (dimension) => dimension === current,
      text: (dimension) => dimension,
    }),
};

export const StatisticDateTimeBottomSheet = {
  show(dimension: Dimension, current: TownTime) {
    const text = (end: TownTime) => StatisticUtils.getText(dimension, end);
    return chooseRow({
      title: kinds[dimension].title,
      rows: StatisticUtils.getPeriods(dimension),
      isCurrent: (end) => text(end) === text(current),
      text,
    });
  },
};
