import type { Account } from "../account/world.ts";
import type { Chats } from "./chats.ts";
import { Listing } from "./listing.ts";
import type { Chat, Message } from "./world.ts";

/** What phones are told of messages is true when it reaches them, also if a push service has kept it waiting. */
export function keepPhonesTrue(chats: Chats): void {
  const { phones, world } = chats.backend;
  phones.isNews = (id) => {
    const message = world.chat.messages.peek(id) as Message | undefined;
    const chat = world.chat.chats.peek(id.split("-")[0]!) as Chat | undefined;
    if (!message || !chat || chats.isRead(chat, message)) return false;
    const newest = chats.newest(chat);
    return newest?.id === id || newest?.by !== message.by;
  };
  phones.unreadOf = (owner, dignity) => {
    const listing = new Listing(chats, { account: owner as Account, dignity, token: "" });
    return listing.unreadIn(listing.all());
  };
}
