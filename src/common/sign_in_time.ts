/** Whoever has agreed to an interview can sign in from so long before its hour until so long after it, in milliseconds. */
export const SIGN_IN_LASTS = 3_600_000;
