import { createECDH, randomBytes } from "node:crypto";
import { createRequire } from "node:module";
import type { PhoneNotice } from "../../src/shared/phone_notice.ts";

const { decrypt } = createRequire(import.meta.url)("http_ece"); // it has no types

/** A browser, as push services know it: its keys, and what it reads of what it is sent. */
export function subscriber() {
  const own = createECDH("prime256v1");
  const auth = randomBytes(16).toString("base64url");
  const keys = { p256dh: own.generateKeys("base64url"), auth };
  const open = (sent: Uint8Array): PhoneNotice =>
    JSON.parse(String(decrypt(Buffer.from(sent), { version: "aes128gcm", privateKey: own, authSecret: auth })));
  return { keys, open };
}
