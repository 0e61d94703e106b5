/*
 * Loads the interview of a chat together with the chat's session, and derives from them the title,
 * the notes and what the recruiter may do now. Getters read the latest record, so nothing derived
 * has to be updated by hand. Most actions send a chat event through say(), which adds the ids and
 * the receiver, and then act(), which loads everything again even after a failure. The same load
 * runs when news of interviews arrives while the page is open.
 */
import { makeAutoObservable } from "mobx";
import { addressTo } from "@/actions/address_to";
import { CommonUtils } from "@/actions/common_utils";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { ChatArgModel } from "@/model/chat_arg_model";
import {
  type InterviewRecordModel,
  InterviewRecordModelInterviewRecordResult,
  InterviewRecordModelJobSeekerInfoResult,
} from "@/model/interview/interview_record_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { InterViewApi } from "@/net/apis/interview_api";
import type { Body } from "@/net/http_utils";
import { once } from "@/net/idempotency";
import { device } from "@/platform/device/device";
import { AppNavigator } from "@/routes/app_navigator";
import { InvitationType } from "@/routes/page_modes";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { type ChatInterviewResultType, InterviewStatus, SignInType } from "@/shared/codes";
import { quote } from "@/shared/sentence";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { followInterviews } from "@/widgets/interviews/follow_interviews";
import {
  canReportNoShow,
  canSignInBy,
  hasBegun,
  interviewTitle,
  noShowLabels,
  signInEnds,
  whoIsMeant,
} from "@/widgets/interviews/interview_texts";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { askIfThere } from "../ask_if_there";
import { resultsLeft } from "../results_left";
import { RecruitInterviewCancelReasonView } from "./recruit_interview_cancel_reason_view";

/** How the interview of a chat stands, and what the recruiter can do about it. */
export class RecruitInterviewStatusController implements Logic {
  page!: PageOf<"/job_management/interviewStatusPage">;

