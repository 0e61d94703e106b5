import { Dignity } from "../../src/shared/codes.ts";
import { DAY } from "../clock.ts";
import { Input } from "../input.ts";
import type { Caller } from "../kit.ts";
import { findPosts, newestIn } from "../market/post_search.ts";
import { noticesOf } from "../support/notices.ts";
import { type Chats, otherSide, shownName } from "./chats.ts";
import { type Interest, interests } from "./interest.ts";
import type { Listing } from "./listing.ts";

const WEEK = 7 * DAY;

interface Signpost {
  title: string;
  about: string;
  text: string;
  at: number;
  unread?: number;
}

/** The rows among the conversations that lead to lists of their own, each with the newest of what is there. */
export async function signposts(chats: Chats, me: Caller, listing: Listing) {
  const { lookers, collectors } = interests(chats, me);
  const isJobSeeker = me.dignity === Dignity.jobSeeker;
  const { jobSeeker, recruiter } = me.account;
  const isTold = isJobSeeker ? jobSeeker?.notifications.seenMyBoss : recruiter?.notifications.seenMyTalent;
  const lookedBy = isTold ? await lookers() : [];
  const aside = listing.split(true); // others have had their turns before
  const found: Record<string, Signpost | null> = {
    system_notification: notices(chats, me),
    have_see_you: people(me, lookedBy, "看过我", isJobSeeker ? "看过您的简历" : "看过您的职位"),
    interested: people(me, await collectors(), "对我感兴趣", isJobSeeker ? "收藏了您的简历" : "收藏了您的职位"),
    post_new_position: isJobSeeker && jobSeeker?.notifications.recommendPosition ? newPosts(chats, me) : null,
    [isJobSeeker ? "not_interested" : "inappropriate_talent"]: aside[0]
      ? {
          title: isJobSeeker ? "不感兴趣的BOSS" : "不合适的人才",
          about: `${aside.length}人`,
          text: aside.map(({ chat }) => listing.partner(chat).shown.targetName).join("、"),
          at: aside[0].chat.lastAt,
          unread: listing.unreadIn(aside),
        }
      : null,
  };
  return Object.entries(found).flatMap(([chatType, row]) =>
    row
      ? [
          {
            chatType,
            iconType: chatType,
            specialTypeTitle: row.title,
            specialTypeTitleDesc: row.about,
            specialTypeContent: row.text,
            msgTimestamp: row.at,
            unReadNum: row.unread ?? 0,
          },
        ]
      : [],
  );
}

function notices({ backend }: Chats, { account }: Caller): Signpost | null {
  const all = noticesOf(backend, account.id);
  const unseen = all.filter(({ seen }) => !seen).length;
  const [newest] = all;
  return newest
    ? { title: "系统通知", about: unseen > 0 ? `${unseen}条未读` : "", text: newest.title, at: newest.at }
    : null;
}

function people({ dignity }: Caller, all: Interest[], title: string, what: string): Signpost | null {
  const [newest] = all;
  if (!newest) return null;
  return { title, about: `${all.length}人`, text: shownName(newest.who, otherSide(dignity)) + what, at: newest.at };
}

/** What the lists that it leads to hold, for each of the caller's expectations. */
function newPosts({ market }: Chats, me: Caller): Signpost | null {
  const found = new Map<number, { created: number; isNew: boolean }>();
  for (const { postId, jobType } of market.resume(me.account.id)?.expectations ?? []) {
    const input = new Input({ postId, sideline: jobType === 1 });
    const seen = market.lastVisit(me.account.id, newestIn(input), postId) ?? market.now - WEEK;
    for (const { id, created } of findPosts(market, me, input).rows)
      found.set(id, { created, isNew: found.get(id)?.isNew || created > seen });
  }
  const [first] = [...found].sort(([, a], [, b]) => b.created - a.created);
  if (!first) return null;
  const newest = market.post(first[0]);
  const count = [...found.values()].filter(({ isNew }) => isNew).length;
  return {
    title: "新职位",
    about: count > 0 ? `${count}个新职位` : "",
    text: `${market.company(newest.companyId).abbreviation}正在招聘${newest.title}`,
    at: newest.createTime,
  };
}
