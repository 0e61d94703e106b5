/*
 * Lists the text messages of the chat that the page was opened from. The list is filled from the
 * controller's own history, while that chat's page is handed down as the layer, so that the
 * messages find their own chat there.
 */
import { observer } from "mobx-react-lite";
import { binding, LayerContext, useLogic } from "@/core/navigator_hooks";
import { EmptyList } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { MessageList } from "../cells/message_list";
import { ChatNearRecordController } from "./chat_near_record_controller";

export const ChatNearRecordView = observer(() => {
  const { chat, history } = useLogic(ChatNearRecordController);
  return (
    <Page title={chat.title} scrolls={false} className="bg-ground">
      {history.list.state === "empty" && <EmptyList />}
      {/* The messages are the chat's. */}
      <LayerContext value={chat.page}>
        <MessageList history={history} />
      </LayerContext>
    </Page>
  );
});

export const ChatNearRecordBinding = binding(ChatNearRecordView, ChatNearRecordController);
