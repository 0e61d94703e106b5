/** By how much the server's clock is ahead of the phone's, which may be wrong. */
let ahead = 0;

/** Replies tell whole seconds and take their time: what differs by less is no difference. */
const VAGUENESS = 5000;

/** The time by which the server dates things; the phone's own until a reply has told it. */
export const serverNow = (): number => Date.now() + ahead;

/** Takes a reply's Date header. A server of another origin has to expose it. */
export function hearServerTime(date: string | null) {
  const told = Date.parse(date ?? "");
  if (Math.abs(told - serverNow()) > VAGUENESS) ahead = told - Date.now();
}
