/*
 * Lays out sample images in labelled rows, with three buttons below that lead to a picture viewer,
 * a video player and a scanner. The rows are drawn from fixed addresses and hold no state. The
 * work behind the buttons runs on a tap: the video and the scan each wait for a result before they
 * go on, while the viewer is handed its pictures at once.
 */
import type { ReactNode } from "react";
import { navigator } from "@/core/navigator";
import { pickVideo } from "@/platform/media/media";
import { NetImageDefaultStyle, SourceType, VelmoraImage } from "./velmora_image";
import { VelmoraLongButton } from "./velmora_long_button";
import { VelmoraToast } from "./velmora_toast";

export const title = "图片";

const AVATAR = "/storage/drawn/avatar/f12.svg";
const SCENE = "/storage/drawn/scene/office-1.svg";

/**
 * The first entry comes out as /storage/drawn/scene/office-1.svg, the same address as SCENE.
 */
const ALBUM = ["office-1", "tea-2", "street-3"].map((name) => `/storage/drawn/scene/${name}.svg`);

/**
 * Without a video nothing opens. A picked one is wrapped in an object URL, because the player page
 * is given an address and not the file itself.
 */
const play = async () => {
  const video = await pickVideo({ from: "album" });
  if (video) void navigator.open("/VideoPlayerPage", { url: URL.createObjectURL(video) });
};

/**
 * The toast waits for what the scanner page hands back; if opening it fails, the rejection skips
 * the toast.
 */
const scan = async () => VelmoraToast.show(await navigator.open("/job_management/scanQrCode"));

/**
 * The label keeps its width however wide the children are, so that the pictures of all rows start
 * at the same left edge.
 */
const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex items-center gap-12">
    <span className="w-56 shrink-0 text-12 text-ink-faint">{label}</span>
    {children}
  </div>
);

export default () => (
  <div className="flex flex-col gap-12">
    <Row label="图标">
      <VelmoraImage source="assets/images/search.svg" width={14} />
      <VelmoraImage source="assets/images/location.svg" width={14} height={18} color="var(--color-brand)" />
      <VelmoraImage source="assets/images/logo.svg" width={40} height={40} />
    </Row>
    <Row label="头像">
      {VelmoraImage.userAvatar(AVATAR, { width: 44, height: 44, isOnline: true, onLineSize: 8 })}
      {VelmoraImage.userAvatar(AVATAR, { width: 44, height: 44, isFiltered: true })}
      {VelmoraImage.userAvatar("", { width: 44, height: 44 })}
      {VelmoraImage.userAvatar("/missing.png", { width: 44, height: 44 })}
    </Row>
    <Row label="公司">
      {VelmoraImage.companyLogo("/storage/drawn/logo/1-%E6%B1%90.svg", { width: 48, height: 48, radius: 12 })}
      {VelmoraImage.companyLogo("", { width: 48, height: 48, radius: 12 })}
    </Row>
    <Row label="网络">
      <VelmoraImage source={SCENE} sourceType={SourceType.NETIMAGE} width={90} height={60} fit="cover" radius={8} />
      <VelmoraImage source={SCENE} sourceType={SourceType.VIDEO_THUBNAI} width={90} height={60} fit="cover" />
      <VelmoraImage
        source="/missing.png"
        sourceType={SourceType.NETIMAGE}
        netImageDefaultStyle={NetImageDefaultStyle.COMPANY_LOGO}
        width={60}
        height={60}
      />
    </Row>
    <div className="grid grid-cols-3 gap-10">
      <VelmoraLongButton
        title="查看大图"
        onPressed={() => navigator.open("/PictureViewerPage", { urls: ALBUM, index: 1 })}
      />
      <VelmoraLongButton title="播放视频" onPressed={play} />
      <VelmoraLongButton title="扫码" onPressed={scan} />
    </div>
  </div>
);
