import { int, record, required, text } from "@/core/record";

const field = required(text, "");

/** A sign-in code on its way by text message, with all that has to go back to the server along with it. */
export class SentCode extends record({
  /** The page that takes it. */
  page: field,
  /** The role that it signs in with. */
  role: field,
  phone: field,
  encryptedData: field,
  sentAt: required(int, 0),
}) {}
