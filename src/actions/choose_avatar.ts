import { authenticatedAvatarDialog } from "@/widgets/sheets/authenticated_avatar_dialog";
import { choosePicture } from "./choose_picture";
import { UploadUtils } from "./upload_utils";

/**
 * The address of a new avatar, already stored. Who has none yet is offered the platform's; a photo is there for everybody.
 */
export async function chooseAvatar(hasOne: boolean): Promise<string | null> {
  const wish = hasOne ? { avatar: null } : await authenticatedAvatarDialog();
  if (!wish) return null;
  return wish.avatar || choosePicture(UploadUtils.uploadHeadImage);
}
