import { observer } from "mobx-react-lite";
import { Activity, type ComponentType } from "react";
import { useLogic } from "@/core/navigator_hooks";
import { ChatController } from "../chat_controller";
import { ChatBottomAddView } from "./chat_bottom_add_view";
import { ChatBottomEmojiView } from "./chat_bottom_emoji_view";
import { ChatBottomPhraseView } from "./chat_bottom_phrase_view";
import { ChatKeyboardType } from "./panel_room";

const panels: [ChatKeyboardType, ComponentType][] = [
  [ChatKeyboardType.face, ChatBottomEmojiView],
  [ChatKeyboardType.phrase, ChatBottomPhraseView],
  [ChatKeyboardType.add, ChatBottomAddView],
];

/** The panels below the input; where none is open, room for the phone's keyboard. */
export const ChatPanels = observer(() => {
  const { room, hasPanels } = useLogic(ChatController);
  return (
    <div
      className={`shrink-0 overflow-hidden bg-white ${room.slides ? "transition-[height] duration-200 ease-out" : ""}`}
      style={{ height: room.height }}
      inert={room.open === ChatKeyboardType.none}
    >
      {(hasPanels ? panels : []).map(([type, Panel]) => (
        <Activity key={type} mode={type === room.shown ? "visible" : "hidden"}>
          <div
            // Gone once it has slid away: what the phone's own bar covers stays in sight.
            className={`flex flex-col border-t border-ground pb-[env(safe-area-inset-bottom,0px)] transition-[visibility] duration-200 ${room.isTaken ? "" : "invisible"}`}
            style={{ height: room.heightOf(type) }}
          >
            <Panel />
          </div>
        </Activity>
      ))}
    </div>
  );
});
