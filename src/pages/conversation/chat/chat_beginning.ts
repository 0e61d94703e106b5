import { offerNoticesAtHome } from "@/actions/offer_notices";
import { EventBusController, UpdateTalentEvent } from "@/common/event_model";
import { isTooLate, TooLate } from "@/controller/delivery";
import { drafts, type OnItsWay } from "@/controller/drafts";
import type { ChatSendCallBackModel } from "@/model/chat/chat_session_model";
import type { ChatFirstModel } from "@/model/chat_first_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import { phoneNotices } from "@/platform/notices/phone_notices";
import { localKey } from "./chat_history";
import type { ChatSendController } from "./chat_send_controller";
import { fileterGreet, jobCard } from "./job_card";

/** How the two of a chat stand: refused once the other one is gone. */
export function askHowTheyStand({
  userInfo,
  argModel,
  isJobSeeker,
}: ChatSendController): Promise<ApiResponse<ChatFirstModel>> {
  const { dignity, userId } = userInfo ?? {};
  const [own, other] = [String(userId ?? ""), String(argModel.targetUserId ?? "")];
  const [jobSeeker, recruiter] = isJobSeeker ? [own, other] : [other, own];
  return ChatApi.isFirstChat(String(dignity ?? ""), jobSeeker, recruiter);
}

/** Learns how the two stand, and greets where they have never talked. Another try goes on from wherever this one has come. */
export async function beginChat(chat: ChatSendController): Promise<ChatFirstModel> {
  const { history } = chat;
  const { chatSessionId: known } = chat.argModel;
  history.sessionId ??= known;
  const rows = known === null ? null : history.list.refresh(); // need not wait for the answer below
  const first = await granted(askHowTheyStand(chat));
  history.sessionId = first.chatSessionId;
  await (rows && first.chatSessionId === known ? rows : history.list.refresh());
  await greet(chat, first);
  if (phoneNotices.isOnIphonesScreen) void offerNoticesAtHome();
  return first;
}

/** The first that a chat holds is what it is about, and a greeting. Both go out, also when the page or the app closes. */
async function greet(chat: ChatSendController, first: ChatFirstModel) {
  const { history, onItsWay, outbox, isJobSeeker } = chat;
  const { targetUserId } = chat.argModel;
  const left: OnItsWay[] = [];
  for (const one of drafts.left(targetUserId).filter(({ isFirst }) => isFirst)) {
    if (!isTooLate(one.at)) left.push(one);
    else if (first.isFirstChat || one.card)
      drafts.end(one, true); // whoever opens the chat greets anew
    else void onItsWay.sendText(one);
  }
  if (first.isFirstChat && !chat.page?.isOpen && isTooLate(outbox.wantedAt)) throw new TooLate();
  const parts = left.length > 0 || !first.isFirstChat ? left : await firstWords(chat, first);
  const end = history.timeOfFirst();
  const sent: Promise<ChatSendCallBackModel>[] = [];
  for (const [nth, part] of parts.entries())
    sent.push(onItsWay.send(part, { msgTimestamp: end - parts.length + nth }, sent.at(-1) ?? Promise.resolve()));
  const [answer] = await Promise.all(sent);
  if (!answer) return;
  history.sessionId = Number(answer.chatSessionId);
  if (isJobSeeker) void offerNoticesAtHome();
  else if (targetUserId) EventBusController.eventBus.fire(new UpdateTalentEvent(targetUserId, { isFirstChat: false }));
}

/** Nobody is sent a card or a greeting with gaps for what got lost. */
async function firstWords(chat: ChatSendController, { greetings }: ChatFirstModel): Promise<OnItsWay[]> {
  await Promise.all([chat.post.known(), chat.resume.known()]);
  chat.outbox.mustBeOwn();
  const { postInfoModel: post, resumeNoteModel: resume, userInfo: user, address } = chat;
  const card = { key: localKey(), card: jobCard(post, resume), address, isFirst: true };
  if (!greetings || !user) return [card];
  return [card, { key: localKey(), text: fileterGreet(greetings, post, resume, user), address, isFirst: true }];
}
