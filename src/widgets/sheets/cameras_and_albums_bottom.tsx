import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_view";
import { type MediaSource, pickPhoto, pickVideo } from "@/platform/media/media";
import { PermissionUtils } from "@/utils/permission_utils";
import { VelmoraToast } from "../velmora_toast";
import { SheetPanel } from "./base_bottom_widget";

const mayOpen = {
  camera: PermissionUtils.requestCameraPermission,
  album: PermissionUtils.requestAlbumPermission,
};

/** True when the user lets the app use the camera or the album; otherwise it is said. */
export async function askFor(source: MediaSource): Promise<boolean> {
  const isAllowed = await mayOpen[source]();
  if (!isAllowed) VelmoraToast.show("暂无权限");
  return isAllowed;
}

type Pick = (how: { from: MediaSource }) => Promise<File | null>;
const picker = (pick: Pick, from: MediaSource) => async () => ((await askFor(from)) ? pick({ from }) : null);

// Each hands back one file, or null when none was taken or the permission is missing.
export const selectImageFromGallery = picker(pickPhoto, "album");
export const captureImageWithCamera = picker(pickPhoto, "camera");
export const selectVideoFromGallery = picker(pickVideo, "album");
export const captureVideoWithCamera = picker(pickVideo, "camera");

export const chooseMediaSource = () => navigator.openSheet<MediaSource>(<MediaSourceSheet />);

/** One picture, from the camera or the album as the user likes. */
export async function camerasAndAlbumsDialog(): Promise<File | null> {
  const source = await chooseMediaSource();
  return source && (source === "camera" ? captureImageWithCamera() : selectImageFromGallery());
}

/** The same for one video. */
export async function camerasAndAlbumsVideoDialog(): Promise<File | null> {
  const source = await chooseMediaSource();
  return source && (source === "camera" ? captureVideoWithCamera() : selectVideoFromGallery());
}

function MediaSourceSheet() {
  const layer = useLayer();
  const row = "block h-70 w-full text-15 active:bg-ground";
  return (
    <SheetPanel radius={26}>
      <button type="button" className={row} onClick={() => layer.close("camera")}>
        拍照
      </button>
      <button type="button" className={`${row} border-t-[0.5px] border-[#DFDFDF]`} onClick={() => layer.close("album")}>
        从手机相册选择
      </button>
      <div className="h-8 bg-[#DFDFDF]" />
      <button type="button" className={`${row} text-[#037AFF]`} onClick={() => layer.close()}>
        取消
      </button>
      <div className="h-20" />
    </SheetPanel>
  );
}
