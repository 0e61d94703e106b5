import { PermissionUtils } from "@/actions/permission_utils";
import { navigator } from "@/core/navigator";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { VelmoraLog } from "@/core/velmora_logger";
import { type MediaSource, pickPhoto, pickPhotos, pickVideo } from "@/platform/media/media";
import { permissions } from "@/platform/permissions/permissions";
import { VelmoraToast } from "../velmora_toast";
import { SheetPanel } from "./base_bottom_widget";

void permissions.status("camera"); // known by the time of a tap that opens it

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

const picker = (pick: Pick, from: MediaSource, what: string) => async () => {
  if (!(await askFor(from))) return null;
  const file = await pick({ from });
  const how = from === "camera" ? "拍摄" : "选择";
  VelmoraLog.d(file ? `${how}的${what}路径：${file.name}` : `没有${how}${what}。`);
  return file;
};

// Each hands back one file, or null when none was taken or the permission is missing.
export const selectImageFromGallery = picker(pickPhoto, "album", "图片");
export const captureImageWithCamera = picker(pickPhoto, "camera", "照片");
export const selectVideoFromGallery = picker(pickVideo, "album", "视频");
export const captureVideoWithCamera = picker(pickVideo, "camera", "视频");

const chooseMediaSource = () => navigator.openSheet<MediaSource>(<MediaSourceSheet />);

/** One picture, from the camera or the album as the user likes. */
export async function camerasAndAlbumsDialog(): Promise<File | null> {
  const source = await chooseMediaSource();
  return source && (source === "camera" ? captureImageWithCamera() : selectImageFromGallery());
}

/** The same, but any number from the album. */
export async function choosePhotos(): Promise<File[]> {
  const source = await chooseMediaSource();
  if (source === "album") return (await askFor("album")) ? pickPhotos() : [];
  return [source && (await captureImageWithCamera())].filter((file) => file !== null);
}

/** One video. */
export async function camerasAndAlbumsVideoDialog(): Promise<File | null> {
  const source = await chooseMediaSource();
  return source && (source === "camera" ? captureVideoWithCamera() : selectVideoFromGallery());
}

function MediaSourceSheet() {
  const layer = useLayer();
  const row = "block h-70 w-full text-15 presses-row";
  return (
    <SheetPanel radius={26}>
      <LayerTitle className="sr-only">拍照或从相册选择</LayerTitle>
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
