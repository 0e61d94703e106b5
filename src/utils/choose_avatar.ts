import { authenticatedAvatarDialog } from "@/widgets/sheets/authenticated_avatar_dialog";
import { camerasAndAlbumsDialog } from "@/widgets/sheets/cameras_and_albums_bottom";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { UploadUtils } from "./upload_utils";

/**
 * The address of a new avatar, already stored. Who has none yet is offered the platform's; a photo is there for everybody.
 */
export async function chooseAvatar(hasOne: boolean): Promise<string | null> {
  const wish = hasOne ? { avatar: null } : await authenticatedAvatarDialog();
  if (!wish) return null;
  if (wish.avatar) return wish.avatar;
  const file = await camerasAndAlbumsDialog();
  return file && VelmoraLoading.sending((transfer) => UploadUtils.uploadHeadImage(file, transfer));
}
