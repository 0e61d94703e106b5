/** Whoever has agreed to an interview can sign in from so long before its hour until so long after it, in milliseconds. */
export const SIGN_IN_LASTS = 3_600_000;

/** Who comes to one of two hours that are so close has come to both: they are one visit. */
export const isOneVisit = (one: number, other: number): boolean => Math.abs(one - other) < 2 * SIGN_IN_LASTS;

/** After that, and for so long, it can be said that somebody didn't come: who was there is hard to tell later. */
export const NO_SHOW_REPORTED_WITHIN = 30 * 86_400_000;
