/**
 * JSON with 64-bit ids (bigint), which JavaScript would round beyond 2^53. Such a number is read as a string that starts with
 * MARK, and written as a number again.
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

/** A value as text, for addresses and the screen: without the mark. */
export function plainText(value: unknown): string {
  return String(value).replaceAll(MARK, "");
}

/** The id that a text spells; 0 when it spells none. */
export const idIn = (text: string | null): number => (text && /^\d+$/.test(text) ? (readJson(text) as number) : 0);

export const isLongNumber = (value: unknown): value is string => typeof value === "string" && value.startsWith(MARK);
