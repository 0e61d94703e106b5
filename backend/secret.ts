import { createHash } from "node:crypto";

/**
 * Tells somebody's phone number again without naming it, for one who has had enough of them: a thousand numbers share each mark,
 * and hardly ever two of them meet there.
 */
export const markOf = (phone: string, whose: number): string =>
  createHash("sha256").update(`${whose}/${phone}`).digest("hex").slice(0, 5);

/** An unguessable text for tokens, passwords and the like. */
export function secret(bytes = 24): string {
  return Array.from(crypto.getRandomValues(new Uint8Array(bytes)), (byte) => byte.toString(16).padStart(2, "0")).join(
    "",
  );
}

export function randomDigits(length: number): string {
  return Array.from(crypto.getRandomValues(new Uint32Array(length)), (value) => value % 10).join("");
}
