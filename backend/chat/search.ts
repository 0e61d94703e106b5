/*
 * Searches the caller's chats and keeps a short history of what they typed. The text is used in
 * two ways: namedBy turns it into a test for people's names, and wordsOf splits it into words that
 * newestWith looks for in messages. Both go over the chats of one Listing, and the answer carries
 * the people and the messages side by side. The history belongs to the account, and ownOnly stands
 * before every use of it.
 */
import { Dignity } from "../../src/shared/codes.ts";
import { Api } from "../contract.ts";
import { read } from "../input.ts";
import { type Backend, caller, ok, ownOnly } from "../kit.ts";
import { readPage, recordsPage } from "../paging.ts";
import { namedBy } from "../search/typed.ts";
import { type Chats, otherSide, shownName, userOf } from "./chats.ts";
import { Listing } from "./listing.ts";
import { newestWith } from "./message_search.ts";

const MOST_SEARCHES = 20;

/** Finds people by their names and chats by what was written in them, and remembers what was searched for. */
export function searchRoutes(backend: Backend, chats: Chats): Api {
  const { searches } = chats.data;
  const api = new Api();

  api.get("/message/messageSearchHistroy/:userId", (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    return ok(searches.get(me.account.id) ?? []);
  });

  api.delete("/message/messageSearchHistroy/:userId", (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    searches.delete(me.account.id);
    return ok();
  });

  api.get("/message/messageChatDetail/search/:userId", async (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    const input = await read(c);
    const page = readPage(input);
    const typed = input.text("searchContent", "", 100);
    const isMeant = namedBy(typed);
    const words = wordsOf(typed);
    // Only the first page is remembered, so turning pages does not write again. A text typed
    // before moves to the front instead of standing twice: after a and b, searching a gives a, b.
    // Beyond 20 the oldest falls out.
    if (typed !== "" && page.pageNum === 1) {
      const others = (searches.get(me.account.id) ?? []).filter((one) => one !== typed);
      searches.set(me.account.id, [typed, ...others].slice(0, MOST_SEARCHES));
    }
    const listing = new Listing(chats, me);
    // Text made only of spaces and punctuation has no words, and then neither people nor messages
    // are found.
    const all = words.length === 0 ? [] : listing.all();
    // Asks for the accounts of all partners at once, before the loop below takes them one by one.
    backend.world.account.accounts.bring(all.map(({ chat }) => userOf(chat, otherSide(me.dignity))));
    const people = all.flatMap(({ chat }) => {
      const other = chats.partner(chat, me.dignity);
      const positionName = listing.postName(chat);
      const company = chats.market.data.companies.peek(other.recruiter?.corporationId ?? "");
      const work = [company?.name, company?.abbreviation, other.recruiter?.outPost];
      // A job seeker can find a recruiter by company and position too. What is undefined joins as
      // nothing, so a partner without a company is still found by the other names.
      const names = [
        shownName(other, otherSide(me.dignity)),
        positionName,
        ...(me.dignity === Dignity.jobSeeker ? work : []),
      ];
      if (!isMeant(names.join("\n"))) return [];
      const { id: chatSessionId, positionId } = chat;
      return { ...listing.partner(chat).shown, targetHxId: other.hxUname, chatSessionId, positionId, positionName };
    });
    const talks = all.map(({ chat }) => chat);
    const found = recordsPage(await newestWith(chats, words, talks, me.dignity), page, (one) => one);
    return ok({
      contactInfos: people,
      chatDetails: {
        ...found,
        records: found.records.flatMap(({ chat, id }) => {
          // Messages were searched with an await in between, so one may be gone by now; its row is
          // left out and the page is shorter.
          const message = chats.data.messages.peek(id);
          if (!message) return []; // others had their turns meanwhile
          return [{ ...listing.row({ chat, message }), msgText: around(String(message.body.msg), words) }];
        }),
      },
    });
  });

  return api;
}

const MOST_WORDS = 5;
/**
 * Wide letters and digits become plain ones before the split, so "Ｊａｖａ，后端" gives "Java" and "后端".
 * Words after the fifth are not looked for.
 */
const wordsOf = (typed: string) =>
  typed
    .replace(/[０-９Ａ-Ｚａ-ｚ]/g, (wide) => wide.normalize("NFKC"))
    .split(/[\s,，.。、!！?？;；:：]+/)
    .filter(Boolean)
    .slice(0, MOST_WORDS);

/** So many letters stand before the words that were found, in a row that shows only its start. */
const LEAD = 8;

function around(text: string, [first = ""]: readonly string[]): string {
  // A word at 20 cuts the text at 12 and puts "…" in front. Up to position 9 the text stays whole,
  // as the mark would take the place of a single letter at most. A word that is not found gives -9
  // and leaves the text whole too.
  const start = text.toLowerCase().indexOf(first.toLowerCase()) - LEAD;
  return start > 1 ? `…${text.slice(start)}` : text;
}
