/*
 * Makes the requests about interviews for both sides: the job seeker's schedule, records and
 * sign-in, and the recruiter's invitations, contacts, lists and payments. Nearly all share the
 * path in `INTERVIEW`, and ids within a path go through `part`. The job seeker's lists in
 * `InterViewApi` ask `userId()` for the user at each call; the other objects take the id from
 * their caller. Paged lists hold 10 rows a page, and the caller counts the pages.
 */
import {
  InterviewRecordModel,
  InterviewRecords,
  JobSeekerJobRecordTab,
  JobSeekerRecordModel,
  OfferRecordModel,
  RecruitInterviewContactModel,
} from "@/model/interview/interview_record_model";
import {
  BlockTalentResultModel,
  JobRedEnvelopeModel,
  RecruiterInterviewCountModel,
  RecruiterInterviewManageModel,
  RecruiterInterviewScheduleModel,
  SignedInModel,
} from "@/model/interview/recruiter_interview_manage_model";
import { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { part } from "../http_utils";
import { del, get, map, post, put, read, readList } from "../operation";
import { userId } from "./user_api";

/**
 * Changing this moves the requests of three of the objects below at once.
 */
const INTERVIEW = "/interview/interviewRecord";

/** What a recruiter invites to. */
export interface InterviewTerms {
  /**
   * No field is optional: a caller writes null for what is not set, and only `interviewTime` can't
   * be null.
   */
  jobId: number | null;
  contactId: number | null;
  interviewTime: number;
  interviewEndTime: number | null;
  redEnvelopeType: number | null;
  redEnvelopeCount: number | null;
  workPlaceName: string | null;
  workPlaceAddress: string | null;
  workPlaceLat: string | null;
  workPlaceLng: string | null;
  // The place once more, under names that nobody reads.
  address: string | null;
  /**
   * Texts, like `workPlaceLat` and `workPlaceLng`, whereas `noteTry` takes its position as
   * numbers.
   */
  latitude: string | null;
  longitude: string | null;
}

export const InterViewApi = {
  getInterviewRecord: (interviewRecordId: number) =>
    get(`${INTERVIEW}/${part(interviewRecordId)}`, undefined, read(InterviewRecordModel)),
  // For a caller that knows the chat but not the interview; the model is the same as by record id.
  // The session id is a number here, but a text in `ChatApi`.
  getInterviewRecordBySessionId: (chatSessionId: number) =>
    get(`${INTERVIEW}/getBySessionId/${part(chatSessionId)}`, undefined, read(InterviewRecordModel)),
  // The terms are sent as a whole, so the unchanged ones have to be filled in too, beside the id
  // of the record.
  eidtInterviewInfo: (changes: InterviewTerms & { interviewRecordId: number }) => post(`${INTERVIEW}/edit`, changes),
  endInterviewRecord: (interviewRecordId: number) => put(`${INTERVIEW}/endInterview/${part(interviewRecordId)}`),
  /** The job seeker's interviews to come. */
  getInterviewRecords: (pageNum: number) =>
    get(`${INTERVIEW}/jobSeekerInterviewSchedule`, { pageNum, pageSize: 10, userId: userId() }, read(InterviewRecords)),
  // Without a `type` it asks for the watched jobs.
  getJobSeekerJobRecord: (pageNum: number, type = JobSeekerJobRecordTab.WATCHED) =>
    get(
      `${INTERVIEW}/jobSeekerJobRecord`,
      { pageNum, pageSize: 10, type, userId: userId() },
      read(JobSeekerRecordModel),
    ),
  getOfferRecord: (offerId: number) =>
    get(`/interview/offerRecord/${part(offerId)}`, undefined, read(OfferRecordModel)),

  getUserContactList: () =>
    get("/user/contact/list", undefined, readList(RecruitInterviewContactModel, { from: "rows", guard: "or default" })),
  getInterviewDefaultContact: () =>
    get("/user/contact/default", undefined, read(RecruitInterviewContactModel, { guard: "if present" })),
  // The object is sent as it is. `Pick` only says which fields it must have, so a whole model
  // passed here goes out with its other fields too.
  addUserContact: (contact: Pick<RecruitInterviewContactModel, "name" | "phone">) =>
    post("/user/contact", contact, read(RecruitInterviewContactModel, { guard: "if present" })),
  // `contactsId` tells which contact changes; it travels in the body, while `deleteUserContact`
  // puts it in the path.
  editUserContact: (contact: Pick<RecruitInterviewContactModel, "contactsId" | "name" | "phone">) =>
    put("/user/contact", contact, read(RecruitInterviewContactModel, { guard: "if present" })),
  deleteUserContact: (contactsId: number) => del(`/user/contact/${part(contactsId)}`),
  /** Where the work of a post is; without one the company's default address. */
  getInterviewDefaultAddress: (postId?: number) =>
    get("/company/address/default", { postId }, read(ChatSendLocationModel, { guard: "if present" })),
};

/** What the recruiter's lists of interviews hold. */
export enum InterviewManageType {
  /**
   * The numbers are sent to the server as `type`, so they can't be renumbered here alone.
   */
  TO_FEEDBACK = 0,
  FEEDBACK = 1,
  ALL = 5,
  SIGN_IN = 10,
}

export const RecruiterInterviewManageApi = {
  // Reads a `RecruiterInterviewManageModel`, in spite of its name; the method of the same name in
  // `RedEnvelopeApi` gives a `JobRedEnvelopeModel`. A null user stays in the request as null.
  getJobRedEnvelopeModel: (type: InterviewManageType, userId: number | null) =>
    get(
      `${INTERVIEW}/recruiterInterviewManage`,
      { userId, type },
      read(RecruiterInterviewManageModel, { guard: "if present" }),
    ),
  /** Pays the candidate who has come, also who can't sign in. The reply's own "code" tells whether it was done: 0 is yes. */
  confirmSignIn: (redId: number) => post("/coins/redEnvelopeLog/recruiterSure", { id: redId, payType: 1 }, map),
  /** A day without leading zero, a month as "yyyy-M". */
  getInterviewSchedule: (day: string, month: string, pageNum: number) =>
    get(
      `${INTERVIEW}/recruiterInterviewSchedulePc`,
      { pageNum, pageSize: 10, month, day, postId: null, status: null, redpack: null },
      read(RecruiterInterviewScheduleModel, { guard: "if present" }),
    ),
  // Covers the whole month with one call and has no pages, unlike `getInterviewSchedule`, which
  // lists the interviews of a single day.
  getInterviewMonthCount: (month: string) =>
    get(
      `${INTERVIEW}/recruiterInterviewMonthCount`,
      { month },
      readList(RecruiterInterviewCountModel, { guard: "or default" }),
    ),
};

export const RedEnvelopeApi = {
  /** 0 all, 1 to sign in, 2 to be confirmed, 3 done. */
  getJobRedEnvelopeModel: (userId: number, redEnvelopeStatus: number, pageNum: number) =>
    get(
      `${INTERVIEW}/jobRedEnvelopeInfo/${part(userId)}`,
      { redEnvelopeStatus, pageNum, pageSize: 10 },
      read(JobRedEnvelopeModel),
    ),
  // Both ids are plain numbers in the path, the user's first, so the compiler won't notice if a
  // caller swaps them.
  signInConfirm: (userId: number, interviewRecordId: number) =>
    put(`${INTERVIEW}/signInConfirm/${part(userId)}/${part(interviewRecordId)}`, undefined, read(SignedInModel)),
  /** By their phone nobody can tell that they are there. Only a rough position has an `accuracy`, in metres. */
  noteTry: (interviewRecordId: number, from: { latitude?: number; longitude?: number; accuracy?: number }) =>
    put(`${INTERVIEW}/signInTried/${part(interviewRecordId)}`, from),
};

export const BlockTalentApi = {
  // Takes the recruiter's id from the caller and gives the whole list at once, without pages.
  getBlockTalentList: (userId: number) =>
    get(
      `/user/recruiterPersonalSettings/messageBlock/${part(userId)}`,
      undefined,
      readList(BlockTalentResultModel, { guard: "or default" }),
    ),
};
