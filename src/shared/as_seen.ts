/** A text without what leaves nothing to see. Only names are kept so: some of that joins emojis. */
export const legible = (text: string) =>
  text.replace(/[\u2800\p{Default_Ignorable_Code_Point}]|(?!\s)\p{Cc}/gu, "").trim();

/** The bullets of Word's lists, which only its own fonts have: Symbol and Wingdings. */
const BULLETS: Record<string, string> = {
  "\uf020": " ",
  "\uf06c": "●",
  "\uf06e": "■",
  "\uf06f": "□",
  "\uf075": "◆",
  "\uf076": "❖",
  "\uf0a7": "▪",
  "\uf0a8": "□",
  "\uf0d8": "➢",
  "\uf0fc": "✓",
};

/** A text with line breaks and bullets that everybody sees, also if it was written in Word. */
export const seenByAll = (text: string) =>
  text
    .replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, "\n")
    .replace(/^([^\S\n]*)o\t/gm, "$1○\t")
    .replace(/[\uf020-\uf0ff]/g, (sign) => BULLETS[sign] ?? "•");

/** A text of several lines without what is empty around it. Its first paragraph stays indented as the others are. */
export const withoutMargin = (text: string) => text.replace(/^(\s*\n)?[^\S\u3000]*/, "").trimEnd();

/** Letters without their accents, and one dot for all that keyboards have for it: Café, 尼玛・扎西. */
export const asTyped = (text: string) =>
  text
    .replace(/[À-ɏḀ-ỿ]/g, (letter) => letter.normalize("NFD").replace(/\p{M}/gu, ""))
    .replace(/[•・]|(?<=\p{Script=Han})[.．](?=\p{Script=Han})/gu, "·");

/** What people can't tell apart is the same: spaces, width, case, accents and the kind of dot make no other name. */
export const asSeen = (name: string) =>
  asTyped(legible(name.normalize("NFKC")))
    .replace(/\s/g, "")
    .toLowerCase();

/** Whether an entry has a name that holds what is typed; the remark has its other names. */
export const isCalled = ({ name, remark }: { name: string | null; remark?: string | null }, typed: string) =>
  asSeen(`${name ?? ""}、${remark ?? ""}`).includes(asSeen(typed).replace(/(?<=..)公司$/, ""));
