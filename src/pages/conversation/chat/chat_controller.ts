import { makeAutoObservable, when } from "mobx";
import { StorageManager } from "@/common/storage";
import { drafts } from "@/controller/drafts";
import type { Logic, PageOf } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { ChatUsualMsgModel } from "@/model/chat/chat_session_model";
import { kindOf } from "@/model/chat/message_kinds";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { InterViewApi } from "@/net/apis/interview_api";
import { PostApi } from "@/net/apis/post_api";
import { wholeList } from "@/net/list_reply";
import { resultsLeft } from "@/pages/job_management/interview/results_left";
import { collectTalent } from "@/pages/job_management/talents/collect_talent";
import { type MediaSource, pickPhoto } from "@/platform/media/media";
import { permissions } from "@/platform/permissions/permissions";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatCallType } from "@/routes/page_modes";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { InterviewStatus, type ChatInterviewResultType as Result } from "@/shared/codes";
import { NO_PICTURE } from "@/shared/uploads";
import { ChatExchangePostBottomView } from "@/widgets/posts/choose_own_post";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatSendController } from "./chat_send_controller";
import { askToSend } from "./input/ask_to_send";
import { ChatKeyboardType, PanelRoom } from "./input/panel_room";
import { showInterviewResult, showSendInterviewResult } from "./notices/interview_results";

const exchanges = {
  phone: {
    status: "exchangePhoneStatus",
    question: "确定与对方交换联系方式吗？",
    initiator: Event.exchangePhoneInitiator,
    agree: Event.exchangePhoneAgree,
  },
  wechat: {
    status: "exchangeWechatStatus",
    question: "确定与对方交换微信吗？",
    initiator: Event.exchangeWechatInitiator,
    agree: Event.exchangeWechatAgree,
  },
} as const;

const unanswered: readonly (number | null)[] = [InterviewStatus.WAIT_RECEIVE, InterviewStatus.TIMEOUT_UN_RECEIVE];

/** The user's phrases, and whose login they came with: the first chat asks for them, and the next ones know them. */
let known: { login: string | null; phrases: PagedList<ChatUsualMsgModel> } | null = null;
function phrasesOf(login: string | null) {
  if (!known || known.login !== login) {
    const ask = () => wholeList(ChatApi.getChatUsualMsg());
    known = { login, phrases: new PagedList<ChatUsualMsgModel>(ask, ({ usualMsgId }) => usualMsgId) };
  }
  return known.phrases;
}

/** Shows that something is being read, for as long as the chat is open. */
const reading = <T>(call: Promise<T>) => VelmoraLoading.during(call, "", { dismissOnTap: true });

/** Once the phone has nothing else to do. */
const whenIdle = (step: () => void) =>
  typeof requestIdleCallback === "function" ? requestIdleCallback(step, { timeout: 2000 }) : setTimeout(step, 300);

/** What the chat's page does beside talking: the input, the panels below it, and the ways to other pages. */
export class ChatController implements Logic {
  page!: PageOf<"/jobhunter/chat/chat_view">;
  readonly room = new PanelRoom();
  /** The recorder covers what else can be added. */
  showRecord = false;
  /** The panels are made once the messages are there, or with the first tap that opens one. */
  hasPanels = false;
  readonly phrases = phrasesOf(StorageManager.getToken());

  constructor() {
    makeAutoObservable(this, { page: false, room: false, phrases: false }, { autoBind: true });
  }

  onInit() {
    const isThere = () => this.send.hasOpened;
    this.page.whileOpen(when(isThere, () => void whenIdle(this.makePanels)));
  }

  private makePanels() {
    this.hasPanels = true;
    if (this.phrases.state === "idle") void this.phrases.refresh();
  }

  get send(): ChatSendController {
    return this.page.use(ChatSendController);
  }

  /** Stays until it is sent, also when the chat is left. */
  get inputText(): string {
    return drafts.get(this.send.argModel.targetUserId);
  }
  set inputText(text: string) {
    drafts.set(this.send.argModel.targetUserId, text);
  }

  submit() {
    const text = this.inputText;
    if (text !== "") this.inputText = "";
    void this.send.sendTextMessage(text);
  }

