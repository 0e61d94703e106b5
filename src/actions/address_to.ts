import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import type { ChatAddress } from "@/net/apis/chat_api";

interface Person {
  userId: number | null;
  /** At the message service. */
  hxId: string | null;
}

/** Reaches one person from any page; their chat, open or not, shows the message when it comes back from the service. */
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
