import type { Dignity } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import type { Store } from "../store/store.ts";

export const chatTables = (store: Store) => ({
  chats: store.table<Chat>("chats", ["positionId", "waitsFor", "jobSeekerId+lastAt", "recruiterId+lastAt"]),
  /** Who has blocked whom, whose account is gone, by a mark of the number. */
  blocks: store.table<{ by: number } & Pick<Side, "isReported">>("blocks", ["by"]),
  /** Chats' ids, by the two who talk. */
  pairs: store.table<number>("pairs"),
  /** By their ids, which hold the chat's and their place in it. */
  messages: store.table<Message>("messages"),
  /** Phrases that somebody keeps, by user. */
  phrases: store.table<Phrase[]>("phrases"),
  /** What somebody has searched for, the newest first, by user. */
  searches: store.table<string[]>("searches"),
  /** A job seeker's attachments, by user. */
  resumeFiles: store.table<ResumeFile[]>("resumeFiles"),
});

/** All that a job seeker and a recruiter ever say to each other. */
export interface Chat {
  id: number;
  jobSeekerId: number;
  recruiterId: number;
  /** The post that they talk about. */
  positionId: number | null;
  /** Who spoke first. */
  begunBy: Dignity;
  /** How many messages it has. */
  count: number;
  /** When the newest of them was said; 0 before that. */
  lastAt: number;
  sides: Record<Dignity, Side>;
  /** When each event was last said, by its name. */
  events: Record<string, number>;
  /** Those without an answer. */
  waiting: readonly Request[];
  /** The recruiter, as long as one of the two waits for an answer: to a request, a call or an offer. */
  waitsFor?: number;
  /** Addresses of the last attachments that the recruiter has received, the newest at the end. */
  resumes: readonly string[];
  /** The call that is under way. */
  call: Call | null;
  /** The one before it, while nobody has told of its end. */
  earlierCall?: Call | null;
}

export interface Call {
  /** As the phone that calls names it. */
  id?: string;
  /** Who calls. */
  by?: Dignity;
  /** When it was taken. */
  since: number | null;
}

/** A message that the other side agrees to or refuses. */
export interface Request {
  id: string;
  event: string;
  by: Dignity;
}

/** The chat as one of the two sees it. Messages are counted from its start. */
export interface Side {
  /** So many of them were read. */
  read: number;
  unread: number;
  /** So many of them were deleted. */
  deleted: number;
  deletedAt?: number;
  hasSpoken: boolean;
  /** And not only refused something. */
  hasAnswered?: boolean;
  /** They have called the other one, who may call them. */
  hasRung?: boolean;
  isPinned: boolean;
  /** Nothing that the other says gets through. */
  isBlocking: boolean;
  /** Only because of a complaint that the other one stayed away from an interview, and for as long as that holds. */
  isReported?: true;
  /** While they block the other one: what that one knew by then of how to reach them. */
  known?: Contact;
}

export interface Contact {
  phone: string | null;
  wechat: string | null;
}

const newSide = (): Side => ({
  read: 0,
  unread: 0,
  deleted: 0,
  hasSpoken: false,
  hasAnswered: false,
  isPinned: false,
  isBlocking: false,
});

/** A chat in which nothing has been said yet. */
export const newChat = (
  two: Pick<Chat, "id" | "jobSeekerId" | "recruiterId" | "begunBy">,
  positionId: number | null = null,
): Chat => ({
  ...two,
  positionId,
  count: 0,
  lastAt: 0,
  sides: { 1: newSide(), 2: newSide() },
  events: {},
  waiting: [],
  resumes: [],
  call: null,
});

/** A custom event on its way through a chat. */
export interface Saying {
  chat: Chat;
  from: Account;
  to: Account;
  /** The role in which it is said. */
  dignity: Dignity;
  at: number;
  /** What the sender's phone says of it: anything. */
  data: Readonly<Record<string, unknown>>;
}

/** What goes along with an event, to both sides and into the history: nothing but what its handler knows to be so. */
export type Told = Record<string, unknown>;

export interface Phrase {
  id: number;
  content: string;
  createTime: number;
  updateTime: number;
}

export interface ResumeFile {
  id: number;
  fileName: string;
  url: string;
  /** In bytes. */
  size: string;
  createTime: number;
  updateTime: number;
}

/** What somebody says, in the form of the message service. */
export interface Said {
  type: "txt" | "img" | "audio" | "custom";
  body: Record<string, unknown>;
  /** The post that it names. */
  postId?: number;
}

export interface Message {
  id: string;
  by: Dignity;
  time: number;
  type: Said["type"];
  body: Record<string, unknown>;
  ext: Record<string, unknown>;
}
