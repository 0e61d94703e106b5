/*
 * Renders a `ConversationList` as a paged list in which chats can be swiped for actions and
 * opened, while special rows only report their type to the parent. It keeps no state of its own:
 * pinning, collecting and deleting go to the list, whose changed rows come back through the
 * observer.
 */
import { observer } from "mobx-react-lite";
import type { ComponentProps } from "react";
import { PAID } from "@/actions/delete_chat";
import { AppNavigator } from "@/routes/app_navigator";
import { quote } from "@/shared/sentence";
import { PagedListView } from "@/widgets/paged_list_view";
import { type SwipeAction, SwipeRow } from "@/widgets/swipe_row";
import { type Conversation, type ConversationList, chatOf, isChat } from "./conversation_list";
import { ConversationRow, SpecialRow } from "./conversation_row";

interface Props extends Pick<ComponentProps<typeof PagedListView>, "emptyWidget"> {
  of: ConversationList;
  redFrom?: number;
  /** A row that leads to a list of its own has been tapped. */
  onSpecial: (chatType: string) => void;
}

/** Somebody's conversations. A band stands between the pinned ones and the others. */
export const ConversationListView = observer(({ of: list, redFrom, onSpecial, emptyWidget }: Props) => {
  // This is -1 when nothing is pinned, so no row gets the band. With the statuses 1, 1, 0 it is 1,
  // and the band goes under the second row.
  const lastPinned = list.rows.rows.findLastIndex(({ topStatus }) => topStatus === 1);
  return (
    // What the special rows tell may have changed meanwhile: notices have been seen, say.
    <PagedListView list={list.rows} isLive={list.renew} emptyWidget={emptyWidget}>
      {(row, index) => (
        <div className={index === lastPinned ? "border-b-10 border-ground" : ""}>
          {isChat(row) ? (
            <SwipeRow actions={actionsFor(list, row)}>
              <ConversationRow
                row={row}
                redFrom={redFrom}
                onTap={() => AppNavigator.toChatDetailPage(chatOf(row).with({ chatSessionId: row.id }))}
              />
            </SwipeRow>
          ) : (
            <SpecialRow row={row} onTap={() => onSpecial(row.chatType ?? "")} />
          )}
        </div>
      )}
    </PagedListView>
  );
});

/**
 * The delete question is left out for a paid chat because `messageDel` asks its own; with both,
 * the user would be asked twice.
 */
function actionsFor(list: ConversationList, row: Conversation): SwipeAction[] {
  const deletes = {
    title: "删除",
    icon: "assets/images/icon_msg_del.svg",
    question: row.tagType === PAID ? undefined : `确定删除与${quote(row.targetName ?? "")}的聊天吗？`, // that one asks everybody
    onTap: () => list.messageDel(row),
  };
  // The title names what a tap will do, not the present state. It tests `topStatus` just as
  // `messageTop` does, so the two have to change together.
  const pins = row.topStatus
    ? { title: "取消置顶", icon: "assets/images/icon_msg_un_topping.svg" }
    : { title: "置顶", icon: "assets/images/icon_msg_topping.svg" };
  const collects = row.collected
    ? { title: "取消收藏", icon: "assets/image_recruit/icon_msg_collect_s.png" }
    : { title: "收藏", icon: "assets/image_recruit/icon_msg_collect_n.png" };
  // Collecting is offered to recruiters only.
  return [
    deletes,
    ...(list.isRecruiter ? [{ ...collects, onTap: () => list.collect.run(row) }] : []),
    { ...pins, onTap: () => list.messageTop.run(row) },
  ];
}
