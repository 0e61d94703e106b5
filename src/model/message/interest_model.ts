import { anyText, bool, id, int, record, sometimes } from "@/core/record";
import { listOf, recordOf } from "../fields";
import { jobExpectationFields } from "../job_expectation_model";
import { listPage } from "../pages";
import { PostInfoModel } from "../post_info_model";
import { WorkExperienceModel } from "../resume_note_model";

export class CollectedToMeListModelResumeNotesCOListJobExpectationList extends record(jobExpectationFields) {}

/** The same work entry on the card of a talent who took an interest. */
export { WorkExperienceModel as CollectedToMeListModelResumeNotesCOListWorkExperienceList };

/** A talent who collected or looked at one of the recruiter's posts. */
export class CollectedToMeListModelResumeNotesCOList extends record({
  avatar: anyText,
  createTime: anyText,
  id,
  jobExpectationList: listOf(() => CollectedToMeListModelResumeNotesCOListJobExpectationList),
  maxBackground: int,
  nickName: anyText,
  online: bool,
  personalStrength: anyText,
  sex: int, // `Sex`
  startWorkDate: anyText,
  totalScore: int,
  updateTime: anyText,
  userId: id,
  userName: anyText, // at the message service
  isFirstChat: bool,
  positionId: id, // the post
  positionName: anyText,
  workExperienceList: listOf(() => WorkExperienceModel),
}) {}

export class CollectedToMeListModelPublishPostParam extends record(listPage(() => PostInfoModel)) {}
export class CollectedToMeListModelResumeNotesCO extends record(
  listPage(() => CollectedToMeListModelResumeNotesCOList),
) {}

/** Who took an interest: for a job seeker posts, for a recruiter talents. */
export class CollectedToMeListModel extends record({
  publishPostParam: sometimes(recordOf(() => CollectedToMeListModelPublishPostParam)),
  resumeNotesCO: sometimes(recordOf(() => CollectedToMeListModelResumeNotesCO)),
}) {}

/** What the recruiter's history of talents is asked for by; nothing means any. */
export class TalentChatHistoryRequest extends record({
  recruiterId: id,
  pageNum: int,
  pageSize: int,
  talentName: anyText,
  jobWantedStatus: int,
  chatTime: int, // 0 within 7 days, 1 within 30, 2 within 90
  positionId: id,
}) {}

export class TalentChatHistoryListModelRecordsJobExpectationList extends record({
  expectedMoneyStatus: anyText,
  lowestMoney: int,
  maximumMoney: int,
  postId: id,
  postName: anyText,
}) {}

export class TalentChatHistoryListModelRecordsWorkExperienceList extends record({
  corporationName: anyText,
  postName: anyText,
  tag: anyText,
}) {}

/** A talent with whom the recruiter has talked. */
export class TalentChatHistoryListModelRecords extends record({
  id,
  userId: id,
  nickName: anyText,
  userName: anyText,
  online: bool,
  startWorkDate: anyText,
  maxBackground: int,
  jobExpectationList: listOf(() => TalentChatHistoryListModelRecordsJobExpectationList),
  workExperienceList: listOf(() => TalentChatHistoryListModelRecordsWorkExperienceList),
  personalStrength: anyText,
  sex: int,
  avatar: anyText,
  birthday: anyText,
}) {}

export class TalentChatHistoryListModel extends record({
  records: listOf(() => TalentChatHistoryListModelRecords),
  total: int,
  pageNum: int,
  pageSize: int,
  pages: int,
}) {}
