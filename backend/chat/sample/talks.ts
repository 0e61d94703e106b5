import { Dignity } from "../../../src/shared/codes.ts";
import type { Account } from "../../account/world.ts";
import { DAY, MINUTE } from "../../clock.ts";
import type { Post } from "../../market/world.ts";
import { Random } from "../../random.ts";
import { kinship } from "../../reference/occupations.ts";
import type { Chats } from "../chats.ts";
import { isTalking } from "../listing.ts";
import type { Chat } from "../world.ts";
import { homeOf } from "./home.ts";
import { Talk } from "./talk.ts";

/** How far people have come, from a greeting that waits for its answer to weeks of talk. */
const PLANS = [
  "hello pay place hours resume team call wechat later ready bye",
  "invite pay phone later",
  "alone",
  "hello duties hours askphone",
  "hello pay far",
  "invite hours no",
  "called",
  "invite place resume food phone bye",
  "hello pay send",
  "invite duties nophone noresume",
  "hello team pay other wechat",
  "hello place missed",
  "invite pay hours askwechat",
  "hello resume pay call ready bye",
  "invite food where",
  "hello hours sent later",
];
const EVERYTHING =
  "hello pay place hours duties team food phone resume pay call wechat later hours place other sent pay ready missed later bye";

const PHRASES: Record<Dignity, string[]> = {
  1: ["您好，请问这个职位还在招人吗？", "我可以在一个月内到岗", "好的，谢谢您，保持联系"],
  2: ["您好，方便发一份简历吗？", "面试请带身份证和纸质简历", "有消息第一时间通知您"],
};

const MOST_TALKS = { jobSeeker: 14, recruiter: 18, colleague: 8 };
/** Job seekers after the first who have a few chats too. */
const OTHERS = 7;
/** So many posts somebody has opened at most, beside those that they have talked about. */
const MOST_OPENED = 6;

/** Lets the sample people of the README talk, and take an interest in each other, as everybody does. */
export function letPeopleTalk(chats: Chats): void {
  const { backend, market } = chats;
  const random = new Random();
  const accounts = backend.world.account.accounts.look();
  const phones = new Map(accounts.map((account) => [account.phone, account]));
  const first = phones.get("13903160001");
  const recruiter = phones.get("13803160001");
  if (!first || !recruiter) return;

  const posts = market.data.posts
    .look()
    .filter((post) => post.type === 0 && post.maximumMoney > 0 && market.isOpen(post));
  /** Those that suit somebody, the best first. */
  const suited = (jobSeeker: Account, among: readonly Post[]) => {
    const wishes = market.resume(jobSeeker.id)?.expectations ?? [];
    const fit = ({ category }: Post) => Math.max(0, ...wishes.map(({ postId }) => kinship(category, postId)));
    return among
      .map((post) => ({ jobSeeker, post, fit: fit(post) }))
      .filter(({ fit }) => fit > 0)
      .sort((a, b) => b.fit - a.fit);
  };
  const withEnvelope = new Set(posts.filter(({ redPacket }) => redPacket === 1).map(({ belonger }) => belonger));
  const plain = posts.filter(({ belonger }) => !withEnvelope.has(belonger));
  /** With another company each; whoever offers an envelope has yet to invite somebody to an interview. */
  const talksOf = (jobSeeker: Account, count: number) => {
    const companies = new Set([Number(recruiter.recruiter!.corporationId)]);
    return suited(jobSeeker, plain.filter(homeOf(market, jobSeeker).isBelow))
      .filter(({ post }) => !companies.has(post.companyId) && companies.add(post.companyId))
      .slice(0, count);
  };
  const ownPosts = posts.filter(({ belonger }) => belonger === recruiter.id);
  const meeting = suited(first, ownPosts.filter(homeOf(market, first).isBelow)).slice(0, 1);
  // Who has never worked has little to say.
  const others = accounts.filter((one) => one !== first && one.jobSeeker && one.startWorkDate);
  const matchesFor = (among: readonly Post[]) =>
    others.flatMap((jobSeeker) => suited(jobSeeker, among).slice(0, 1)).sort((a, b) => b.fit - a.fit);
  const matches = matchesFor(ownPosts);
  const colleague = phones.get("13803160003");
  const talks = [
    ...talksOf(first, MOST_TALKS.jobSeeker),
    ...meeting,
    ...matches.slice(0, MOST_TALKS.recruiter - 1),
    ...others.slice(0, OTHERS).flatMap((jobSeeker) => talksOf(jobSeeker, 2)),
    ...matchesFor(posts.filter(({ belonger }) => belonger === colleague?.id)).slice(0, MOST_TALKS.colleague),
  ];

  talks.forEach(({ jobSeeker, post }, nth) => {
    const owner = market.account(post.belonger);
    if (!owner) return;
    const plan = jobSeeker === first && owner === recruiter ? EVERYTHING : (PLANS[nth % PLANS.length] ?? "");
    new Talk(chats, random, { 1: jobSeeker, 2: owner }, post).run(plan.split(" "), nth % MOST_TALKS.jobSeeker);
  });
  for (const [{ id }, dignity] of [[first, 1] as const, [recruiter, 2] as const]) {
    const at = market.now - 30 * DAY;
    const phrase = (content: string) => ({ id: backend.nextId(), content, createTime: at, updateTime: at });
    chats.data.phrases.set(id, PHRASES[dignity].map(phrase));
  }
  takeInterest(chats, random, first, recruiter, [...meeting, ...matches]);

  // Everybody has been looking around for as long as there were posts.
  for (const one of others) {
    for (const post of random.sample(homeOf(market, one).below, random.int(1, MOST_OPENED))) {
      if (market.knowsOfVisit(one.id, "post", post.id)) continue;
      const at = post.createTime + random.next() * (market.now - post.createTime);
      market.visit(one.id, "post", post.id, Math.floor(at));
    }
  }
}

