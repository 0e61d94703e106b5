/*
 * Lists the phrases, each with a way to edit and to delete it, above a button that adds one. Every
 * action goes to the controller, and the rows follow its list, so nothing has to be updated here
 * after a deletion.
 */
import { SquarePen } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { IconButton } from "@/widgets/icon_button";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { Row } from "@/widgets/row";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ChatManageUsualMsgController } from "./chat_manage_usualmsg_controller";

export const ChatManageUsualMsgView = observer(() => {
  const { phrases, toAddUsualMsg, toEditUsualMsg, deleteChatUsualMsg } = useLogic(ChatManageUsualMsgController);
  // The page does not scroll, which leaves the scrolling to the list and keeps the adding button
  // in view. The area for tapping 删除 reaches 12 beyond the word above, below and to the right, but
  // not to the left, where the edit button stands.
  return (
    <Page
      title="常用语管理"
      scrolls={false}
      footer={<VelmoraLongButton title="添加常用语" onPressed={toAddUsualMsg} />}
    >
      <PagedListView list={phrases} className="px-24">
        {(phrase) => (
          <Row className="h-60 text-14">
            <span className="min-w-0 flex-1 truncate">{phrase.content}</span>
            <IconButton label="编辑" onTap={() => toEditUsualMsg(phrase)}>
              <SquarePen className="size-18 text-ink-soft" strokeWidth={1.6} />
            </IconButton>
            <button
              type="button"
              className="relative text-brand before:absolute before:-inset-y-12 before:-right-12 before:left-0"
              onClick={() => void deleteChatUsualMsg.run(phrase)}
            >
              删除
            </button>
          </Row>
        )}
      </PagedListView>
    </Page>
  );
});

export const ChatManageUsualMsgBinding = binding(ChatManageUsualMsgView, ChatManageUsualMsgController);
