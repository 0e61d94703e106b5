import type { ChatInterviewResultType as Result } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { interviewResults } from "@/widgets/interviews/interview_result";

/** What a recruiter can tell of an interview that is over: also whoever was still considering goes on to a result. */
export const resultsLeft = (told: Result | null): Result[] =>
  told ? [] : interviewResults.filter((result) => result !== told);

/** Whom a result or an offer is for; `who` is there if the recruiter has met others of that name. */
export const meant = (name: string | null, who: string | null | undefined): string =>
  quote(name ?? "") + (who ? `（${who}）` : "");