/** Some look at each other, some collect, and a few are waved away, pinned or kept out. */
function takeInterest(
  chats: Chats,
  random: Random,
  first: Account,
  recruiter: Account,
  visits: readonly { jobSeeker: Account; post: Post }[],
): void {
  const { market } = chats;
  const at = (nth: number) => market.now - (nth * nth * random.int(5, 20) + random.int(1, 90)) * MINUTE;
  const mine = chats.of({ account: first, dignity: Dignity.jobSeeker });
  const theirs = chats.of({ account: recruiter, dignity: Dignity.recruiter });

  mine.forEach(({ recruiterId, positionId }, nth) => {
    market.visit(recruiterId, "talent", first.id, at(nth));
    // The two whom the README names have yet to decide about each other.
    if (nth % 2 === 0 && recruiterId !== recruiter.id)
      market.marksToChange(recruiterId).collected.talents[first.id] = { at: at(nth), positionId };
  });
  visits.slice(0, 40).forEach(({ jobSeeker: { id }, post: { id: postId } }, nth) => {
    market.visit(id, "post", postId, at(nth));
    if (nth % 3 !== 0) return;
    market.marksToChange(id).collected.posts[postId] = { at: at(nth) };
    market.data.posts.get(postId)!.interested += 1;
  });

  const { recruiters } = market.marksToChange(first.id).unsuitable;
  const { talents } = market.marksToChange(recruiter.id).unsuitable;
  const isUnanswered = (chat: Chat) => !isTalking(chat);
  for (const { recruiterId } of mine.filter(isUnanswered).slice(1)) recruiters[recruiterId] = { at: at(9) };
  for (const { jobSeekerId } of theirs.filter(isUnanswered).slice(1)) talents[jobSeekerId] = { at: at(9) };
  const sidesOf = ({ id }: Pick<Chat, "id">) => chats.data.chats.get(id)!.sides;
  sidesOf(mine[1]!)[1].isPinned = true;
  sidesOf(theirs[2]!)[2].isPinned = true;
  sidesOf(theirs[9]!)[2].isBlocking = true;
}
