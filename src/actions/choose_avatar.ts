import { authenticatedAvatarDialog } from "@/widgets/sheets/authenticated_avatar_dialog";
import { choosePicture } from "./choose_picture";
import { UploadUtils } from "./upload_utils";

/** Lets the user choose a new avatar: a photo, or one of the platform's if they have none yet. Resolves to its address. */
export async function chooseAvatar(hasOne: boolean): Promise<string | null> {
  const wish = hasOne ? { avatar: null } : await authenticatedAvatarDialog();
  if (!wish) return null;
  return wish.avatar || choosePicture(UploadUtils.uploadHeadImage);
}
