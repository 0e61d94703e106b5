import type { ChatInterviewResultType as Result } from "@/shared/codes";
import { interviewResults } from "@/widgets/interviews/interview_result";

/** What a recruiter can tell of an interview that is over: also whoever was still considering goes on to a result. */
export const resultsLeft = (told: Result | null): Result[] =>
  told ? [] : interviewResults.filter((result) => result !== told);
