import { type LucideIcon, Phone } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { VelmoraUtils } from "@/texts/velmora_utils";
import { ChatController } from "../chat_controller";
import type { Open } from "./cards";
import { type CellProps, SaidInBubble } from "./cell";

/** A step of an interview or an offer; a tap opens it. */
export const status = (Icon: LucideIcon, text: string, open: Open) =>
  observer(({ message }: CellProps) => {
    const chat = useLogic(ChatController);
    return (
      <SaidInBubble
        message={message}
        width={223}
        icon={<Icon className="size-18 shrink-0 text-ink-soft" strokeWidth={1.6} />}
        onTap={() => open(message, chat)}
      >
        {text}
      </SaidInBubble>
    );
  });

/** How a call has ended; of one that took place, how long it was. */
export const call =
  (text: string) =>
  ({ message }: CellProps) => {
    const { voiceTime } = message.customExtsModel;
    return (
      <SaidInBubble message={message} icon={<Phone className="size-18 shrink-0 text-ink-soft" strokeWidth={1.6} />}>
        {voiceTime === null ? text : `语音时长 ${VelmoraUtils.getHmsFromSeconds(Number(voiceTime) || 0)}`}
      </SaidInBubble>
    );
  };
