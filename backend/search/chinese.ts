import { readFileSync } from "node:fs";
import { createRequire } from "node:module";

let sorts: Map<string, string> | undefined;

/** The words that people say, from the dictionary that jieba brings, and what sort of word each is. */
function dictionary(): Map<string, string> {
  if (sorts) return sorts;
  sorts = new Map();
  const lines = readFileSync(createRequire(import.meta.url).resolve("@node-rs/jieba/dict.txt"), "utf8");
  for (const [, word, often, sort] of lines.matchAll(/^(\S+) (\d+) (\S+)$/gm))
    if (often!.length > 1 || (word!.length > 3 && !/^n(?:t|rt?)$/.test(sort!))) sorts.set(word!, sort!);
  return sorts;
}

/** What sort of word that is, such as "n" for a noun; undefined where it is none. Names of people are none. */
export function sortOf(text: string): string | undefined {
  const sort = dictionary().get(text);
  return sort === "nr" || sort === "nrt" ? undefined : sort;
}

export const isWord = (text: string) => sortOf(text) !== undefined;

/** Whether people say it at all: 阳光 and 老王 are also names of people. */
export const isSaid = (text: string) => dictionary().has(text);
