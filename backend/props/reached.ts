import { Dignity } from "../../src/shared/codes.ts";
import { type PropKind, propKinds, propTags } from "../../src/shared/prop_kind.ts";
import { begunAt, bringChats, chatBetween } from "../chat/chats.ts";
import type { Chat } from "../chat/world.ts";
import type { Backend } from "../kit.ts";
import { KINDS, type WorksFor } from "./goods.ts";
import type { Use } from "./world.ts";

export const pairOf = (recruiterId: number, talentId: number) => `${recruiterId}/${talentId}`;

/** The card that has paid for this chat, if any. */
const paidBy = ({ world }: Backend, { jobSeekerId, recruiterId, begunBy }: Chat): number | undefined =>
  begunBy === Dignity.recruiter ? world.props.reached.peek(pairOf(recruiterId, jobSeekerId))?.useId : undefined;

/** Whether the recruiter has deleted a chat that was paid for: the next one costs again. */
export const beginsAnew = (backend: Backend, chat: Chat): boolean =>
  chat.sides[Dignity.recruiter].deleted === chat.count && paidBy(backend, chat) !== undefined;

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

const wasAtWork = (backend: Backend, chat: Chat, kind: PropKind, uses: readonly Use[]): boolean => {
  const at = begunAt(backend, chat);
  return uses.some((use) => use.kind === kind && use.from <= at && at < use.until);
};

/** Whether somebody's card or refresh has brought a chat about. */
const HAS_BROUGHT: Record<WorksFor, (backend: Backend, chat: Chat, kind: PropKind) => boolean> = {
  chats: (backend, chat, kind) => {
    const card = paidBy(backend, chat);
    return card !== undefined && (backend.world.props.uses.peek(card)?.kind ?? kind) === kind;
  },
  post: (backend, chat, kind) => {
    const { begunBy, positionId } = chat;
    if (begunBy !== Dignity.jobSeeker || positionId === null) return false;
    return wasAtWork(backend, chat, kind, backend.world.props.uses.peekWhere("positionId", positionId));
  },
  resume: (backend, chat, kind) => {
    const { begunBy, jobSeekerId } = chat;
    if (begunBy !== Dignity.recruiter) return false;
    return wasAtWork(backend, chat, kind, backend.world.props.uses.peekWhere("userId", jobSeekerId));
  },
};

/** The tag of the caller's own card or refresh that has brought a chat about. */
export function broughtBy(backend: Backend, chat: Chat, dignity: Dignity): string | null {
  const own = propKinds.filter((kind) => KINDS[kind].dignity === dignity);
  const kind = own.find((kind) => HAS_BROUGHT[KINDS[kind].worksFor](backend, chat, kind));
  return kind ? propTags[kind] : null;
}
