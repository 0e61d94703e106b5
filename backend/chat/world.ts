import type { Account, Dignity } from "../account/world.ts";

export interface ChatSlice {
  /** By id. */
  chats: Record<string, Chat>;
}

/** All that a job seeker and a recruiter ever say to each other. */
export interface Chat {
  id: number;
  jobSeekerId: number;
  recruiterId: number;
  /** The post that they talk about. */
  positionId: number | null;
}

/** A custom event on its way through a chat. */
export interface Saying {
  chat: Chat;
  from: Account;
  to: Account;
  /** The role in which it is said. */
  dignity: Dignity;
  at: number;
  /** What goes along. Whatever a handler adds reaches both sides, and the history. */
  data: Record<string, unknown>;
}

export const seedChat = (): ChatSlice => ({ chats: {} });
