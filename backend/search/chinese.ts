import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { Jieba } from "@node-rs/jieba";

let read: Buffer | undefined;
/** A line for each Chinese word, in order: how often it is said stands behind it, and what sort of word it is. */
const dictionary = () => (read ??= readFileSync(createRequire(import.meta.url).resolve("@node-rs/jieba/dict.txt")));

function lineOf(text: string): string[] {
  const [lines, word] = [dictionary(), Buffer.from(text)];
  let [from, to] = [0, lines.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    const start = middle === 0 ? 0 : lines.lastIndexOf("\n", middle - 1) + 1;
    const end = lines.indexOf("\n", start);
    const order = word.compare(lines, start, lines.indexOf(" ", start));
    if (order === 0) return lines.toString("utf8", start, end).trim().split(" ");
    if (order < 0) to = start;
    else from = end + 1;
  }
  return [];
}

/** Whether people say that: what stands in no text, and is no such word, was mistyped. */
export function isWord(text: string): boolean {
  const [, often, sort] = lineOf(text);
  return Number(often) >= 10 && sort !== "nr"; // 宝洁 is a name
}

/** Knows Chinese, the words that are said here, and the rare ones. It takes a moment to learn them, and does so when first asked. */
export function chineseWith(ownWords: () => readonly string[], rareWords: readonly string[]): () => Jieba {
  let jieba: Jieba | undefined;
  return () => {
    if (jieba) return jieba;
    jieba = Jieba.withDict(dictionary());
    // Two letters may stand side by side by chance: 箱包 in 冰箱包装.
    const own = ownWords().map((word) => `${word} ${word.length > 2 ? 20000 : 200}\n`);
    jieba.loadDict(Buffer.from([...own, ...rareWords.map((word) => `${word} 1\n`)].join("")));
    return jieba;
  };
}
