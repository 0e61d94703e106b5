import { makeAutoObservable, observableRef, reaction, when } from "mobx";
import { addressTo } from "@/actions/address_to";
import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import { isTooLate } from "@/controller/delivery";
import { drafts, keyOf } from "@/controller/drafts";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { idIn, plainText } from "@/core/json";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { type ChatSendCallBackModel, ChatSessionStatusModel } from "@/model/chat/chat_session_model";
import { ChatArgModel } from "@/model/chat_arg_model";
import type { ChatFirstModel } from "@/model/chat_first_model";
import { PostInfoModel } from "@/model/post_info_model";
import type { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { ResumeNoteModel } from "@/model/resume_note_model";
import { granted } from "@/net/api_response";
import { type ChatAddress, ChatApi } from "@/net/apis/chat_api";
import { PostApi } from "@/net/apis/post_api";
import { ResumeApi } from "@/net/apis/resume_api";
import type { Body } from "@/net/http_utils";
import { voicePlayer } from "@/platform/audio/voice_player";
import type { Voice } from "@/platform/audio/wav";
import { device } from "@/platform/device/device";
import { imClient } from "@/platform/im/im_client";
import { ChatGone, ConversationsUpdated, MessagesRead, MessagesReceived, Reconnected } from "@/platform/im/im_events";
import { pictures } from "@/platform/media/pictures";
import { legible } from "@/shared/as_seen";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import type { ChatInterviewResultType } from "@/shared/codes";
import { NO_PICTURE } from "@/shared/uploads";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { tellUnsent } from "../message/tell_unsent";
import { askHowTheyStand, beginChat } from "./chat_beginning";
import { type ChatHistory, fromService, localKey } from "./chat_history";
import { ChatOnItsWay } from "./chat_on_its_way";
import { ChatOutbox, type Message } from "./chat_outbox";
import { ChatReading } from "./chat_reading";
import { ChatRequests } from "./chat_requests";
import { jobCard } from "./job_card";
import { showNotices } from "./notices/notices";

const localCard = (event: string) => `own-${event}`;

/**
 * The talk of a chat, with a page or without: who the two are, what they talk about, and how far they have come. What is said goes
 * through rooms of their own:
 *
 * - `chat_beginning` learns how the two stand, and greets where they have never talked
 * - `ChatHistory` has each message once, whichever way it comes first
 * - `ChatOutbox` shows a message at once and sends it in order, never twice, also when the page has closed
 * - `ChatOnItsWay` has what the server has yet to take: it outlives the app
 * - `ChatRequests` asks for numbers and resumes, and answers the other side
 * - `ChatReading` tells how far the user has read
 *
 * The rest of the chat is `ChatController`: the input, its panels and the ways to other pages.
 *
 * A view takes both by `useLogic`, also in a sheet that the chat opens: each gets its own chat's, though chats may stand above
 * each other.
 */
export class ChatSendController implements Logic {
  page!: PageOf<"/jobhunter/chat/chat_view">;
  readonly userInfo = find(ProfileController).userInfo;
  /** The other side, and what the chat is about. */
  argModel = new ChatArgModel();
  outbox = new ChatOutbox("", () => beginChat(this));
  readonly onItsWay = new ChatOnItsWay(this);
  readonly requests = new ChatRequests(this);
  readonly reading = new ChatReading(this);

  readonly post = new Loaded(async () => {
    const { targetUserId, publishPostId } = this.argModel;
    const owner = this.isJobSeeker ? targetUserId : (this.userInfo?.userId ?? "");
    const { publishPostParam } = await granted(PostApi.getPublishPost(String(owner), String(publishPostId), false));
    if (this.isJobSeeker && publishPostParam?.belonger === targetUserId) this.recognise(publishPostParam);
    return publishPostParam ?? new PostInfoModel();
  });
  readonly resume = new Loaded(
    async () => {
      const own = this.isJobSeeker ? find(ResumeController).resumeNoteModel : null;
      if (own) return own;
      const userId = this.isJobSeeker ? (this.userInfo?.userId ?? null) : this.argModel.targetUserId;
      const resume = await granted(ResumeApi.getResumeNote(userId, this.realResumeId));
      const { nickName: targetName, avatar: targetAvatar } = resume;
      if (!this.isJobSeeker) this.argModel = this.argModel.with({ targetName, targetAvatar });
      return resume;
    },
    { mayEnd: true },
  );
  /** What the recruiter has done about it since; their resume may be hidden. */
  collected: number | null = null;
  /** How to reach the other side: asked for by the cards that show it. */
  readonly contact = new Loaded(() => granted(ChatApi.getMessageUserInfo(String(this.argModel.targetUserId))), {
    mayEnd: true,
  });
  /** Asked for after all that is said: a load that fails would look as if that had. */
  readonly status = new Loaded(
    async () => {
      const status = await granted(ChatApi.getChatSessionStatus(String(this.history.sessionId)));
      if (this.isJobSeeker) this.argModel = this.argModel.with({ targetCompany: status.company });
      return status;
    },
    { mayEnd: true },
  );

  constructor() {
    const rooms = { outbox: observableRef, onItsWay: false, requests: false, reading: false } as const;
    makeAutoObservable(this, { page: false, userInfo: false, argModel: observableRef, ...rooms }, { autoBind: true });
  }

  /** Opens the talk, page or not. Returns what ends it, once all that is on its way has arrived. */
  talk(arg: ChatArgModel): () => void {
    this.argModel = arg;
    this.outbox = ChatOutbox.of(keyOf(arg.targetUserId), () => beginChat(this));
    void this.post.load();
    if (!this.isJobSeeker) void this.resume.load();
    this.onItsWay.sendLeft();
    this.outbox.begin();
    const end = imClient.events.on(MessagesReceived, this.receive);
    return () => void this.outbox.ended().then(end);
  }

  onInit() {
    this.page.whileOpen(
      this.talk(this.page.args.arg ?? this.argModel),
      imClient.events.on(MessagesRead, ({ ids }) => this.history.markRead(ids)),
      imClient.events.on(Reconnected, () => void this.catchUp()),
      imClient.events.on(ConversationsUpdated, this.followPartner),
      imClient.events.on(ChatGone, ({ sessionId }) => sessionId === this.history.sessionId && this.leave()),
      EventBusController.eventBus.on(UpdateTalentEvent, this.followTalent),
      device.onWatched(() => void this.readMessageChatDetail()),
      voicePlayer.stop,
      reaction(() => this.history.since, this.showOwn, { fireImmediately: true }),
      when(() => this.opening.value !== null, this.lookAround),
    );
  }

  /** On top again, whatever has come meanwhile is read now. */
  onUncovered() {
    void this.readMessageChatDetail();
    this.loadStatus(); // an interview may have been changed or ended above
  }

  /** Goes with what lies over it; a page that was opened from here stays until it is left. */
  private async leave() {
    while (navigator.page === this.page) navigator.top?.close();
    this.page.close();
    const reply = await askHowTheyStand(this).catch(() => null);
    if (!reply || reply.isSuccess || reply.isLost) return VelmoraToast.show("该会话已删除"); // what was typed stays
    const isUnsent = this.history.isWaiting || drafts.get(this.argModel.targetUserId) !== "";
    VelmoraToast.show(`对方账号已不存在，会话已删除${isUnsent ? "，您输入的内容未发送" : ""}`);
  }

  get history(): ChatHistory {
    return this.outbox.history;
  }

  get opening(): Loaded<ChatFirstModel> {
    return this.outbox.opening;
  }

  /** The chat is open: there is more to know about it. */
  private async lookAround() {
    void this.readMessageChatDetail();
    await this.status.load();
    const first = this.opening.value;
    if (this.isJobSeeker && first?.isFirstChat === false) await showNotices(this, first);
  }

  /** Something can be seen, be it only what was typed meanwhile. */
  get hasMessages(): boolean {
    const { value, state } = this.opening;
    return value !== null || (state === "loading" && this.history.list.rows.length > 0);
  }

  /** The messages are there, or nobody knows them yet. */
  get hasOpened(): boolean {
    return this.opening.state === "ready" || this.opening.state === "failed";
  }

  // Who the two are, and what they talk about

  get isJobSeeker(): boolean {
    return this.userInfo?.dignity === 1;
  }

  get title(): string {
    const { targetName, targetCompany, targetPostName } = this.argModel;
    return `${targetName ?? ""}-${(this.isJobSeeker ? targetCompany : targetPostName) ?? ""}`;
  }

  get postInfoModel(): PostInfoModel {
    return this.post.value ?? new PostInfoModel({ id: this.argModel.publishPostId });
  }

  get resumeNoteModel(): ResumeNoteModel {
    return this.resume.value ?? new ResumeNoteModel();
  }

  get sessionStatusModel(): ChatSessionStatusModel {
    return this.status.value ?? new ChatSessionStatusModel();
  }

  /** Why nothing more can be sent, if that is so: what was said stays to be read. */
  get whyOver(): string | null {
    return (this.status.value ?? this.opening.value)?.whyOver || null;
  }

  /** Whether the user has said it. The two sides of a chat always have different roles. */
  isMine({ extModel }: ChatDetailRecordItemModel): boolean {
    return extModel.fromUserDignity === this.userInfo?.dignity;
  }

  /** The resume that the chat is about. */
  get realResumeId(): number | null {
    return this.isJobSeeker ? (this.userInfo?.resumeId ?? null) : this.argModel.resumeId;
  }

  /** They may have another number, name or picture, or have ended an interview; or a talent hides their resume, or no longer. */
  private followPartner(news: ConversationsUpdated) {
    const { read } = news;
    if (read === null && (this.contact.value?.phone || this.contact.value?.wechat)) void this.contact.load();
    if (read === null && this.isJobSeeker && this.post.value) void this.post.load();
    if (!news.isAbout(this.argModel.targetHxId)) return;
    if (this.isJobSeeker) this.loadStatus();
    else void this.renewTalent();
  }

  /** Another phone may have collected them, or no longer. */
  private async renewTalent() {
    void this.resume.load();
    if (this.history.sessionId === null) return;
    const { collected } = this;
    await this.status.load();
    if (this.collected === collected) this.collected = null;
  }

  /** What opened the chat may tell an older name, picture or post of the recruiter's. */
  private recognise({ outName, avatar, corporationName, outPost }: PostInfoModel) {
    const targetCompany = this.argModel.targetCompany || corporationName; // the chat's status knows whether they have left it
    const known = { targetName: outName, targetAvatar: avatar, targetCompany, targetJob: outPost };
    this.argModel = this.argModel.with(known);
  }

  /** The recruiter has collected the talent, here or on their resume. */
  private followTalent({ userId, change }: UpdateTalentEvent) {
    if (userId === this.argModel.targetUserId && "collected" in change) this.collected = change.collected;
  }

  private loadStatus() {
    if (this.history.sessionId !== null) void this.status.load();
  }

  /** The chat is about this post. */
  async takePost(publishPostId: number) {
    this.argModel = this.argModel.with({ publishPostId });
    await this.post.load();
    const { id, title, postName } = this.postInfoModel;
    const targetPostName = title || postName;
    if (id === this.argModel.publishPostId && targetPostName) this.argModel = this.argModel.with({ targetPostName });
  }

  // What is heard

  readMessageChatDetail() {
    return this.reading.read();
  }

  private async receive({ messages }: MessagesReceived) {
    const [own, peer] = [this.userInfo?.hxUname, this.argModel.targetHxId];
    const ofChat = messages
      .filter(({ from, to }) => (from === peer && to === own) || (from === own && to === peer))
      .map(fromService)
      // The same two may have another chat, in each other's roles.
      .filter((message) => this.isMine(message) === (message.fromId === own));
    const theirs = ofChat.filter(({ fromId }) => fromId !== own);
    if (theirs.length > 0) {
      this.take(theirs);
      if (this.whyOver) this.loadStatus(); // whoever says more can be answered again
      void this.reading.readSoon();
    }
    if (theirs.length === ofChat.length) return;
    await this.outbox.idle(); // it may be what was just sent from here
    this.take(ofChat.filter(({ fromId }) => fromId === own));
  }

  private take(messages: ChatDetailRecordItemModel[]) {
    this.history.take(messages);
    this.follow(messages.filter(({ msgType }) => msgType === "custom"));
  }

  private async catchUp() {
    if (this.opening.state === "failed") return this.outbox.begin();
    await this.outbox.idle(); // what has arrived without an answer is known by then
    await this.history.catchUp();
    void this.readMessageChatDetail();
    this.loadStatus();
  }

  /** What events change about the chat itself. */
  private follow(events: ChatDetailRecordItemModel[]) {
    if (events.length === 0) return;
    const last = (...names: string[]) => events.findLast(({ customEvent }) => names.includes(customEvent ?? ""));
    this.loadStatus();
    const given = last(Event.exchangePhoneAgree, Event.exchangeWechatAgree, Event.interviewAgree);
    if (given) void this.contact.load().then(() => this.sayContact(given.customEvent));
    const change = last(Event.changeJob);
    if (change) void this.takePost(idIn(change.customExtsModel.jobId));
  }

  /** The card that shows it is read out before it has it, or not at all where it follows the user's own answer. */
  private sayContact(event: string | null) {
    const { phone, wechat } = this.contact.value ?? {};
    if (event === Event.exchangePhoneAgree && phone) VelmoraToast.say(`已交换电话：${phone}`);
    if (event === Event.exchangeWechatAgree && wechat) VelmoraToast.say(`已交换微信：${wechat}`);
  }

  // What is said

  get address(): ChatAddress {
    const { targetUserId, targetHxId, publishPostId } = this.argModel;
    return addressTo({ userId: targetUserId, hxId: targetHxId }, { resumeId: this.realResumeId, publishPostId });
  }

  /** A message as one of the user's own. */
  own(message: Message): Message {
    const { dignity, userId, hxUname } = this.userInfo ?? {};
    const fromUserId = plainText(userId ?? "");
    const { publishPostId, resumeId } = this.address;
    const ext = { publishPostId, fromUserDignity: dignity ?? null, resumeId, fromUserId };
    return { ...message, fromUserId, fromId: hxUname ?? null, ext: JSON.stringify(ext) };
  }

  /** A text that can't be sent goes back to where it was typed. */
  async sendTextMessage(text: string): Promise<boolean> {
    if (legible(text) === "") {
      VelmoraToast.show("请输入新消息");
      return false;
    }
    return this.onItsWay.sendText({ key: localKey(), text, address: this.address });
  }

  /** In their order. What is no picture doesn't get into the chat. */
  async sendImageMessage(...files: File[]) {
    const sent: Promise<void>[] = [];
    for (const file of files) {
      const url = URL.createObjectURL(file);
      const size = await pictures.sizeOf(url);
      URL.revokeObjectURL(url);
      if (size.width > 0) sent.push(this.onItsWay.sendNewFile(file, { msgType: "img", ...size }));
      else VelmoraToast.show(NO_PICTURE);
    }
    await Promise.all(sent);
  }

  async sendAudioMessage({ file, seconds }: Voice) {
    await this.onItsWay.sendNewFile(file, { msgType: "audio", duration: Math.floor(seconds) });
  }

  async sendCustomMessage(event: Event, data: Body = {}): Promise<ChatSendCallBackModel> {
    const { address } = this;
    const message = this.own({ msgType: "custom", customEvent: event, customExts: JSON.stringify(data) });
    const answer = await this.outbox.send(message, () => ChatApi.sendCustomMessage(event, data, address));
    void this.status.load();
    return answer;
  }

  /** From then on the chat is about this post. */
  async sendChangeJobMessage(post: PostInfoModel) {
    await this.resume.known();
    const card = jobCard(post, this.resumeNoteModel);
    await this.sendCustomMessage(Event.changeJob, card);
    await this.takePost(post.id ?? 0);
  }

  sendInterviewSendResult(interviewResult: ChatInterviewResultType) {
    const { interviewRecordId } = this.sessionStatusModel;
    return this.sendCustomMessage(Event.interviewSendResult, { interviewRecordId, interviewResult });
  }

  sendCardWorkAddress({ mapDetails, details, lat, lon }: ChatSendLocationModel) {
    const place = { address: `${mapDetails ?? ""}${details ?? ""}`, customMsgStatus: 0, latitude: lat, longitude: lon };
    return this.sendCustomMessage(Event.cardWorkAddress, place);
  }

  /** Offers the recruiter one of the job seeker's resume files. */
  sendSendResumeInitiator() {
    return this.requests.offerResume();
  }

  /** A message as one of the other side's. */
  theirs(message: Message): Message {
    const { targetHxId, targetUserId } = this.argModel;
    const ext = JSON.stringify({ fromUserDignity: this.isJobSeeker ? 2 : 1 });
    return { ...message, fromId: targetHxId, fromUserId: String(targetUserId), ext, isAckRead: 1 };
  }

  /** Shows the other side's number or WeChat id once more, as the newest; nobody is told. */
  showAgain(event: Event) {
    const at = this.history.timeOfNext();
    drafts.keepCard(this.argModel.targetUserId, event, at);
    this.history.withdraw(localCard(event));
    this.showCard(event, at);
  }

  private showCard(customEvent: string, msgTimestamp: number) {
    this.history.addLocal(this.theirs({ msgType: "custom", customEvent, msgTimestamp }), localCard(customEvent));
  }

  /** What only this phone knows of stands where it did, once the messages around it are there. */
  private showOwn(since: number) {
    const { targetUserId } = this.argModel;
    for (const [event, at] of Object.entries(drafts.cards(targetUserId))) if (at >= since) this.showCard(event, at);
    this.onItsWay.showFailed();
  }
}

/** Sends on what was on its way when the app ended. A chat that is opened meanwhile shows it. Of what is too late its owner is told. */
export function sendLeft() {
  const all = drafts.left();
  const left = all.filter(({ at }) => !isTooLate(at));
  if (left.length < all.length) void tellUnsent(all.filter(({ at }) => isTooLate(at)));
  const addresses = new Map(left.map(({ address }) => [address.targetUserIds[0], address]));
  for (const [userId, { to, resumeId, publishPostId }] of addresses) {
    const [targetHxId] = to;
    const arg = new ChatArgModel({ targetUserId: Number(userId), targetHxId, resumeId, publishPostId });
    new ChatSendController().talk(arg)();
  }
}
