import { Dignity } from "../../src/shared/codes.ts";
import type { PropKind } from "../../src/shared/prop_kind.ts";
import { begunAt, bringChats, chatBetween } from "../chat/chats.ts";
import type { Chat } from "../chat/world.ts";
import type { Backend } from "../kit.ts";
import type { Use } from "./world.ts";

export const pairOf = (recruiterId: number, talentId: number) => `${recruiterId}/${talentId}`;

/** Whether the recruiter has begun a chat by a chat card. */
const isPaid = ({ world }: Backend, { jobSeekerId, recruiterId, begunBy }: Chat): boolean =>
  begunBy === Dignity.recruiter && !!world.props.reached.peek(pairOf(recruiterId, jobSeekerId))?.useId;

/** Who deletes a chat that a card has paid for is told that the next one costs another. */
export const beginsAnew = (backend: Backend, chat: Chat): boolean =>
  chat.sides[Dignity.recruiter].deleted === chat.count && isPaid(backend, chat);

/**
 * Whether a recruiter has talked with a talent, or a chat card has paid for it. Until then a search hides who they are, and a chat
 * with whom it has found costs one.
 */
export function isReached(backend: Backend, recruiterId: number, talentId: number): boolean {
  const paid = backend.world.props.reached.peek(pairOf(recruiterId, talentId));
  const chat = chatBetween(backend, talentId, recruiterId);
  if (chat && beginsAnew(backend, chat)) return paid!.at > (chat.sides[Dignity.recruiter].deletedAt ?? 0);
  return !!(chat || paid);
}

/** For lists, which ask it of each of these. */
export function bringReached({ world }: Backend, recruiterId: number, talentIds: readonly number[]): void {
  world.props.reached.bring(talentIds.map((id) => pairOf(recruiterId, id)));
  bringChats(world, recruiterId, talentIds);
}

interface Tag {
  tag: string;
  /** Who has put it to use. */
  dignity: Dignity;
  hasBrought: (backend: Backend, chat: Chat) => boolean;
}

const wasAtWork = (backend: Backend, chat: Chat, kind: PropKind, uses: readonly Use[]): boolean => {
  const at = begunAt(backend, chat);
  return uses.some((use) => use.kind === kind && use.from <= at && at < use.until);
};

/** How the app names each kind where it has brought a chat about: by it one has begun the chat, or been found. */
const TAGS: Record<PropKind, Tag> = {
  CHAT: { tag: "chat_card", dignity: Dignity.recruiter, hasBrought: isPaid },
  EXPOSURE: {
    tag: "exposure_card",
    dignity: Dignity.recruiter,
    hasBrought: (backend, chat) => {
      const { begunBy, positionId } = chat;
      if (begunBy !== Dignity.jobSeeker || positionId === null) return false;
      return wasAtWork(backend, chat, "EXPOSURE", backend.world.props.uses.where("positionId", positionId));
    },
  },
  REFRESH: {
    tag: "resume_refresh",
    dignity: Dignity.jobSeeker,
    hasBrought: (backend, chat) => {
      const { begunBy, jobSeekerId } = chat;
      return (
        begunBy === Dignity.recruiter &&
        wasAtWork(backend, chat, "REFRESH", backend.world.props.uses.where("userId", jobSeekerId))
      );
    },
  },
};

/** What of somebody's own has brought a chat about. */
export const broughtBy = (backend: Backend, chat: Chat, dignity: Dignity): string | null =>
  Object.values(TAGS).find((one) => one.dignity === dignity && one.hasBrought(backend, chat))?.tag ?? null;