  appendDataToInputText(text: string) {
    this.inputText += text;
  }

  /** An emoji goes as a whole. */
  deleteCustomEmoji() {
    const characters = [...new Intl.Segmenter().segment(this.inputText)].map(({ segment }) => segment);
    const start = characters.at(-1) === "]" ? characters.lastIndexOf("[") : -1;
    this.inputText = characters.slice(0, start).join("");
  }

  toggle(panel: ChatKeyboardType) {
    this.hasPanels = true;
    this.room.toggle(panel);
    if (this.room.open !== ChatKeyboardType.none) this.showRecord = false;
    if (this.room.open === ChatKeyboardType.phrase) void this.phrases.refresh();
  }

  hideAllKeyBoard() {
    this.room.close();
  }

  onCovered() {
    this.hideAllKeyBoard();
  }

  /** True when one was open. */
  closePanel(): boolean {
    const isPanelOpen = this.room.open !== ChatKeyboardType.none;
    this.hideAllKeyBoard();
    return isPanelOpen;
  }

  jumpToMenuPage() {
    const { argModel, history } = this.send;
    void AppNavigator.toChatSetPage(argModel.with({ chatSessionId: history.sessionId }));
  }

  /** The interview as this user sees it: a job seeker's own page, the recruiter's arrangement. */
  toInterviewDetailPage(interviewRecordId: number) {
    const { argModel, history, realResumeId, isJobSeeker } = this.send;
    if (isJobSeeker) return void AppNavigator.toInterview(interviewRecordId);
    void RecruiterNavigator.toRecruiterInterviewStatusPage({
      chatSessionId: history.sessionId ?? 0,
      postId: argModel.publishPostId ?? 0,
      targetUserId: argModel.targetUserId ?? 0,
      resumeId: realResumeId ?? 0,
      targetUserName: argModel.targetName ?? "",
      targetHxId: argModel.targetHxId ?? "",
    });
  }

  jumpToTipsLook() {
    this.toInterviewDetailPage(this.send.sessionStatusModel.interviewRecordId ?? 0);
  }

  /** Each message shows the result of its own interview, also when another has followed. */
  readonly showInterviewResult = new Task(async (ask, interviewRecordId: number) => {
    const record = granted(InterViewApi.getInterviewRecord(interviewRecordId));
    const result = (await ask(reading(record))).interviewRecordResult?.resultType ?? null;
    if (result !== null && (await ask(showInterviewResult(result)))) this.toInterviewDetailPage(interviewRecordId);
  });

  /** For the recruiter, once an interview is over. */
  get hasResultButton(): boolean {
    const { isJobSeeker, sessionStatusModel } = this.send;
    return !isJobSeeker && sessionStatusModel.interviewStatus === InterviewStatus.INTERVIEW_DONE;
  }

  get resultsLeft(): Result[] {
    return resultsLeft(this.send.sessionStatusModel.interviewResult);
  }

  showBottomSendInterviewResult() {
    if (this.resultsLeft.length > 0) void showSendInterviewResult(this.resultsLeft);
    else void this.showInterviewResult.run(this.send.sessionStatusModel.interviewRecordId ?? 0);
  }

  /** The chat turns to another of the recruiter's posts. */
  readonly exchangePosition = new Task(async (ask) => {
    const { userInfo, postInfoModel } = this.send;
    const chosen = await ask(ChatExchangePostBottomView.show(postInfoModel.id));
    if (!chosen || chosen.id === postInfoModel.id) return;
    const post = PostApi.getPublishPost(String(userInfo?.userId ?? ""), String(chosen.id));
    const { publishPostParam } = await ask(reading(granted(post)));
    if (publishPostParam) await this.send.sendChangeJobMessage(publishPostParam);
  });

  async sendPicture(from: MediaSource) {
    const picture = await pickPhoto({ from });
    if (picture) await this.send.sendImageMessage(picture);
  }

