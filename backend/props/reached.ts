import type { Dignity } from "../account/world.ts";
import { begunAt, chatBetween } from "../chat/chats.ts";
import type { Chat } from "../chat/world.ts";
import type { Backend } from "../kit.ts";

export const pairOf = (recruiterId: number, talentId: number) => `${recruiterId}/${talentId}`;

/** Whether the recruiter has begun a chat by a chat card. */
const isPaid = ({ world }: Backend, { jobSeekerId, recruiterId, begunBy }: Chat): boolean =>
  begunBy === 2 && !!world.props.reached.peek(pairOf(recruiterId, jobSeekerId))?.useId;

/** Who deletes a chat that a card has paid for is told that the next one costs another. */
export const beginsAnew = (backend: Backend, chat: Chat): boolean =>
  chat.sides[2].deleted === chat.count && isPaid(backend, chat);

/** Whether a recruiter may write to a talent: they have used a chat card for it, or talked with each other. */
export function isReached(backend: Backend, recruiterId: number, talentId: number): boolean {
  const paid = backend.world.props.reached.peek(pairOf(recruiterId, talentId));
  const chat = chatBetween(backend, talentId, recruiterId);
  if (chat && beginsAnew(backend, chat)) return paid!.at > (chat.sides[2].deletedAt ?? 0);
  return !!(chat || paid);
}

/** What of somebody's own has brought a chat about, as the app names it: a card, or the refresh of their resume. */
export function broughtBy(backend: Backend, chat: Chat, dignity: Dignity): string | null {
  const { uses } = backend.world.props;
  const { begunBy, jobSeekerId, positionId } = chat;
  if (begunBy === dignity) return isPaid(backend, chat) ? "chat_card" : null;
  const at = begunAt(backend, chat);
  const [tag, own] =
    dignity === 1
      ? (["resume_refresh", uses.where("userId", jobSeekerId).filter(({ kind }) => kind === "REFRESH")] as const)
      : (["exposure_card", positionId === null ? [] : uses.where("positionId", positionId)] as const);
  return own.some(({ from, until }) => from <= at && at < until) ? tag : null;
}
