import { jsonText, preferences } from "@/platform/storage/preferences";
import { protectedStorage } from "@/platform/storage/protected_storage";

interface Question {
  method: string;
  address: string;
  /** The body. */
  said?: string;
}

/** What home waits for: settings and words, who the user is, what they look for, and the first rows. All of it only reads. */
const FIRST =
  /\/(config|industry|listby\/[\d,]+|user\/info|getJobExpectationList|getListByHome|getListByUserIdSort\?userId|getListByScore|violation\/notice)$/;
const TIMEOUT = 10_000;
/** An answer that nobody has needed by then may no longer be true. */
const FRESH = 10_000;

const answers = new Map<string, { answer: Promise<Response>; end: number }>();
const nameOf = (token: string, { method, address, said }: Question) => JSON.stringify([token, method, address, said]);

/** What this run has asked first with the login of now. */
let asked: Question[] = [];
let owner = "";

/** A start most likely asks what the last one did: that goes out while the app's scripts still arrive. */
export const startupRequests = {
  askAgain(send = (request: Request) => fetch(request)) {
    const token = protectedStorage.get("tokenKey");
    const last: Question[] | null = token ? preferences.get("firstQuestionsKey", jsonText) : null;
    for (const question of last ?? []) {
      const { method, address, said } = question;
      const headers = { Velmora: token!, "Content-Type": "application/json" };
      const signal = AbortSignal.timeout(TIMEOUT);
      const answer = send(new Request(address, { method, headers, body: said, cache: "no-store", signal }));
      const name = nameOf(token!, question);
      answers.set(name, { answer, end: Date.now() + FRESH });
      answer.catch(() => answers.delete(name)); // whoever needs it asks anew, at once
    }
  },

  /** The answer that is on its way already, for the first who asks. */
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
  if (asked.some(({ address }) => address === question.address)) return; // further rows are for what is looked at later
  asked.push(question);
  preferences.set("firstQuestionsKey", JSON.stringify(asked));
}
