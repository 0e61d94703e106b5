import { createHash } from "node:crypto";

/** A short hash of a phone number, to recognise it without storing it: about a thousand numbers share each one. */
export const markOf = (phone: string, whose: number): string =>
  createHash("sha256").update(`${whose}/${phone}`).digest("hex").slice(0, 5);

/** A random token, for sessions and passwords. */
export function secret(bytes = 24): string {
  return Array.from(crypto.getRandomValues(new Uint8Array(bytes)), (byte) => byte.toString(16).padStart(2, "0")).join(
    "",
  );
}

export function randomDigits(length: number): string {
  return Array.from(crypto.getRandomValues(new Uint32Array(length)), (value) => value % 10).join("");
}
