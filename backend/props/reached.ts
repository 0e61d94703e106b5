import type { Dignity } from "../account/world.ts";
import { begunAt, chatBetween } from "../chat/chats.ts";
import type { Chat } from "../chat/world.ts";
import type { Backend } from "../kit.ts";

export const pairOf = (recruiterId: number, talentId: number) => `${recruiterId}/${talentId}`;

/** Who deletes a chat that a card has paid for is told that the next one costs another. */
export const beginsAnew = ({ world }: Backend, { jobSeekerId, recruiterId, sides, count }: Chat): boolean =>
  sides[2].deleted === count && !!world.props.reached.peek(pairOf(recruiterId, jobSeekerId))?.useId;

/** Whether a recruiter may write to a talent: they have used a chat card for it, or talked with each other. */
export function isReached(backend: Backend, recruiterId: number, talentId: number): boolean {
  const paid = backend.world.props.reached.peek(pairOf(recruiterId, talentId));
  const chat = chatBetween(backend, talentId, recruiterId);
  if (chat && beginsAnew(backend, chat)) return paid!.at > (chat.sides[2].deletedAt ?? 0);
  return !!(chat || paid);
}

/** What of somebody's own has brought a chat about, as the app names it: a card, or the refresh of their resume. */
export function broughtBy(backend: Backend, chat: Chat, dignity: Dignity): string | null {
  const { reached, uses } = backend.world.props;
  const { begunBy, jobSeekerId, recruiterId, positionId } = chat;
  if (begunBy === dignity)
    return dignity === 2 && reached.peek(pairOf(recruiterId, jobSeekerId))?.useId ? "chat_card" : null;
  const at = begunAt(backend, chat);
  const [tag, own] =
    dignity === 1
      ? (["resume_refresh", uses.where("userId", jobSeekerId).filter(({ kind }) => kind === "REFRESH")] as const)
      : (["exposure_card", positionId === null ? [] : uses.where("positionId", positionId)] as const);
  return own.some(({ from, until }) => from <= at && at < until) ? tag : null;
}
