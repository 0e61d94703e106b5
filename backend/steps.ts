/** Work on very many things, which others may interrupt after each step. */
export type Steps<T> = Generator<void, T>;

/** So many take well below a millisecond. */
const PORTION = 500;

export function* each<T>(all: Iterable<T>, look: (one: T) => unknown): Steps<void> {
  let count = 0;
  for (const one of all) {
    look(one);
    if (++count % PORTION === 0) yield;
  }
}

/** Does it in one go. */
export function atOnce<T>(work: Steps<T>): T {
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
  }
}
