/*
 * Lays out a chat: a title bar with a menu, the messages, the button for an interview's result and
 * the input line. ChatSendController supplies the title, the opening and the history,
 * ChatController the menu and the keyboards. Messages waits for opening to load, while the input
 * line stands outside that wait.
 */
import dayjs from "dayjs";
import { Ellipsis } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { HistoryView } from "@/widgets/history_view";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { ChatListHintView } from "./cells/cell";
import { CellFor } from "./cells/cell_for";
import { ChatController } from "./chat_controller";
import { ChatSendController } from "./chat_send_controller";
import { ChatBottomInputView } from "./input/chat_bottom_input_view";
import { InterviewResultButton } from "./notices/interview_result_button";

export const ChatView = observer(() => {
  const { title, opening } = useLogic(ChatSendController);
  const { jumpToMenuPage } = useLogic(ChatController);
  const menu = (
    <IconButton label="聊天设置" onTap={jumpToMenuPage}>
      <Ellipsis className="size-20" />
    </IconButton>
  );
  return (
    <Page title={title} appBar={{ actions: menu }} scrolls={false}>
      <div className="relative flex min-h-0 flex-1 flex-col bg-ground">
        <LoadedView of={opening}>{() => <Messages />}</LoadedView>
        <InterviewResultButton />
      </div>
      <ChatBottomInputView />
    </Page>
  );
});

const Messages = observer(() => {
  const { history, isMine } = useLogic(ChatSendController);
  const { hideAllKeyBoard, hasResultButton } = useLogic(ChatController);
  // The keyboards go as soon as a finger touches the messages, be it for a tap or a scroll. The
  // result button reaches 46 up from the bottom (10 + 36); pb-36 and the last message's own pb-20
  // make 56.
  return (
    <div className="flex min-h-0 flex-1 flex-col" onPointerDown={hideAllKeyBoard}>
      <HistoryView list={history.list} isOwn={isMine} className={hasResultButton ? "pb-36" : ""}>
        {(message, index) => {
          // Null means no line here; a time gives one such as 03月05日 09:07.
          const time = history.timeAbove(index);
          return (
            <div className="flex flex-col gap-20 pb-20">
              {time !== null && <ChatListHintView>{dayjs(time).format("MM月DD日 HH:mm")}</ChatListHintView>}
              <CellFor message={message} />
            </div>
          );
        }}
      </HistoryView>
    </div>
  );
});
