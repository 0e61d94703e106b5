import type { Dignity } from "../account/world.ts";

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
  reasonIds: number[];
  text: string;
  files: string[];
  /** What it is about, as far as that was said. */
  resumeId: number | null;
  positionId: number | null;
  interviewId: number | null;
  at: number;
  /** 0 waits for the operator, 1 upheld, 2 dismissed. */
  status: 0 | 1 | 2;
  verdict: string;
  answeredAt: number;
}

export interface Notice {
  id: number;
  /** Null is for everybody. */
  userId: number | null;
  /** 0 props, 1 events, 2 the system. */
  type: 0 | 1 | 2;
  title: string;
  content: string;
  at: number;
}

export interface SupportSlice {
  /** Newest first, all three. */
  opinions: Opinion[];
  complaints: Complaint[];
  notices: Notice[];
}
