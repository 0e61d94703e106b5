import { createAtom } from "mobx";

/** By how much the server's clock is ahead of the phone's, which may be wrong. */
let ahead = 0;

/** Replies tell whole seconds and take their time: what differs by less is no difference. */
const VAGUENESS = 5000;
const MINUTE = 60_000;

let next: ReturnType<typeof setTimeout> | undefined;
const minute = createAtom("minute", awaitNext, () => clearTimeout(next));
function awaitNext() {
  next = setTimeout(tellNext, MINUTE - ((Date.now() + ahead) % MINUTE));
}
function tellNext() {
  awaitNext();
  minute.reportChanged();
}

/**
 * The time by which the server dates things; the phone's own until a reply has told it. A view that shows an age, a day or a
 * countdown by it is drawn anew with every minute.
 */
export const serverNow = (): number => {
  minute.reportObserved();
  return Date.now() + ahead;
};

/** Takes a reply's Date header. A server of another origin has to expose it. */
export function hearServerTime(date: string | null) {
  const told = Date.parse(date ?? "");
  if (Math.abs(told - Date.now() - ahead) > VAGUENESS) ahead = told - Date.now();
}