  async onFiles(files: File[]) {
    if (this.send.whyOver) return;
    const pictures = files.filter(({ type }) => type.startsWith("image/"));
    if (pictures.length < files.length) VelmoraToast.show(NO_PICTURE);
    if (pictures.length > 0 && (await askToSend(pictures))) await this.send.sendImageMessage(...pictures);
  }

  readonly sendLocation = new Task(async (ask) => {
    const place = await ask(AppNavigator.toChatSendLocationView());
    if (place) await this.send.sendCardWorkAddress(place);
  });

  readonly audioCall = new Task(async (ask) => {
    const { argModel, history } = this.send;
    if (history.sessionId === null) return VelmoraToast.show(this.send.opening.message || "请稍后再拨打");
    const { rows } = history.list;
    const isUnanswered = rows.every((one) => this.send.isMine(one) && kindOf(one.customEvent)?.about !== "call");
    if (history.since === 0 && rows.length > 0 && isUnanswered)
      return VelmoraToast.show("对方回复您后，才能拨打语音电话");
    if ((await ask(permissions.request("microphone"))) !== "granted")
      return VelmoraDialog.sayRefused("microphone", "请打开麦克风权限");
    AppNavigator.toChatAudioCallPage({
      callType: ChatCallType.call,
      name: argModel.targetName,
      avatar: argModel.targetAvatar,
      channelId: history.sessionId,
      targetHxId: argModel.targetHxId ?? "",
      targetUserId: argModel.targetUserId ?? 0,
      publishPostId: argModel.publishPostId,
    });
  });

  /** Only after an interview: also one to which somebody has come without an answer, as its page asks the recruiter. */
  sendOfferNotice() {
    const { isHeld, offerRecordId, interviewStatus } = this.send.sessionStatusModel;
    if (isHeld) return void AppNavigator.toChatOfferDetail(String(offerRecordId ?? ""));
    if (!unanswered.includes(interviewStatus)) return VelmoraToast.show("请先完成面试");
    void this.askWhetherThere.run();
  }

  private readonly askWhetherThere = new Task(async (ask) => {
    const content = "对方还未接受面试邀请。如已到场，请在面试页面确认。";
    const question = { title: "请先完成面试", content, cancelText: "取消", okText: "查看面试" };
    if (await ask(VelmoraDialog.showAlert(question))) this.jumpToTipsLook();
  });

  /** Asks the other side for an exchange; what has been exchanged is shown again. */
  readonly exchange = new Task(async (ask, kind: keyof typeof exchanges) => {
    const { status, question, initiator, agree } = exchanges[kind];
    const { message } = this.send.opening;
    if (message) return VelmoraToast.show(message); // with oneself, say
    await ask(when(() => this.send.hasOpened)); // a first chat has to begin before anybody knows how it stands
    await ask(this.send.status.known());
    const state = this.send.sessionStatusModel[status];
    if (state === 2) return this.send.showAgain(agree);
    if (state !== 0 || !(await ask(VelmoraDialog.showNormalAlert({ content: question })))) return;
    await this.send.requests.ask.run(initiator, kind);
  });

  /** The job seeker offers a resume as a file, the recruiter asks for one. */
  readonly exchangeResume = new Task(async (ask) => {
    const { isJobSeeker, requests, sendSendResumeInitiator } = this.send;
    const question = isJobSeeker
      ? { content: "确定发送简历吗？" }
      : {
          title: "确定向人才请求简历吗？",
          content: "确定后，简历请求将发送至对方，对方同意后将会看到附件简历",
        };
    if (!(await ask(VelmoraDialog.showNormalAlert(question)))) return;
    await (isJobSeeker ? sendSendResumeInitiator() : requests.ask.run(Event.requestResumeInitiator));
  });

  readonly onTapCollect = new Task(async () => {
    const { argModel, postInfoModel } = this.send;
    await collectTalent(argModel.targetUserId ?? 0, postInfoModel.id, this.collectStatus === 1 ? 0 : 1);
  });

  /** 1 while the recruiter has collected the talent. The chat knows it also of who hides their resume. */
  get collectStatus(): number {
    const { collected, status, resumeNoteModel } = this.send;
    return collected ?? status.value?.collectStatus ?? resumeNoteModel.collected ?? 0;
  }
}
