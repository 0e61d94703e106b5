/*
 * Makes the rows that stand among the conversations and lead to other lists: notices, visitors,
 * people with an interest, new posts and those put aside. Each row is first a Signpost, or null
 * where there is nothing to lead to or the person does not want it. At the end those that exist
 * take the shape of conversation rows, in the order in which found names them. What is offered and
 * how it is worded depends on the caller's dignity.
 */
import { Dignity } from "../../src/shared/codes.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { DAY } from "../clock.ts";
import { Input } from "../input.ts";
import type { Caller } from "../kit.ts";
import { findPosts, newestIn } from "../market/post_search.ts";
import { noticesOf, unreadNotices } from "../support/notices.ts";
import { type Chats, otherSide, shownName } from "./chats.ts";
import { interestIn } from "./interest.ts";
import type { Listing } from "./listing.ts";

/**
 * For somebody who has never opened a list of new posts, this is how far back a post counts as
 * new.
 */
const WEEK = 7 * DAY;
/** More names than its row has room for. */
const MOST_NAMED = 20;

/**
 * One row before it takes its final shape. at is the time of the newest thing in the list and
 * becomes msgTimestamp; a row without unread shows 0.
 */
interface Signpost {
  title: string;
  about: string;
  text: Sentence;
  at: number;
  unread?: number;
}

/** The rows among the conversations that lead to lists of their own, each with the newest of what is there. */
export async function signposts(chats: Chats, me: Caller, listing: Listing) {
  const isJobSeeker = me.dignity === Dignity.jobSeeker;
  const { jobSeeker, recruiter } = me.account;
  // Only the row of visitors hangs on this setting; the row of those who collected something is
  // shown either way. An account without the side in question counts as not told.
  const isTold = isJobSeeker ? jobSeeker?.notifications.seenMyBoss : recruiter?.notifications.seenMyTalent;
  const people = async (kind: "looks" | "marks", title: string, what: Sentence): Promise<Signpost | null> => {
    const { count, newest } = interestIn(chats, me, kind);
    // One entry is enough for the name and the time, and the full count is only asked for when
    // there is one.
    const [last] = await newest(1);
    if (!last) return null;
    const name = shownName(chats.market.account(last.userId)!, otherSide(me.dignity));
    return { title, about: `${await count()}人`, text: say`${quote(name)}${what}`, at: last.at };
  };
  const looks = isTold ? await people("looks", "看过我", isJobSeeker ? say`看过您的简历` : say`看过您的职位`) : null;
  const marks = await people("marks", "对我感兴趣", isJobSeeker ? say`收藏了您的简历` : say`收藏了您的职位`);
  // Number, names, time and unread all come from this one list. With 25 people put aside the row
  // says 25 but names the first 20.
  const aside = listing.split(true); // others have had their turns before
  const found: Record<string, Signpost | null> = {
    system_notification: notices(chats, me),
    have_see_you: looks,
    interested: marks,
    post_new_position: isJobSeeker && jobSeeker?.notifications.recommendPosition ? newPosts(chats, me) : null,
    [isJobSeeker ? "not_interested" : "inappropriate_talent"]: aside[0]
      ? {
          title: isJobSeeker ? "不感兴趣的BOSS" : "不合适的人才",
          about: `${aside.length}人`,
          text: joined(
            aside.slice(0, MOST_NAMED).map(({ chat }) => quote(listing.partner(chat).shown.targetName)),
            "、",
          ),
          at: aside[0].chat.lastAt,
          unread: listing.unreadIn(aside),
        }
      : null,
  };
  // chatType is the key from found and serves as the icon's name as well.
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
  // The row stays when everything has been read, then without a number; it is missing only when
  // there has been no notice at all.
  const [newest] = noticesOf(backend, account.id, 1);
  const unread = unreadNotices(backend, account.id);
  const about = unread > 0 ? `${unread}条未读` : "";
  return newest ? { title: "系统通知", about, text: ours(newest.title), at: newest.at } : null;
}

/** What the lists that it leads to hold, for each of the caller's expectations. */
function newPosts({ market }: Chats, me: Caller): Signpost | null {
  // Keyed by post, so one that suits two expectations counts once.
  const found = new Map<number, { created: number; isNew: boolean }>();
  for (const { postId, jobType } of market.resume(me.account.id)?.expectations ?? []) {
    const input = new Input({ postId, sideline: jobType === 1 });
    // Each expectation has its own last visit. A post created on day 10 is old for a list opened
    // on day 12 but new for one opened on day 9, and being new for one is enough.
    const seen = market.lastVisit(me.account.id, newestIn(input), postId) ?? market.now - WEEK;
    for (const { id, created } of findPosts(market, me, input))
      found.set(id, { created, isNew: found.get(id)?.isNew || created > seen });
  }
  // The row names the latest post of all, even one already seen, while the number counts only the
  // new ones. So it can name a post and give no number.
  const [first] = [...found].sort(([, a], [, b]) => b.created - a.created);
  if (!first) return null;
  const newest = market.post(first[0]);
  const count = [...found.values()].filter(({ isNew }) => isNew).length;
  return {
    title: "新职位",
    about: count > 0 ? `${count}个新职位` : "",
    text: say`${quote(market.company(newest.companyId).abbreviation)}正在招聘${quote(newest.title)}`,
    at: newest.createTime,
  };
}
