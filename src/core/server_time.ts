import { createAtom } from "mobx";

/** How far the server's clock is ahead of the phone's, in milliseconds. */
let ahead = 0;

/** Smaller differences are ignored: replies give whole seconds, and take some time. */
const TOLERANCE = 5000;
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
// Timers stand still while a phone sleeps: whoever looks at it in the morning would see yesterday's for up to a minute.
globalThis.document?.addEventListener("visibilitychange", () => minute.reportChanged());

/**
 * Now, by the server's clock: use it in place of `Date.now()` to compare with the server's times, as a phone's clock may be
 * wrong. Observable: views that use it render again every minute.
 */
export const serverNow = (): number => {
  minute.reportObserved();
  return Date.now() + ahead;
};

/** Called with each reply's Date header (which CORS has to expose). */
export function hearServerTime(date: string | null) {
  const told = Date.parse(date ?? "");
  if (Math.abs(told - Date.now() - ahead) > TOLERANCE) {
    ahead = told - Date.now();
    minute.reportChanged();
  }
}
