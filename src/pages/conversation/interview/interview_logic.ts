/*
 * Holds one interview record for a job seeker and derives from it what the page shows and allows.
 * The loader asks for whichever id `interviewRecordId` gives, so setting `next` points the same
 * page at another interview. Accepting, refusing, signing in and asking for the result go to the
 * server, and the record is then loaded again whether the call succeeded or failed; nothing is
 * changed locally in advance. Passing hours and `followInterviews` reload it too. `page` has to be
 * set before `onInit` or a load runs.
 */
import { makeAutoObservable, reaction } from "mobx";
import { addressTo } from "@/actions/address_to";
import { isInRange, tellOutOfRange, whereIsPhone } from "@/actions/sign_in_range";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { serverNow } from "@/core/server_time";
import { Task } from "@/core/task";
import { TownTime } from "@/core/town_time";
import {
  InterviewRecordModelInterviewRecordResult,
  InterviewRecordModelRecruiterInfoResult,
} from "@/model/interview/interview_record_model";
import { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { InterViewApi, RedEnvelopeApi } from "@/net/apis/interview_api";
import type { Body } from "@/net/http_utils";
import { once } from "@/net/idempotency";
import { device } from "@/platform/device/device";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { InterviewStatus, ChatInterviewResultType as Result, ReviewStatus, SignInType } from "@/shared/codes";
import { followInterviews } from "@/widgets/interviews/follow_interviews";
import { paidInto, signInEnds, signInOpens } from "@/widgets/interviews/interview_texts";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Nothing is agreed on. */
const open: readonly (InterviewStatus | null)[] = [
  InterviewStatus.NULL,
  InterviewStatus.WAIT_RECEIVE,
  InterviewStatus.TIMEOUT_UN_RECEIVE,
  InterviewStatus.REFUSE,
  InterviewStatus.CANCEL,
];
/** How far the others are: of accepting, signing in, talking and the result. */
const steps: Record<number, number> = {
  [InterviewStatus.WAITE_INTERVIEW]: 1,
  [InterviewStatus.TIME_COME]: 2,
  [InterviewStatus.INTERVIEW_DONE]: 3,
};

/**
 * A result code without a text here falls through to the waiting text in `result`.
 */
const results: Record<number, string> = {
  [Result.passing]: "还在考虑中…",
  [Result.passed]: "面试通过",
  [Result.unpass]: "面试未通过",
};

/** An interview as the job seeker sees it: invited, on the way, and what came of it. */
export class InterviewLogic implements Logic {
  /**
   * The constructor does not set it, so neither it nor a field initializer may read it directly.
   * The loader below reaches it only when it is called.
   */
  page!: PageOf<"/jobhunter/conversation/interview">;
  /**
   * The id is looked up on each call and not captured here, which is what lets `toNewTerms` switch
   * interviews without a new `Loaded`.
   */
  readonly record = new Loaded(() => granted(InterViewApi.getInterviewRecord(this.interviewRecordId)), {
    mayEnd: true,
  });
  private next: number | null = null;
  /**
   * Wrapped once per page and not once per tap, so that repeated sends pass through the same
   * `once` wrapper.
   */
  private readonly say = once(ChatApi.sendCustomMessage);
  private readonly confirm = once(RedEnvelopeApi.signInConfirm);

  constructor() {
    // With `autoBind` the view can destructure methods and hand them to buttons without losing
    // `this`. `page` is left out of tracking, so replacing it re-renders nothing.
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    // `hoursIn` going from NaN to a number means that a record has just brought its time, so
    // loading again then would be wasted. Later steps from one number to the next do reload.
    this.page.whileOpen(
      ...followInterviews(this.record.load),
      reaction(
        () => this.hoursIn,
        (_, before) => Number.isNaN(before) || void this.record.load(),
      ),
    );
  }

  /**
   * Since it has begun. No message tells that its hour has come, nor that one can no longer sign in: the server is asked, a minute
   * later, when its clock says so too.
   */
  private get hoursIn(): number {
    // Taking one minute off puts each change a minute past the hour. Both 30 minutes before the
    // start and at minute 0 this gives -1, from minute 1 to minute 60 it gives 0, and at minute 61
    // it becomes 1.
    const minutes = Math.trunc((serverNow() - new TownTime(this.interview.interviewTime).at) / 60_000);
    return Math.floor((minutes - 1) / 60);
  }

  private get interviewRecordId(): number {
    // The id that replaced the first one wins; the page's argument counts only while `next` is
    // null.
    return this.next ?? this.page.args.interviewRecordId;
  }

  get interview(): InterviewRecordModelInterviewRecordResult {
    // An empty model stands in until a record is there, so the getters and the view can read
    // fields without a null check.
    return this.record.value?.interviewRecordResult ?? new InterviewRecordModelInterviewRecordResult();
  }

  get recruiter(): InterviewRecordModelRecruiterInfoResult {
    return this.record.value?.recruiterInfoResult ?? new InterviewRecordModelRecruiterInfoResult();
  }

  get status(): InterviewStatus | null {
    return this.interview.interviewStatus;
  }

  /** Why nothing more comes from the recruiter. */
  get whyOver(): string | null {
    // An empty text becomes null too, because the page picks its note with `??`, which would stop
    // at an empty string.
    return this.record.value?.whyOver || null;
  }

  /** None before the yes. */
  get currentStep(): number | null {
    // A cancelled interview is among the open ones, so it has no step even if it had been accepted
    // before.
    if (!this.record.value || open.includes(this.status)) return null;
    // The numbers are positions in the view's list of four steps. An agreed status that is missing
    // from `steps` counts as 0, the accepting step.
    return steps[this.status ?? Number.NaN] ?? 0;
  }

  /** They had signed in maybe, and did not come, as was found. */
  private get wasAbsent(): boolean {
    // Being late is not enough: without the confirmed no-show, `signIn` can still read "签到已超时".
    return this.interview.signInType === SignInType.late && this.interview.noShow === ReviewStatus.passed;
  }

  /**
   * Who has come reads so until the interview is over, as does who is too late. One that is called off at the last moment, or ended
   * without its job seeker, may find them at the door: they can still sign in.
   */
  get signIn(): "面试签到" | "已签到" | "签到已超时" | "未到场" | null {
    const { status } = this;
    // This comes before the status checks, so a confirmed absence shows in any status, also after
    // the interview is done or cancelled.
    if (this.wasAbsent) return "未到场";
    const { signInType } = this.interview;
    const canSignIn = signInType === SignInType.open;
    const hasCome = signInType === SignInType.done;
    // After the end, signing in matters only for the red envelope: still open with a packet gives
    // the button, still open without one gives null.
    if (status === InterviewStatus.INTERVIEW_DONE) return canSignIn && this.interview.hasPacket ? "面试签到" : null;
    if (status === InterviewStatus.CANCEL) return canSignIn ? "面试签到" : hasCome ? "已签到" : null;
    if (status !== InterviewStatus.WAITE_INTERVIEW && status !== InterviewStatus.TIME_COME) return null;
    // Open sign-in gives the button only while the interview is awaited; once the status is
    // `TIME_COME` the same type gives null.
    if (canSignIn) return status === InterviewStatus.WAITE_INTERVIEW ? "面试签到" : null;
    return hasCome ? "已签到" : signInType === SignInType.late ? "签到已超时" : null;
  }

  /** From when on one can sign in, and what for; whoever has come goes on reading of their red envelope. */
  get signInNote(): string | null {
    const { signIn, status } = this;
    const { interviewTime, redEnvelopeCount, hasPacket, signInType } = this.interview;
    const { needsWechat } = find(ProfileController);
    const payment = `红包将${paidInto(needsWechat ? "在您绑定微信后自动转入" : "自动转入您的微信")}`;
    // The first matching case wins from here on. Absence has to come first, since its text also
    // says where the red envelope went.
    if (this.wasAbsent) return `您被投诉爽约，经核实属实${hasPacket ? "，红包已退回企业" : ""}`;
    if (status === InterviewStatus.INTERVIEW_DONE && hasPacket && signInType === SignInType.done)
      return `企业确认签到后，${payment}，进度可在“求职红包”中查看`;
    const note = hasPacket ? `按时签到并由企业确认后，${payment}` : "到达面试地点后，请按时签到";
    // `signIn` is null here because signing in has not opened yet, so the note starts with the
    // time from which it does.
    if (signIn === null && status === InterviewStatus.WAITE_INTERVIEW)
      return `${signInOpens(interviewTime)}起可以签到。${note}`;
    if (signIn === "面试签到" && (status === InterviewStatus.CANCEL || status === InterviewStatus.INTERVIEW_DONE))
      return `如您已到达面试地点，${signInEnds(interviewTime)}前仍可签到，获得${redEnvelopeCount}元红包`;
    // Past this point the note is for those who can sign in now, or who have signed in and still
    // expect a red envelope. Signed in without a packet, or too late, there is nothing left to
    // tell.
    if (signIn !== "面试签到" && !(hasPacket && signIn === "已签到")) return null;
    return note;
  }

  get result(): string {
    const { askResult, resultType } = this.interview;
    // Both this test and the next match an `askResult` of 0, so the one with the reason must stay
    // first; otherwise the text would offer a request that can no longer be made.
    if (askResult === 0 && this.whyOver) return "无法再向对方获取面试结果";
    if (askResult === 0) return "完成面试后30天内您可向BOSS获取面试结果";
    return results[resultType ?? Number.NaN] ?? "正在询问结果，请耐心等待…";
  }

  /** How reliable the recruiter has been. */
  get complaintNum(): string {
    const count = this.record.value?.complaintNum ?? 0;
    return count > 0 ? `警告：TA 近三个月有${count}条面试爽约` : "对方近期无不良面试记录";
  }

  get place() {
    const { workPlaceLat, workPlaceLng } = this.interview;
    // A missing or unreadable coordinate becomes null, and so does 0, because `||` takes it for
    // missing.
    return { latitude: Number(workPlaceLat) || null, longitude: Number(workPlaceLng) || null };
  }

  /** Shows the interview that has taken this one's place. */
  toNewTerms() {
    // The id has to change before the restart, since the loader reads it when it runs.
    this.next = this.interview.movedTo;
    void this.record.restart();
  }

  /** Whatever comes of it, the server then says how the interview stands. */
  private async sendCustomMessage(event: Event, data: Body = {}) {
    // The id and the recruiter are read before anything is awaited, so the message and its address
    // belong to the same record.
    const { interviewRecordId } = this;
    const { recruiterId, recruiterHxUsername } = this.recruiter;
    const about = {
      resumeId: this.record.value?.jobSeekerInfoResult?.resumeId,
      publishPostId: this.interview.positionId,
    };
    const address = addressTo({ userId: recruiterId, hxId: recruiterHxUsername }, about);
    const said = granted(this.say(event, { interviewRecordId, ...data }, address));
    // `finally` reloads after a failure as well and passes the failure on, so the callers' success
    // toasts, which come after their `await`, are skipped.
    await VelmoraLoading.during(said.finally(this.record.load));
  }

  /** Whoever binds WeChat on the way has said yes already. */
  readonly acceptInterview = new Task(async (ask) => {
    // `invitedAt` is taken before any dialog opens. If the record is reloaded meanwhile, the
    // answer still names the invitation that was on the screen when the button was tapped.
    const { invitedAt, hasPacket } = this.interview;
    const profile = find(ProfileController);
    if (hasPacket && profile.needsWechat) {
      const isBinding = await ask(
        VelmoraDialog.showAlert({
          title: "提示",
          content:
            "本岗位为红包岗位，为不影响您的面试收益到账，请您授权微信账号，签到并经企业确认后红包将会自动转入您的微信零钱。",
          cancelText: "暂不授权",
          okText: "去授权",
        }),
      );
      if (isBinding) await ask(navigator.open("/jobhunter/me/setting/account_safe"));
      // An explicit false goes on and accepts without WeChat. Any other answer stops here while
      // the profile still needs it, for example when the settings page was left without binding.
      if (isBinding !== false && profile.needsWechat) return;
    }
    await this.sendCustomMessage(Event.interviewAgree, { invitedAt });
    VelmoraToast.show("已接受面试邀请");
  });

  readonly cancelInterview = new Task(async (ask) => {
    const { invitedAt } = this.interview;
    const content = "是否确认拒绝面试";
    const isSure = await ask(VelmoraDialog.showAlert({ content, cancelText: "取消", okText: "确认" }));
    // Anything but a clear yes leaves the invitation unanswered.
    if (!isSure) return;
    await this.sendCustomMessage(Event.interviewRefuse, { invitedAt });
    VelmoraToast.show("已拒绝面试邀请");
  });

  readonly sendSignInInterview = new Task(async (ask) => {
    const fix = await ask(VelmoraLoading.during(whereIsPhone(), "正在获取定位..."));
    const { interviewRecordId } = this;
    // Out of range ends the task here: nothing is sent and no success is shown. The status and
    // place are read after the phone has been located, so a reload in between counts.
    if (!isInRange(fix, this.place)) return tellOutOfRange(interviewRecordId, fix, this.interview.hasPacket);
    // A cancelled interview is confirmed directly with the server instead of through a chat
    // message.
    await (this.status === InterviewStatus.CANCEL ? this.signInAlone() : this.sendCustomMessage(Event.interviewSignIn));
    VelmoraToast.show("签到成功");
  });

  /** The chat may have gone with its recruiter. */
  private async signInAlone() {
    const { userId } = find(ProfileController).userInfo ?? {};
    // A missing user id is sent as 0. The reload follows as in `sendCustomMessage`, so the button
    // catches up with the server.
    const done = granted(this.confirm(userId ?? 0, this.interviewRecordId));
    await VelmoraLoading.during(done.finally(this.record.load));
  }

  readonly sendRequestResultInterview = new Task(() => this.sendCustomMessage(Event.interviewRequestResult));

  toContactsInfo() {
    const { recruiterId, recruiterName, recruiterPosition, recruiterAvatar, companyName } = this.recruiter;
    void AppNavigator.toPostDetail(
      new PostInfoModel({
        id: this.interview.positionId,
        corporationName: companyName,
        avatar: recruiterAvatar,
        outPost: recruiterPosition,
        outName: recruiterName,
        belonger: recruiterId,
      }),
    );
  }

  makePhoneCall() {
    const { contactPhone } = this.interview;
    // Null and an empty number mean different things to the user: null asks them to accept first,
    // empty says that no contact was left.
    if (contactPhone) device.openOutside(`tel:${contactPhone}`);
    else VelmoraToast.show(contactPhone === null ? "接受面试邀请后可查看联系方式" : "对方未留下联系方式");
  }

  toMapNavigation() {
    const { latitude, longitude } = this.place;
    // Missing coordinates are handed over as 0, so the map page gets numbers in every case.
    void AppNavigator.toCompanyAddress({
      address: this.interview.address,
      corporationName: this.recruiter.companyName ?? "",
      latitude: latitude ?? 0,
      longitude: longitude ?? 0,
    });
  }

  toReportComplaint() {
    const { positionId } = this.interview;
    const { recruiterId, recruiterName } = this.recruiter;
    const resumeId = this.record.value?.jobSeekerInfoResult?.resumeId ?? 0;
    // Without a position nothing opens; the other missing values are replaced by 0 or an empty
    // text.
    if (positionId) void AppNavigator.toChatReportPage(recruiterId ?? 0, recruiterName ?? "", resumeId, positionId);
  }
}
