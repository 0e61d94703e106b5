/**
 * What the app says in its own name: notifications, text messages, the facts at the desk. People write their names, titles and addresses
 * themselves, and some write them so that they go on as the app would. So their words get into a sentence by `quote` alone: the compiler
 * refuses a plain string.
 */
declare const isSentence: unique symbol;
export type Sentence = string & { readonly [isSentence]: true };

/** say`您发布的职位${quote(post.title)}已通过审核。` */
export const say = (parts: TemplateStringsArray, ...values: readonly (Sentence | number)[]): Sentence =>
  String.raw({ raw: parts }, ...values) as Sentence;

/** Text of the app or its operator, such as a name out of a dictionary, a time or a phone number. Never what people have typed. */
export const ours = (text: string): Sentence => text as Sentence;

/** Several as one; those that are missing are left out. */
export const joined = (parts: readonly (Sentence | false | null | undefined)[], between = ""): Sentence =>
  ours(parts.filter(Boolean).join(between));

/** New lines, characters that can't be seen or turn the text around, but for what joins emoji; and marks that pile up over a letter. */
const UNSEEN =
  /(?:[^\P{C}\u200D]|[\p{Z}\u115F\u1160\u2800\u3164\uFFA0]|(?<!\p{Extended_Pictographic}\uFE0F?)\u200D)+|\p{M}{3,}/gu;

/** On one line, as everybody reads it. */
const onOneLine = (words: string): string => words.replace(UNSEEN, " ").trim();

/** What names and titles are written in: letters, numbers and signs of which none looks like a quotation mark. */
const PLAIN = [
  "\\p{Unified_Ideograph}々〇ぁ-ゖァ-ヺー가-힣A-Za-zÀ-ɏḀ-ỿΆ-ώЀ-ҁҊ-ӿＡ-Ｚａ-ｚ",
  "آ-يٹ-ۓەཀ-ཬ\\u0F71-\\u0F7D\\u0F90-\\u0FBCᠠ-ᡸꀀ-ꒌ",
  "0-9０-９²³Ⅰ-ↈ①-⓿❶-➓\\u3200-\\u33FF",
  " !#-&(-/:-@[-\\]_{-~！＃-＆（-／：-＠［-］＿｛-～·•・、。…–—―‐-‒《》〈〉「」『』【】〔〕〖〗°℃±≤≥≈√※№½\\p{Sc}",
  "←-⇿─-┃■-◑☀-⛿✓-❖\\p{Extended_Pictographic}\\u{1F1E6}-\\u{1F1FF}\\u{1F3FB}-\\u{1F3FF}\\u200D",
].join("");
/** There are more marks than anybody can list, so whatever else there is may end a quotation, or look as if it did. */
const OTHER = `(?!(?<=\\p{Extended_Pictographic})\\uFE0F)[^${PLAIN}]`;
const MARKS = new RegExp(`${OTHER}(?: *${OTHER})*`, "gu");

/** Names and titles are shorter; of what is longer a sentence has the beginning. */
const LONGEST = 40;

/** Somebody's own words in a sentence: in marks that they can't end, on one line, and not too many. */
export function quote(words: string, longest = LONGEST): Sentence {
  const letters = [...onOneLine(words.normalize()).replace(MARKS, "'")];
  const shown = letters.length > longest ? `${letters.slice(0, longest - 1).join("")}…` : letters.join("");
  // What is written from the right would take marks and numbers behind it along.
  return ours(`“${/\p{Script=Arabic}/u.test(shown) ? `\u2068${shown}\u2069` : shown}”`);
}
