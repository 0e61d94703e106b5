import type { Dignity } from "../../src/shared/codes.ts";
import { kindOf } from "./message_kinds.ts";
import type { Message } from "./world.ts";

/** Why the app itself calls an interview off. The reasons are stored, and known by these words: they stay as they are. */
export const CALLED_OFF = {
  left: "招聘者已不再负责招聘",
  closed: "招聘者账号已被封禁",
  gone: "招聘者已注销账号",
  moved: "招聘者已重新邀约",
  banned: "求职者账号已被封禁",
};

/** A message in one line, as the lists show it to one of the two. */
export function messageInWords({ type, body, by }: Message, reader: Dignity): string {
  if (type === "img") return "[图片]";
  if (type === "audio") return "[语音]";
  if (type === "txt") return String(body.msg);
  // Said in their name, though they have not done it.
  if (Object.values(CALLED_OFF).includes(Object(body.customExts).interviewCancelReason)) return "面试已取消";
  const { changes } = Object(body.customExts);
  if (changes) return `面试${changes}${by === reader ? "" : "，请确认"}`;
  if (Object(body.customExts).isAgreed === true) return by === reader ? "您更新了面试信息" : "对方更新了面试信息";
  const { words = "" } = kindOf(body.customEvent);
  return typeof words === "string" ? words : words[by === reader ? 0 : 1];
}
