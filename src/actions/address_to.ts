import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import type { ChatAddress } from "@/net/apis/chat_api";

interface Person {
  userId: number | null;
  /** At the message service. */
  hxId: string | null;
}

/** The sender and receiver of a chat message, which any page can send with it. */
export const addressTo = (
  { userId, hxId }: Person,
  about: Partial<Pick<ChatAddress, "resumeId" | "publishPostId">> = {},
): ChatAddress => ({
  from: find(ProfileController).userInfo?.hxUname ?? null,
  resumeId: null,
  publishPostId: null,
  ...about,
  targetUserIds: [String(userId ?? "")],
  to: [hxId ?? ""],
});
