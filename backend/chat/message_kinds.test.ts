/*
 * Holds the table of message kinds together with what depends on it: its own type, the app's table
 * of answers, and the handlers that the back end registers.
 */
import { expect, test } from "vitest";
import { messageKinds as shownKinds } from "@/model/chat/message_kinds";
import { tryOut } from "../testing.ts";
import { type MessageKind, messageKinds } from "./message_kinds.ts";

const kinds = Object.entries(messageKinds);

test("no kind of message goes without its words, nor a request without those for what it asks", () => {
  // @ts-expect-error: what do the lists say of it?
  const silent: MessageKind = { goesOn: true };
  // @ts-expect-error: what is called off when one of the two leaves?
  const vague: MessageKind = { words: "[名片]", asks: { agree: "exchange_phone_agree" } };
  expect([silent.words, vague.asks?.what]).toEqual([undefined, undefined]);

  for (const [name, { words, asks }] of kinds)
    for (const text of [words, asks?.what ?? "-"].flat()) expect(text, name).not.toBe("");
});

test("the app offers answers to just what waits for one", () => {
  for (const [name, { asks }] of kinds) {
    const { answers } = shownKinds[name as keyof typeof shownKinds];
    const inApp = answers && { agree: answers.agree.event, refuse: answers.refuse.event };
    // A kind without asks must have no answers in the app; card_work_address, which asks without
    // events, still needs an entry there.
    const here = asks && { agree: asks.agree, refuse: asks.refuse };
    expect(inApp, `"asks" of ${name} and the app's "answers" belong together`).toEqual(here);
  }
});

test("somebody does the work of each kind", () => {
  // Sorted, as only the names matter: a missing handler fails, and so does a surplus one.
  expect(Object.keys(tryOut().said).sort()).toEqual(kinds.map(([name]) => name).sort());
});
