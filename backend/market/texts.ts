import { type Sentence, say } from "../../src/shared/sentence.ts";
import type { Company, CompanyWords, Post, Resume, WorkEntry } from "./world.ts";

/*
 * Each text of a post, a company and a resume. What people write there is reviewed at the desk by its name, or told to strangers in part: a
 * new one stands here, too. Null is no text of theirs.
 */

/** The fields of a record that hold a text. */
type TextIn<T> = { [K in keyof T]-?: string extends T[K] ? K : never }[keyof T];

/** Once a post was refused, strangers read something else in its place. */
export const POST_TEXTS: Record<TextIn<Post>, readonly [whose: Sentence, withheld: string] | null> = {
  title: null, // stands above the others
  tag: [say`标签`, ""],
  duty: [say`职位描述`, "该职位的内容暂不展示。"],
  refusedFor: null,
  industry: null,
  workDays: null,
  endTime: null,
};

type Own = TextIn<Omit<Company, "review">>;
export const COMPANY_TEXTS: { [K in Own]: K extends keyof CompanyWords ? Sentence : null } = {
  introduction: say`介绍`,
  name: null,
  abbreviation: null, // has a review of its own, as the logo
  logo: null,
  workStart: null,
  workEnd: null,
};

/** As much of what somebody says of themselves as a row has room for. */
export const beginningOf = (text: string | null) => text && [...text.slice(0, 200)].slice(0, 100).join("");

/** What chats tell: only the whole resume has it all, and whoever reads that is noted. */
export const inShort = ({ personalStrength }: Pick<Resume, "personalStrength">): Pick<Resume, TextIn<Resume>> => ({
  personalStrength: beginningOf(personalStrength),
  certificate: null,
});

/** Whether rows of lists and chats tell it of a job. */
const WORK_TEXTS: Record<TextIn<WorkEntry>, boolean> = {
  businessName: true,
  corporationName: true,
  department: true,
  otherCorporationIds: false,
  postName: true,
  tag: true,
  thenStartTime: true,
  thenEndTime: true,
  wokeDetails: false,
  wokePerformance: false,
  workGrade: true,
};
const untold = Object.entries(WORK_TEXTS).flatMap(([key, isTold]) => (isTold ? [] : [[key, null]]));
export const UNTOLD: Partial<Record<TextIn<WorkEntry>, null>> = Object.fromEntries(untold);
