/*
 * Asks in a sheet where the new avatar should come from and carries the answer out. The platform's
 * avatars have a page of their own; camera and album both lead through pickerPicture, which can
 * also be called directly, to an upload and then to the account. Leaving at any step, without a
 * way or a file, ends quietly and changes nothing.
 */
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { SheetTitle, useLayer } from "@/core/navigator_view";
import { UserApi } from "@/net/apis/user_api";
import type { Transfer } from "@/platform/media/transfer";
import { saveDetail } from "@/utils/save_detail";
import { UploadUtils } from "@/utils/upload_utils";
import { VelmoraLoading } from "../velmora_loading";
import { captureImageWithCamera, selectImageFromGallery } from "./cameras_and_albums_bottom";

type Way = "platform" | "camera" | "album";

/** Changes the avatar: one of the platform's, a photo, or a picture from the album. */
export async function showEditAvatar(): Promise<void> {
  const way = await navigator.openSheet<Way>(<Ways />);
  // The page is opened without waiting for it, so this promise settles at once; with a photo or
  // album picture it settles after pickerPicture is done.
  if (way === "platform") void navigator.open("/jobhunter/personal_info/choose_platform_avatar");
  else if (way) await pickerPicture(way === "camera");
}

/** Takes or picks a picture, stores it and makes it the account's avatar. */
export async function pickerPicture(isCamera: boolean): Promise<void> {
  const file = await (isCamera ? captureImageWithCamera() : selectImageFromGallery());
  // The loading display starts once there is a file, and hands over the transfer that the upload
  // works with.
  if (file) await VelmoraLoading.sending((transfer) => save(file, transfer));
}

async function save(file: File, transfer: Transfer) {
  const avatar = await UploadUtils.uploadHeadImage(file, transfer);
  // The account is updated with what the upload returns, so the upload comes first, and an empty
  // result stops before the account is touched.
  if (!avatar) return;
  await saveDetail(
    () => UserApi.updateJobDetails({ avatar }),
    () => find(ProfileController).updateAvatar(avatar),
  );
}

function Ways() {
  const layer = useLayer();
  // The cancel button passes null, which showEditAvatar takes as no choice.
  const entry = (way: Way | null, text: string, look = "") => (
    <button type="button" className={`block h-50 w-full text-14 presses-row ${look}`} onClick={() => layer.close(way)}>
      {text}
    </button>
  );
  const line = "border-t-[0.5px] border-[#DFDFDF]";
  return (
    <div className="sheet-panel px-8 pb-[max(env(safe-area-inset-bottom,0px),calc(8*var(--spacing)))]">
      <SheetTitle className="sr-only">修改头像</SheetTitle>
      <div className="overflow-hidden rounded-14 bg-[#F8F8F8]">
        {entry("platform", "平台头像")}
        {entry("camera", "拍照", line)}
        {entry("album", "从手机相册选择", line)}
      </div>
      <div className="mt-8 overflow-hidden rounded-14 bg-white">{entry(null, "取消", "text-[#037AFF]")}</div>
    </div>
  );
}
