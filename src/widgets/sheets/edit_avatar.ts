import { saveDetail } from "@/actions/save_detail";
import { UploadUtils } from "@/actions/upload_utils";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { UserApi } from "@/net/apis/user_api";
import type { Transfer } from "@/platform/media/transfer";
import { VelmoraLoading } from "../velmora_loading";
import { chooseAction } from "./action_sheet";
import { captureImageWithCamera, selectImageFromGallery } from "./cameras_and_albums_bottom";

/** Changes the avatar: one of the platform's, a photo, or a picture from the album. */
export async function showEditAvatar(): Promise<void> {
  const way = await chooseAction("修改头像", [
    ["platform", "平台头像"],
    ["camera", "拍照"],
    ["album", "从手机相册选择"],
  ]);
  if (way === "platform") void navigator.open("/jobhunter/personal_info/choose_platform_avatar");
  else if (way) await pickerPicture(way === "camera");
}

/** Takes or picks a picture, stores it and makes it the account's avatar. */
export async function pickerPicture(isCamera: boolean): Promise<void> {
  const file = await (isCamera ? captureImageWithCamera() : selectImageFromGallery());
  if (file) await VelmoraLoading.sending((transfer) => save(file, transfer));
}

async function save(file: File, transfer: Transfer) {
  const avatar = await UploadUtils.uploadHeadImage(file, transfer);
  if (!avatar) return;
  await saveDetail(
    () => UserApi.updateJobDetails({ avatar }),
    () => find(ProfileController).updateAvatar(avatar),
  );
}
