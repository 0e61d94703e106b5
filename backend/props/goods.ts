import { Dignity } from "../../src/shared/codes.ts";
import { type PropKind, propKinds } from "../../src/shared/prop_kind.ts";
import type { Holds } from "./world.ts";

export type WorksFor = "resume" | "post" | "chats";

/** All that sets one kind of prop apart from the others: no other file asks which kind it is. */
interface Kind {
  name: string;
  /** The role that buys and uses it. */
  dignity: Dignity;
  /**
   * It puts a resume or a post first in lists, or pays for new chats. What works for a post ends when that closes, and the days that
   * are left come back; all else of a recruiter's waits while they are disabled or banned.
   */
  worksFor: WorksFor;
  /** Expires so many days after it was bought, and again after the first of a bundle was used; null for never. */
  keeps: number | null;
  /** On sale for 岚豆: so many at once, and what each holds. What holds `times` ends with the last of them. */
  goods: readonly { id: number; num: number; holds: Holds; originalPrice: number; currentPrice: number }[];
}

/** What each refresh is good for, bought or won. */
export const REFRESHING: Holds = { days: 1, times: 0, exposure: 0 };

export const KINDS: Record<PropKind, Kind> = {
  REFRESH: {
    name: "简历刷新",
    dignity: Dignity.jobSeeker,
    worksFor: "resume",
    keeps: 365,
    goods: [
      { id: 1, num: 1, holds: REFRESHING, originalPrice: 6, currentPrice: 6 },
      { id: 2, num: 3, holds: REFRESHING, originalPrice: 18, currentPrice: 15 },
      { id: 3, num: 7, holds: REFRESHING, originalPrice: 42, currentPrice: 28 },
    ],
  },
  CHAT: {
    name: "搜索畅聊卡",
    dignity: Dignity.recruiter,
    worksFor: "chats",
    keeps: null,
    goods: [
      { id: 11, num: 1, holds: { days: 30, times: 10, exposure: 0 }, originalPrice: 50, currentPrice: 30 },
      { id: 12, num: 1, holds: { days: 30, times: 30, exposure: 0 }, originalPrice: 150, currentPrice: 80 },
      { id: 13, num: 1, holds: { days: 30, times: 100, exposure: 0 }, originalPrice: 500, currentPrice: 240 },
      { id: 14, num: 1, holds: { days: 30, times: 300, exposure: 0 }, originalPrice: 1500, currentPrice: 648 },
    ],
  },
  EXPOSURE: {
    name: "曝光卡",
    dignity: Dignity.recruiter,
    worksFor: "post",
    keeps: null,
    goods: [
      { id: 21, num: 1, holds: { days: 3, times: 0, exposure: 100 }, originalPrice: 98, currentPrice: 68 },
      { id: 22, num: 1, holds: { days: 7, times: 0, exposure: 300 }, originalPrice: 198, currentPrice: 128 },
      { id: 23, num: 1, holds: { days: 15, times: 0, exposure: 800 }, originalPrice: 398, currentPrice: 238 },
    ],
  },
};

export const GOODS = propKinds.flatMap((kind) => KINDS[kind].goods.map((good) => ({ kind, ...good })));
for (const [place, { id }] of GOODS.entries())
  if (GOODS.findIndex((one) => one.id === id) !== place)
    throw new Error(
      `backend/props/goods.ts: two goods have the id ${id}. Give the new one another: what is bought goes by it.`,
    );

export const goodOut = ({ id, kind, num, holds, originalPrice, currentPrice }: (typeof GOODS)[number]) => ({
  id,
  name: KINDS[kind].name,
  originalPrice,
  currentPrice,
  buyNum: 1,
  relation: [
    {
      num,
      card: {
        propName: KINDS[kind].name,
        price: currentPrice / num,
        days: holds.days,
        exposure: holds.exposure,
        usedExpire: holds.days,
        times: holds.times,
      },
    },
  ],
});
