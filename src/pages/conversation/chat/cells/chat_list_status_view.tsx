import { CircleCheck, CircleQuestionMark, CircleX, ClipboardCheck, MapPin, Phone } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_hooks";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { ChatController } from "../chat_controller";
import { type CellOf, SaidInBubble } from "./cell";
import { open } from "./open";

const icons = { yes: CircleCheck, no: CircleX, place: MapPin, question: CircleQuestionMark, result: ClipboardCheck };

/** A step of an interview or an offer; a tap opens it. */
export const StepView = observer(({ message, icon, text, opens }: CellOf<"StepView">) => {
  const chat = useLogic(ChatController);
  const Icon = icons[icon];
  return (
    <SaidInBubble
      message={message}
      width={223}
      icon={<Icon className="size-18 shrink-0 text-ink-soft" strokeWidth={1.6} />}
      onTap={() => open[opens](message, chat)}
    >
      {text}
    </SaidInBubble>
  );
});

/** How a call has ended; of one that took place, how long it was. */
export const CallView = ({ message, text }: CellOf<"CallView">) => {
  const { voiceTime } = message.customExtsModel;
  return (
    <SaidInBubble message={message} icon={<Phone className="size-18 shrink-0 text-ink-soft" strokeWidth={1.6} />}>
      {voiceTime === null ? text : `语音时长 ${VelmoraUtils.getHmsFromSeconds(Number(voiceTime) || 0)}`}
    </SaidInBubble>
  );
};
