/*
 * Turns a job post and a job seeker's resume into what a chat says of them: the data of a card,
 * and the text of a greeting. Both get the salary from the same function, so they name the same
 * one.
 */
import type { PostInfoModel } from "@/model/post_info_model";
import type { ResumeNoteModel } from "@/model/resume_note_model";
import type { UserInfo } from "@/model/user_info";
import { VelmoraUtils } from "@/texts/velmora_utils";

const salary = ({ maximumMoney, lowestMoney, monthMoney, type, settlementUnit }: PostInfoModel) =>
  VelmoraUtils.getExpSalaryString(maximumMoney, lowestMoney, monthMoney, { type, settlementUnit });

/** What a chat is about, as a card in it: the post, who offers it, and who is interested. */
export const jobCard = (post: PostInfoModel, resume: ResumeNoteModel) => ({
  jobCompanyFinancing: post.financeStage,
  jobCompanyName: post.corporationName,
  jobId: post.id,
  jobRecruiterAvatar: post.logo ?? "",
  jobRecruiterJob: post.outPost,
  jobRecruiterName: post.outName,
  jobRedEnvelope: post.redPacket,
  jobSalary: salary(post),
  jobTag: post.tag,
  jobTitle: post.title,
  jobTitleTag: post.type,
  resumeAvatar: resume.avatar,
  resumeEducation: null,
  resumeGender: resume.sex,
  resumeId: resume.id,
  resumeName: resume.nickName,
  resumeSalary: "0-0K",
  resumeWorkExperience: null,
  resumeWorkStatus: resume.jobWantedStatus,
  resumeWorkYear: resume.startWorkDate,
});

/** A greeting with its placeholders filled in. */
export function fileterGreet(template: string, post: PostInfoModel, resume: ResumeNoteModel, user: UserInfo): string {
  // What the post asks for, used unless the user's dignity is 1: 3 gives 3年经验, while null or 0
  // gives 暂无经验.
  const years = post.experience ? `${post.experience}年经验` : "暂无经验";
  const values: Record<string, string | null> = {
    position: post.postName,
    geekName: resume.nickName,
    company: post.corporationName,
    title: post.outPost,
    experience: user.dignity === 1 ? VelmoraUtils.getUserWorkExp(user.startWorkDate) : years,
    salary: salary(post),
    cityName: post.city,
  };
  // A known name without a value leaves nothing behind, and an unknown one stays as it is written:
  // without a city ${cityName} vanishes, while ${other} remains.
  return template.replace(/\$\{(\w+)\}/g, (placeholder, name) => (name in values ? (values[name] ?? "") : placeholder));
}
