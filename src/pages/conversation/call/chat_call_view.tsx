/*
 * Draws a voice call from the observable state of ChatCallController and keeps no state of its
 * own. Taps go straight to the controller's methods, and what these change, such as callType,
 * isTaken or the two switches, comes back as a new render. The two rows of buttons exclude each
 * other: an incoming call that isn't taken yet gets refuse and accept, any other state gets
 * microphone, hang-up and speaker.
 */
import { Mic, MicOff, Phone, PhoneOff, Volume1, Volume2 } from "lucide-react";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { ChatCallType } from "@/routes/page_modes";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { ChatCallController } from "./chat_call_controller";

export const ChatCallView = observer(() => {
  // callTime is null until the first full second and again while the line is cut, so the status
  // text shows then. At 0 seconds one reads 通话中, from second 1 the time stands there and the
  // status stays for screen readers only.
  const { page, callStatusText, callTime, callType, isTaken } = useLogic(ChatCallController);
  const { avatar, name } = page.args.arg;
  return (
    <SystemStateBar color={SystemColor.white} behind="#242424">
      <div className="flex h-full flex-col items-center justify-evenly font-medium text-white">
        <div className="flex flex-col items-center gap-22">
          {VelmoraImage.userAvatar(avatar ?? "", { width: 103, height: 103 })}
          <h1 className="max-w-320 truncate text-24">{name}</h1>
        </div>
        <div className="text-14 tabular-nums">
          <p role="status" className={callTime ? "sr-only" : ""}>
            {callStatusText}
          </p>
          {callTime /* a screen reader would speak each second into the call */}
        </div>
        <div className="flex w-full justify-evenly">
          {callType === ChatCallType.accept && !isTaken ? <AcceptButtons /> : <CallButtons />}
        </div>
      </div>
    </SystemStateBar>
  );
});

interface ButtonProps {
  label: string;
  /** Without it only a screen reader is told the label. */
  isNamed?: boolean;
  /**
   * Left out, aria-pressed is left out too, and the button is a plain one instead of a switch.
   */
  isOn?: boolean;
  color?: string;
  onTap: () => void;
  children: ReactNode;
}

const CallButton = ({ label, isNamed = true, isOn, color = "bg-white/15", onTap, children }: ButtonProps) => (
  <button type="button" aria-pressed={isOn} className="flex w-80 flex-col items-center gap-8 text-14" onClick={onTap}>
    <span className={`flex size-70 items-center justify-center rounded-full ${color}`}>{children}</span>
    <span className={isNamed ? "" : "sr-only"}>{label}</span>
  </button>
);

const AcceptButtons = observer(() => {
  // Both can be taken off the controller because it binds its methods. Accepting sets isTaken
  // before it asks for the microphone, so this row is gone at the tap.
  const { resumeOhterCallAudio, acceptOtherCallAudio } = useLogic(ChatCallController);
  return (
    <>
      <CallButton label="挂断" color="bg-brand" onTap={resumeOhterCallAudio}>
        <PhoneOff className="size-30" />
      </CallButton>
      <CallButton label="接听" color="bg-[#2FC25B]" onTap={acceptOtherCallAudio}>
        <Phone className="size-30" />
      </CallButton>
    </>
  );
});

const CallButtons = observer(() => {
  const call = useLogic(ChatCallController);
  // The label says mute, so pressed is the opposite of microphoneStatus. Until callType is
  // calling, the controller ignores the tap.
  const Microphone = call.microphoneStatus ? Mic : MicOff;
  const Speaker = call.miantiStatus ? Volume2 : Volume1;
  return (
    <>
      <CallButton
        label="静音"
        isOn={!call.microphoneStatus}
        color={call.microphoneStatus ? undefined : "bg-white text-[#242424]"}
        onTap={call.toggleMicrophoneStatus}
      >
        <Microphone className="size-28" />
      </CallButton>
      <CallButton label="挂断" isNamed={false} color="bg-brand" onTap={call.resumeOhterCallAudio}>
        <PhoneOff className="size-30" />
      </CallButton>
      <CallButton
        label="免提"
        isOn={call.miantiStatus}
        color={call.miantiStatus ? "bg-white text-[#242424]" : undefined}
        onTap={call.toggleMiantiStatus}
      >
        <Speaker className="size-28" />
      </CallButton>
    </>
  );
});

export const ChatCallBinding = { ...binding(ChatCallView, ChatCallController), ground: "#242424" };
