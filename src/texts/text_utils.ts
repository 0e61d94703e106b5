/** Several texts, sent as one: "a,b". */
export const partsOf = (text: string | null | undefined): string[] => (text ?? "").split(",").filter(Boolean);

/** Hides the middle of a phone number. */
export function mask(text: string): string {
  if (text === "") return "*";
  if (text.length < 8) return text.slice(0, 3) + "*".repeat(Math.max(0, text.length - 3));
  return `${text.slice(0, 3)}****${text.slice(7)}`;
}

/** A mainland mobile number in groups of 3, 4 and 4; any other text as it is. */
export function formatPhoneNumber(text: string | null): string {
  const digits = (text ?? "").replace(/\D/g, "");
  return digits.length === 11 ? `${digits.slice(0, 3)} ${digits.slice(3, 7)} ${digits.slice(7)}` : (text ?? "");
}

/** Pictures, and the invisible characters that join them or name a flag; digits, bullets and other signs of writing stay. */
const EMOJI = /(?![#*\d▪▫◻◼])\p{Emoji}|[\u200D\uFE0F\u20E3\u{E0020}-\u{E007F}]/gu;
export const withoutEmoji = (text: string): string => text.replace(EMOJI, "");
