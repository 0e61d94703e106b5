import { makeAutoObservable } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { voiceRecorder } from "@/platform/audio/voice_recorder";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatSendController } from "../chat_send_controller";

/** What letting go would do, or the next press of a key. */
export enum ChatRecordState {
  init,
  releaseSend,
  releaseCancel,
  pressSend,
}

const SHORTEST = 2;

/** Hold to talk. */
export class ChatAudioController implements Logic {
  page!: Layer;
  recordState = ChatRecordState.init;

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  async startRecordAudio(state = ChatRecordState.releaseSend) {
    this.recordState = state;
    const start = await voiceRecorder.start();
    if (start === "recording") return;
    this.recordState = ChatRecordState.init;
    if (start === "asked") VelmoraToast.show("请再次按住说话");
    else VelmoraDialog.sayRefused("microphone", "请打开麦克风权限");
  }

  move(isOverCancel: boolean) {
    if (this.recordState === ChatRecordState.init) return;
    this.recordState = isOverCancel ? ChatRecordState.releaseCancel : ChatRecordState.releaseSend;
  }

  async release() {
    const { recordState } = this;
    if (recordState === ChatRecordState.init || recordState === ChatRecordState.releaseCancel)
      return this.cancelRecordAudio();
    if (voiceRecorder.seconds < SHORTEST) {
      this.cancelRecordAudio();
      return VelmoraToast.show("录制时间太短");
    }
    this.recordState = ChatRecordState.init;
    const voice = await voiceRecorder.stop();
    if (voice) await this.page.use(ChatSendController).sendAudioMessage(voice);
    else VelmoraToast.show("录制失败，请重试");
  }

  /** Nothing of it is kept. */
  cancelRecordAudio() {
    this.recordState = ChatRecordState.init;
    void voiceRecorder.discard();
  }

  onCovered() {
    this.cancelRecordAudio();
  }

  onClose() {
    this.cancelRecordAudio();
  }
}
