/*
 * Shows a search field with either the history or the results below it. The state of the chat list
 * decides: idle shows the history, anything else the results, including loading and failure. The
 * parts below the field look up the same logic as the page, so a tap on an old search starts it
 * there and the page switches over.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useBackHandler, useLogic } from "@/core/navigator_hooks";
import { NoDataType, NoDataWidget } from "@/widgets/no_data_widget";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { SearchHistory } from "@/widgets/search_history";
import { VelmoraSearchBar } from "@/widgets/velmora_search_bar";
import { ConversationRow } from "../message/conversation_row";
import { ConversationSearchLogic } from "./conversation_search_logic";

export const ConversationSearchPage = observer(() => {
  const logic = useLogic(ConversationSearchLogic);
  // Answers true when it has cleared an earlier search, so that the user stays on the page, and
  // false when the page may close.
  useBackHandler(logic.backToHistory);
  return (
    <Page title="消息搜索" scrolls={false}>
      <div className="shrink-0 px-16 pt-6 pb-8">
        <VelmoraSearchBar
          autoFocus
          hintText="搜索联系人、聊天记录"
          value={logic.text}
          onChange={logic.onChanged}
          onSubmitted={logic.onSubmitted}
        />
      </div>
      {logic.chats.state === "idle" ? <History /> : <Found />}
    </Page>
  );
});

const History = observer(() => {
  const { history, clearHistoryList, onSubmitted } = useLogic(ConversationSearchLogic);
  // A tapped keyword goes straight to onSubmitted and leaves the field empty, which is how
  // backToHistory tells it from a typed search. Until the history is loaded its value is null, and
  // no keywords are shown.
  return (
    <div className="min-h-0 flex-1 scrolls-y px-16">
      <SearchHistory keywords={history.value ?? []} onTap={onSubmitted} onClear={clearHistoryList.run} />
    </div>
  );
});

const Found = observer(() => {
  const { chats, contacts, toChatInfo } = useLogic(ConversationSearchLogic);
  // onSubmitted has already started the list when this comes on, so a refresh at the start would
  // fetch the first page twice. The empty notice also needs contacts to be empty, since a name may
  // match where no message does.
  return (
    <PagedListView
      list={chats}
      canRefresh={false}
      refreshOnStart={false}
      emptyWidget={
        contacts.length === 0 && (
          <div className="absolute inset-0">
            <NoDataWidget type={NoDataType.NO_SEAERCH_DATA} title="没有找到相关内容" />
          </div>
        )
      }
      header={
        <>
          {contacts.length > 0 && (
            <section>
              <Heading>联系人</Heading>
              {contacts.map((contact) => (
                <ConversationRow key={contact.targetUserId} row={contact} onTap={() => toChatInfo(contact)} />
              ))}
            </section>
          )}
          {chats.rows.length > 0 && <Heading>聊天记录</Heading>}
        </>
      }
    >
      {(chat) => <ConversationRow row={chat} onTap={() => toChatInfo(chat)} />}
    </PagedListView>
  );
});

/**
 * The heading sticks within its parent: the one for contacts sits in a section and scrolls away
 * with it, making room for the next.
 */
const Heading = ({ children }: { children: ReactNode }) => (
  <h2 className="sticky top-0 z-1 bg-white px-20 py-10 text-14 font-medium">{children}</h2>
);

export const ConversationSearchBinding = binding(ConversationSearchPage, ConversationSearchLogic);
