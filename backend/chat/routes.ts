/*
 * Ties the chat area into the backend. One Chats object is made first and shared by everything
 * here: the hooks for events, phone notices, deleted accounts, counters, chat status and calls,
 * and then the route groups, which are mounted on a single Api. Several hooks are pushed onto
 * lists of the backend, so a second call for the same backend would add them once more.
 */
import { Dignity } from "../../src/shared/codes.ts";
import { Api } from "../contract.ts";
import { type Backend, own } from "../kit.ts";
import { Chats } from "./chats.ts";
import { conversationRoutes, talksOf } from "./conversations.ts";
import { chatEvents } from "./events.ts";
import { interestRoutes } from "./interest.ts";
import { keptRoutes } from "./kept.ts";
import { keepPhonesTrue } from "./phone_notices.ts";
import { Outcome, talkedAbout } from "./records.ts";
import { letPeopleTalk } from "./sample/talks.ts";
import { searchRoutes } from "./search.ts";
import { settingsRoutes } from "./settings.ts";
import { talkingRoutes } from "./talking.ts";

const areas = [talkingRoutes, conversationRoutes, searchRoutes, settingsRoutes, keptRoutes, interestRoutes];

/** Job seekers and recruiters talk with each other, and take an interest in each other. */
export function chatRoutes(backend: Backend): Api {
  const chats = new Chats(backend);
  const { market } = chats;
  Object.assign(backend.said, chatEvents(chats));
  keepPhonesTrue(chats);
  backend.onAccountDeleted.push((account) => chats.forget(account));
  // A job seeker's counts are of posts, not chats: talkedAbout names a post once, so two chats
  // about one post count as one, and a chat without a post adds nothing.
  backend.counters.push((me) => {
    if (me.dignity === Dignity.recruiter) return { chatCount: talksOf(chats, me).length };
    const count = (outcome: number) => talkedAbout(chats, me, outcome).length;
    return { chatCount: count(Outcome.talk), resumeCount: count(Outcome.resume) };
  });
  backend.chatStatus.push(({ jobSeekerId, positionId, events, resumes }, { account, dignity }) => {
    // The marks are those of whoever asks. A recruiter marks job seekers and a job seeker marks
    // posts, which is why the lookup below changes with the dignity.
    const { collected, unsuitable } = market.marks(account.id);
    const isTalent = dignity === Dignity.recruiter;
    return {
      collectStatus: (isTalent ? own(collected.talents, jobSeekerId) : own(collected.posts, positionId ?? 0)) ? 1 : 0,
      inappropriateTalent: isTalent && own(unsuitable.talents, jobSeekerId) ? 1 : 0,
      exchangePhoneStatus: events.exchange_phone_agree ? 2 : 0,
      exchangeWechatStatus: events.exchange_wechat_agree ? 2 : 0,
      resumeStatus: resumes.length > 0 ? 2 : 0,
      resumeFileUrl: resumes.at(-1) ?? null,
    };
  });

  // Once a call is taken its two phones find each other by the chat.
  backend.im.partnerIn = (name, channel) => {
    const chat = chats.data.chats.get(channel);
    // The current call or the one before it will do, as long as it has its since; a call that only
    // rings gives no partner.
    if (!chat?.call?.since && !chat?.earlierCall?.since) return null;
    const names = [chats.partner(chat, 1).hxUname, chats.partner(chat, 2).hxUname];
    return names.includes(name) ? (names.find((one) => one !== name) ?? null) : null;
  };

  // Comes after the hooks above, so they are in place when the sample people begin to talk.
  if (backend.isNew) letPeopleTalk(chats);

  const api = new Api();
  for (const routes of areas) api.route("/", routes(backend, chats));
  return api;
}
