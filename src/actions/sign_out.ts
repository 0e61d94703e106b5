import { drafts } from "@/controller/drafts";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** For who wants to sign out. What they have written goes with the login: if some of it is still unsent, they are told. */
export async function signOut({ asks = false } = {}) {
  const unsent = [drafts.isWaiting && "未发出的消息", drafts.areBegun && "草稿"].filter(Boolean).join("和");
  const title = unsent && `${unsent}会丢失`;
  const isSure = !title && !asks;
  if (!isSure && !(await VelmoraDialog.showNormalAlert({ title, content: "确定退出登录吗？" }))) return;
  drafts.clear();
  find(ProfileController).loginOut();
}
