/*
 * Searches on submit and keeps the results for the view. A submit clears the old results, restarts
 * the paged list, which fetches through getSearchChatList, and then reloads the history. The first
 * page also brings the contacts; later pages add messages alone. An idle list stands for no search
 * at all, and both the view and backToHistory go by that. Contacts and messages are both turned
 * into Conversation, so one kind of row and one way into the chat serve them.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { idIn } from "@/core/json";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { PagedList, type PageReply } from "@/core/paged_list";
import { Task } from "@/core/task";
import { MessageChatSessionModelSessionListRecords as Conversation } from "@/model/message/message_chat_session_model";
import type {
  MessageSearchModelChatDetailsRecords,
  MessageSearchModelContactInfos,
} from "@/model/message/message_search_model";
import { granted } from "@/net/api_response";
import { MessageApi, PAGE_SIZE } from "@/net/apis/message_api";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { chatOf } from "../message/conversation_list";

/** Finds people by their names, and chats by what was written in them. */
export class ConversationSearchLogic implements Logic {
  /** What stands in the field, which need not be what was searched for. */
  text = "";
  /**
   * The trimmed words now searched for. Pages are fetched with them, and a late answer is known by
   * their having changed.
   */
  private searchContent = "";
  contacts: readonly Conversation[] = [];
  /** Idle before a search. */
  readonly chats = new PagedList<Conversation>(
    (page) => this.getSearchChatList(page),
    ({ msgId, id }) => msgId ?? id,
  );
  /** The server keeps it. */
  readonly history = new Loaded(() => granted(MessageApi.getSearchHistroyList()));

  constructor() {
    makeAutoObservable(this, { contacts: observableRef }, { autoBind: true });
  }

  onInit() {
    void this.history.load();
  }

  /**
   * Editing leaves the results standing; only an emptied field clears them.
   */
  onChanged(text: string) {
    this.text = text;
    if (text === "") this.clearData();
  }

  async onSubmitted(text: string) {
    // Has to come before the new words are set, since clearData empties searchContent as well.
    this.clearData();
    this.searchContent = text.trim();
    // Blanks alone count as no search: the list stays idle and nothing is sent.
    if (this.searchContent === "") return;
    await this.chats.restart();
    // The server adds the words to the history while searching, so the history is read again
    // afterwards, but not after a failure.
    if (this.chats.state !== "failed") await this.history.load();
  }

  /** An earlier search has left the field empty: going back, not deleting, leads to the history. */
  backToHistory(): boolean {
    if (this.text !== "" || this.chats.state === "idle") return false;
    this.clearData();
    return true;
  }

  private clearData() {
    this.searchContent = "";
    this.contacts = [];
    this.chats.clear();
  }

  private async getSearchChatList(page: number): Promise<PageReply<Conversation>> {
    // Kept from before the wait, because searchContent may change until the answer is there.
    const { searchContent } = this;
    const reply = await MessageApi.getSearchChatList(searchContent, page);
    // A refusal goes to the list as its failure, with the server's message, instead of being
    // thrown.
    if (!reply.isSuccess) return { failed: reply.msg };
    const { contactInfos, chatDetails } = reply.responseData ?? {};
    // An answer to older words, or after the field was emptied, comes too late.
    if (page === 1 && searchContent === this.searchContent) this.contacts = (contactInfos ?? []).map(ofContact);
    const { records, total } = chatDetails ?? {};
    // If PAGE_SIZE were 10 and the total 25, pages 1 and 2 would reach 10 and 20, and page 3 with
    // 30 would be the last. A missing total counts as 0 and ends the list at once.
    return { rows: (records ?? []).map(ofMessage), last: page * PAGE_SIZE >= (total ?? 0) };
  }

  readonly clearHistoryList = new Task(async (ask) => {
    // A no ends the task before anything is sent. The local history is emptied after the server
    // has granted the deletion, so a refusal leaves it on show.
    if (!(await ask(VelmoraDialog.showAlert({ content: "确认删除全部搜索内容？" })))) return;
    await ask(VelmoraLoading.during(granted(MessageApi.searchChatListDel())));
    this.history.set([]);
  });

  toChatInfo(found: Conversation) {
    AppNavigator.toChatDetailPage(chatOf(found));
  }
}

/**
 * targetHxId and positionName move to the names that message rows use, targetUsername and
 * targetPostName. A contact has no message, so msgId and msgText stay unset.
 */
const ofContact = (contact: MessageSearchModelContactInfos) => {
  const { targetUserId, targetName, targetAvatar, targetCompany, targetJob, resumeId, positionId } = contact;
  return new Conversation({
    targetUserId,
    targetName,
    targetAvatar,
    targetCompany,
    targetJob,
    resumeId,
    positionId,
    targetUsername: contact.targetHxId,
    targetPostName: contact.positionName,
  });
};

/** Here the ids of post and resume are texts. */
const ofMessage = (message: MessageSearchModelChatDetailsRecords) => {
  const { id, targetUserId, targetUsername, targetName, targetAvatar, targetCompany, targetJob } = message;
  const { targetPostName, msgId, msgText, msgTimestamp, positionId, resumeId } = message;
  return new Conversation({
    id,
    targetUserId,
    targetUsername,
    targetName,
    targetAvatar,
    targetCompany,
    targetJob,
    targetPostName,
    msgId,
    msgText,
    msgTimestamp,
    positionId: idIn(positionId),
    resumeId: idIn(resumeId),
  });
};
