import { makeAutoObservable, observableRef, reaction, when } from "mobx";
import { addressTo } from "@/actions/address_to";
import { UploadUtils } from "@/actions/upload_utils";
import { UpdateTalentEvent } from "@/common/event_model";
import type { ChatInterviewResultType } from "@/common/interview_status";
import { deliver } from "@/controller/delivery";
import { chatWith, drafts, type OnItsWay, type SaidFile } from "@/controller/drafts";
import { EventBusController } from "@/controller/event_bus_controller";
import { MessageManager } from "@/controller/message_manager";
import { ProfileController } from "@/controller/profile_controller";
import { ResumeController } from "@/controller/resume_controller";
import { idIn, plainText } from "@/core/json";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator, type PageOf } from "@/core/navigator";
import { pause } from "@/core/pause";
import { Task, taskSigns } from "@/core/task";
import { ChatCustomEventType as Event } from "@/model/chat/chat_custom_event_type";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { type ChatSendCallBackModel, ChatSessionStatusModel } from "@/model/chat/chat_session_model";
import { ChatArgModel } from "@/model/chat_arg_model";
import type { ChatFirstModel } from "@/model/chat_first_model";
import { PostInfoModel, PostStatus } from "@/model/post_info_model";
import type { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { ResumeNoteModel } from "@/model/resume_note_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { type ChatAddress, ChatApi } from "@/net/apis/chat_api";
import { MessageApi } from "@/net/apis/message_api";
import { PostApi } from "@/net/apis/post_api";
import { ResumeApi } from "@/net/apis/resume_api";
import type { Body } from "@/net/http_utils";
import { voicePlayer } from "@/platform/audio/voice_player";
import type { Voice } from "@/platform/audio/wav";
import { device } from "@/platform/device/device";
import { imClient } from "@/platform/im/im_client";
import { ChatGone, ConversationsUpdated, LineRestored, MessagesRead, MessagesReceived } from "@/platform/im/im_events";
import { pictures } from "@/platform/media/pictures";
import { keptFiles } from "@/platform/storage/kept_files";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { type Answer, answeredBy, cardAnswers, needs } from "./card_answers";
import { type ChatHistory, fromService, localKey } from "./chat_history";
import { ChatOutbox, type Message } from "./chat_outbox";
import { fileterGreet, jobCard } from "./job_card";
import { showChooseResumePicker } from "./notices/chat_choose_resume_view";
import { showNotices } from "./notices/notices";

/** What the other side says in this time is read in one go. */
const READING = 300;

const localCard = (event: string) => `own-${event}`;

/**
 * One chat: what is said in it, and how far the two have come. Behind it stand rooms of their own: `ChatHistory` has each
 * message once, whichever way it comes first; `ChatOutbox` shows it at once and sends it in order, never twice, also when the page
 * has closed; `card_answers` is the table of requests and their answers; `controller/drafts` keeps what was typed, and what was on
 * its way when the app ended.
 * `ChatController` is the page beside the talk: the input, its panels and the ways to other pages.
 *
 * A view takes both by `useLogic`, also in a sheet that the chat opens: each gets its own chat's, though chats may stand above
 * each other.
 */
export class ChatSendController implements Logic {
  page!: PageOf<"/jobhunter/chat/chat_view">;
  readonly userInfo = find(ProfileController).userInfo;
  /** The other side, and what the chat is about. */
  argModel = new ChatArgModel();
  private outbox = new ChatOutbox("", () => this.learn());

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
  readonly status = new Loaded(() => granted(ChatApi.getChatSessionStatus(String(this.history.sessionId))), {
    mayEnd: true,
  });
  /** The newest messages are in sight, not those of earlier on. */
  isAtEnd = true;
  private isReading = false;

  constructor() {
    makeAutoObservable<this, "outbox">(
      this,
      { page: false, userInfo: false, argModel: observableRef, outbox: observableRef },
      { autoBind: true },
    );
  }

  /** Opens the talk, page or not. Returns what ends it, once all that is on its way has arrived. */
  talk(arg: ChatArgModel): () => void {
    this.argModel = arg;
    this.outbox = ChatOutbox.of(chatWith(arg.targetUserId), () => this.learn());
    void this.post.load();
    if (!this.isJobSeeker) void this.resume.load();
    for (const one of drafts.left(arg.targetUserId))
      if (!one.isFirst) void (one.file ? this.sendFile(one, one.file) : this.sendText(one));
    this.outbox.begin();
    const end = imClient.events.on(MessagesReceived, this.receive);
    return () => void this.outbox.ended().then(end);
  }

  onInit() {
    this.page.whileOpen(
      this.talk(this.page.args.arg ?? this.argModel),
      imClient.events.on(MessagesRead, ({ ids }) => this.history.markRead(ids)),
      imClient.events.on(LineRestored, () => void this.catchUp()),
      imClient.events.on(ConversationsUpdated, this.followPartner),
      imClient.events.on(ChatGone, ({ sessionId }) => sessionId === this.history.sessionId && this.leave()),
      EventBusController.eventBus.on(UpdateTalentEvent, this.followTalent),
      device.onInSight(() => void this.readMessageChatDetail()),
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
    const reply = await this.askHowTheyStand().catch(() => null);
    if (!reply || reply.isSuccess || reply.isLost) return VelmoraToast.show("该会话已删除"); // what was typed stays
    const isUnsent = this.history.isWaiting || drafts.get(this.argModel.targetUserId) !== "";
    VelmoraToast.show(`对方账号已不存在，会话已删除${isUnsent ? "，您输入的内容未发送" : ""}`);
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
  private recognise({ outName, avatar, corporationName, outPost, status }: PostInfoModel) {
    const { targetCompany: told } = this.argModel;
    const targetCompany = (status === PostStatus.CLOSED && told) || corporationName; // they may have left the post's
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

  get history(): ChatHistory {
    return this.outbox.history;
  }

  get opening(): Loaded<ChatFirstModel> {
    return this.outbox.opening;
  }

  /** Refused once the other one is gone. */
  private askHowTheyStand(): Promise<ApiResponse<ChatFirstModel>> {
    const { dignity, userId } = this.userInfo ?? {};
    const [own, other] = [String(userId ?? ""), String(this.argModel.targetUserId ?? "")];
    const [jobSeeker, recruiter] = this.isJobSeeker ? [own, other] : [other, own];
    return ChatApi.isFirstChat(String(dignity ?? ""), jobSeeker, recruiter);
  }

  /** Learns how the two stand, and greets where they have never talked. Another try goes on from wherever this one has come. */
  private async learn(): Promise<ChatFirstModel> {
    const { chatSessionId: known } = this.argModel;
    this.history.sessionId ??= known;
    const rows = known === null ? null : this.history.list.refresh(); // need not wait for the answer below
    const first = await granted(this.askHowTheyStand());
    this.history.sessionId = first.chatSessionId;
    await (rows && first.chatSessionId === known ? rows : this.history.list.refresh());
    await this.greet(first);
    return first;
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

  /** What the other side has said since the user has looked. */
  get unread(): readonly ChatDetailRecordItemModel[] {
    const { rows } = this.history.list;
    const isRead = (message: ChatDetailRecordItemModel) => message.isAckRead === 1 && !this.isMine(message);
    return rows.slice(rows.findLastIndex(isRead) + 1).filter((message) => !this.isMine(message));
  }

  /** Marks as read what is on the screen: neither a covered chat, nor who reads further up, has seen what is new. */
  async readMessageChatDetail() {
    const { unread, isAtEnd, page } = this;
    const [own, peer] = [this.userInfo?.hxUname, this.argModel.targetHxId];
    if (!own || !peer || unread.length === 0 || !isAtEnd || navigator.page !== page || !device.isInSight()) return;
    const reply = await MessageApi.readMessageChatDetail(own, peer).catch(() => null);
    if (reply?.isSuccess) this.history.markRead(unread.map(({ msgId }) => msgId));
    void MessageManager.getUnReadCount();
  }

  /** The user has come to the newest messages, or has left them for earlier ones. */
  follows(isAtEnd: boolean) {
    this.isAtEnd = isAtEnd;
    void this.readMessageChatDetail();
  }

  private async readSoon() {
    if (this.isReading) return;
    this.isReading = true;
    await pause(READING);
    this.isReading = false;
    await this.readMessageChatDetail();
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
      void this.readSoon();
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
    if (last(Event.exchangePhoneAgree, Event.exchangeWechatAgree, Event.interviewAgree)) void this.contact.load();
    const change = last(Event.changeJob);
    if (change) void this.takePost(idIn(change.customExtsModel.jobId));
  }

  /** The chat is about this post. */
  async takePost(publishPostId: number) {
    this.argModel = this.argModel.with({ publishPostId });
    await this.post.load();
    const { id, title, postName } = this.postInfoModel;
    const targetPostName = title || postName;
    if (id === this.argModel.publishPostId && targetPostName) this.argModel = this.argModel.with({ targetPostName });
  }

  // What is said

  private get address(): ChatAddress {
    const { targetUserId, targetHxId, publishPostId } = this.argModel;
    return addressTo({ userId: targetUserId, hxId: targetHxId }, { resumeId: this.realResumeId, publishPostId });
  }

  /** A message as one of the user's own. */
  private own(message: Message): Message {
    const { dignity, userId, hxUname } = this.userInfo ?? {};
    const fromUserId = plainText(userId ?? "");
    const { publishPostId, resumeId } = this.address;
    const ext = { publishPostId, fromUserDignity: dignity ?? null, resumeId, fromUserId };
    return { ...message, fromUserId, fromId: hxUname ?? null, ext: JSON.stringify(ext) };
  }

  private say(
    message: Message,
    post: (address: ChatAddress) => Promise<ApiResponse<ChatSendCallBackModel>>,
  ): Promise<ChatSendCallBackModel> {
    const { address } = this;
    return this.outbox.send(this.own(message), () => post(address));
  }

  /** A text that can't be sent goes back to where it was typed. */
  async sendTextMessage(text: string): Promise<boolean> {
    if (text.trim() === "") {
      VelmoraToast.show("请输入新消息");
      return false;
    }
    return this.sendText({ key: localKey(), text, address: this.address });
  }

  private async sendText(text: OnItsWay): Promise<boolean> {
    try {
      await this.sendKept(text);
      return true;
    } catch (error) {
      taskSigns.failed(error);
      return false;
    }
  }

  /** Goes out, if need be with another run of the app. */
  private async sendKept(one: OnItsWay, message: Message = {}, after?: Promise<unknown>) {
    const { key, text = "", card, address } = one;
    drafts.send(this.argModel.targetUserId, one);
    const said = card
      ? { msgType: "custom", customEvent: Event.greetJobInfo, customExts: JSON.stringify(card) }
      : { msgType: "txt", text };
    const post = () => (card ? ChatApi.sendGreet(card, address) : ChatApi.sendTextMessage(text, address));
    let isSent = false;
    try {
      const answer = await this.outbox.send(this.own({ ...said, ...message }), post, { key, after });
      isSent = true;
      return answer;
    } finally {
      drafts.end(one, isSent);
    }
  }

  async sendImageMessage(file: File) {
    const url = URL.createObjectURL(file);
    const size = await pictures.sizeOf(url);
    URL.revokeObjectURL(url);
    await this.sendNewFile(file, { msgType: "img", ...size });
  }

  async sendAudioMessage({ file, seconds }: Voice) {
    await this.sendNewFile(file, { msgType: "audio", duration: Math.floor(seconds) });
  }

  private async sendNewFile(file: File, said: Omit<SaidFile, "msgTimestamp" | "folder">) {
    const { address, history } = this;
    const one = { key: localKey(), address };
    keptFiles.put(one.key, file);
    const folder = String(history.sessionId ?? 0);
    await this.sendFile(one, { ...said, msgTimestamp: history.timeOfNext(), folder });
  }

  /** It is seen at once, with how far it is, and goes out like a text, if need be with another run of the app. */
  private async sendFile({ key, address }: OnItsWay, said: SaidFile) {
    const { msgType, width = 0, height = 0, duration: length = 0 } = said;
    const one = { key, address, file: said };
    const keep = () => drafts.send(this.argModel.targetUserId, one);
    keep();
    const isOver = this.outbox.sendFile(this.own(said), key, {
      upload: async (transfer) => {
        if (said.url) return said.url;
        const file = await keptFiles.get(key);
        return file && UploadUtils.uploadIM(file, said.folder ?? "0", `${said.msgTimestamp}-${key}`, transfer);
      },
      post: (url) => {
        one.file = { ...said, url };
        keep(); // the server knows it again if it says the same
        const filename = url.slice(url.lastIndexOf("/") + 1);
        return msgType === "img"
          ? ChatApi.sendImageMessage({ filename, url, width, height }, address)
          : ChatApi.sendAudioMessage({ filename, url, length }, address);
      },
      again: () => void this.sendFile(one, { ...said, url: undefined }),
    });
    void this.showFile(key);
    drafts.end(one, await isOver);
  }

  /** From its bytes on this phone, for as long as the chat is open. */
  private async showFile(key: string) {
    const isShown = this.history.list.rows.some(({ msgId, url }) => msgId === key && url);
    const file = isShown ? null : await keptFiles.get(key);
    if (!file) return;
    const url = URL.createObjectURL(file);
    this.history.change(key, { url });
    this.page?.whileOpen(() => this.outbox.isBusy || URL.revokeObjectURL(url));
  }

  async sendCustomMessage(event: Event, data: Body = {}): Promise<ChatSendCallBackModel> {
    const message = { msgType: "custom", customEvent: event, customExts: JSON.stringify(data) };
    const answer = await this.say(message, (address) => ChatApi.sendCustomMessage(event, data, address));
    void this.status.load();
    return answer;
  }

  /** The first that a chat holds is what it is about, and a greeting. Both go out, also when the page or the app closes. */
  private async greet(first: ChatFirstModel) {
    const { targetUserId } = this.argModel;
    const left = drafts.left(targetUserId).filter(({ isFirst }) => isFirst);
    const parts = left.length > 0 || !first.isFirstChat ? left : await this.firstWords(first);
    const end = this.history.timeOfFirst();
    const sent: Promise<ChatSendCallBackModel>[] = [];
    for (const [nth, part] of parts.entries())
      sent.push(this.sendKept(part, { msgTimestamp: end - parts.length + nth }, sent.at(-1) ?? Promise.resolve()));
    const [answer] = await Promise.all(sent);
    if (!answer) return;
    this.history.sessionId = Number(answer.chatSessionId);
    if (!this.isJobSeeker && targetUserId)
      EventBusController.eventBus.fire(new UpdateTalentEvent(targetUserId, { isFirstChat: false }));
  }

  /** Nobody is sent a card or a greeting with gaps for what got lost. */
  private async firstWords({ greetings }: ChatFirstModel): Promise<OnItsWay[]> {
    await Promise.all([this.post.known(), this.resume.known()]);
    this.outbox.mustBeOwn();
    const { postInfoModel: post, resumeNoteModel: resume, userInfo: user, address } = this;
    const card = { key: localKey(), card: jobCard(post, resume), address, isFirst: true };
    if (!greetings || !user) return [card];
    return [card, { key: localKey(), text: fileterGreet(greetings, post, resume, user), address, isFirst: true }];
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

  sendCardWorkAddress({ mapDetails, lat, lon }: ChatSendLocationModel) {
    const place = { address: mapDetails, customMsgStatus: 0, latitude: lat, longitude: lon };
    return this.sendCustomMessage(Event.cardWorkAddress, place);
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
    for (const one of drafts.failed(targetUserId)) {
      const { key, file } = one;
      if (!file || file.msgTimestamp < since) continue;
      this.history.addLocal(this.own(file), key);
      this.history.fail(key, () => void this.sendFile(one, file));
      void this.showFile(key);
    }
  }

  /** Whoever lacks a WeChat id is led to where they can give one, and goes on from there. */
  private async has(need: keyof typeof needs): Promise<boolean> {
    const isThere = () => !!find(ProfileController).userInfo?.[need];
    if (isThere()) return true;
    VelmoraToast.show(needs[need]);
    if (need === "wechat") await AppNavigator.toEditWechatPage(null);
    return isThere() && this.page.isOpen;
  }

  /** A request that the other side agrees to or refuses. */
  readonly request = new Task(async (_, event: Event, need: keyof typeof needs | null = null, data: Body = {}) => {
    if (need && !(await this.has(need))) return;
    await this.sendCustomMessage(event, { ...data, customMsgStatus: 0 });
  });

  /** Answers a request, once; others can be answered meanwhile. */
  async answer(card: ChatDetailRecordItemModel, isAgreed: boolean) {
    if (!this.isWaiting(card)) return;
    const { answering } = this.history;
    answering.add(card.msgId);
    await this.give(card, isAgreed).catch(taskSigns.failed);
    answering.delete(card.msgId);
  }

  private async give(card: ChatDetailRecordItemModel, isAgreed: boolean) {
    const { agree, refuse, isSingle } = cardAnswers[card.customEvent as Event] ?? {};
    const answer = isAgreed ? agree : refuse;
    if (!answer) return;
    if (answer.needs && !(await this.has(answer.needs))) return;
    const data = await this.broughtBy(answer, card);
    if (!data) return;

    if (answer.event) await this.sendCustomMessage(answer.event, isSingle ? { ...data, requestId: card.msgId } : data);
    else if (!(await this.sendTextMessage(answer.text ?? ""))) return;
    this.close(card, isAgreed ? 1 : 2);
  }

  /** What goes along with an answer; null when the user has chosen no resume. */
  private async broughtBy({ brings }: Answer, card: ChatDetailRecordItemModel): Promise<Body | null> {
    if (brings === "the same") return JSON.parse(card.customExts ?? "{}");
    return brings === "resume" ? this.chooseResume() : {};
  }

  private async chooseResume(): Promise<Body | null> {
    const file = await showChooseResumePicker();
    return file && { resumeFileId: file.id, resumeFileName: file.fileName, resumeFileUrl: file.url };
  }

  /** Offers the recruiter one of the job seeker's resume files. */
  async sendSendResumeInitiator() {
    const file = await this.chooseResume();
    if (file) await this.request.run(Event.sendResumeInitiator, null, file);
  }

  /** The request is answered: nobody can answer it again, here or after a reload. */
  private close({ msgId, customExts }: ChatDetailRecordItemModel, customMsgStatus: number) {
    const exts = { ...(JSON.parse(customExts ?? "{}") as Body), customMsgStatus };
    this.history.change(msgId, { customExts: JSON.stringify(exts) });
    const tell = () => ChatApi.updateCustomMsgStatus(msgId ?? "", customMsgStatus);
    void deliver(tell).catch(() => {}); // the answer itself has arrived
  }

  /** What it asks for is there already: it was on its way while another request was agreed to, or an interview. */
  private hasExchanged({ customEvent }: ChatDetailRecordItemModel): boolean {
    const { exchangePhoneStatus, exchangeWechatStatus } = this.sessionStatusModel;
    if (customEvent === Event.exchangePhoneInitiator) return exchangePhoneStatus === 2;
    return customEvent === Event.exchangeWechatInitiator && exchangeWechatStatus === 2;
  }

  /**
   * Whether a request has no answer yet. One holds for all that the other side has asked of the kind before it, unless it names
   * its request; when both have asked, agreeing answers both. Which came first is sure only once the server has told it, so this
   * is never written down.
   */
  isWaiting(card: ChatDetailRecordItemModel): boolean {
    if (this.history.answering.has(card.msgId) || this.hasExchanged(card)) return false;
    const { rows } = this.history.list;
    const at = rows.findIndex(({ msgId }) => msgId === card.msgId);
    const answers = (later: ChatDetailRecordItemModel) => {
      const { request, isAgreed } = answeredBy(later.customEvent) ?? {};
      const { requestId } = later.customExtsModel;
      const isMeant = request === card.customEvent && (requestId === null || requestId === card.msgId);
      return isMeant && (isAgreed || this.isMine(later) !== this.isMine(card));
    };
    return card.customExtsModel.customMsgStatus === "0" && !rows.slice(at + 1).some(answers);
  }
}

/** Sends on what was on its way when the app ended. A chat that is opened meanwhile shows it. */
export function sendLeft() {
  const addresses = new Map(drafts.left().map(({ address }) => [address.targetUserIds[0], address]));
  for (const [userId, { to, resumeId, publishPostId }] of addresses) {
    const [targetHxId] = to;
    const arg = new ChatArgModel({ targetUserId: Number(userId), targetHxId, resumeId, publishPostId });
    new ChatSendController().talk(arg)();
  }
}
