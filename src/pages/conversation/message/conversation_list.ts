import { makeAutoObservable } from "mobx";
import { DELETES_PAID, deleteChat, PAID } from "@/actions/delete_chat";
import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { Layer } from "@/core/layer";
import { find } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { pause } from "@/core/pause";
import { Task } from "@/core/task";
import { ChatArgModel } from "@/model/chat_arg_model";
import type { MessageChatSessionModelSessionListRecords as Conversation } from "@/model/message/message_chat_session_model";
import { granted } from "@/net/api_response";
import { MessageApi, type MessageListFilter, PAGE_SIZE } from "@/net/apis/message_api";
import { pageOf } from "@/net/list_reply";
import { collectTalent } from "@/pages/job_management/talents/collect_talent";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated, MessagesRead, MessagesReceived } from "@/platform/im/im_events";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";

export type { Conversation };

/** Between two looks at the server, however much is said meanwhile. */
const PAUSE = 300;
const RETRY = 2000;

/** The others are rows that lead to a list of their own. */
export const isChat = ({ chatType }: Conversation) => chatType === "singleChat";

/** What opens the chat of a row. */
export function chatOf(row: Conversation): ChatArgModel {
  const { targetUsername: targetHxId, positionId: publishPostId, targetUserId, resumeId } = row;
  const { targetName, targetCompany, targetJob, targetAvatar, targetPostName } = row;
  const person = { targetUserId, targetHxId, targetName, targetCompany, targetJob, targetAvatar };
  return new ChatArgModel({ ...person, resumeId, publishPostId, targetPostName });
}

/** Conversations, the pinned ones first, as the server has them at any moment while their page is open. */
export class ConversationList {
  readonly isRecruiter = find(ProfileController).roleType === RoleType.Recruitment;
  readonly rows = new PagedList<Conversation>(
    (page) =>
      pageOf(MessageApi.getMessageList(page, this.filter), ({ sessionList, topSessionList }) => ({
        rows: [...(page === 1 ? (topSessionList ?? []) : []), ...(sessionList?.records ?? [])],
        last: page * PAGE_SIZE >= (sessionList?.total ?? 0),
      })),
    (row) => (isChat(row) ? row.id : row.chatType),
  );
  private readonly page = Layer.making;
  /** So many rows may have changed since the server was last asked. */
  private changed = 0;
  private isRenewing = false;

  /** Made by a page's logic, it belongs to that page. */
  constructor(public filter: MessageListFilter = {}) {
    makeAutoObservable<this, "page" | "changed" | "isRenewing">(
      this,
      { rows: false, page: false, changed: false, isRenewing: false },
      { autoBind: true },
    );
    this.page?.whileOpen(
      imClient.events.on(MessagesReceived, ({ messages }) => this.renew(messages.length)),
      imClient.events.on(MessagesRead, ({ ids }) => this.showRead(ids)),
      EventBusController.eventBus.on(UpdateTalentEvent, this.followTalent),
      imClient.events.on(ConversationsUpdated, ({ read }) => this.clearUnread(read) || void this.renew()),
    );
  }

  sift(filter: MessageListFilter) {
    this.filter = filter;
    void this.rows.restart();
  }

  /** What something is said in moves to the top: so many first rows are new. Without a number any row may be. */
  async renew(count = Number.POSITIVE_INFINITY) {
    this.changed += count;
    if (this.isRenewing) return;
    this.isRenewing = true;
    while (this.changed > 0 && this.page?.isOpen) {
      const { changed } = this;
      this.changed = 0;
      const pages = Math.floor(changed / PAGE_SIZE) + 1;
      const losesRows = this.filter.msgType === "unread" && Number.isFinite(pages);
      const isDone = await (losesRows ? this.keepUp(pages) : this.rows.refreshSilently(pages));
      if (!isDone) this.changed += changed;
      await pause(isDone ? PAUSE : RETRY);
    }
    this.isRenewing = false;
  }

  /** For chats that leave their list once they are read: they stay in their places, and show what was answered. */
  private async keepUp(pages: number): Promise<boolean> {
    const all = { ...this.filter, msgType: "all" };
    const ask = Array.from({ length: pages }, (_, at) => MessageApi.getMessageList(at + 1, all));
    const replies = await Promise.all(ask);
    const rows = replies.flatMap(({ responseData: found }) => [
      ...(found?.topSessionList ?? []),
      ...(found?.sessionList?.records ?? []),
    ]);
    const newest = new Map(rows.map((row) => [row.id, row]));
    this.rows.update((row) => (isChat(row) && newest.get(row.id)) || row);
    await this.rows.loadNewer();
    return replies.every(({ isSuccess }) => isSuccess);
  }

  /** The other side has read the last words. */
  private showRead(ids: readonly string[]) {
    this.learn((row) => (row.msgStatus === 0 && ids.includes(row.msgId ?? "") ? row.with({ msgStatus: 1 }) : row));
  }

  /** False when no row here is the chat that was read: it may have been set aside, and counts in another row. */
  private clearUnread(name: string | null): boolean {
    this.learn((row) => (row.targetUsername === name && row.unReadNum ? row.with({ unReadNum: 0 }) : row));
    return this.rows.rows.some(({ targetUsername }) => targetUsername !== null && targetUsername === name);
  }

  private followTalent({ userId, change }: UpdateTalentEvent) {
    if (!("collected" in change)) return;
    this.learn((row) => (row.targetUserId === userId ? row.with(change) : row));
  }

  /** An answer of the server's that is on its way may be older than this. */
  private learn(change: (row: Conversation) => Conversation) {
    this.rows.update(change);
    if (this.isRenewing) this.changed++;
  }

  readonly messageTop = new Task(
    async (ask, { id, topStatus }: Conversation) => {
      const status = topStatus ? 0 : 1;
      await ask(granted(MessageApi.messageTop(id ?? 0, status)));
      VelmoraToast.show(status === 1 ? "置顶成功" : "取消置顶成功");
      void this.renew();
    },
    { busy: "" },
  );

  /** Keeps the talent among the recruiter's favourites, or no longer. */
  readonly collect = new Task(
    async (_, { targetUserId, positionId, collected }: Conversation) => {
      const status = collected ? 0 : 1;
      await collectTalent(targetUserId ?? 0, positionId, status);
      VelmoraToast.show(status === 1 ? "收藏成功" : "取消收藏成功");
    },
    { busy: "" },
  );

  async messageDel(row: Conversation) {
    if (row.tagType !== PAID || (await VelmoraDialog.showNormalAlert({ content: DELETES_PAID })))
      await this.deletion.run(row);
  }

  private readonly deletion = new Task(
    async (ask, { id, targetUsername, targetUserId, tagType }: Conversation) => {
      await ask(deleteChat(targetUsername, targetUserId, tagType));
      this.rows.update((row) => (row.id === id ? null : row));
      VelmoraToast.say("删除成功");
      void this.renew();
    },
    { busy: "" },
  );
}
