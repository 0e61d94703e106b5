import type { Dignity } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import { type Backend, refuse } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import { otherSide, userOf } from "./chats.ts";
import type { Chat, Contact, Saying } from "./world.ts";

/** How to reach somebody in this role, as far as the two have exchanged that. */
const exchanged = ({ events }: DeepReadonly<Chat>, { phone, wechat }: DeepReadonly<Account>): Contact => ({
  phone: events.exchange_phone_agree ? phone : null,
  wechat: events.exchange_wechat_agree ? wechat : null,
});

/** What one side of a chat knows of how to reach the other one. Who is blocked reads what they knew by then, and nothing newer. */
export function contactFor({ world }: Pick<Backend, "world">, chat: DeepReadonly<Chat>, dignity: Dignity): Contact {
  const other = otherSide(dignity);
  const { isBlocking, known } = chat.sides[other];
  const account = world.account.accounts.peek(userOf(chat, other));
  if (!account) return { phone: null, wechat: null };
  return (isBlocking && known) || exchanged(chat, account);
}

/** From now on the other one learns nothing new of somebody, or does so again. */
export function setBlock({ world }: Pick<Backend, "world">, chat: Chat, dignity: Dignity, isBlocking: boolean): void {
  const side = chat.sides[dignity];
  const account = world.account.accounts.peek(userOf(chat, dignity));
  if (!isBlocking || !account) side.known = undefined;
  else if (!side.isBlocking) side.known = exchanged(chat, account);
  side.isBlocking = isBlocking;
}

/** Somebody agrees to an exchange: by that they tell theirs, also to whom they have blocked. */
export function tellContact({ chat, from, dignity }: Saying, what: keyof Contact): void {
  if (chat.sides[otherSide(dignity)].isBlocking) refuse("对方已将您屏蔽，无法交换联系方式");
  const { known } = chat.sides[dignity];
  if (known) known[what] = from[what];
}
