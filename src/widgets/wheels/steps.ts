/** Equally spaced numbers from `first` to `last`, both included. */
export const steps = (first: number, last: number, step = 1): number[] =>
  Array.from({ length: Math.floor((last - first) / step) + 1 }, (_, at) => first + at * step);

/** The amounts of a wheel and the one that is stored: were it not among them, confirming would change it unasked. */
export const withStored = <T extends number | string>(offered: readonly T[], stored: T | null): readonly T[] =>
  stored === null || offered.includes(stored) ? offered : [...offered, stored].sort((a, b) => Number(a) - Number(b));
