import { type Sentence, say } from "../../src/shared/sentence.ts";
import type { Company, CompanyWords, Post, Resume, WorkEntry } from "./world.ts";

/*
 * What people write into a post, a company and a resume: the desk reviews it by its name, and strangers read only some of it. The compiler
 * asks for a new text here.
 */

/** The texts of a record but for some that are no such words, or stand elsewhere. */
type TextIn<T, Others extends keyof T = never> = {
  [K in keyof T]-?: string extends T[K] ? (K extends Others ? never : K) : never;
}[keyof T];

/** Once a post was refused, strangers read something else in its place. */
export const POST_TEXTS: Record<
  TextIn<Post, "title" | "refusedFor" | "industry" | "workDays" | "endTime">,
  readonly [whose: Sentence, withheld: string]
> = { tag: [say`标签`, ""], duty: [say`职位描述`, "该职位的内容暂不展示。"] };

/** Names and the logo have a review of their own. */
type CompanyText = TextIn<Company, "name" | "abbreviation" | "logo" | "workStart" | "workEnd">;
export const COMPANY_TEXTS: { [K in CompanyText]: K extends keyof CompanyWords ? Sentence : never } = {
  introduction: say`介绍`,
};

/** As much of what somebody says of themselves as a row has room for. */
export const beginningOf = (text: string | null) => text && [...text.slice(0, 200)].slice(0, 100).join("");

/** What chats tell: only the whole resume has it all, and whoever reads that is noted. */
export const inShort = ({
  personalStrength,
}: Pick<Resume, "personalStrength">): Record<TextIn<Resume>, string | null> => ({
  personalStrength: beginningOf(personalStrength),
  certificate: null,
});

type Told = "businessName" | "corporationName" | "department" | "postName" | "tag" | "workGrade";
/** What rows of lists and chats leave out of a job. */
export const UNTOLD: Record<TextIn<WorkEntry, Told | "thenStartTime" | "thenEndTime">, null> = {
  otherCorporationIds: null,
  wokeDetails: null,
  wokePerformance: null,
};
