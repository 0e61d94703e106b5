import { StorageManager } from "@/common/storage";
import { navigator } from "@/core/navigator";
import { anyText, id, record } from "@/core/record";
import { serverNow } from "@/core/server_time";
import { ChatCustomEventType as Event } from "@/model/chat/chat_custom_event_type";
import type { ImMessage } from "@/platform/im/im_events";
import { ChatCallType } from "@/routes/page_modes";

/** What somebody who calls says about themselves. */
class Invitation extends record({ channelId: id, contactId: id, name: anyText, avatar: anyText, callId: anyText }) {}

/** By then the one who calls has given up. */
const PATIENCE = 60_000;

const isAboutCall = ({ body }: ImMessage) => String(body.customEvent).startsWith("send_call_");

/** What has been said about calls since one was opened: it may have ended before its page was there. */
let heard: ImMessage[] = [];
export const heardSinceRing = (): readonly ImMessage[] => heard;

/**
 * A call is a page that both phones have open, and this opens it where the other one is, on any screen; during a call nobody else
 * comes through. The chat's `send_call_…` events let it ring and end; `platform/rtc` carries the sound from browser to browser,
 * and its signals go over the message service's line.
 */
export function takeCalls(messages: readonly ImMessage[], me: string | null, now = serverNow()): void {
  if (navigator.layers.some(({ name }) => name === "/jobhunter/chat/chat_call_view")) {
    heard.push(...messages.filter(isAboutCall));
    return;
  }
  const last = messages.findLast(isAboutCall);
  if (last?.body.customEvent !== Event.sendCallInitiator || last.to !== me || now - last.time > PATIENCE) return;
  // The two of a chat have different roles: this one calls the user in the role that is not signed in.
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
