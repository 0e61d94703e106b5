import { Ellipsis } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useBackHandler, useLayer, useLogic } from "@/core/navigator_hooks";
import { BottomBar } from "@/widgets/bottom_bar";
import { IconButton } from "@/widgets/icon_button";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { MessageList } from "./cells/message_list";
import { ChatController } from "./chat_controller";
import { ChatSendController } from "./chat_send_controller";
import { ChatBottomInputView } from "./input/chat_bottom_input_view";
import { ChatPanels } from "./input/chat_panels";
import { InterviewResultButton } from "./notices/interview_result_button";
import { ChatTopTipsView } from "./top/chat_top_tips_view";
import { ChatTopToolsView } from "./top/chat_top_tools_view";

export const ChatView = observer(() => {
  const { title, opening, hasMessages, whyOver } = useLogic(ChatSendController);
  const { jumpToMenuPage, closePanel } = useLogic(ChatController);
  const layer = useLayer();
  useBackHandler(closePanel);
  const menu = (
    <IconButton label="聊天设置" onTap={jumpToMenuPage}>
      <Ellipsis className="size-24" />
    </IconButton>
  );
  return (
    <Page
      title={title}
      appBar={{ actions: menu, onTapBack: () => layer.close() }}
      scrolls={false}
      className="[--foot:0px]"
    >
      {!whyOver && <ChatTopToolsView />}
      <ChatTopTipsView />
      <div className="relative flex min-h-0 flex-1 flex-col bg-ground">
        {hasMessages ? <Messages /> : <LoadedView of={opening}>{() => null}</LoadedView>}
        <InterviewResultButton />
      </div>
      {whyOver ? (
        <BottomBar className="justify-center text-13 text-ink-soft">{whyOver}，以上内容仅供查看</BottomBar>
      ) : (
        <>
          <ChatBottomInputView />
          <ChatPanels />
        </>
      )}
    </Page>
  );
});

const Messages = observer(() => {
  const { history, reading } = useLogic(ChatSendController);
  const { hideAllKeyBoard, hasResultButton } = useLogic(ChatController);
  return (
    // biome-ignore lint/a11y: a tap beside everything else
    <div
      className="flex min-h-0 flex-1 flex-col"
      onClick={({ target }) => (target as Element).closest("button") || hideAllKeyBoard()}
    >
      <MessageList
        history={history}
        isOwn={(message) => history.isFromHere(message)}
        unread={reading.unread.length}
        onEnd={reading.follows}
        className={hasResultButton ? "pb-36" : ""}
      />
    </div>
  );
});

export const ChatViewBinding = binding(ChatView, ChatSendController, ChatController);
