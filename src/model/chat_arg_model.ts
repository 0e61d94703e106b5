import { anyText, id, record } from "@/core/record";

/** What opens a chat: who the other side is, and about which post. */
export class ChatArgModel extends record({
  targetUserId: id,
  targetHxId: anyText,
  targetName: anyText,
  targetCompany: anyText,
  targetAvatar: anyText,
  targetJob: anyText,
  resumeId: id,
  publishPostId: id,
  targetPostName: anyText,
  chatSessionId: id,
}) {}
