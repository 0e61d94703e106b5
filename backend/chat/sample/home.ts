import { Dignity } from "../../../src/shared/codes.ts";
import type { Account } from "../../account/world.ts";
import { Input } from "../../input.ts";
import type { Market } from "../../market/market.ts";
import { findPosts } from "../../market/post_search.ts";
import type { Post } from "../../market/world.ts";

const FIRST_PAGE = 10;

/**
 * What a job seeker's home shows below its first page, for all that they look for. Home greys what was opened, so this is
 * where the sample people look around and begin to talk: whoever signs in as one of them finds the first page new.
 */
export function homeOf(market: Market, account: Account) {
  const lists = (market.resume(account.id)?.expectations ?? []).map(({ postId, jobType }) => {
    const asked = new Input({ postId, sideline: jobType === 1 });
    return findPosts(market, { account, dignity: Dignity.jobSeeker, token: "" }, asked).map(({ id }) =>
      market.post(id),
    );
  });
  const first = new Set(lists.flatMap((list) => list.slice(0, FIRST_PAGE)).map(({ id }) => id));
  const isBelow = ({ id }: Post) => !first.has(id);
  return { isBelow, below: lists.flat().filter(isBelow) };
}
