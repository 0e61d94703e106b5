import type { ComponentType, ReactNode } from "react";
import type { navigator } from "@/core/navigator";
import { serverNow } from "@/core/server_time";
import { TownTime } from "@/core/town_time";
import type { PropAssignModel } from "@/model/props/allocation_models";
import type { MyPropModel } from "@/model/props/my_prop_model";
import type { PropPayInfoModelRelation, PropPayInfoModelRelationCard } from "@/model/props/prop_pay_info_model";
import { type PropKind, propTypes } from "@/shared/prop_kind";
import type { CardTile } from "./card_goods/card_tiles";
import { ChatIntroduction, chatRules } from "./card_goods/chat_introduction";
import { ExposureIntroduction, exposureRules, promised } from "./card_goods/exposure_introduction";
import { type PropCardProps, ShownPost } from "./prop_card";

export type PageName = Parameters<typeof navigator.preload>[number];
type Sold = PropPayInfoModelRelationCard | null;

/** All that sets one kind of prop apart from the others: no other file asks which kind it is. */
interface Prop {
  title: string;
  shortTitle: string;
  /** What it does. */
  line: string;
  unit: string;
  /** Where it is sold, and how the mall leads there. */
  shop: PageName;
  offer: { icon: string; line: string; button: string };
  /** Follows its title at the checkout: how many there are, or what one holds. */
  amount: (goods?: PropPayInfoModelRelation) => ReactNode;
}

/** A recruiter's. */
interface Card extends Prop {
  /** The pages that put it to use, and tell what it has brought. */
  use: PageName;
  effect: PageName;
  /** Whether it works for one post, from the next midnight until its days are over or the post closes. */
  isForPost: boolean;
  /** What one holds: for whoever can use it, and in the company's stock. */
  holds: (card: MyPropModel) => string;
  stocks: (bundle: PropAssignModel) => string;
  atWork: (card: MyPropModel) => Omit<PropCardProps, "line">;
  /** The page of its shop. */
  goods: {
    title: string;
    Introduction: ComponentType<{ isForPost: boolean; card: Sold }>;
    unit: string;
    tile: (card: Sold) => Omit<CardTile, "id">;
    tiles: string;
    /** Kept free for the tiles while they load. */
    room: string;
    rules: (card: Sold) => readonly string[];
    button: (isAdministrator: boolean) => string;
  };
}

const Below = ({ children }: { children: string }) => (
  <small className="mt-2 block text-12 text-ink-faint">{children}</small>
);

/** What recruiters have, in the order of the mall; job seekers have refreshes. */
export const cards = {
  EXPOSURE: {
    title: "曝光卡",
    shortTitle: "曝光卡",
    line: "短时间内获得多次平台曝光推流",
    unit: "张",
    shop: "/job_management/prop/exposure",
    offer: {
      icon: "assets/image_recruit/icon_prop_exposure.png",
      line: "升级为急聘快速吸引人才投递",
      button: "去使用",
    },
    amount: (goods) => (
      <Below>{[`共${goods?.card?.days ?? 0}天`, promised(goods?.card)].filter(Boolean).join("，")}</Below>
    ),
    use: "/job_management/prop_exposure_use",
    effect: "/job_management/prop_exposure_details",
    isForPost: true,
    holds: ({ name, exposure, days }) => `${exposure || ""}${name ?? ""}*${days ?? 0}天`,
    stocks: ({ exposure }) => `${Number(exposure) || ""}曝光`,
    atWork: (card) => ({
      figure: <span className="text-15">{card.name}</span>,
      title: <ShownPost title={card.postTitle} />,
      tag: workingTime(card),
    }),
    goods: {
      title: "职选曝光卡",
      Introduction: ExposureIntroduction,
      unit: "天",
      tile: (card) => ({ title: promised(card) || "曝光卡", count: card?.days }),
      tiles: "grid-cols-3 text-12 *:aspect-square",
      room: "min-h-128",
      rules: () => exposureRules,
      button: (isAdministrator) => (isAdministrator ? "立即购买" : "立即开启"),
    },
  },
  CHAT: {
    title: "搜索畅聊卡",
    shortTitle: "畅聊卡",
    line: "精准搜索，畅聊平台多个人才",
    unit: "张",
    shop: "/job_management/prop/chat",
    offer: {
      icon: "assets/image_recruit/icon_prop_chat.png",
      line: "快速锁定人才，开启畅聊",
      button: "去使用",
    },
    amount: (goods) => <Below>{`${goods?.card?.times ?? 0}次畅聊，有效期${goods?.card?.usedExpire ?? 0}天`}</Below>,
    use: "/job_management/prop_chat_use",
    effect: "/job_management/prop_chat_details",
    isForPost: false,
    holds: ({ times }) => `包含${times ?? 0}次畅聊`,
    stocks: ({ times }) => `包含${times ?? 0}次畅聊`,
    atWork: ({ name, residueTimes }) => ({ figure: residueTimes ?? 0, unit: "剩余/次", title: name }),
    goods: {
      title: "搜索畅聊卡",
      Introduction: ChatIntroduction,
      unit: "次",
      tile: (card) => ({ title: `有效期${card?.usedExpire ?? 0}天`, count: card?.times }),
      tiles: "grid-cols-2 *:aspect-3/2",
      room: "min-h-233",
      rules: (card) => chatRules(card?.usedExpire),
      button: () => "搜索招人",
    },
  },
} as const satisfies Record<Exclude<PropKind, "REFRESH">, Card>;

export type CardKind = keyof typeof cards;

export const kinds: Record<PropKind, Prop> = {
  ...cards,
  REFRESH: {
    title: "简历刷新",
    shortTitle: "简历刷新",
    line: "刷新后简历优先展示，曝光翻倍",
    unit: "次",
    shop: "/jobhunter/prop/resume_refresh",
    offer: { icon: "assets/images/icon_prop_mall_3.png", line: "简历优先展示，持续曝光翻倍", button: "去购买" },
    amount: (goods) => ` ${goods?.num ?? 0} 次`,
  },
};

export const cardKinds = Object.keys(cards) as CardKind[];

/** Of a recruiter's card. */
export const cardKind = ({ propType }: { propType: number | null }): CardKind =>
  cardKinds.find((kind) => propTypes[kind] === propType) ?? "EXPOSURE";

/** What whoever would edit a post hears, or would use another card for it. */
export const inUse = (post: { propType: number | null }): string => `该职位正在使用${cards[cardKind(post)].title}`;

/** A card for a post waits for midnight before it works. */
function workingTime({ usedTime, expireTime }: MyPropModel): string {
  const [from, until] = [usedTime, expireTime].map((time) => time?.slice(0, "yyyy-MM-dd HH:mm".length) ?? "");
  return new TownTime(usedTime).at > serverNow() ? `${from} 将自动激活` : `${from} - ${until}`;
}
