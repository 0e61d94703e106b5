import { readFileSync } from "node:fs";
import { createRequire } from "node:module";

let sorts: Map<string, string> | undefined;

/** The words that people say, from the dictionary that jieba brings, and what sort of word each is. Names of people are none. */
function dictionary(): Map<string, string> {
  if (sorts) return sorts;
  sorts = new Map();
  const lines = readFileSync(createRequire(import.meta.url).resolve("@node-rs/jieba/dict.txt"), "utf8");
  for (const [, word, often, sort] of lines.matchAll(/^(\S+) (\d+) (\S+)$/gm))
    if ((often!.length > 1 || (word!.length > 3 && sort !== "nt")) && !/^nrt?$/.test(sort!)) sorts.set(word!, sort!);
  return sorts;
}

/** What sort of word that is, such as "n" for a noun; undefined where it is none. */
export const sortOf = (text: string) => dictionary().get(text);

export const isWord = (text: string) => dictionary().has(text);
