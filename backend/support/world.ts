import type { NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import type { Account, Dignity, Recruiter } from "../account/world.ts";
import { DAY } from "../clock.ts";
import type { Post } from "../market/world.ts";
import type { Store } from "../store/store.ts";

export interface Opinion {
  id: number;
  userId: number;
  type: number;
  opinionText: string;
  /** Addresses joined by commas; null without pictures. */
  pictureUrl: string | null;
  phoneNumber: string;
  createTime: string;
  updateTime: string;
  response: string | null;
  responseTime: string | null;
  /** The moment behind `createTime`. */
  at: number;
}

/** One user's complaint about another. */
export interface Complaint {
  id: number;
  userId: number;
  /** The role in which it was made; the other side has the other one. */
  dignity: Dignity;
  respondentId: number;
  /** The kind, which is also the dictionary that its reasons are from. */
  typeId: number;
  reasonIds: readonly number[];
  text: string;
  files: readonly string[];
  /** What it is about, as far as that was said. */
  resumeId: number | null;
  positionId: number | null;
  interviewId: number | null;
  at: number;
  status: ReviewStatus;
  verdict: string;
  answeredAt: number;
  /** Whoever stayed away from an interview has read that it is counted. */
  isCounted?: boolean;
  /** What has come of it for the one whom it is about. */
  penalty?: Penalty;
  /** Who that was, once they have cancelled their account. */
  gone?: Pick<Account, "phone" | "nickName"> & {
    recruiter: Pick<Recruiter, "outName" | "outPost" | "corporationId" | "avatar"> | null;
  };
}

export interface Penalty {
  /** In the words that everybody reads. */
  reason: string;
  result: string;
  /** They publish no posts until then. */
  until: number;
  /** Nobody signs in with their numbers any more. */
  isClosed: boolean;
  /** The post that was taken down, and how it stood before. */
  post?: Pick<Post, "id" | "status" | "awaitsReview">;
}

/** For so long others read how often somebody did not come. */
export const REMEMBERED = 90 * DAY;

/** A phone number that somebody had before: kept while they are here, and then for as long as a complaint about them. */
export interface FormerNumber {
  phone: string;
  userId: number;
  /** The one with which they first came. */
  isOwn: boolean;
  /** When they gave it up. */
  at: number;
}

/** Of the opinions and complaints of one account the newest are kept: the desk looks through all. */
export const MOST_RECORDS = 500;

/** In a notice's place for a user. */
export const EVERYBODY = 0;

export interface Notice {
  id: number;
  /** Or `EVERYBODY`. */
  userId: number;
  type: (typeof NoticeType)[keyof typeof NoticeType];
  title: string;
  content: string;
  /** Whom it names, until they cancel their account. */
  about?: { id: number; name: string };
  /** Others, in a line each: their names are looked up when it is read. */
  people?: readonly { id: number; text: string }[];
  at: number;
}

export const supportTables = (store: Store) => ({
  opinions: store.table<Opinion>("opinions", ["userId", "responseTime"]),
  complaints: store.table<Complaint>("complaints", ["userId", "respondentId", "status", "answeredAt"]),
  formerNumbers: store.table<FormerNumber>("formerNumbers", ["phone", "userId"]),
  notices: store.table<Notice>("notices", ["userId", "about.id"]),
  /** When somebody first had a notice on their screen, by "user/notice". */
  seen: store.table<{ userId: number; at: number }>("seen", ["userId", "at"]),
});
