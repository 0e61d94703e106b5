import { type RecruitmentStatisticModel, RecruitmentStatisticTodayModel } from "@/model/recruit_statistic_model";

type Counter = Exclude<keyof RecruitmentStatisticModel, "dateStr" | "toJson" | "with">;

/** What is shown, and the counters that it is the sum of. */
type Item = readonly [title: string, ...counters: Counter[]];

/** How often something happened in a period, and in the one before. */
export interface Figure {
  title: string;
  count: number;
  previous: number;
}

export interface FigureGroup {
  title: string;
  icon: string;
  items: Figure[];
}

const groups: { title: string; icon: string; items: Item[] }[] = [
  {
    title: "查看",
    icon: "assets/image_recruit/statistic_board_icon_1.png",
    items: [
      ["我看过", "lookFromMe"],
      ["看过我", "lookToMe"],
    ],
  },
  {
    title: "沟通",
    icon: "assets/image_recruit/statistic_board_icon_2.png",
    items: [
      ["我沟通", "gtFromMe"],
      ["我打招呼", "dzhFromMe"],
      ["人才打招呼", "dzhToMe"],
    ],
  },
  {
    title: "交换过",
    icon: "assets/image_recruit/statistic_board_icon_3.png",
    items: [
      ["合计", "getResume", "exchangePhone", "exchangeWechat"],
      ["获取简历", "getResume"],
      ["交换电话", "exchangePhone"],
      ["交换微信", "exchangeWechat"],
    ],
  },
  {
    title: "面试",
    icon: "assets/image_recruit/statistic_board_icon_4.png",
    items: [
      ["邀约面试", "interviewInvitation"],
      ["接受面试", "interviewAgree"],
    ],
  },
];

/** The cards of somebody's day. */
const cards: Item[] = [
  ["我看过", "lookFromMe"],
  ["看过我", "lookToMe"],
  ["我打招呼", "dzhFromMe"],
  ["人才新招呼", "dzhToMe"],
  ["我沟通", "gtFromMe"],
  ["收获简历", "getResume"],
  ["交换电话/微信", "exchangePhone", "exchangeWechat"],
  ["接受面试", "interviewAgree"],
];

type Records = readonly (RecruitmentStatisticModel | null)[];

/** What is missing counts nothing. */
const sum = (records: Records, counters: readonly Counter[]) =>
  records.reduce((sum, record) => counters.reduce((sum, counter) => sum + (record?.[counter] ?? 0), sum), 0);

/** The records of a period are added up. */
export const groupsOf = (current: Records = [], previous: Records = []): FigureGroup[] =>
  groups.map(({ items, ...group }) => ({
    ...group,
    items: items.map(([title, ...counters]) => ({
      title,
      count: sum(current, counters),
      previous: sum(previous, counters),
    })),
  }));

/** Where nobody knows about yesterday, it was like today. */
export const cardsOf = ({ today, yesterDay } = new RecruitmentStatisticTodayModel()): Figure[] =>
  cards.map(([title, ...counters]) => {
    const isKnown = counters.every((counter) => typeof yesterDay?.[counter] === "number");
    return { title, count: sum([today], counters), previous: sum([isKnown ? yesterDay : today], counters) };
  });
