/**
 * JSON whose large whole numbers survive. JavaScript rounds numbers past 2^53, and the server's ids are 64 bits long:
 * such a number is read as a marked text, compared and stored as one, and written back as the number it was.
 */
const MARK = "\u0001";
const TEXT_OR_NUMBER = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d[\d.eE+-]*/g;
const LONG_NUMBER = /^-?\d{16,}$/;
const MARKED_TEXT = /"\\u0001(-?\d+)"/g;

export function readJson(text: string): unknown {
  if (!/\d{16}/.test(text)) return JSON.parse(text);
  const exact = text.replace(TEXT_OR_NUMBER, (token) =>
    LONG_NUMBER.test(token) && !Number.isSafeInteger(Number(token)) ? `"\\u0001${token}"` : token,
  );
  return JSON.parse(exact);
}

export function writeJson(value: unknown): string {
  return JSON.stringify(value).replace(MARKED_TEXT, "$1");
}

/** The text of a value as the server would spell it, for addresses and shown texts. */
export function plainText(value: unknown): string {
  return String(value).replaceAll(MARK, "");
}

/** The id that a text spells; 0 when it spells none. */
export const idIn = (text: string | null): number => (text && /^\d+$/.test(text) ? (readJson(text) as number) : 0);

export const isLongNumber = (value: unknown): value is string => typeof value === "string" && value.startsWith(MARK);
