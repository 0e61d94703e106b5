import { PostStatus } from "../../src/shared/codes.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { World } from "../world.ts";
import { worksFor } from "./membership.ts";
import type { Post } from "./world.ts";

/** When a post expires; 0 if it is closed. */
export const closesAt = ({ status, endTime }: Pick<Post, "status" | "endTime">): number =>
  status !== PostStatus.OPEN ? 0 : endTime ? Date.parse(`${endTime}T24:00`) : Number.MAX_SAFE_INTEGER;

/** The same for job seekers: 0 too if its recruiter no longer works there. */
export function openUntil({ account }: World, post: DeepReadonly<Post>): number {
  const owner = account.accounts.peek(post.belonger);
  return owner && worksFor(owner, post.companyId) ? closesAt(post) : 0;
}
