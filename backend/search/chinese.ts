import { readFileSync } from "node:fs";
import { createRequire } from "node:module";

let sorts: Map<string, string> | undefined;
/** Short ones that few have ever written: 巴克. */
const rare = new Set<string>();

/** The words that people say, from the dictionary that jieba brings, and what sort of word each is. Names of people are none. */
function dictionary(): Map<string, string> {
  if (sorts) return sorts;
  sorts = new Map();
  const lines = readFileSync(createRequire(import.meta.url).resolve("@node-rs/jieba/dict.txt"), "utf8");
  for (const [, word, often, sort] of lines.matchAll(/^(\S+) (\d+) (\S+)$/gm))
    if ((often!.length > 1 || word!.length > 3) && !/^nrt?$/.test(sort!)) {
      sorts.set(word!, sort!);
      if (often!.length < 3 && word!.length < 4) rare.add(word!);
    }
  return sorts;
}

/** What sort of word that is, such as "n" for a noun; undefined where it is none. */
export const sortOf = (text: string) => dictionary().get(text);

export const isWord = (text: string) => dictionary().has(text);
export const isRare = (text: string) => isWord(text) && rare.has(text);
