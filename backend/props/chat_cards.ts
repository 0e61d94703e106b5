/*
 * Tells from a chat card's activation time, its days and its remaining chats whether it is unused,
 * in use or used up, and picks a company's cards by that state.
 */
import { DAY } from "../clock.ts";
import type { Backend } from "../kit.ts";
import type { ChatCards } from "./world.ts";

/** As the app numbers them. */
export const CardState = { unused: 0, inUse: 1, usedUp: 2 } as const;

export const endOf = ({ activatedAt, days }: ChatCards) => (activatedAt === null ? null : activatedAt + days * DAY);

function stateOf(card: ChatCards, now: number) {
  const end = endOf(card);
  if (end === null) return CardState.unused;
  // Whichever runs out first ends it, chats or days; at exactly `end` it is used up.
  return card.left > 0 && now < end ? CardState.inUse : CardState.usedUp;
}

/** A company's cards in one of these states. */
export const chatCardsOf = ({ world, clock }: Backend, companyId: number, state: number): ChatCards[] =>
  world.props.chatCards.where("companyId", companyId).filter((card) => stateOf(card, clock.now()) === state);
