/*
 * Checks how messages are filled in for people and for a text service, and that the guide's table
 * agrees with `MESSAGES`.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { ours } from "../../src/shared/sentence.ts";
import { filledIn, MESSAGES } from "./sms.ts";

test("a service gets values that it takes: bare, in their order, without its own marks, and not too long", () => {
  const post = `【急招】“店长”${"很".repeat(50)}`;
  const { text, values } = filledIn("bannedForPost", { service: ours("0512-1"), reason: "虚假信息", post });
  expect(text).toContain("您发布的职位“【急招】'店长'很");
  // The order is the template's, not that of the arguments. The post is cut to 35 characters
  // including “…” before 【】 are removed, which leaves 33.
  expect(Object.entries(values)).toEqual([
    ["post", `急招'店长'${"很".repeat(26)}…`],
    ["reason", "虚假信息"],
    ["service", "0512-1"],
  ]);
  // The typed company name contains something like a link, but only the template's own link may be
  // split off.
  const invited = filledIn("invited", { company: "三河 /?invite=1", duty: ours("店长"), invite: ours("ab12") });
  expect(invited).toMatchObject({ link: "/?invite=ab12", values: { invite: "ab12" } });
});

test("the guide lists each text message as it has to be registered", () => {
  const guide = readFileSync("docs/running.md", "utf8").replaceAll("https://jobs.example.com/", "/");
  const rows = guide.matchAll(/^\| `(\w+)` +\| ([^|]+?) +\|$/gm);
  // Equality works both ways: a missing row fails, and so does a surplus one.
  expect(Object.fromEntries([...rows].map(([, name, text]) => [name, text]))).toEqual(MESSAGES);
});
