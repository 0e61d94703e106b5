/*
 * Shows the list of NotInterestedLogic as ordinary conversation rows and hands each tap back to
 * the logic. With a `redFrom` of 4, 「交换电话」 and 「交换微信」 stay faint, and red begins at 「面试邀请」.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { ConversationRow } from "../message/conversation_row";
import { NotInterestedLogic } from "./not_interested_logic";

export const NotInterestedPage = observer(() => {
  const { list, onTap } = useLogic(NotInterestedLogic);
  return (
    <Page title="不感兴趣的BOSS" scrolls={false}>
      <PagedListView list={list.rows}>
        {(row) => <ConversationRow row={row} redFrom={4} onTap={() => onTap(row)} />}
      </PagedListView>
    </Page>
  );
});

export const NotInterestedBinding = binding(NotInterestedPage, NotInterestedLogic);
