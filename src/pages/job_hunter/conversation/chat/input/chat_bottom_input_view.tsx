import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { TextInput } from "@/widgets/velmora_text_field";
import { ChatController } from "../chat_controller";

/** The line in which a message is typed, between the messages and the panels. */
export const ChatBottomInputView = observer(() => {
  const chat = useLogic(ChatController);
  return (
    <div className="flex h-77 shrink-0 items-center gap-12 bg-white px-14">
      <div className="flex h-41 min-w-0 flex-1 items-center rounded-6 bg-[#F9F9F9] px-13">
        <TextInput
          value={chat.inputText}
          onChange={(text) => {
            chat.inputText = text;
          }}
          onSubmitted={chat.submit}
          placeholder="新消息"
          className="w-full bg-transparent text-13"
        />
      </div>
      {chat.inputText !== "" && (
        <button
          type="button"
          className="h-27 rounded-5 bg-[#F94E4E] px-15 text-12 font-medium text-white"
          onClick={chat.submit}
        >
          发送
        </button>
      )}
    </div>
  );
});
