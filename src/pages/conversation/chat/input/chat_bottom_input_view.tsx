import { CirclePlus, Keyboard, Smile } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type MouseEvent, useRef } from "react";
import { useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { device } from "@/platform/device/device";
import { IconButton } from "@/widgets/icon_button";
import { ChatController } from "../chat_controller";
import { toCodes } from "./emoji";
import { EmojiLine } from "./emoji_line";
import { keepLine } from "./keep_line";
import { ChatKeyboardType } from "./panel_room";

const icon = { className: "size-26", strokeWidth: 1.4 };
const RED_BUTTON =
  "relative h-27 shrink-0 rounded-5 bg-[#F94E4E] px-15 text-12 font-medium text-white before:absolute before:-inset-x-6 before:-inset-y-10";

/** The line in which a message is typed, between the messages and the panels. */
export const ChatBottomInputView = observer(() => {
  const chat = useLogic(ChatController);
  const line = useRef<HTMLInputElement | HTMLTextAreaElement>(null);
  const hasPhrases = chat.room.open === ChatKeyboardType.phrase;

  const open = (panel: ChatKeyboardType) => () => {
    if (device.hasMouse) line.current!.focus(); // which closes an open panel
    chat.toggle(panel);
    if (!device.hasMouse) line.current!.blur();
  };
  const write = () => {
    line.current!.focus();
    void chat.room.giveWay(); // at a computer the line has the focus already
  };
  const send = () => {
    const field = line.current!;
    // Ends what is still being composed, so that it is sent along.
    if (toCodes(field.value) !== chat.inputText) {
      field.blur();
      field.focus();
    }
    chat.submit();
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons in it are what is clicked
    <div className="group flex min-h-77 shrink-0 items-center gap-3 bg-white pr-7 pl-14" onMouseDown={keepLine}>
      <div className="mr-9 flex w-66 shrink-0 justify-center">
        {/* One button, so that it keeps the focus when it opens the phrases. */}
        <button
          type="button"
          aria-label={hasPhrases ? "键盘" : undefined}
          className={hasPhrases ? "flex size-44 items-center justify-center" : RED_BUTTON}
          onClick={hasPhrases ? write : open(ChatKeyboardType.phrase)}
        >
          {hasPhrases ? <Keyboard {...icon} /> : "常用语"}
        </button>
      </div>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the field is what EmojiLine draws */}
      <label className="flex min-w-0 flex-1 items-center self-stretch py-18">
        <span className="min-w-0 flex-1 rounded-6 bg-[#F9F9F9] px-13">
          <EmojiLine
            ref={line}
            value={chat.inputText}
            onChange={setter(chat, "inputText")}
            onSubmitted={chat.submit}
            keepsKeyboard
            onFocus={chat.room.giveWay}
            enterKeyHint="send"
            autoComplete="off"
            autoCapitalize="off"
            placeholder="新消息"
            aria-label="新消息"
            className="no-scrollbar block min-h-41 w-full resize-none bg-transparent py-11 text-13 leading-19 text-nowrap"
          />
        </span>
      </label>
      <IconButton label="表情" isOn={chat.room.open === ChatKeyboardType.face} onTap={open(ChatKeyboardType.face)}>
        <Smile {...icon} />
      </IconButton>
      <IconButton
        label="更多"
        isOn={chat.room.open === ChatKeyboardType.add}
        className="-ml-6 not-group-has-placeholder-shown:hidden"
        onTap={open(ChatKeyboardType.add)}
      >
        <CirclePlus {...icon} />
      </IconButton>
      <button
        type="button"
        className={`${RED_BUTTON} mr-9 group-has-placeholder-shown:hidden`}
        onMouseDown={keepFocus}
        onClick={send}
      >
        发送
      </button>
    </div>
  );
});

/** The keyboard stays. */
const keepFocus = (event: MouseEvent) => event.preventDefault();
