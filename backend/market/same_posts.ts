import { asSeen } from "../../src/shared/as_seen.ts";
import { PostStatus } from "../../src/shared/codes.ts";
import { DAY } from "../clock.ts";
import type { DeepReadonly } from "../store/table.ts";
import { type Market, WATCHED_FOR } from "./market.ts";
import { doorOf } from "./serializers.ts";
import { written } from "./text_review.ts";
import type { Post } from "./world.ts";

/** Until then a closed post is opened again, and none like it published: else each would stand among the newest once more. */
const CLOSED_LATELY = 7 * DAY;

const lettersOf = (title: string) => asSeen(title).replace(/[^\p{L}\p{N}]/gu, "");

/** The same work at the same place, hours and pay, however it is described. */
export function workIn(market: Market, post: DeepReadonly<Post>): string {
  const { type, title, lowestMoney, maximumMoney, settlementUnit, workDays, workTimeMode, workTimes } = post;
  const address = market.company(post.companyId).addresses.find(({ id }) => id === post.addressId);
  const place = address && asSeen(doorOf(written(address)));
  const hours = workTimes.map(({ startTime, endTime }) => `${startTime}-${endTime}`);
  const rest = [lowestMoney, maximumMoney, settlementUnit, workDays, workTimeMode, ...hours];
  return JSON.stringify([type, lettersOf(title), place, ...rest]);
}

/** What to do in place of publishing a post that the company has already; null if there is none. */
export function whyNeedless(market: Market, post: DeepReadonly<Post>, isNew = false): string | null {
  const work = workIn(market, post);
  const others = market
    .postsOf(post.companyId)
    .filter((one) => one.id !== post.id && one.category === post.category && workIn(market, one) === work);
  const open = others.find((one) => market.isOpen(one));
  if (open?.belonger === post.belonger) return "您已发布相同的职位，如需更新，请在“岗位管理”中修改";
  if (open) return "同事已发布相同的职位，如工作地点、时间或薪资不同，请修改后再发布";
  if (others.some(({ status, awaitsReview }) => status === PostStatus.REVIE_FAILD && awaitsReview))
    return "相同的职位正在审核中，通过后自动开放";
  const isClosedLately = (one: DeepReadonly<Post>) =>
    one.belonger === post.belonger &&
    market.statusOf(one) === PostStatus.CLOSED &&
    market.backend.clock.age(one.createTime) < CLOSED_LATELY;
  return isNew && others.some(isClosedLately) ? "您近期发布过相同的职位，请在“岗位管理”中重新打开" : null;
}

/** Whether a post of the company was refused lately, and not mended since, that reads like this one. */
export const isLikeRefused = (market: Market, { id, companyId, category, title, duty }: DeepReadonly<Post>): boolean =>
  market.postsOf(companyId).some((one) => {
    const isRefused = one.id !== id && one.status === PostStatus.REVIE_FAILD;
    if (!isRefused || market.backend.clock.age(one.refusedAt ?? 0) >= WATCHED_FOR) return false;
    const isCalledSo = one.category === category && lettersOf(one.title) === lettersOf(title);
    return isCalledSo || asSeen(one.duty) === asSeen(duty);
  });
