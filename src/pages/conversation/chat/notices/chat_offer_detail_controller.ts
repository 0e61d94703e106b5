import { makeAutoObservable } from "mobx";
import { idIn } from "@/core/json";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find } from "@/core/navigator";
import { serverNow } from "@/core/server_time";
import { Task } from "@/core/task";
import { answersOffer } from "@/model/chat/message_kinds";
import type { OfferRecordModel } from "@/model/interview/interview_record_model";
import { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { InterViewApi } from "@/net/apis/interview_api";
import { imClient } from "@/platform/im/im_client";
import { ChatGone, isNotice, MessagesReceived } from "@/platform/im/im_events";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { offerEnds } from "@/widgets/interviews/interview_texts";
import { ChatSendController } from "../chat_send_controller";

export enum OfferStatus {
  PENDING,
  ACCEPTED,
  REFUSED,
  /** There was no answer in time, or before the recruiter had gone. */
  ENDED,
}

/** What stands in an offer, and how far it has come; nothing before it is sent. */
export interface Letter {
  logo: string | null;
  company: string | null;
  fullCompany: string | null;
  to: string | null;
  post: string | null;
  postId?: number | null;
  recruiterId?: number | null;
  date: string | null;
  status: OfferStatus | null;
}

/** An offer: the job seeker answers it; the recruiter sees it, and sends it when there is none yet. */
export class ChatOfferDetailController implements Logic {
  page!: PageOf<"/jobhunter/conversation/chat_offer_detail">;
  /** The chat that it was opened from. */
  readonly chat = find(ChatSendController);
  /** 0 until the offer is sent. */
  offerRecordId = 0;

  readonly offer = new Loaded(async () => letterOf(await granted(InterViewApi.getOfferRecord(this.offerRecordId))), {
    mayEnd: true,
  });

  constructor() {
    makeAutoObservable(this, { page: false, chat: false }, { autoBind: true });
  }

  onInit() {
    const { isJobSeeker, sessionStatusModel } = this.chat;
    this.offerRecordId = idIn(this.page.args.offerRecordId) || (sessionStatusModel.offerRecordId ?? 0);
    if (this.offerRecordId || isJobSeeker) void this.offer.load();
    else this.offer.set(this.draft);
    this.page.whileOpen(
      imClient.events.on(MessagesReceived, this.follow),
      imClient.events.on(ChatGone, ({ sessionId }) => sessionId === this.chat.history.sessionId && this.page.close()),
    );
  }

  /** It may be answered while it is being looked at, or end, which a notice tells. */
  private follow({ messages }: MessagesReceived) {
    const isOther = messages.some((message) => isNotice(message) || answersOffer(message.body));
    if (isOther && this.offerRecordId) void this.offer.load();
  }

  /** By the recruiter, who may have been refused by a slip, or got no answer. */
  get canSend(): boolean {
    const { isJobSeeker, sessionStatusModel } = this.chat;
    const { value } = this.offer;
    if (value?.status === OfferStatus.REFUSED || value?.status === OfferStatus.ENDED)
      return !isJobSeeker && sessionStatusModel.offerRecordId === this.offerRecordId;
    return value?.status === null;
  }

  /** Whether the letter says until when it holds: it waits for an answer, or there was none by then. */
  get hasEnd(): boolean {
    const { date = null, status } = this.offer.value ?? {};
    if (status === OfferStatus.ENDED) return offerEnds(date).at <= serverNow();
    return status === null || status === OfferStatus.PENDING;
  }

  /** What was offered, also once the post is closed. */
  toPost() {
    const { postId = null, recruiterId: belonger = null } = this.offer.value ?? {};
    void AppNavigator.toPostDetail(new PostInfoModel({ id: postId, belonger }));
  }

  private get draft(): Letter {
    const { argModel, postInfoModel, sessionStatusModel, userInfo } = this.chat;
    const { logo, corporationName, postName } = sessionStatusModel.interviewDetails ?? postInfoModel;
    return {
      logo,
      company: corporationName,
      fullCompany: userInfo?.companyName ?? null,
      to: argModel.targetName,
      post: postName,
      date: new Date(serverNow()).toISOString(),
      status: null,
    };
  }

  /** Only by the job seeker, and only once. Whatever comes of it, the server then says how the offer stands. */
  private readonly answer = new Task(
    async (_, event: Event) => {
      const said = this.chat.sendCustomMessage(event, { offerRecordId: this.offerRecordId });
      await said.finally(this.offer.load);
    },
    { busy: "" },
  );
  sendOfferAgree = () => this.answer.run(Event.offerAgree);
  sendOfferResuse = () => this.answer.run(Event.offerRefuse);

  readonly sendOffer = new Task(
    async (ask) => {
      const { offerRecordId } = await ask(this.chat.sendCustomMessage(Event.offerInitiator));
      await ask(this.chat.status.load());
      this.offerRecordId = idIn(offerRecordId) || (this.chat.sessionStatusModel.offerRecordId ?? 0);
      await ask(this.offer.load());
    },
    { busy: "" },
  );
}

const letterOf = (offer: OfferRecordModel): Letter => ({
  logo: offer.recruiterInfoResult?.companyLogo ?? null,
  company: offer.recruiterInfoResult?.companyShortName ?? null,
  fullCompany: offer.recruiterInfoResult?.companyName ?? null,
  to: offer.jobSeekerInfoResult?.jobSeekerName ?? null,
  post: offer.positionName,
  postId: offer.positionId,
  recruiterId: offer.recruiterInfoResult?.recruiterId,
  date: offer.createTime,
  status: offer.offerStatus,
});
