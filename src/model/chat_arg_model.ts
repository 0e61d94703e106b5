import { anyText, int, record } from "@/core/record";

/** What opens a chat: who the other side is, and about which post. */
export class ChatArgModel extends record({
  targetUserId: int,
  targetHxId: anyText,
  targetName: anyText,
  targetCompany: anyText,
  targetAvatar: anyText,
  targetJob: anyText,
  resumeId: int,
  publishPostId: int,
  targetPostName: anyText,
  chatSessionId: int,
}) {}
