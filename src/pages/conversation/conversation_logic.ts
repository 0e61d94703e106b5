import { makeAutoObservable } from "mobx";

/** The tabs, in their order. */
export enum ConversationTab {
  message,
  newPost,
  concern,
  check,
}

/** The job seeker's message tab: conversations, and posts that somebody took an interest with. */
export class ConversationLogic {
  tab = ConversationTab.message;

  constructor() {
    makeAutoObservable(this);
  }
}
