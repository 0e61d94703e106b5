import { observer } from "mobx-react-lite";
import { PagedListView } from "@/widgets/paged_list_view";
import { type ConversationList, isChat } from "./conversation_list";
import { ConversationRow, SpecialRow } from "./conversation_row";

interface Props {
  of: ConversationList;
  redFrom?: number;
  /** A row that leads to a list of its own has been tapped. */
  onSpecial: (chatType: string) => void;
}

/** Somebody's conversations. A band stands between the pinned ones and the others. */
export const ConversationListView = observer(({ of: list, redFrom, onSpecial }: Props) => {
  const lastPinned = list.rows.rows.findLastIndex(({ topStatus }) => topStatus === 1);
  return (
    <PagedListView list={list.rows}>
      {(row, index) => (
        <div className={index === lastPinned ? "border-b-10 border-ground" : ""}>
          {isChat(row) ? (
            <ConversationRow row={row} redFrom={redFrom} onTap={() => list.openChat(row)} />
          ) : (
            <SpecialRow row={row} onTap={() => onSpecial(row.chatType ?? "")} />
          )}
        </div>
      )}
    </PagedListView>
  );
});
