import { StorageManager } from "@/common/storage";
import { navigator } from "@/core/navigator";
import { anyText, id, record } from "@/core/record";
import { serverNow } from "@/core/server_time";
import type { ImMessage } from "@/platform/im/im_events";
import { ChatCallType } from "@/routes/page_modes";
import { ChatCustomEventType as Event } from "@/shared/chat_custom_event_type";

/** What the caller's phone sends. */
class Invitation extends record({ channelId: id, contactId: id, name: anyText, avatar: anyText, callId: anyText }) {}

/** In milliseconds: by then the caller has given up. */
const TIMEOUT = 60_000;

/** By its name: the table of message kinds is not in the start script. */
const isAboutCall = ({ body }: ImMessage) => String(body.customEvent).startsWith("send_call_");

/** Messages about calls since the call page was opened, which may miss some while it loads. */
let heard: ImMessage[] = [];
export const heardSinceRing = (): readonly ImMessage[] => heard;

/**
 * Opens the call page when somebody calls, on any screen; not during another call. Chat messages (`send_call_…`) start and end
 * a call, and `platform/rtc` connects the two by WebRTC.
 */
export function takeCalls(messages: readonly ImMessage[], me: string | null, now = serverNow()): void {
  if (navigator.layers.some(({ name }) => name === "/jobhunter/chat/chat_call_view")) {
    heard.push(...messages.filter(isAboutCall));
    return;
  }
  const last = messages.findLast(isAboutCall);
  if (last?.body.customEvent !== Event.sendCallInitiator || last.to !== me || now - last.time > TIMEOUT) return;
  // A call for the user's other role: the two sides of a chat always have different ones.
  if (last.ext.fromUserDignity === StorageManager.getUserInfoStorage()?.dignity) return;
  const { channelId, contactId, name, avatar, callId } = Invitation.fromJson(last.body.customExts);
  if (channelId === null || contactId === null) return;
  const arg = {
    callType: ChatCallType.accept,
    name,
    avatar,
    channelId,
    targetHxId: last.from,
    targetUserId: contactId,
    publishPostId: 0,
    callId,
  };
  heard = [];
  void navigator.open("/jobhunter/chat/chat_call_view", { arg });
}
