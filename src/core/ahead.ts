type Operation<A extends unknown[], R> = (...about: A) => Promise<R>;

/** An answer that nobody has needed by then may no longer be true. */
const FRESH = 10_000;

const answers = new Map<unknown, { about: string; answer: Promise<unknown>; end: number }>();

/** Asks the server what somebody is about to ask: `ahead(PostApi.getListByHome, request)`. */
export function ahead<A extends unknown[], R>(operation: Operation<A, R>, ...about: A): Promise<R> {
  const answer = answerOf(operation, ...about);
  const known = { about: JSON.stringify(about), answer, end: Number.POSITIVE_INFINITY };
  const settle = () => {
    known.end = Date.now() + FRESH;
  };
  answer.then(settle, settle); // whoever needs it sees what went wrong
  answers.set(operation, known);
  return answer;
}

/** The answer that was asked for ahead, for the first who needs it; where there is none, asks. */
export function answerOf<A extends unknown[], R>(operation: Operation<A, R>, ...about: A): Promise<R> {
  const known = answers.get(operation);
  answers.delete(operation);
  const isMeant = known?.about === JSON.stringify(about) && Date.now() < known.end;
  return isMeant ? (known.answer as Promise<R>) : operation(...about);
}

/** Another login is not meant by them. */
export const forgetAnswers = () => answers.clear();
