import { type Caller, refuse } from "../kit.ts";
import type { Chats } from "./chats.ts";
import type { Chat } from "./world.ts";

/** What can come of a job seeker's chat, by the app's numbers. */
export const Outcome = { talk: 1, resume: 2, wechat: 3, phone: 4 } as const;

const whenItCame: Record<number, (chat: Chat) => number | undefined> = {
  [Outcome.talk]: ({ lastAt }) => lastAt || undefined,
  [Outcome.resume]: ({ events }) => events.send_resume_agree ?? events.request_resume_agree,
  [Outcome.wechat]: ({ events }) => events.exchange_wechat_agree,
  [Outcome.phone]: ({ events }) => events.exchange_phone_agree,
};

/** The posts of the job seeker's chats in which it came so far, the latest first. */
export function talkedAbout(chats: Chats, me: Caller, outcome: number): { id: number; at: number }[] {
  const when = whenItCame[outcome] ?? refuse("记录类型不存在");
  const posts = chats
    .of(me)
    .flatMap((chat) => {
      const at = when(chat);
      return at === undefined || chat.positionId === null ? [] : [{ id: chat.positionId, at }];
    })
    .sort((a, b) => b.at - a.at);
  const latest = new Map<number, (typeof posts)[number]>();
  for (const post of posts) if (!latest.has(post.id)) latest.set(post.id, post);
  return [...latest.values()];
}
