import { makeAutoObservable } from "mobx";
import { addressTo } from "@/actions/address_to";
import { asset } from "@/assets";
import { deliver } from "@/controller/delivery";
import { heardSinceRing } from "@/controller/incoming_calls";
import { ofRole } from "@/controller/of_role";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { ChatApi } from "@/net/apis/chat_api";
import type { Body } from "@/net/http_utils";
import { ring } from "@/platform/audio/ring";
import { voicePlayer } from "@/platform/audio/voice_player";
import { device } from "@/platform/device/device";
import { imClient } from "@/platform/im/im_client";
import { ChatGone, type ImMessage, MessagesReceived } from "@/platform/im/im_events";
import { newKey } from "@/platform/network/transport";
import { permissions } from "@/platform/permissions/permissions";
import { joinVoiceChannel, type VoiceChannel } from "@/platform/rtc/voice_channel";
import { ChatCallType } from "@/routes/page_modes";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Nobody waits longer for an answer. */
const PATIENCE = 60_000;

/** These end a call, whoever of the two says them. */
const ENDS: readonly unknown[] = [
  Event.sendCallRefuse,
  Event.sendCallCancel,
  Event.sendCallUnaccept,
  Event.sendCallOver,
  Event.sendCallFailed,
];

/** Trying again in the same two networks would end the same way. */
const FAILED = "因网络原因，语音通话未能接通。请换个网络再试，或直接打电话联系。";
/** In milliseconds: two phones that find a way to each other do so sooner. */
const SLOW = 5000;
/** The dialog that says so, until the next call. */
let told: Layer | undefined;

const idOf = ({ customExts }: ImMessage["body"]): string | null =>
  (customExts as { callId?: string | null } | undefined)?.callId ?? null;

/** One call, from the first ring to the end, which comes once: with the microphone off and the page gone, on both phones. */
export class ChatCallController implements Logic {
  page!: PageOf<"/jobhunter/chat/chat_call_view">;
  callType = ChatCallType.call;
  miantiStatus = true;
  microphoneStatus = true;
  /** Seconds that the two have heard each other. */
  seconds = 0;
  /** Whoever was called has taken it: it no longer rings, and the two are about to hear each other. */
  isTaken = false;
  /** The two don't hear each other for now. */
  private isCut = false;
  private readonly userInfo = find(ProfileController).userInfo;
  private channel: VoiceChannel | null = null;
  private isOver = false;
  private takenAt = 0;
  private callId: string | null = null;
  private silence = () => {};
  private patience: ReturnType<typeof setTimeout> | undefined;
  private clock: ReturnType<typeof setInterval> | undefined;
  private last: Promise<unknown> = Promise.resolve();

  constructor() {
    makeAutoObservable<this, "userInfo" | "channel" | "isOver" | "silence" | "patience" | "clock" | "last">(
      this,
      {
        page: false,
        userInfo: false,
        channel: false,
        isOver: false,
        silence: false,
        patience: false,
        clock: false,
        last: false,
      },
      { autoBind: true },
    );
  }

  onInit() {
    told?.close();
    this.callType = this.arg.callType;
    this.callId = this.callType === ChatCallType.call ? newKey() : (this.arg.callId ?? null);
    const hear = ({ messages }: MessagesReceived) => this.hear(messages);
    this.page.whileOpen(
      imClient.events.on(MessagesReceived, hear),
      // The other one may be gone, or hear of it by this.
      imClient.events.on(ChatGone, ({ sessionId }) => sessionId === this.arg.channelId && this.resumeOhterCallAudio()),
      device.onClosing(this.leave),
    );
    voicePlayer.stop();
    void this.start();
  }

  private get arg() {
    return this.page.args.arg;
  }

  get callStatusText(): string {
    if (this.isTaken && this.callType !== ChatCallType.calling) return "正在接通...";
    if (this.callType === ChatCallType.call) return "等待对方接受邀请...";
    if (this.callType === ChatCallType.accept) return "邀请你语音通话...";
    if (this.isCut) return "连接中断，正在恢复...";
    return "通话中";
  }

