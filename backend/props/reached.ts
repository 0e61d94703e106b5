import { Dignity } from "../../src/shared/codes.ts";
import type { PropKind } from "../../src/shared/prop_kind.ts";
import { begunAt, bringChats, chatBetween } from "../chat/chats.ts";
import type { Chat } from "../chat/world.ts";
import type { Backend } from "../kit.ts";
import type { Use } from "./world.ts";

export const pairOf = (recruiterId: number, talentId: number) => `${recruiterId}/${talentId}`;

/** Whether a chat card has paid for this chat. */
const isPaid = ({ world }: Backend, { jobSeekerId, recruiterId, begunBy }: Chat): boolean =>
  begunBy === Dignity.recruiter && !!world.props.reached.peek(pairOf(recruiterId, jobSeekerId))?.useId;

/** Whether the recruiter has deleted a chat that was paid for: the next one costs again. */
export const beginsAnew = (backend: Backend, chat: Chat): boolean =>
  chat.sides[Dignity.recruiter].deleted === chat.count && isPaid(backend, chat);

/**
 * Whether a recruiter has chatted with a talent, or paid for it with a chat card. Else search results hide who they are, and a
 * chat costs a card.
 */
export function isReached(backend: Backend, recruiterId: number, talentId: number): boolean {
  const paid = backend.world.props.reached.peek(pairOf(recruiterId, talentId));
  const chat = chatBetween(backend, talentId, recruiterId);
  if (chat && beginsAnew(backend, chat)) return paid!.at > (chat.sides[Dignity.recruiter].deletedAt ?? 0);
  return !!(chat || paid);
}

/** Preloads what `isReached` needs for a list. */
export function bringReached({ world }: Backend, recruiterId: number, talentIds: readonly number[]): void {
  world.props.reached.bring(talentIds.map((id) => pairOf(recruiterId, id)));
  bringChats(world, recruiterId, talentIds);
}

interface Tag {
  tag: string;
  /** The role that uses it. */
  dignity: Dignity;
  hasBrought: (backend: Backend, chat: Chat) => boolean;
}

const wasAtWork = (backend: Backend, chat: Chat, kind: PropKind, uses: readonly Use[]): boolean => {
  const at = begunAt(backend, chat);
  return uses.some((use) => use.kind === kind && use.from <= at && at < use.until);
};

/** The tag of a chat that was brought about by a card or a refresh. */
const TAGS: Record<PropKind, Tag> = {
  CHAT: { tag: "chat_card", dignity: Dignity.recruiter, hasBrought: isPaid },
  EXPOSURE: {
    tag: "exposure_card",
    dignity: Dignity.recruiter,
    hasBrought: (backend, chat) => {
      const { begunBy, positionId } = chat;
      if (begunBy !== Dignity.jobSeeker || positionId === null) return false;
      return wasAtWork(backend, chat, "EXPOSURE", backend.world.props.uses.peekWhere("positionId", positionId));
    },
  },
  REFRESH: {
    tag: "resume_refresh",
    dignity: Dignity.jobSeeker,
    hasBrought: (backend, chat) => {
      const { begunBy, jobSeekerId } = chat;
      return (
        begunBy === Dignity.recruiter &&
        wasAtWork(backend, chat, "REFRESH", backend.world.props.uses.peekWhere("userId", jobSeekerId))
      );
    },
  },
};

/** The tag of the caller's own card or refresh that has brought a chat about. */
export const broughtBy = (backend: Backend, chat: Chat, dignity: Dignity): string | null =>
  Object.values(TAGS).find((one) => one.dignity === dignity && one.hasBrought(backend, chat))?.tag ?? null;
