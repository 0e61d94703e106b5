import { drafts } from "@/controller/drafts";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** For who wants to sign out. What they have written in chats goes with the login: if some of it still waits for a line, they are told. */
export async function signOut({ asks = false } = {}) {
  const title = drafts.isWaiting ? "有消息尚未发出，退出后将不再发送" : "";
  const isSure = !title && !asks;
  if (!isSure && !(await VelmoraDialog.showNormalAlert({ title, content: "确定退出登录吗？" }))) return;
  drafts.clear();
  find(ProfileController).loginOut();
}