  /** Shown in place of that once they hear each other. */
  get callTime(): string | null {
    const isTimed = this.seconds > 0 && this.callStatusText === "通话中";
    return isTimed ? `通话时长:${VelmoraUtils.getHmsFromSeconds(this.seconds)}` : null;
  }

  private async start() {
    // Whoever is called may take it on another phone: one that can't listen rings all the same.
    if (this.callType === ChatCallType.call && !(await this.canTalk())) return this.end(null);
    if (this.callType === ChatCallType.accept) this.hear(heardSinceRing());
    if (this.isOver || this.isTaken) return;
    this.silence = ring(asset("assets/chat/music.mp3"));
    this.expect(Event.sendCallUnaccept);
    if (this.callType === ChatCallType.call) await this.invite();
  }

  private async canTalk(): Promise<boolean> {
    const isGranted = (await permissions.request("microphone")) === "granted";
    if (!isGranted) VelmoraDialog.sayRefused("microphone", "请打开麦克风权限");
    return isGranted;
  }

  /** Ends the call with these words unless it has gone on by then. */
  private expect(otherwise: Event) {
    clearTimeout(this.patience);
    this.patience = setTimeout(() => void this.end(otherwise), PATIENCE);
  }

  /** The other one has been found, or is: nothing rings from the tap on. */
  private take() {
    if (!this.isTaken) this.takenAt = Date.now();
    this.isTaken = true;
    this.silence();
    this.expect(Event.sendCallFailed);
  }

  private async invite() {
    const { nickName, outName, avatar, userId } = this.userInfo ?? {};
    await this.join(true);
    if (this.isOver || this.callType !== ChatCallType.call) return;
    const isSent = await this.send(Event.sendCallInitiator, {
      channelId: this.arg.channelId,
      name: ofRole({ jobSeeker: nickName, recruiter: outName }),
      avatar,
      contactId: userId,
      token: "",
    });
    if (!isSent) await this.end(Event.sendCallCancel); // it may ring all the same
  }

  /** Takes the call. */
  async acceptOtherCallAudio() {
    if (this.callType !== ChatCallType.accept || this.isTaken) return;
    this.take();
    if (!(await this.canTalk())) return this.end(Event.sendCallRefuse);
    if (this.isOver) return;
    if (!(await this.send(Event.sendCallAccept))) return this.end(Event.sendCallRefuse);
    await this.join(false);
  }

  private async join(isFirst: boolean) {
    if (this.isOver) return;
    const hasBegun = () => this.callType === ChatCallType.calling;
    const left = () => void (hasBegun() && this.end(Event.sendCallOver)); // before that, their message says how it ended
    const failed = () => void this.end(hasBegun() ? Event.sendCallOver : Event.sendCallFailed);
    const lost = () => {
      this.isCut = true;
      clearInterval(this.clock);
    };
    const events = { joined: this.talk, lost, left, failed };
    try {
      const channel = await joinVoiceChannel(String(this.arg.channelId), isFirst, events);
      const hasGivenWay = isFirst && this.callType !== ChatCallType.call;
      if (this.isOver || hasGivenWay) channel.leave();
      else this.channel = channel;
    } catch {
      VelmoraToast.show("语音通话出错");
      await this.end(isFirst ? null : Event.sendCallOver);
    }
  }

  private talk() {
    this.take();
    clearTimeout(this.patience);
    this.isCut = false;
    this.callType = ChatCallType.calling;
    const since = Date.now() - 1000 * this.seconds; // the line may have been gone for a moment
    clearInterval(this.clock);
    this.clock = setInterval(() => {
      this.seconds = Math.floor((Date.now() - since) / 1000);
    }, 1000);
  }

