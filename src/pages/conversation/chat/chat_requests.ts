import { makeAutoObservable } from "mobx";
import { deliver } from "@/controller/delivery";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { Task, taskFeedback } from "@/core/task";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { type Answer, kindOf, messageKinds } from "@/model/chat/message_kinds";
import { ChatApi } from "@/net/apis/chat_api";
import type { Body } from "@/net/http_utils";
import { AppNavigator } from "@/routes/app_navigator";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { VelmoraToast } from "@/widgets/velmora_toast";
import type { ChatSendController } from "./chat_send_controller";
import { showChooseResumePicker } from "./notices/chat_choose_resume_view";

type Need = NonNullable<Answer["needs"]>;

/** What whoever asks or agrees must have to give, and is told while they don't. */
const needs: Record<Need, string> = { phone: "请先绑定手机号", wechat: "请先绑定微信" };

/** The request that an event answers, and how. */
function answeredBy(event: string | null): { request: string; isAgreed: boolean } | null {
  for (const [request, { answers }] of Object.entries(messageKinds)) {
    const isAgreed = event === answers?.agree.event;
    if (event && (isAgreed || event === answers?.refuse.event)) return { request, isAgreed };
  }
  return null;
}

/** Something that the user chooses to hand over; null when they choose none. */
async function chooseResume(): Promise<Body | null> {
  const file = await showChooseResumePicker();
  return file && { resumeFileId: file.id, resumeFileName: file.fileName, resumeFileUrl: file.url };
}

/** What the two sides of a chat ask each other for, and their answers. How each request is answered says its row in `messageKinds`. */
export class ChatRequests {
  constructor(private readonly chat: ChatSendController) {
    makeAutoObservable<this, "chat">(this, { chat: false, ask: false }, { autoBind: true });
  }

  /** Asks for something that the other side agrees to or refuses. */
  readonly ask = new Task(async (_, event: Event, need: Need | null = null, data: Body = {}) => {
    if (need && !(await this.has(need))) return;
    await this.chat.sendCustomMessage(event, { ...data, customMsgStatus: 0 });
  });

  /** Offers the recruiter one of the job seeker's resume files. */
  async offerResume() {
    const file = await chooseResume();
    if (file) await this.ask.run(Event.sendResumeInitiator, null, file);
  }

  /** Whoever lacks a WeChat id is led to where they can give one, and goes on from there. */
  private async has(need: Need): Promise<boolean> {
    const isThere = () => !!find(ProfileController).userInfo?.[need];
    if (isThere()) return true;
    VelmoraToast.show(needs[need]);
    if (need === "wechat") await AppNavigator.toEditWechatPage(null);
    return isThere() && this.chat.page.isOpen;
  }

  /** Answers a request, once; others can be answered meanwhile. */
  async answer(card: ChatDetailRecordItemModel, isAgreed: boolean) {
    if (!this.isWaiting(card)) return;
    const { answering } = this.chat.history;
    answering.add(card.msgId);
    await this.give(card, isAgreed).catch(taskFeedback.failed);
    answering.delete(card.msgId);
  }

  private async give(card: ChatDetailRecordItemModel, isAgreed: boolean) {
    const { agree, refuse, isSingle } = kindOf(card.customEvent)?.answers ?? {};
    const answer = isAgreed ? agree : refuse;
    if (!answer) return;
    if (answer.needs && !(await this.has(answer.needs))) return;
    const data = await this.broughtBy(answer, card);
    if (!data) return;

    const { chat } = this;
    if (answer.event) await chat.sendCustomMessage(answer.event, isSingle ? { ...data, requestId: card.msgId } : data);
    else if (!(await chat.sendTextMessage(answer.text ?? ""))) return;
    this.close(card, isAgreed ? 1 : 2);
  }

  /** What goes along with an answer; null when the user has chosen no resume. */
  private async broughtBy({ brings }: Answer, card: ChatDetailRecordItemModel): Promise<Body | null> {
    if (brings === "the same") return JSON.parse(card.customExts ?? "{}");
    return brings === "resume" ? chooseResume() : {};
  }

  /** The request is answered: nobody can answer it again, here or after a reload. */
  private close({ msgId, customExts }: ChatDetailRecordItemModel, customMsgStatus: number) {
    const exts = { ...(JSON.parse(customExts ?? "{}") as Body), customMsgStatus };
    this.chat.history.change(msgId, { customExts: JSON.stringify(exts) });
    const tell = () => ChatApi.updateCustomMsgStatus(msgId ?? "", customMsgStatus);
    void deliver(tell).catch(() => {}); // the answer itself has arrived
  }

  /** What it asks for is there already: it was on its way while another request was agreed to, or an interview. */
  private hasExchanged({ customEvent }: ChatDetailRecordItemModel): boolean {
    const { exchangePhoneStatus, exchangeWechatStatus } = this.chat.sessionStatusModel;
    if (customEvent === Event.exchangePhoneInitiator) return exchangePhoneStatus === 2;
    return customEvent === Event.exchangeWechatInitiator && exchangeWechatStatus === 2;
  }

  /**
   * Whether a request has no answer yet. One holds for all that the other side has asked of the kind before it, unless it names
   * its request; when both have asked, agreeing answers both. Which came first is sure only once the server has told it, so this
   * is never written down.
   */
  isWaiting(card: ChatDetailRecordItemModel): boolean {
    const { history, isMine } = this.chat;
    if (history.answering.has(card.msgId) || this.hasExchanged(card)) return false;
    const { rows } = history.list;
    const at = rows.findIndex(({ msgId }) => msgId === card.msgId);
    const answers = (later: ChatDetailRecordItemModel) => {
      const { request, isAgreed } = answeredBy(later.customEvent) ?? {};
      const { requestId } = later.customExtsModel;
      const isMeant = request === card.customEvent && (requestId === null || requestId === card.msgId);
      return isMeant && (isAgreed || isMine(later) !== isMine(card));
    };
    return card.customExtsModel.customMsgStatus === "0" && !rows.slice(at + 1).some(answers);
  }
}
