/*
 * Draws the chats with unsuitable talents, each with a button that lifts the mark. A tap on the
 * row opens the chat, and a tap on the button goes to the logic, which later drops the row from
 * the list shown here.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { chatOf } from "@/pages/conversation/message/conversation_list";
import { ConversationRow } from "@/pages/conversation/message/conversation_row";
import { AppNavigator } from "@/routes/app_navigator";
import { IconButton } from "@/widgets/icon_button";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { VelmoraImage } from "@/widgets/velmora_image";
import { MessageNotFitLogic } from "./message_not_fit_logic";

export const MessageNotFitPage = observer(() => {
  const logic = useLogic(MessageNotFitLogic);
  // The button is a sibling laid over the row, not a child of it, so tapping it doesn't open the
  // chat as well. The empty span keeps 28 units free at the end of the row, so that its content
  // doesn't run under the button.
  return (
    <Page title="不合适的人才" scrolls={false}>
      <PagedListView list={logic.list.rows}>
        {(row) => (
          <div className="relative">
            <ConversationRow row={row} onTap={() => AppNavigator.toChatDetailPage(chatOf(row))}>
              <span className="w-28 shrink-0" />
            </ConversationRow>
            <IconButton label="移出不合适" className="absolute right-8 bottom-0" onTap={() => logic.cancelNotFit(row)}>
              <VelmoraImage source="assets/image_recruit/msg_red_del.svg" width={20} height={20} />
            </IconButton>
          </div>
        )}
      </PagedListView>
    </Page>
  );
});

export const MessageNotFitBinding = binding(MessageNotFitPage, MessageNotFitLogic);
