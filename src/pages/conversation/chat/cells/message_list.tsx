/*
 * Lays out a chat's history: HistoryView does the listing, and each row is drawn by CellFor, with
 * a line for the time above it where the history asks for one. The remaining props go to
 * HistoryView untouched.
 */
import { observer } from "mobx-react-lite";
import { TownTime } from "@/core/town_time";
import type { ChatDetailRecordItemModel } from "@/model/chat/chat_detail_record_model";
import { HistoryView, type HistoryViewProps } from "@/widgets/history_view";
import type { ChatHistory } from "../chat_history";
import { ChatListHintView } from "./cell";
import { CellFor } from "./cell_for";

interface MessageListProps extends Omit<HistoryViewProps<ChatDetailRecordItemModel>, "list" | "children"> {
  history: ChatHistory;
}

/** What has been said, with the time above it after a pause. */
export const MessageList = observer(({ history, ...rest }: MessageListProps) => (
  <HistoryView list={history.list} {...rest}>
    {(message, index) => {
      // By index, not by message, as the answer depends on the row's place; null leaves the line
      // out.
      const time = history.timeAbove(index);
      return (
        <div className="flex flex-col gap-20 pb-20">
          {time !== null && <ChatListHintView>{new TownTime(time).formatDay("MM月DD日 HH:mm")}</ChatListHintView>}
          <CellFor message={message} />
        </div>
      );
    }}
  </HistoryView>
));
