/** Equally spaced numbers from `first` to `last`, both included. */
export const steps = (first: number, last: number, step = 1): number[] =>
  Array.from({ length: Math.floor((last - first) / step) + 1 }, (_, at) => first + at * step);
