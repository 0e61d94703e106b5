import type { PartTimeHours } from "@/model/post_details";
import type { AppPages } from "./app_pages";
import type { CoinPages } from "./coin_pages";
import type { CompanyPages } from "./company_pages";
import type { DirectPages } from "./direct_pages";
import type { FirstPages } from "./first_pages";
import type { OnboardingPages } from "./onboarding_pages";
import type { ChatCallType } from "./page_modes";
import type { RecruiterPages } from "./recruiter_pages";
import type { StatisticPages } from "./statistic_pages";
import type { TeamPages } from "./team_pages";

/*
 * The routes. Each page is one line in these tables, with the types of its arguments, of its result, and of what `backTo` can
 * tell it:
 *
 *   "/feed_back/home": Page<undefined, boolean> = () => import("…/feedback_view").then((m) => m.FeedbackBinding);
 *
 *   const isSent = await navigator.open("/feed_back/home");
 *   page!: PageOf<"/feed_back/home">;
 */
declare module "@/core/layer" {
  interface Pages
    extends FirstPages,
      AppPages,
      RecruiterPages,
      DirectPages,
      OnboardingPages,
      CompanyPages,
      TeamPages,
      StatisticPages,
      CoinPages {}
}

/** A call, for both sides. */
export interface ChatCallArg {
  callType: ChatCallType;
  name: string | null;
  avatar: string | null;
  /** The chat's id. */
  channelId: number;
  targetHxId: string;
  targetUserId: number;
  publishPostId: number | null;
  /** Given by the caller's phone. */
  callId?: string | null;
}

/** From the first step of publishing a post to the second. */
export interface PostBasics {
  /** 0 full-time, 1 part-time. */
  type: number;
  /** The post category. */
  postId: number;
  postName: string;
  title: string;
  postDuty: string;
  packetMoney: number;
  redPacket: number;
  firstRelease: number;
}

export interface ChosenHours extends PartTimeHours {
  /** The names of the days, joined by ",". */
  weekNames: string;
}
