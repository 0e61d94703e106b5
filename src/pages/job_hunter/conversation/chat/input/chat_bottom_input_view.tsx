import { CirclePlus, Keyboard, Smile } from "lucide-react";
import { observer } from "mobx-react-lite";
import { type ClipboardEvent, type MouseEvent, useEffect, useLayoutEffect, useRef } from "react";
import { useLogic } from "@/core/navigator_view";
import { IconButton } from "@/widgets/icon_button";
import { TextInput } from "@/widgets/velmora_text_field";
import { ChatController } from "../chat_controller";
import { toCodes, toFaces } from "./emoji";
import { ChatKeyboardType } from "./panel_room";
import "./emoji_font.css";

const icon = { className: "size-26", strokeWidth: 1.4 };
const RED_BUTTON =
  "relative h-27 shrink-0 rounded-5 bg-[#F94E4E] px-15 text-12 font-medium text-white before:absolute before:-inset-x-6 before:-inset-y-10";

/** The line in which a message is typed, between the messages and the panels. */
export const ChatBottomInputView = observer(() => {
  const chat = useLogic(ChatController);
  const line = useRef<HTMLInputElement>(null);
  const text = toFaces(chat.inputText);

  useEffect(() => void document.fonts.load("13px faces", toFaces("[微笑]")), []);
  // What a panel has put in stands at the end.
  useLayoutEffect(() => {
    const { current: field } = line;
    if (field && text && field !== document.activeElement) field.scrollLeft = field.scrollWidth;
  }, [text]);

  const type = (value: string) => {
    chat.inputText = toCodes(value);
    const shown = toFaces(value);
    if (shown === value) return;
    // Brackets that a keyboard sets as a pair have closed around a name.
    let at = 0;
    while (shown[at] === value[at]) at++;
    line.current!.value = shown;
    line.current!.setSelectionRange(at + 1, at + 1);
  };
  const open = (panel: ChatKeyboardType) => () => {
    chat.toggle(panel);
    line.current!.blur();
  };
  const send = () => {
    const { current: field } = line;
    // Ends what is still being composed, so that it is sent along.
    if (field!.value !== text) {
      field!.blur();
      field!.focus();
    }
    chat.submit();
  };

  return (
    <div className="group flex h-77 shrink-0 items-center gap-3 bg-white pr-7 pl-14">
      <div className="mr-9 flex w-66 shrink-0 justify-center">
        {chat.room.open === ChatKeyboardType.phrase ? (
          <IconButton label="键盘" onTap={() => line.current!.focus()}>
            <Keyboard {...icon} />
          </IconButton>
        ) : (
          <button type="button" className={RED_BUTTON} onClick={open(ChatKeyboardType.phrase)}>
            常用语
          </button>
        )}
      </div>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the field is what TextInput draws */}
      <label className="flex h-full min-w-0 flex-1 items-center">
        <TextInput
          ref={line}
          value={text}
          onChange={type}
          filter={toFaces}
          onSubmitted={chat.submit}
          keepsKeyboard
          onFocus={chat.room.giveWay}
          onCopy={copyCodes}
          onCut={copyCodes}
          enterKeyHint="send"
          autoComplete="off"
          autoCapitalize="off"
          placeholder="新消息"
          aria-label="新消息"
          className="h-41 w-full rounded-6 bg-[#F9F9F9] px-13 text-13 shows-faces"
        />
      </label>
      <IconButton label="表情" onTap={open(ChatKeyboardType.face)}>
        <Smile {...icon} />
      </IconButton>
      <IconButton
        label="更多"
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

/** Elsewhere an emoji is known by its name alone. */
function copyCodes(event: ClipboardEvent<HTMLInputElement>) {
  const { value, selectionStart, selectionEnd } = event.currentTarget;
  event.clipboardData.setData("text/plain", toCodes(value.slice(selectionStart ?? 0, selectionEnd ?? 0)));
  event.preventDefault();
  if (event.type === "cut") document.execCommand("delete"); // as if typed, so that it can be undone
}
