import type { Dignity } from "../../src/shared/codes.ts";
import type { KeyRange } from "../store/table.ts";
import { type Chats, idOf, placeOf } from "./chats.ts";
import type { Chat } from "./world.ts";

/** So many messages are searched at once, of one chat or of many: others have their turns in between. */
const LONG = 5_000;

/** The ids of a chat's messages, in parts of so many. */
function* partsOf({ data }: Chats, chat: Chat): Generator<KeyRange> {
  let from = idOf(chat, 0);
  const end = idOf(chat, ":"); // which follows "9"
  for (let left = chat.count; left > LONG; left -= LONG) {
    const to = data.messages.keyAfter(from, LONG - 1) ?? end;
    yield [from, to];
    from = to;
  }
  yield [from, end];
}

/** The newest text with these words in each of some chats, unless this side has deleted it; the latest first. */
export async function newestWith(chats: Chats, words: readonly string[], some: readonly Chat[], dignity: Dignity) {
  const { backend, data } = chats;
  const last = new Map<number, { id: string; at: number }>();
  const parts: KeyRange[] = [];
  let count = 0;
  const search = async () => {
    await backend.store.yieldLock();
    for (const [id, at] of data.messages.lastWith("body.msg", words, "time", parts.splice(0))) {
      const chatId = Number.parseInt(id, 10);
      if (at > (last.get(chatId)?.at ?? 0)) last.set(chatId, { id, at });
    }
    count = 0;
  };
  for (const chat of some)
    for (const part of partsOf(chats, chat)) {
      parts.push(part);
      count += Math.min(chat.count, LONG);
      if (count >= LONG) await search();
    }
  await search();
  const found = some.flatMap((chat) => {
    const text = last.get(chat.id);
    return text && placeOf(text.id) >= chat.sides[dignity].deleted ? [{ chat, ...text }] : [];
  });
  return found.sort((a, b) => b.at - a.at);
}

/** The places of a chat's messages of one kind, since a moment; nothing before that place counts. */
export async function placesOf(chats: Chats, kind: string, chat: Chat, from: number, since: number): Promise<number[]> {
  let [first, end] = [from, chat.count];
  while (first < end) {
    const middle = Math.floor((first + end) / 2);
    if ((chats.message(chat, middle)?.time ?? 0) < since) first = middle + 1;
    else end = middle;
  }
  const places: number[] = [];
  for (const part of partsOf(chats, chat)) {
    for (const id of chats.data.messages.keysWith("type", kind, ...part))
      if (placeOf(id) >= first) places.push(placeOf(id));
    await chats.backend.store.yieldLock();
  }
  return places.sort((a, b) => a - b);
}
