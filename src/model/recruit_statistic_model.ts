import { anyText, id, int, nested, record, required } from "@/core/record";

/** What happened between recruiters and talents in some time: of one recruiter or the whole company, for one post or all. */
export class RecruitmentStatisticModel extends record({
  dateStr: anyText,
  gtFromMe: int, // talents whom the recruiter wrote to for the first time
  dzhFromMe: int, // greetings sent
  dzhToMe: int, // greetings from talents
  getResume: int,
  exchangePhone: int,
  interviewInvitation: int,
  interviewAgree: int,
  exchangeWechat: int,
  lookFromMe: int, // talents that the recruiter looked at
  lookToMe: int, // talents who looked at the recruiter's posts
}) {}

const figures = nested(() => RecruitmentStatisticModel);

export class RecruitmentStatisticTodayModel extends record({
  today: required(figures, new RecruitmentStatisticModel()),
  yesterDay: figures,
}) {}

/** A period beside the one before. */
export class RecruitmentDataByTypeModel extends record({ current: figures, previous: figures }) {}

/** A colleague among those who have joined, or who have long stayed away. */
export class RecruiterStatisticJoinedModel extends record({
  userId: id,
  realName: anyText,
  phone: anyText,
  interiorPost: int, // code of a duty
  outPost: anyText,
  avatar: anyText,
  sex: int,
  companyName: anyText,
  enterTime: anyText,
  lastLoginTime: anyText,
  interiorPostStr: anyText,
}) {}
