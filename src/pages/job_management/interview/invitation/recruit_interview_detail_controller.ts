/*
 * Drives the form with which a recruiter invites somebody to an interview or changes its terms.
 * The page's arguments decide the start: an interview record fills in target, contact and time,
 * while a plain chat brings the target and has a contact proposed by the server. Post, packet and
 * address arrive together through takePost, however the post was found. The choosers then replace
 * single fields, and sendInterviewInvite checks them, asks about the sum to be locked, and either
 * edits the interview or sends a chat message. The getters for terms and locked sum read the
 * current fields and need a date and a time.
 */
import { makeAutoObservable } from "mobx";
import { addressTo } from "@/actions/address_to";
import { ProfileController } from "@/controller/profile_controller";
import { Latest } from "@/core/latest";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { serverNow } from "@/core/server_time";
import { Task, taskFeedback } from "@/core/task";
import { TownTime } from "@/core/town_time";
import {
  type InterviewRecordModel,
  type InterviewRecordModelInterviewRecordResult,
  RecruitInterviewContactModel,
} from "@/model/interview/interview_record_model";
import { PostInfoModel } from "@/model/post_info_model";
import { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { ListByUserIdSort } from "@/model/recruit_talent/list_by_user_id_sort";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { InterViewApi, type InterviewTerms } from "@/net/apis/interview_api";
import { PostApi } from "@/net/apis/post_api";
import { once } from "@/net/idempotency";
import { inUse } from "@/pages/props/cards";
import { InvitationType } from "@/routes/page_modes";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { ChatCustomEventType } from "@/shared/chat_custom_event_type";
import { PostStatus, SignInType } from "@/shared/codes";
import { TOO_LITTLE_MONEY } from "@/shared/pay_type";
import { quote } from "@/shared/sentence";
import { isOneVisit, SIGN_IN_LASTS } from "@/shared/sign_in_time";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { chooseAskedRow } from "@/widgets/sheets/row_sheet";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { RecruitInterviewContactBottomView } from "../contacts/recruit_interview_contact_bottom_view";
import { isTooLate, momentsOf } from "./interview_times";
import { RecruitInterviewDatePicker } from "./recruit_interview_date_picker";

/**
 * Shared by both choosers and by the last check before sending, so a day or hour that has passed
 * is refused in the same words.
 */
const TOO_LATE = "该时间段不可选";

/**
 * Reads the same four work place fields that `terms` writes, so an address taken from an interview
 * goes back unchanged if nobody touches it.
 */
const placeOf = (interview: InterviewRecordModelInterviewRecordResult) =>
  new ChatSendLocationModel({
    mapDetails: interview.workPlaceName,
    details: interview.workPlaceAddress,
    lat: interview.workPlaceLat,
    lon: interview.workPlaceLng,
  });

/** The recruiter invites to an interview, anew or with other terms. */
export class RecruitInterviewDetailController implements Logic {
  /** The first invitation of a chat is written on the page that then shows how its interview stands. */
  page!: PageOf<"/job_management/interviewDetailPage"> | PageOf<"/job_management/interviewStatusPage">;
  /**
   * Filled once in onInit, from the arguments or from the record; ids that a record lacks become 0
   * and names become empty.
   */
  target = { userId: 0, name: "", hxId: "", resumeId: 0 };
  post = new PostInfoModel();
  /** The one that it began with, if that is closed: it stays to be chosen beside those that are open. */
  private closed: PostInfoModel | null = null;
  contact = new RecruitInterviewContactModel();
  address = new ChatSendLocationModel();
  /** The post's own address. The invitation's changes with it, unless the recruiter has chosen another one. */
  private placeOfPost: ChatSendLocationModel | null = null;
  /**
   * takePost sends its loads through this one instance and leaves the form alone when it gets
   * nothing back, so the fields must not be written before that check.
   */
  private readonly posts = new Latest();
  /** As in "2024-05-20", and "09:35" or "09:00-10:00". */
  date = "";
  time = "";
  private readonly say = once(ChatApi.sendCustomMessage);

  constructor() {
    // `page` is handed in from outside and stays out of the observable state. autoBind lets the
    // view pass methods such as chooseDate bare, without losing `this`.
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /**
   * The target has to be known before proposePost runs, since postOfChat asks about the chat by
   * the target's user id.
   */
  onInit() {
    const { args } = this.page;
    if (!args.chatSessionId) return this.page.close();
    if ("interviewRecord" in args) this.takeOver(args.interviewRecord);
    else {
      const { targetUserId, targetUserName, targetHxId, resumeId } = args;
      this.target = { userId: targetUserId, name: targetUserName, hxId: targetHxId, resumeId };
      this.proposeContact().catch(taskFeedback.failed);
    }
    // A change has its post from takeOver already. Proposing the chat's post here would replace
    // the one the interview was agreed for.
    if (!this.changed) void this.proposePost.run();
  }

  /** The interview that is changed, or after which somebody is invited once more. */
  private get before(): InterviewRecordModelInterviewRecordResult | null {
    const { args } = this.page;
    // Null for the first invitation of a chat. With a record it is there for both page types, so
    // the earlier terms also help to fill in a new invitation.
    return "interviewRecord" in args ? args.interviewRecord.interviewRecordResult : null;
  }

  /** The interview whose terms are changed. */
  private get changed(): InterviewRecordModel | null {
    const { args } = this.page;
    return "interviewRecord" in args && args.pageType === InvitationType.CHANGE ? args.interviewRecord : null;
  }

  get title(): string {
    return `邀请${quote(this.target.name)}参加线下面试`;
  }

  get hasPacket(): boolean {
    return this.post.redPacket === 1;
  }

  private takeOver({ interviewRecordResult: interview, jobSeekerInfoResult: seeker }: InterviewRecordModel) {
    this.target = {
      userId: seeker?.jobSeekerId ?? 0,
      name: seeker?.jobSeekerName ?? "",
      hxId: seeker?.jobSeekerHxUsername ?? "",
      resumeId: seeker?.resumeId ?? 0,
    };
    // Without an interview in the record just the target is known, and the other fields keep their
    // empty defaults.
    if (!interview) return;
    this.contact = new RecruitInterviewContactModel({
      contactsId: interview.contactId,
      name: interview.contactName,
      phone: interview.contactPhone,
    });
    // The post is first built from the record, so title and packet show at once. takePost then
    // loads the rest, with the packet passed along so that today's amount doesn't replace the
    // agreed one. Setting the address first matters too: takePost then finds an address that
    // differs from the post's and keeps it.
    if (this.changed) {
      const packet = { redPacket: interview.redEnvelopeType, packetMoney: interview.redEnvelopeCount };
      this.post = new PostInfoModel({ id: interview.positionId, title: interview.positionName, ...packet });
      this.address = placeOf(interview);
      this.takePost(interview.positionId, packet).catch(taskFeedback.failed);
    }
    const start = new TownTime(interview.interviewTime);
    // An interview of today still counts, with 0 days. The negated comparison also stops on NaN,
    // which `< 0` would let through.
    if (!(start.daysSince(TownTime.now()) >= 0)) return;
    this.date = DateTimeUtils.getYYYYMMdd(start);
    const end = DateTimeUtils.getHHss(interview.interviewEndTime);
    // With an end this gives "09:00-10:00"; an empty end adds nothing and leaves "09:00".
    this.time = start.format("HH:mm") + (end && `-${end}`);
  }

  /** What the recruiter has chosen meanwhile stays. */
  private async proposeContact() {
    const { responseData } = await InterViewApi.getInterviewDefaultContact();
    // The form is usable while this loads, so the reply fills the contact in just as long as none
    // has an id.
    if (responseData && !this.contact.contactsId) this.contact = responseData;
  }

  /** The one that the chat is about, closed or not, on the terms of an earlier interview for it. */
  private readonly proposePost = new Task(
    async (ask) => {
      // The address is set before takePost, which then treats it as chosen and keeps it if it has
      // a latitude. That happens when the chat is about the same post as the earlier interview,
      // and the company's present address goes before the one used then. Without an id takePost
      // still runs, to load a default address.
      const id = await ask(this.postOfChat());
      if (!id) VelmoraToast.show("暂无数据");
      if (id && id === this.before?.positionId) this.address = this.before.workPlaceNow ?? placeOf(this.before);
      await ask(this.takePost(id));
    },
    { busy: "" },
  );

  /** Where they talk about none, or about one of a company that the recruiter has left, it is the first that is open. */
  private async postOfChat(): Promise<number | null> {
    const { userId, dignity } = find(ProfileController).userInfo ?? {};
    // Both questions are independent and go out together; if either fails, no post is proposed.
    const [{ positionId }, { formerCompany }] = await Promise.all([
      granted(ChatApi.isFirstChat(String(dignity), String(this.target.userId), String(userId))),
      granted(ChatApi.getChatSessionStatus(String(this.page.args.chatSessionId))),
    ]);
    // A position id alone isn't enough, as it may belong to the former company. In that case the
    // recruiter's own list decides, and an empty list gives null.
    if (positionId && !formerCompany) return positionId;
    const [first] = await granted(PostApi.getListByUserIdSort());
    return first?.id ?? null;
  }

  private detailsOf(postId: number) {
    const { userId } = find(ProfileController).userInfo ?? {};
    return granted(PostApi.getPublishPost(String(userId), String(postId)));
  }

  /** With its place, unless the recruiter has chosen another one, and its red packet: that of today, or the one that is `kept`. */
  private async takePost(
    id: number | null,
    kept: Partial<Pick<PostInfoModel, "redPacket" | "packetMoney">> = {},
  ): Promise<void> {
    // A null id skips the post but not the place: the default address is then asked for without a
    // post.
    const facts = async () => (id ? this.detailsOf(id) : null);
    const place = () => granted(InterViewApi.getInterviewDefaultAddress(id ?? undefined));
    const found = await this.posts.of(() => Promise.all([facts(), place()]));
    if (!found) return;
    const [details, own] = found;
    const post = details?.publishPostParam;
    // One that was refused stays only in an invitation that stands.
    if (post?.status === PostStatus.REVIE_FAILD && id !== this.changed?.interviewRecordResult?.positionId) {
      const why = details?.isInReview ? "正在审核中，请等待通过" : "未通过审核，请修改职位";
      VelmoraToast.show(`沟通的职位${why}，或选择其他职位`);
      return this.takePost(null);
    }
    // Values in `kept` win over those just loaded; with the default of {} the post's current
    // packet stands.
    this.post = (post ?? new PostInfoModel()).with(kept);
    // Remembered for choosePosition, which puts it above the open posts. It isn't cleared when
    // another post is taken, so the recruiter can go back to it.
    if (post && post.status !== PostStatus.OPEN) this.closed = post;
    const { address, placeOfPost: before } = this;
    // `before` is the place of the previous post here, and must be read before placeOfPost is
    // overwritten. If the form shows "Tower A", "Floor 3" and the previous post had the same,
    // nobody chose it and the new post's place replaces it. If the recruiter had picked "Tower B",
    // that stays. An address without latitude is replaced in either case.
    const isChosen = address.mapDetails !== before?.mapDetails || address.details !== before?.details;
    this.placeOfPost = own;
    if (!address.lat || !isChosen) this.address = own ?? new ChatSendLocationModel();
  }

  readonly choosePosition = new Task(async (ask) => {
    const { post, closed } = this;
    const chosen = await ask(
      chooseAskedRow(PostApi.getListByUserIdSort(), {
        title: "选择沟通职位",
        first: closed ? new ListByUserIdSort({ id: closed.id, postName: closed.title }) : undefined,
        isCurrent: ({ id }) => id === post.id,
        text: ({ postName }) => postName ?? "",
        showCancelIcon: true,
        isConfirmed: true,
      }),
    );
    // Nothing is passed as `kept`, so a post chosen by hand comes with its packet of today, even
    // if it is the one the interview already had. Closing the sheet without a choice changes
    // nothing.
    if (chosen) await ask(VelmoraLoading.during(this.takePost(chosen.id)));
  });

  readonly chooseContactView = new Task(async (ask) => {
    // Without a choice the present contact stays, so leaving the sheet can't empty the field.
    this.contact = (await ask(RecruitInterviewContactBottomView.show(this.contact.contactsId))) ?? this.contact;
  });

  /** If the company's address has changed, the new one is proposed for the old. */
  readonly chooseInterViewAddress = new Task(async (ask) => {
    const { address, before } = this;
    // The record keeps the old address as one string, so both parts are joined without a space to
    // compare: "Tower A" and "Floor 3" must equal "Tower AFloor 3". On a match the page opens with
    // the company's present place if there is one, otherwise with the form's address, or with null
    // if that has no latitude.
    const isAsBefore = `${address.mapDetails ?? ""}${address.details ?? ""}` === before?.address;
    const place = (isAsBefore && before?.workPlaceNow) || (address.lat ? address : null);
    this.address = (await ask(RecruiterNavigator.toRecruiterInterviewAddressPage(place))) ?? this.address;
  });

  /** A time that was chosen for another day stays, unless today may be past it. */
  chooseDate(date: string) {
    // Held back because the field may be emptied below. With "09:00-10:00" chosen for tomorrow, a
    // tap on today clears it and opens the picker with "09:00-10:00" as its proposal. If the
    // picker gives nothing back, the time stays empty and sending asks for it.
    const before = this.time;
    this.date = date;
    if (isTooLate(date)) return VelmoraToast.show(TOO_LATE);
    if (date === DateTimeUtils.getYYYYMMdd(TownTime.now())) this.time = "";
    if (!this.time) void this.chooseInterviewDateTime.run(before);
  }

  /**
   * chooseDate passes the time it has just cleared; without an argument the current one is
   * proposed. The day is checked again, since it stays in `date` even after chooseDate has refused
   * it.
   */
  readonly chooseInterviewDateTime = new Task(async (ask, before: string = this.time) => {
    if (!this.date) return VelmoraToast.show("请先选择日期");
    if (isTooLate(this.date)) return VelmoraToast.show(TOO_LATE);
    this.time = (await ask(RecruitInterviewDatePicker.show(this.date, before))) || this.time;
  });

  private get isAdministrator(): boolean {
    // A profile that isn't loaded counts as no administrator.
    return find(ProfileController).userInfo?.isAdministrator === true;
  }

  /** What keeps the invitation from being sent. */
  private get mistake(): string | null {
    // The first gap found is the one shown, in a fixed order. Date and time have to be tested
    // before the last line, which computes the start from them. That start must lie strictly after
    // the server's time, whatever the device's clock says.
    if (!this.post.id) return "请选择面试职位";
    if (!this.contact.contactsId) return "请选择联系人";
    if (!this.address.lat || !this.address.lon) return "请选择面试地址";
    if (!this.date) return "请选择面试日期";
    if (!this.time) return "请选择面试时间";
    return momentsOf(this.date, this.time).start > serverNow() ? null : TOO_LATE;
  }

  private get terms(): InterviewTerms {
    // The address goes out under two sets of names, both filled from the same object so that they
    // can't differ.
    const { post, contact, address } = this;
    const { start, end } = momentsOf(this.date, this.time);
    return {
      address: address.mapDetails,
      contactId: contact.contactsId,
      interviewEndTime: end,
      interviewTime: start,
      jobId: post.id,
      latitude: address.lat,
      longitude: address.lon,
      redEnvelopeCount: post.packetMoney,
      redEnvelopeType: post.redPacket,
      workPlaceAddress: address.details,
      workPlaceLat: address.lat,
      workPlaceLng: address.lon,
      workPlaceName: address.mapDetails,
    };
  }

  /** What the invitation locks besides what the one before it gives back: nothing, if its job seeker may be at the door for another visit. */
  private get locked(): number {
    const { before } = this;
    const { start } = momentsOf(this.date, this.time);
    const at = new TownTime(before?.interviewTime ?? 0).at;
    const hasCome = before?.signInType === SignInType.done;
    // The earlier packet counts as given back in two cases: its job seeker has signed in and both
    // times belong to one visit, or the interview is being changed and its start is still more
    // than SIGN_IN_LASTS away. With 50 now and 30 before, 20 are locked anew if it counts and 50
    // if not. A smaller new packet gives a negative number, for which sendInterviewInvite doesn't
    // ask.
    const isHeld = hasCome ? isOneVisit(at, start) : this.changed && serverNow() < at - SIGN_IN_LASTS;
    return this.hasPacket ? (this.post.packetMoney ?? 0) - (isHeld ? (before?.redEnvelopeCount ?? 0) : 0) : 0;
  }

  readonly sendInterviewInvite = new Task(async (ask) => {
    if (this.mistake) return VelmoraToast.show(this.mistake);
    const help = this.isAdministrator ? "" : "，您余额不足的部分由企业管理员支付";
    const content = `发送本邀请将锁定${this.locked}岚豆${help}`;
    if (this.locked > 0 && !(await ask(VelmoraDialog.showNormalAlert({ content })))) return;
    // A red packet is locked by an invitation, also where only its terms change.
    if (this.changed && !this.hasPacket) await ask(this.editInterviewInfo(this.changed));
    else await ask(this.sendInterviewInitiator());
  });

  private async sendInterviewInitiator() {
    // Taken before the wait, so the message and its address describe the form as it was when
    // sending began.
    const { terms, target, post } = this;
    const reply = await VelmoraLoading.during(
      this.say(
        ChatCustomEventType.interviewInitiator,
        terms,
        addressTo(target, { resumeId: target.resumeId, publishPostId: post.id }),
      ),
    );
    // The code is looked at before `granted` gets the reply, because a lack of money leads to an
    // offer with the needed sum from refusalData. The page stays open then, with the form as it
    // was.
    if (this.hasPacket && reply.code === TOO_LITTLE_MONEY) return this.offerRecharge(Number(reply.refusalData));
    const { isAgreed } = await granted(reply);
    if (isAgreed) VelmoraToast.show("修改成功");
    else
      await VelmoraDialog.showAlert({
        title: "面试邀请已发出",
        content: "请等待人才接受面试邀请",
        okText: "返回",
        isShowCancel: false,
      });
    this.page.close();
  }

  /** An administrator pays what colleagues lack, and has only themselves to ask. */
  private async offerRecharge(needed: number) {
    const isRecharge = await VelmoraDialog.showAlert({
      title: "提示",
      content: `发送本红包职位面试邀请失败，${this.isAdministrator ? "" : "请联系当前企业管理员进行岚豆充值，"}您可先关闭本红包岗位再发送普通面试邀请。`,
      cancelText: "去修改",
      okText: "充值岚豆",
      dismissOnTouchOutside: true,
    });
    // Confirming leads to the recharge page with the missing sum, and an explicit false to the
    // post's editor. Any other result leaves the recruiter on the form.
    if (isRecharge) void navigator.open("/job_management/landou_recharge", { price: needed });
    else if (isRecharge === false) await this.getPostDetail();
  }

  /** The post's editor takes the place of this page. */
  private async getPostDetail() {
    const data = await VelmoraLoading.during(this.detailsOf(this.post.id ?? 0));
    // The page may have been closed during the load; replacing then would put the editor over
    // whatever is shown by now.
    if (!this.page.isOpen) return;
    if (data.publishPostParam?.prop) return VelmoraToast.show(`${inUse(data.publishPostParam)}，使用结束前无法编辑`);
    void navigator.replace(`/job_management/talent/post_edit_${data.publishPostParam?.isPartTime ? "part" : "full"}`, {
      data,
    });
  }

  private async editInterviewInfo({ interviewRecordResult }: InterviewRecordModel) {
    const interviewRecordId = interviewRecordResult?.interviewRecordId ?? 0;
    // Success is told and the page closed after the server has agreed. If the call throws, the
    // form stays open with its entries.
    await VelmoraLoading.during(granted(InterViewApi.eidtInterviewInfo({ interviewRecordId, ...this.terms })));
    VelmoraToast.show("修改成功");
    this.page.close();
  }
}
