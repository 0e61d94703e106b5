import { observable } from "mobx";

/** What has been typed to somebody and not been sent, by their user ids: it outlives the chat's page. */
const texts = observable.map<string, string>();

export const drafts = {
  get: (userId: unknown): string => texts.get(String(userId)) ?? "",
  set: (userId: unknown, text: string) => void texts.set(String(userId), text),
  /** A text that could not be sent stands before whatever has been typed since. */
  giveBack: (userId: unknown, text: string) => drafts.set(userId, text + drafts.get(userId)),
  clear: () => texts.clear(),
};
