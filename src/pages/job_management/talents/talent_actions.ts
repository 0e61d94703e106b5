import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import type { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import { ChatArgModel } from "@/model/chat_arg_model";
import { granted } from "@/net/api_response";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { ChatCard, PropApi } from "@/net/apis/prop_api";
import { imClient } from "@/platform/im/im_client";
import { ConversationsUpdated } from "@/platform/im/im_events";
import { AppNavigator } from "@/routes/app_navigator";
import { InappropriateType } from "@/shared/codes";
import { ChatExchangePostBottomView } from "@/widgets/posts/choose_own_post";
import { showImproperReason } from "@/widgets/talents/improper_reason";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/*
 * What a recruiter does about a talent, wherever the talent is seen. It is told by an `UpdateTalentEvent`: lists follow it
 * with `followTalents`.
 */

const tell = (userId: number, change: UpdateTalentEvent["change"]) =>
  EventBusController.eventBus.fire(new UpdateTalentEvent(userId, change));

/** What opens the chat with a talent: the facts are the talent's, the company and job are the recruiter's own. */
export function talentChat(talent: Omit<Partial<ChatArgModel>, "targetCompany" | "targetJob">): ChatArgModel {
  const { companyName, outPost } = find(ProfileController).userInfo ?? {};
  return new ChatArgModel({ ...talent, targetCompany: companyName ?? "", targetJob: outPost ?? "" });
}

/** A first chat is about one of the recruiter's posts, which they choose where none is known; null when they do not. */
async function aboutPost(chat: ChatArgModel): Promise<ChatArgModel | null> {
  if (chat.publishPostId) return chat;
  const post = await ChatExchangePostBottomView.show(null, "请先发布职位");
  return post && chat.with({ publishPostId: post.id });
}

interface Acquaintance {
  /** Their name and face are hidden. */
  isMasked: boolean;
  hasTalked: boolean;
}

/** Opens the chat with a talent. Whoever is masked costs a chat of a chat card, once; whoever is shown costs nothing. */
export const chatWithTalent = () =>
  new Task(async (ask, chat: ChatArgModel, { isMasked, hasTalked }: Acquaintance) => {
    const talentId = chat.targetUserId;
    if (!talentId) return;
    const about = hasTalked && !isMasked ? chat : await ask(aboutPost(chat));
    if (!about) return;
    const check = () => VelmoraLoading.during(granted(PropApi.checkChatActive(talentId)));
    const card = isMasked ? await ask(check()) : ChatCard.ready;
    if (card === ChatCard.toActivate) void navigator.open("/job_management/prop_chat_use_select");
    if (card === ChatCard.toBuy) void navigator.open("/job_management/prop/chat");
    if (card !== ChatCard.ready) return;
    if (isMasked) {
      if (!(await ask(navigator.isAtHand("/jobhunter/chat/chat_view")))) return;
      await VelmoraLoading.during(granted(PropApi.propUse(talentId)));
      tell(talentId, { isFirstChat: false });
      await ask(null);
    }
    AppNavigator.toChatDetailPage(about);
  });

/** Asks why a talent does not suit a post (0: any), and tells the server; status 0 takes the mark back. */
export const inappropriateTalent = ({ saysDone = false } = {}) =>
  new Task(async (ask, jobUserId: number, positionId: number, status: 0 | 1 = 1) => {
    const reason = status === 1 ? await ask(showImproperReason()) : "";
    if (reason === null) return;
    const about = { jobUserId, positionId, reason };
    const saved = CorrelationApi.savaInappropriate(status, InappropriateType.talent, about);
    await VelmoraLoading.during(granted(saved)); // the lists are told though this page has closed
    tell(jobUserId, { inappropriate: status, positionId });
    if (saysDone) VelmoraToast.show("设置成功");
  });

interface Listed {
  userId: number | null;
  /** The recruiter's post for which they are listed; none for any. */
  positionId: number | null;
  with(change: { isFirstChat: boolean }): this;
}

/** What is done about a talent anywhere shows in this list. Returns what ends it. */
export const followTalents = <T extends Listed>(list: Pick<PagedList<T>, "update">) =>
  EventBusController.eventBus.on(UpdateTalentEvent, ({ userId, change }) =>
    list.update((talent) => {
      if (talent.userId !== userId || "collected" in change) return talent;
      if ("isFirstChat" in change) return talent.with(change);
      const isMeant = change.positionId === 0 || change.positionId === (talent.positionId ?? 0);
      return change.inappropriate === 1 && isMeant ? null : talent;
    }),
  );

interface Renewing {
  rows: readonly { userName: string | null }[];
  refreshSilently(): Promise<unknown>;
}

/**
 * What a talent changes of themselves, or keeps from recruiters now, shows in these lists at once; who hides and shows
 * themselves again comes back. Returns what ends it.
 */
export const followResumes = (lists: () => readonly Renewing[]) => {
  const followed = new Set<string>();
  return imClient.events.on(ConversationsUpdated, (news) => {
    const { changed } = news;
    const isShown = lists().some(({ rows }) => rows.some(({ userName }) => news.isAbout(userName)));
    if (isShown && changed) followed.add(changed);
    if (isShown || (changed && followed.has(changed))) for (const list of lists()) void list.refreshSilently();
  });
};
