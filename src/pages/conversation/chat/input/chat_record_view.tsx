import { Mic, X } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type MouseEvent, type PointerEvent, useEffect } from "react";
import { followFinger } from "@/core/gestures";
import { useLogic } from "@/core/navigator_hooks";
import { voiceRecorder } from "@/platform/audio/voice_recorder";
import { isUnseen } from "@/widgets/taps/tap";
import { ChatController } from "../chat_controller";
import { ChatAudioController, ChatRecordState as State } from "./chat_audio_controller";
import { ChatKeyboardType } from "./panel_room";

/** The part of the screen, from its left edge, where letting go discards. */
const CANCEL_SHARE = 0.32;

const labels = {
  [State.init]: "按住开始说话",
  [State.releaseSend]: "松开 发送",
  [State.releaseCancel]: "松开 取消",
  [State.pressSend]: "再按一次 发送",
};

/** Records while its button is held, and sends when it is let go. */
export const ChatRecordView = observer(() => {
  const { recordState, startRecordAudio, move, release, cancelRecordAudio } = useLogic(ChatAudioController);
  const { room } = useLogic(ChatController);
  const isOpen = room.open === ChatKeyboardType.add;
  useEffect(() => {
    if (!isOpen) cancelRecordAudio(); // no key holds it
  }, [isOpen, cancelRecordAudio]);
  const isOn = recordState !== State.init;
  const isPressed = recordState === State.pressSend;
  const isCancelling = recordState === State.releaseCancel;

  const press = (event: PointerEvent) => {
    if (!event.isPrimary) return;
    const { left, width } = document.getElementById("phone")!.getBoundingClientRect();
    followFinger(event, {
      move: ({ x }) => move(x - left < CANCEL_SHARE * width),
      end: (lifted) => (lifted ? void release() : cancelRecordAudio()),
    });
    void startRecordAudio();
  };
  /** A key or a screen reader can't hold it: one press begins, the next one sends. */
  const click = ({ nativeEvent, currentTarget }: MouseEvent) => {
    if (!isUnseen(nativeEvent)) return;
    if (isOn) return void release();
    // No finger: only what would cancel one's press, such as another page.
    followFinger({ pointerId: Number.NaN, target: currentTarget, currentTarget }, { end: cancelRecordAudio });
    void startRecordAudio(State.pressSend);
  };

  return (
    <div className="relative flex min-h-0 flex-1 flex-col items-center justify-center gap-20">
      <div className="flex gap-8 text-14 text-ink-faint">
        <p role="status">{labels[recordState]}</p>
        {isOn && <Time /* a screen reader would speak each second into the message */ />}
      </div>
      <div className="relative">
        {isOn && !isCancelling && <Level />}
        <button
          type="button"
          aria-label={isPressed ? "发送" : "按住说话"}
          className="relative flex size-75 touch-pinch-zoom items-center justify-center rounded-full bg-[#F94E4E] text-white [-webkit-touch-callout:none]"
          onPointerDown={press}
          onClick={click}
          onKeyDown={(event) => event.repeat && event.key === "Enter" && event.preventDefault()}
          onContextMenu={(event) => event.preventDefault()}
        >
          <Mic className="size-34" strokeWidth={1.6} />
        </button>
        {isOn && !isPressed && (
          <span className="pointer-events-none absolute top-1/2 right-full mr-34 flex size-80 -translate-y-1/2 items-center justify-center">
            <span
              className={`flex size-60 items-center justify-center rounded-full text-white transition ${isCancelling ? "scale-133 bg-[#F94E4E]" : "bg-ink/40"}`}
            >
              <X className="size-24" strokeWidth={1.6} />
            </span>
          </span>
        )}
      </div>
    </div>
  );
});

const Time = observer(() => <span className="text-ink tabular-nums">{Math.floor(voiceRecorder.seconds)}"</span>);

/** How loud it is: nobody talks to a dead microphone for long. */
const Level = observer(() => (
  <span
    className="absolute inset-0 rounded-full bg-[#F94E4E]/25 transition-transform duration-100"
    style={{ scale: 1.08 + 0.5 * voiceRecorder.level }}
  />
));
