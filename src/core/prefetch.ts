interface Reply {
  isSuccess: boolean;
}
type Operation<A extends unknown[], R extends Reply> = (...about: A) => Promise<R>;

/** In milliseconds: an answer that nobody has used by then is out of date. */
const FRESH = 10_000;

const answers = new Map<unknown, { about: string; answer: Promise<unknown>; end: number }>();

/** Sends a request ahead of time: `prefetch(PostApi.getListByHome, request)`. `answerOf` gives the answer, once. */
export function prefetch<A extends unknown[], R extends Reply>(operation: Operation<A, R>, ...about: A): Promise<R> {
  const answer = answerOf(operation, ...about);
  const known = { about: JSON.stringify(about), answer, end: Number.POSITIVE_INFINITY };
  // A failure is only for those who wait for it already; later callers ask again.
  const settle = (reply?: Reply) => {
    known.end = reply?.isSuccess ? Date.now() + FRESH : 0;
  };
  answer.then(settle, () => settle());
  answers.set(operation, known);
  return answer;
}

/** The prefetched answer to the same question; sends the request if there is none. */
export function answerOf<A extends unknown[], R extends Reply>(operation: Operation<A, R>, ...about: A): Promise<R> {
  const known = answers.get(operation);
  answers.delete(operation);
  const isMeant = known?.about === JSON.stringify(about) && Date.now() < known.end;
  return isMeant ? (known.answer as Promise<R>) : operation(...about);
}

/** For a new login. */
export const forgetAnswers = () => answers.clear();
