import { jsonText, preferences } from "@/platform/storage/preferences";
import { protectedStorage } from "@/platform/storage/protected_storage";

interface Question {
  method: string;
  address: string;
  body?: string;
}

/** The requests that home waits for. None of them changes anything on the server. */
const FIRST =
  /\/(config|industry|listby\/[\d,]+|user\/info|getJobExpectationList|getListByHome|getListByUserIdSort\?userId|getListByScore|violation\/notice)$/;
const TIMEOUT = 10_000;
/** In milliseconds: an answer that nobody has used by then is out of date. */
const FRESH = 10_000;

const answers = new Map<string, { answer: Promise<Response>; end: number }>();
const nameOf = (token: string, { method, address, body }: Question) => JSON.stringify([token, method, address, body]);

/** Noted for the next start. */
let asked: Question[] = [];
let owner = "";

/** Prefetch: `preload.ts` repeats the requests of the last start, while the app's scripts are still loading. */
export const startupRequests = {
  askAgain(send = (request: Request) => fetch(request)) {
    const token = protectedStorage.get("tokenKey");
    const last: Question[] | null = token ? preferences.get("firstQuestionsKey", jsonText) : null;
    for (const question of last ?? []) {
      const { method, address, body } = question;
      const headers = { Velmora: token!, "Content-Type": "application/json" };
      const signal = AbortSignal.timeout(TIMEOUT);
      const answer = send(new Request(address, { method, headers, body, cache: "no-store", signal }));
      const name = nameOf(token!, question);
      answers.set(name, { answer, end: Date.now() + FRESH });
      answer.catch(() => answers.delete(name)); // the app then sends its own
    }
  },

  /** The prefetched answer, once; undefined when there is none. */
  answerTo(token: string | null, question: Question): Promise<Response> | undefined {
    if (!token || !FIRST.test(question.address)) return;
    note(token, question);
    const name = nameOf(token, question);
    const known = answers.get(name);
    answers.delete(name);
    return known && Date.now() < known.end ? known.answer : undefined;
  },
};

function note(token: string, question: Question) {
  if (token !== owner) asked = [];
  owner = token;
  if (asked.some(({ address }) => address === question.address)) return; // only the first page of a list
  asked.push(question);
  preferences.set("firstQuestionsKey", JSON.stringify(asked));
}
