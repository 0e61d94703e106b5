/*
 * Holds the four lists of the interview management page and the actions on their rows. Each list
 * loads through listOf, and each reply also brings the counts for the tab titles. Sending a
 * result, admitting somebody and confirming a sign-in talk to the server and then reload the lists
 * already in use, since an action can move an interview from one list to another. Events from
 * outside reload all four silently.
 */
import { makeAutoObservable } from "mobx";
import { addressTo } from "@/actions/address_to";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import {
  type RecruiterInterviewManageModelData as Interview,
  RecruiterInterviewManageModel,
} from "@/model/interview/recruiter_interview_manage_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { RecruiterInterviewManageApi, InterviewManageType as Type } from "@/net/apis/interview_api";
import { once } from "@/net/idempotency";
import { pageOf } from "@/net/list_reply";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { ChatCustomEventType } from "@/shared/chat_custom_event_type";
import type { ChatInterviewResultType } from "@/shared/codes";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { followInterviews } from "@/widgets/interviews/follow_interviews";
import { whoIsMeant } from "@/widgets/interviews/interview_texts";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { askIfThere } from "../ask_if_there";

/** All interviews of a recruiter, by what is left to do about them. */
export class NavMeInterviewManageLogic implements Logic {
  page!: PageOf<"/job_management/me/red_package">;
  /**
   * Position of the open tab, in the order of tabTitles: 0 is awaiting feedback, 3 is all
   * interviews.
   */
  index = 0;
  /** How many there are of each kind, as every list tells. */
  private counts = new RecruiterInterviewManageModel();
  /**
   * These initialisers run before the constructor's body and read the profile in listOf, so the
   * user id is the one known when the page is created.
   */
  readonly toFeedback = this.listOf(Type.TO_FEEDBACK);
  readonly feedback = this.listOf(Type.FEEDBACK);
  readonly signIn = this.listOf(Type.SIGN_IN);
  readonly all = this.listOf(Type.ALL);

  constructor() {
    // autoBind is needed here: `renew` and `refresh` are passed on as bare functions and would
    // lose `this` otherwise. The private name `say` has to be given as a type argument to be
    // excluded.
    makeAutoObservable<this, "say">(this, { page: false, say: false }, { autoBind: true });
  }

  onInit() {
    this.index = this.page.args.type ?? 0;
    // Tied to the page being open, so that events don't reload its lists after it is closed.
    this.page.whileOpen(...followInterviews(this.renew));
  }

  get tabTitles(): string[] {
    // Before the first reply the counts are missing and show as 0.
    const { toFeedbackCount, feedbackCount, signInRedEnvelopeCount } = this.counts;
    return [
      `待反馈(${toFeedbackCount ?? 0})`,
      `已反馈(${feedbackCount ?? 0})`,
      `签到红包(${signInRedEnvelopeCount ?? 0})`,
      "全部面试",
    ];
  }

  private listOf(type: Type) {
    const userId = find(ProfileController).userInfo?.userId ?? null;
    return new PagedList<Interview>(
      () =>
        pageOf(RecruiterInterviewManageApi.getJobRedEnvelopeModel(type, userId), (reply) => {
          // Whichever list loads last sets the counts for all tabs. The reply holds all rows at
          // once, hence `last: true`, and rows are told apart by their interviewRecordId.
          this.counts = reply;
          return { rows: reply.dataList, last: true };
        }),
      ({ interviewRecordId }) => interviewRecordId,
    );
  }

  private get lists() {
    return [this.toFeedback, this.feedback, this.signIn, this.all];
  }

  /** A talent has signed in, say. */
  private renew() {
    // Not awaited, so one slow list doesn't hold up the others.
    for (const list of this.lists) void list.refreshSilently();
  }

  /** Whatever came of an action, the server then says where the interview belongs. */
  private async refresh() {
    // An idle list is left out, as it has no rows that could be out of date. The wait for the
    // others keeps the callers' loading sign up until the rows are current.
    const seen = this.lists.filter(({ state }) => state !== "idle");
    await Promise.all(seen.map((list) => list.refresh()));
  }

  private readonly say = once(ChatApi.sendCustomMessage);
  readonly sendInterviewResult = new Task(
    async (_, { interviewRecordId, jobSeekerId, hxId }: Interview, interviewResult: ChatInterviewResultType) => {
      const said = this.say(
        ChatCustomEventType.interviewSendResult,
        { interviewRecordId, interviewResult },
        addressTo({ userId: jobSeekerId, hxId }),
      );
      // `finally` reloads after a refusal too, because the row may be stale just then. The message
      // of success is reached if both the sending and the reload went through.
      await VelmoraLoading.during(granted(said).finally(this.refresh));
      VelmoraToast.show("发送成功");
    },
  );

  readonly admit = new Task(async (ask, interview: Interview) => {
    const { interviewRecordId, jobSeekerId, jobSeekerName, who, hxId, redId, keepsPacket } = interview;
    // Asks first, and a refusal sends nothing. A redId other than null tells the question that a
    // packet is attached.
    if (!(await ask(askIfThere(whoIsMeant(jobSeekerName, who), redId !== null, keepsPacket)))) return;
    const address = addressTo({ userId: jobSeekerId, hxId });
    const said = this.say(ChatCustomEventType.interviewVouch, { interviewRecordId }, address);
    await VelmoraLoading.during(granted(said).finally(this.refresh));
  });

  /**
   * Opens the report page and doesn't reload anything itself. Missing ids become 0 and a missing
   * chat name becomes empty, while resume and position are passed as 0 throughout.
   */
  report({ interviewRecordId, interviewTime, interviewEndTime, jobSeekerId, hxId }: Interview) {
    void RecruiterNavigator.toRecruiterInterviewReportPage({
      interviewTime: DateTimeUtils.getBeginAndEnd(interviewTime, interviewEndTime),
      respondent: jobSeekerId ?? 0,
      respondentHx: hxId ?? "",
      resumeId: 0,
      positionId: 0,
      interviewRecordId: interviewRecordId ?? 0,
    });
  }

  readonly onConfirmSignIn = new Task(async (_, { redId }: Interview) => {
    const sure = granted(RecruiterInterviewManageApi.confirmSignIn(redId ?? 0));
    const { code, msg } = await VelmoraLoading.during(sure.finally(this.refresh));
    // Code 0 is success; for another code the server's own message is shown, or "签到失败" if that is
    // empty.
    VelmoraToast.show(code === 0 ? "签到成功" : String(msg || "签到失败"));
  });
}
