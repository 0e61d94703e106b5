import { chatBetween } from "../chat/chats.ts";
import type { Backend } from "../kit.ts";

export const pairOf = (recruiterId: number, talentId: number) => `${recruiterId}/${talentId}`;

/** Whether a recruiter may write to a talent: they have used a chat card for it, or talked with each other. */
export const isReached = (backend: Backend, recruiterId: number, talentId: number): boolean =>
  backend.world.props.reached.has(pairOf(recruiterId, talentId)) ||
  chatBetween(backend, talentId, recruiterId) !== undefined;
