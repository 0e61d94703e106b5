import type { navigator } from "@/core/navigator";
import { cardPages } from "../card_pages";

type PageName = Parameters<typeof navigator.preload>[number];

export interface Offer {
  icon: string;
  title: string;
  /** What it does. The balance stands there when it has none. */
  line?: string;
  button: string;
  page: PageName;
}

/** What a mall offers, and where it leads. */
interface Mall {
  records: PageName;
  owned: PageName;
  /** What whoever has had no prop yet sees in place of the figures. */
  first?: PageName;
  invoices?: PageName;
  hasService?: boolean;
  offers: readonly Offer[];
}

const coins = { icon: "assets/images/icon_prop_mall_2.png", title: "岚豆", button: "去充值" };

export const jobSeekerMall: Mall = {
  records: "/jobhunter/prop/prop_buy_list",
  owned: "/jobhunter/prop/my_prop",
  first: "/jobhunter/prop/resume_refresh",
  offers: [
    { ...coins, page: "/jobhunter/prop/prop_recharge" },
    {
      icon: "assets/images/icon_prop_mall_3.png",
      title: "简历刷新",
      line: "简历优先展示，持续曝光翻倍",
      button: "去购买",
      page: "/jobhunter/prop/resume_refresh",
    },
  ],
};

export const recruiterMall: Mall = {
  records: "/job_management/landou_buy_record",
  owned: "/job_management/prop/list",
  invoices: "/job_management/me/invoice",
  hasService: true,
  offers: [
    {
      icon: "assets/image_recruit/icon_prop_exposure.png",
      title: "曝光卡",
      line: "升级为急聘快速吸引人才投递",
      button: "去使用",
      page: cardPages.EXPOSURE.shop,
    },
    {
      icon: "assets/image_recruit/icon_prop_chat.png",
      title: "搜索畅聊卡",
      line: "快速锁定人才，开启畅聊",
      button: "去使用",
      page: cardPages.CHAT.shop,
    },
    { ...coins, page: "/job_management/landou_recharge" },
  ],
};
