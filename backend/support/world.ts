import type { Dignity, NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import type { Account, Recruiter } from "../account/world.ts";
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
  /** The role of the one who complains. */
  dignity: Dignity;
  respondentId: number;
  /** The kind, which is also the id of its reasons' dictionary. */
  typeId: number;
  reasonIds: readonly number[];
  text: string;
  files: readonly string[];
  /** What it is about: the resume of the accused, and a post of the recruiter's. */
  resumeId: number | null;
  positionId: number | null;
  /** What the post said then, and whose words that were besides the accused's: it may be changed before anybody decides. */
  post?: { title: string; text: string; others?: readonly number[] };
  interviewId: number | null;
  at: number;
  status: ReviewStatus;
  verdict: string;
  answeredAt: number;
  /** Whether the accused was told that the no-show counts. */
  isCounted?: boolean;
  /** The penalty for the accused. */
  penalty?: Penalty;
  /** The accused, if their account is deleted. */
  gone?: Pick<Account, "phone" | "nickName"> & {
    recruiter: Pick<Recruiter, "outName" | "outPost" | "corporationId" | "avatar"> | null;
  };
}

export interface Penalty {
  /** As text, for everybody. */
  reason: string;
  result: string;
  /** They can't publish posts until then. */
  until: number;
  /** The account is banned for good. */
  isClosed: boolean;
  /** The post that was taken down, and how it stood before. */
  post?: Pick<Post, "id" | "status" | "awaitsReview" | "refusedAt">;
}

/** No-shows and decisions count for so long. */
export const REMEMBERED = 90 * DAY;

/** A phone number that an account had before: links new accounts to old ones. */
export interface FormerNumber {
  phone: string;
  userId: number;
  /** Whether it was the account's first one. */
  isOwn: boolean;
  /** One in between, which may have been borrowed: the desk finds the account by it, but it links no others. */
  isPassing?: true;
  /** When they gave it up. */
  at: number;
}

/** Feedback and complaints that are kept of each account. */
export const MOST_RECORDS = 500;

/** In place of a user id: a broadcast. */
export const EVERYBODY = 0;

export interface Notice {
  id: number;
  /** Or `EVERYBODY`. */
  userId: number;
  type: (typeof NoticeType)[keyof typeof NoticeType];
  title: string;
  content: string;
  /** The person whom the text names: the name is removed if they cancel their account. Null where it stays, as what others have reported does. */
  about?: { id: number; name: string } | null;
  /** More people, one line each; their names are looked up when it is read. */
  people?: readonly { id: number; text: string }[];
  /** By the operator, who may take it back. */
  isWritten?: true;
  at: number;
}

export const supportTables = (store: Store) => ({
  opinions: store.table<Opinion>("opinions", ["userId", "responseTime+id+userId"]),
  complaints: store.table<Complaint>("complaints", [
    "userId",
    "respondentId",
    "interviewId",
    "status+answeredAt+id+userId",
    "answeredAt",
  ]),
  formerNumbers: store.table<FormerNumber>("formerNumbers", ["phone", "userId"]),
  notices: store.table<Notice>("notices", ["userId+at+id", "about.id"]),
  /** Read receipts, by "user/notice". */
  seen: store.table<{ userId: number; at: number }>("seen", ["userId", "at"]),
});