  /** The chat has no interview yet: the page is the invitation to one. The first answer tells. */
  isNew: boolean | null = null;
  /** Both go with the account of the job seeker. */
  readonly record: Loaded<InterviewRecordModel | null> = new Loaded(
    async () => {
      const reply = await InterViewApi.getInterviewRecordBySessionId(this.page.args.chatSessionId);
      // The first reply that isn't lost settles this for good. Success means false at once; a
      // refusal is checked against the session. A lost reply leaves null, so the next load
      // decides.
      if (!reply.isLost) this.isNew ??= !reply.isSuccess && (await this.isWithoutInterview());
      // A new chat has no record to show, so its refusal must not count as an error. Other
      // refusals go through granted like any reply.
      return this.isNew ? null : granted(reply);
    },
    { mayEnd: true },
  );
  readonly session = new Loaded(() => granted(ChatApi.getChatSessionStatus(String(this.page.args.chatSessionId))), {
    mayEnd: true,
  });
  private readonly send = once(ChatApi.sendCustomMessage);

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    // Without a chat there is nothing to load or follow, so the page closes before either starts.
    if (!this.page.args.chatSessionId) return this.page.close();
    void this.load();
    this.page.whileOpen(...followInterviews(this.load));
  }

  /** A refusal may have other reasons. */
  private async isWithoutInterview() {
    // Asked anew and not read from the session field, which loads side by side with the record and
    // may not have its answer yet.
    const status = await granted(ChatApi.getChatSessionStatus(String(this.page.args.chatSessionId)));
    return status.interviewRecordId === null;
  }

  private async load() {
    await Promise.all([this.record.load(), this.session.load()]);
  }

  /**
   * Falls back to an empty result, which spares the getters below their null checks. It isn't
   * stored in the record, so writing to it would change nothing there.
   */
  get interview(): InterviewRecordModelInterviewRecordResult {
    return this.record.value?.interviewRecordResult ?? new InterviewRecordModelInterviewRecordResult();
  }

  get seeker(): InterviewRecordModelJobSeekerInfoResult {
    return this.record.value?.jobSeekerInfoResult ?? new InterviewRecordModelJobSeekerInfoResult();
  }

  get status(): number {
    return this.interview.interviewStatus ?? InterviewStatus.NULL;
  }

  get title(): string {
    // Must come first: a missing record also yields the status NULL and would otherwise be titled
    // as an invitation without a name.
    if (!this.record.value) return "";
    if (this.status === InterviewStatus.NULL) return `邀请${quote(this.seeker.jobSeekerName ?? "")}参加线下面试`;
    return interviewTitle(this.interview);
  }

  /** Nothing more comes of it, or the recruiter has said that nobody came. */
  get note(): string {
    const { noShow } = this.interview;
    // Parts that are null or false are dropped, so a single note stands without an empty line. The
    // check against null lets a noShow of 0 through.
    return [this.record.value?.whyOver, noShow !== null && `爽约${noShowLabels[noShow]}`].filter(Boolean).join("\n");
  }

  /** What the job seeker can still be told, once it is over. */
  get results(): ChatInterviewResultType[] {
    // An interview that is done but has a reason for being over offers no results.
    const isDone = this.status === InterviewStatus.INTERVIEW_DONE && !this.record.value?.whyOver;
    return isDone ? resultsLeft(this.interview.resultType) : [];
  }

  /** One to which nobody came, though they had agreed or even signed in, can be complained about. */
  get canReport(): boolean {
    const { signInType, interviewTime, noShow, hasPromised } = this.interview;
    // A cancelled interview counts only if the job seeker had signed in; one that is done counts
    // either way.
    const isOver =
      this.status === InterviewStatus.INTERVIEW_DONE ||
      (this.status === InterviewStatus.CANCEL && signInType === SignInType.done);
    // A noShow that is already set rules out another complaint, and the time must still allow one.
    return isOver && hasPromised === true && noShow === null && canReportNoShow(interviewTime);
  }

  /** Who hasn't answered may be there all the same. */
  get canAdmit(): boolean {
    // Each part can forbid it alone, and a mayAdmit that is null counts as no.
    return this.interview.mayAdmit === true && !this.record.value?.whyOver && canSignInBy(this.interview.interviewTime);
  }

  readonly admit = new Task(async (ask) => {
    const { seeker, session, interview } = this;
    const { hasPacket, keepsPacket } = interview;
    const who = whoIsMeant(seeker.jobSeekerName, session.value?.who);
    // The data is empty because say() adds the id of the interview by itself; a refused question
    // sends nothing.
    if (await ask(askIfThere(who, hasPacket, keepsPacket))) await this.say(Event.interviewVouch, {});
  });

  /**
   * Does nothing until a record is there, since the next page is given the whole of it. Changing
   * and inviting again differ in the type alone.
   */
  private invite(type: InvitationType) {
    const record = this.record.value;
    if (record) void RecruiterNavigator.toRecruiterInterviewDetailPage(this.page.args.chatSessionId, type, record);
  }
  editInterview = () => this.invite(InvitationType.CHANGE);
  reinviteInterview = () => this.invite(InvitationType.AGAIN);

  /** Whatever comes of it, the server then says how the interview stands. */
  private act = (call: Promise<unknown>) => VelmoraLoading.during(call.finally(this.load)).then(() => {});

  private say(event: Event, data: Body) {
    const { jobSeekerId, jobSeekerHxUsername, resumeId } = this.seeker;
    const { interviewRecordId } = this.interview;
    const address = addressTo({ userId: jobSeekerId, hxId: jobSeekerHxUsername }, { resumeId });
    // The given data comes after the id: a cancellation of record 7 sends interviewRecordId 7 and
    // interviewCancelReason. A key of the same name in the data would win.
    return this.act(granted(this.send(event, { interviewRecordId, ...data }, address)));
  }

  /** Its hour has come, and whoever is paid to come hasn't. It can be ended without them. */
  get isLate(): boolean {
    return this.status === InterviewStatus.WAITE_INTERVIEW && hasBegun(this.interview.interviewTime);
  }

  /** Whoever has agreed may be there by now, and earns the red envelope all the same. */
  private get isAtHand(): boolean {
    const { interviewTime, hasPacket } = this.interview;
    // Without a red envelope, or outside the time for signing in, the cancellation dialog leaves
    // out its extra sentence.
    return this.status === InterviewStatus.WAITE_INTERVIEW && hasPacket && canSignInBy(interviewTime);
  }

  /** Only who has accepted is told why. */
  readonly cancelInterview = new Task(async (ask) => {
    const isSure = await ask(
      VelmoraDialog.showAlert({
        title: "取消与人才面试",
        content: `取消面试后人才将收到通知${this.isAtHand ? "。现在取消，已到场的人才仍可签到并获得红包" : ""}`,
        cancelText: "我再想想",
        okText: "立即取消",
      }),
    );
    if (!isSure) return;
    // Read after the dialog, so an answer that came in while it stood open decides whether a
    // reason is asked for.
    const isAccepted = this.status === InterviewStatus.WAITE_INTERVIEW;
    const interviewCancelReason = isAccepted ? await ask(RecruitInterviewCancelReasonView.show()) : "";
    // Null means that the reason sheet was dismissed, which stops the cancellation. The empty text
    // of an interview not yet accepted must pass, hence no check for mere emptiness.
    if (interviewCancelReason !== null) await this.say(Event.interviewCancel, { interviewCancelReason });
  });

  readonly finishInterview = new Task(async (ask) => {
    const { interviewRecordId, interviewTime } = this.interview;
    const content = `人才还未签到。结束面试后，对方在${signInEnds(interviewTime)}前仍可签到并获得红包。`;
    const question = { title: "结束面试", content, cancelText: "再等等", okText: "结束面试" };
    // The question is asked only when somebody could still sign in and be paid; otherwise the
    // interview ends without it.
    const mayCome = this.isLate && this.interview.hasPacket; // a page that stood open takes also others for late
    if (mayCome && !(await ask(VelmoraDialog.showAlert(question)))) return;
    // Ends through its own request and not through a chat event, but act() still loads the new
    // state afterwards.
    await this.act(granted(InterViewApi.endInterviewRecord(interviewRecordId ?? 0)));
  });

  readonly sendInterviewResult = new Task((_, interviewResult: ChatInterviewResultType) =>
    this.say(Event.interviewSendResult, { interviewResult }),
  );

  readonly callPhone = new Task(
    async (ask) => {
      // The number is fetched at each call and not kept, so one that has since been released is
      // found. Without one a toast tells when it can be seen.
      const { phone } = await ask(granted(ChatApi.getMessageUserInfo(String(this.seeker.jobSeekerId ?? ""))));
      if (phone) device.openOutside(`tel:${phone}`);
      else VelmoraToast.show("对方接受面试邀请或同意交换电话后，可查看联系方式");
    },
    { busy: "" },
  );

  /** Back to the chat that it was opened from. */
  jumpToChatDetail() {
    // With lastPage 1 closing is enough to return; otherwise a chat page is opened from the
    // record.
    if (this.page.args.lastPage === 1) return this.page.close();
    const { seeker, interview } = this;
    // A record without recruiter data gives null for both, so the chat can open all the same.
    const { companyShortName = null, recruiterPosition = null } = this.record.value?.recruiterInfoResult ?? {};
    AppNavigator.toChatDetailPage(
      new ChatArgModel({
        targetUserId: seeker.jobSeekerId,
        targetHxId: seeker.jobSeekerHxUsername,
        targetName: seeker.jobSeekerName,
        targetCompany: companyShortName,
        targetJob: recruiterPosition,
        targetAvatar: seeker.jobSeekerAvatar,
        resumeId: seeker.resumeId,
        publishPostId: interview.positionId,
        targetPostName: interview.positionName,
      }),
    );
  }

  jumpToTalent() {
    const { jobSeekerId, resumeId } = this.seeker;
    // Ids that aren't known are passed as 0.
    void RecruiterNavigator.toTalentPositionInfo(jobSeekerId ?? 0, resumeId ?? 0, this.interview.positionId ?? 0);
  }

  jumpToResumeDetail() {
    const url = this.session.value?.resumeFileUrl ?? "";
    // The file's name is what follows the last slash: "files/cv.pdf" gives "cv.pdf". Without a
    // slash the index is -1, and the slice from 0 keeps the whole text.
    CommonUtils.openResumeFile(url.slice(url.lastIndexOf("/") + 1), url);
  }

  unInterviewToReport() {
    const { interview, seeker } = this;
    // Begin and end are joined into text here, for the report page to show; that page leaves the
    // time out of what it sends. The ids travel on into the complaint, with 0 or an empty text
    // where one is missing.
    void RecruiterNavigator.toRecruiterInterviewReportPage({
      interviewTime: DateTimeUtils.getBeginAndEnd(interview.interviewTime, interview.interviewEndTime),
      respondent: seeker.jobSeekerId ?? 0,
      respondentHx: seeker.jobSeekerHxUsername ?? "",
      resumeId: seeker.resumeId ?? 0,
      positionId: interview.positionId ?? 0,
      interviewRecordId: interview.interviewRecordId ?? 0,
    });
  }
}
