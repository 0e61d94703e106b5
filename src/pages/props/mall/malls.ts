import type { PropKind } from "@/shared/prop_kind";
import { cardKinds, kinds, type PageName } from "../cards";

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

const offerOf = (kind: PropKind): Offer => ({ ...kinds[kind].offer, title: kinds[kind].title, page: kinds[kind].shop });

export const jobSeekerMall: Mall = {
  records: "/jobhunter/prop/prop_buy_list",
  owned: "/jobhunter/prop/my_prop",
  first: "/jobhunter/prop/resume_refresh",
  offers: [{ ...coins, page: "/jobhunter/prop/prop_recharge" }, offerOf("REFRESH")],
};

export const recruiterMall: Mall = {
  records: "/job_management/landou_buy_record",
  owned: "/job_management/prop/list",
  invoices: "/job_management/me/invoice",
  hasService: true,
  offers: [...cardKinds.map(offerOf), { ...coins, page: "/job_management/landou_recharge" }],
};
