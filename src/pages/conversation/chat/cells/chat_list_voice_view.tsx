/*
 * Draws a voice message as a bubble and starts or stops its sound through the voicePlayer that all
 * of them share. A bubble keeps no playing state of its own: it compares its url with the
 * player's, so at most one url shows as playing.
 */
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { voicePlayer } from "@/platform/audio/voice_player";
import { unit } from "@/widgets/unit";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChatSendController } from "../chat_send_controller";
import { type CellProps, SaidInBubble } from "./cell";
import "./voice_waves.css";

/** A voice message; it plays until it ends or another one is tapped. */
export const ChatListVoiceView = observer(({ message }: CellProps) => {
  const mine = useLogic(ChatSendController).isMine(message);
  const { url, duration } = message;
  // Without the first check, a message that has no url could match a player that has none either.
  const isPlaying = !!url && voicePlayer.url === url;
  const toggle = async () => {
    // Only "failed" is reported; any other result of play, such as being cut off by another
    // message, passes silently.
    if (isPlaying) voicePlayer.stop();
    else if (url && (await voicePlayer.play(url)) === "failed") VelmoraToast.show("语音播放失败");
  };
  // Two units a second up to 120: 10 seconds give 20, a minute or more gives 120, an unknown
  // duration 0.
  const length = unit(Math.min(120, 2 * (duration ?? 0))); // the longer it is, the wider it looks
  return (
    <SaidInBubble message={message} width={223} icon={<Waves isPlaying={isPlaying} isMirrored={mine} />} onTap={toggle}>
      <span style={mine ? { paddingLeft: length } : { paddingRight: length }}>
        <span className="sr-only">{isPlaying ? "停止播放" : "播放语音"}</span>
        {duration ?? 0}"
      </span>
    </SaidInBubble>
  );
});

/** Sound that comes from somebody; it moves while it is heard. */
const Waves = ({ isPlaying, isMirrored }: { isPlaying: boolean; isMirrored: boolean }) => (
  <svg
    viewBox="0 0 20 20"
    className={`size-20 shrink-0 ${isPlaying ? "voice-waves" : ""} ${isMirrored ? "-scale-x-100" : ""}`}
    fill="none"
    stroke="currentColor"
    strokeWidth="1.6"
    strokeLinecap="round"
    aria-hidden="true"
  >
    <circle cx="4.5" cy="10" r="1.5" fill="currentColor" stroke="none" />
    <path d="M8.4 6.2a5.4 5.4 0 0 1 0 7.6" />
    <path d="M12 2.8a10.2 10.2 0 0 1 0 14.4" />
  </svg>
);
