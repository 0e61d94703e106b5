import type { PropKind } from "../../src/shared/prop_kind.ts";
import type { Holds } from "./world.ts";

/** On sale for 岚豆: so many uses or cards of one kind. */
interface Good {
  id: number;
  kind: PropKind;
  num: number;
  holds: Holds;
  originalPrice: number;
  currentPrice: number;
}

export const NAMES: Record<PropKind, string> = { REFRESH: "简历刷新", CHAT: "搜索畅聊卡", EXPOSURE: "曝光卡" };

/** What each refresh is good for, bought or won. */
export const REFRESHING: Holds = { days: 1, times: 0, exposure: 0 };

const refresh = (id: number, num: number, each: number): Good => ({
  id,
  kind: "REFRESH",
  num,
  holds: REFRESHING,
  originalPrice: num * 6,
  currentPrice: num * each,
});
const chat = (id: number, times: number, originalPrice: number, currentPrice: number): Good => ({
  id,
  kind: "CHAT",
  num: 1,
  holds: { days: 30, times, exposure: 0 },
  originalPrice,
  currentPrice,
});
const exposure = (id: number, days: number, talents: number, originalPrice: number, currentPrice: number): Good => ({
  id,
  kind: "EXPOSURE",
  num: 1,
  holds: { days, times: 0, exposure: talents },
  originalPrice,
  currentPrice,
});

export const GOODS: readonly Good[] = [
  refresh(1, 1, 6),
  refresh(2, 3, 5),
  refresh(3, 7, 4),
  chat(11, 10, 50, 30),
  chat(12, 30, 150, 80),
  chat(13, 100, 500, 240),
  chat(14, 300, 1500, 648),
  exposure(21, 3, 100, 98, 68),
  exposure(22, 7, 300, 198, 128),
  exposure(23, 15, 800, 398, 238),
];

export const goodOut = ({ id, kind, num, holds, originalPrice, currentPrice }: Good) => ({
  id,
  name: NAMES[kind],
  originalPrice,
  currentPrice,
  buyNum: 1,
  relation: [
    {
      num,
      card: {
        propName: NAMES[kind],
        price: currentPrice / num,
        days: holds.days,
        exposure: holds.exposure,
        usedExpire: holds.days,
        times: holds.times,
      },
    },
  ],
});
