interface Reply {
  isSuccess: boolean;
}
type Operation<A extends unknown[], R extends Reply> = (...about: A) => Promise<R>;

/** An answer that nobody has needed by then may no longer be true. */
const FRESH = 10_000;

const answers = new Map<unknown, { about: string; answer: Promise<unknown>; end: number }>();

/** Asks the server what somebody is about to ask: `prefetch(PostApi.getListByHome, request)`. */
export function prefetch<A extends unknown[], R extends Reply>(operation: Operation<A, R>, ...about: A): Promise<R> {
  const answer = answerOf(operation, ...about);
  const known = { about: JSON.stringify(about), answer, end: Number.POSITIVE_INFINITY };
  // What went wrong is for those who are waiting for it: whoever comes later asks anew.
  const settle = (reply?: Reply) => {
    known.end = reply?.isSuccess ? Date.now() + FRESH : 0;
  };
  answer.then(settle, () => settle());
  answers.set(operation, known);
  return answer;
}

/** The answer that was asked for ahead, for the first who needs it; where there is none, asks. */
export function answerOf<A extends unknown[], R extends Reply>(operation: Operation<A, R>, ...about: A): Promise<R> {
  const known = answers.get(operation);
  answers.delete(operation);
  const isMeant = known?.about === JSON.stringify(about) && Date.now() < known.end;
  return isMeant ? (known.answer as Promise<R>) : operation(...about);
}

/** Another login is not meant by them. */
export const forgetAnswers = () => answers.clear();