  private hear(messages: readonly ImMessage[]) {
    const { targetHxId } = this.arg;
    const isRinging = () => this.callType === ChatCallType.accept && !this.isTaken;
    for (const { from, to, body } of messages) {
      const isFromPeer = from === targetHxId;
      const callId = idOf(body);
      const isCall = body.customEvent === Event.sendCallInitiator;
      if (!isCall && callId && this.callId && callId !== this.callId) continue; // an earlier one, or another phone's
      if (isFromPeer && ENDS.includes(body.customEvent)) return void this.end(body.customEvent as Event, true);
      // Taken or refused on another phone of one's own, or the two have called each other there.
      const isAccepted = body.customEvent === Event.sendCallAccept;
      const isOwnWord = isAccepted || isCall || ENDS.includes(body.customEvent);
      if (isRinging() && ((to === targetHxId && isOwnWord) || (isFromPeer && isAccepted))) return void this.end(null);
      if (isFromPeer && isAccepted && this.callType === ChatCallType.call) this.take();
      // Both have called each other: one of them takes the other's call.
      const isCrossed = isFromPeer && isCall && this.callType === ChatCallType.call;
      if (isCrossed && String(from) > String(this.userInfo?.hxUname)) void this.give(callId);
    }
  }

  private async give(callId: string | null) {
    this.callId = callId;
    this.channel?.leave();
    this.channel = null;
    this.isTaken = false;
    this.callType = ChatCallType.accept;
    await this.acceptOtherCallAudio();
  }

  toggleMicrophoneStatus() {
    if (this.callType !== ChatCallType.calling) return;
    this.microphoneStatus = !this.microphoneStatus;
    this.channel?.setMicrophone(this.microphoneStatus);
  }

  toggleMiantiStatus() {
    this.miantiStatus = !this.miantiStatus;
    this.channel?.setSpeaker(this.miantiStatus);
  }

  /** Refuses, gives up, or hangs up. */
  resumeOhterCallAudio() {
    const isInVain = this.callType !== ChatCallType.calling && Date.now() - this.takenAt > SLOW;
    if (this.isTaken) return void this.end(isInVain ? Event.sendCallFailed : Event.sendCallOver);
    void this.end(this.callType === ChatCallType.call ? Event.sendCallCancel : Event.sendCallRefuse);
  }

  /** The app closes in the middle. One that only rings does so again when the app is back. */
  private leave() {
    if (this.callType !== ChatCallType.accept || this.isTaken) this.resumeOhterCallAudio();
  }

  onBack(): boolean {
    this.resumeOhterCallAudio();
    return false;
  }

  /** However the page goes, nothing goes on sounding or listening. */
  onClose() {
    this.isOver = true;
    clearTimeout(this.patience);
    clearInterval(this.clock);
    this.silence();
    this.channel?.leave();
    this.channel = null;
  }

  private async end(says: Event | null, isTheirWord = false) {
    if (this.isOver) return;
    this.page.close();
    if (says === Event.sendCallFailed) {
      void VelmoraDialog.showAlert({ content: FAILED, okText: "知道了", isShowCancel: false });
      told = navigator.top;
    }
    if (!says || isTheirWord) return;
    const isTold = await this.send(says, says === Event.sendCallOver ? { voiceTime: this.seconds } : {});
    // Taken on a dead line, it still rings for the one who calls.
    if (!isTold && says === Event.sendCallOver && this.callType === ChatCallType.accept)
      await this.send(Event.sendCallRefuse);
  }

  /**
   * One after the other, so that no call ends before it has begun. False when it did not get through; the end of a call may
   * have been told by the other one already.
   */
  private send(event: Event, data: Body = {}): Promise<boolean> {
    const sent = this.last.then(() => this.tell(event, data));
    this.last = sent;
    return sent;
  }

  private async tell(event: Event, data: Body): Promise<boolean> {
    const { targetHxId, targetUserId, publishPostId } = this.arg;
    const address = addressTo({ userId: targetUserId, hxId: targetHxId }, { publishPostId });
    const { callId } = this;
    const say = () => ChatApi.sendCustomMessage(event, { ...data, callId }, address);
    if (ENDS.includes(event)) {
      // Hung up without a connection: the other phone hears of it as soon as it can. One that only rings gives up by itself.
      const until = event === Event.sendCallOver ? undefined : Date.now() + PATIENCE;
      return deliver(say, { until }).then(
        () => true,
        () => false,
      );
    }
    const reply = await say().catch(() => null);
    if (!reply?.isSuccess) VelmoraToast.show(reply?.msg || "语音通话出错");
    return reply?.isSuccess ?? false;
  }
}
