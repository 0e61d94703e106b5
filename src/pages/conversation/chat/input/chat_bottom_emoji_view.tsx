import { Delete } from "lucide-react";
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { useLogic } from "@/core/navigator_hooks";
import { IconButton } from "@/widgets/icon_button";
import { ChatController } from "../chat_controller";
import { chatEmojis } from "./emoji";
import { keepLine } from "./keep_line";

/** All emoji; a tap puts one behind what has been typed. */
export const ChatBottomEmojiView = observer(() => {
  const { appendDataToInputText, deleteCustomEmoji } = useLogic(ChatController);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons in it are what is clicked
    <div className="relative flex min-h-0 flex-1 flex-col" data-repeats onMouseDown={keepLine}>
      <div className="grid min-h-0 flex-1 scrolls-y grid-cols-7 gap-5 px-14 pb-20">
        {chatEmojis.map(({ name, imagePath }) => (
          <button
            key={imagePath}
            type="button"
            aria-label={name}
            className="flex aspect-square items-center justify-center"
            onClick={() => appendDataToInputText(name)}
          >
            <img src={asset(imagePath)} alt="" draggable={false} className="size-28" />
          </button>
        ))}
      </div>
      <IconButton label="删除" className="absolute right-9 bottom-20 rounded-8 bg-white" onTap={deleteCustomEmoji}>
        <Delete className="size-28" strokeWidth={1.4} />
      </IconButton>
    </div>
  );
});
