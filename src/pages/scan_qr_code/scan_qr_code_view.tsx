/*
 * Shows the camera picture behind a square frame, with a button for choosing a photo instead. The
 * view keeps no state: an effect hands the video element to the logic, which fills it with the
 * stream, and `logic.camera` decides whether the picture or the hint that the camera cannot be
 * used is seen.
 */
import { Image } from "lucide-react";
import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraAppBar } from "@/widgets/velmora_app_bar";
import { ScanQrCodeLogic } from "./scan_qr_code_logic";

/**
 * Each entry rounds and borders one corner of the frame. The strings also serve as React keys, so
 * they must differ.
 */
const CORNERS = [
  "top-0 left-0 border-t-4 border-l-4 rounded-tl-[calc(10*var(--spacing))]",
  "top-0 right-0 border-t-4 border-r-4 rounded-tr-[calc(10*var(--spacing))]",
  "bottom-0 left-0 border-b-4 border-l-4 rounded-bl-[calc(10*var(--spacing))]",
  "right-0 bottom-0 border-r-4 border-b-4 rounded-br-[calc(10*var(--spacing))]",
];

/**
 * Must stay an observer: `camera` changes after the first drawing, and without it the video would
 * remain transparent.
 */
export const ScanQrCode = observer(() => {
  const logic = useLogic(ScanQrCodeLogic);
  const video = useRef<HTMLVideoElement>(null);
  // `watch` returns the function that stops the camera, and React calls it when the page goes
  // away. The video is drawn in every camera state, merely transparent until it runs, so the ref
  // is filled before the effect starts.
  useEffect(() => logic.watch(video.current!), [logic]);
  return (
    <SystemStateBar color={SystemColor.white} behind="black">
      <div className="relative h-full text-white">
        <h1 className="sr-only">扫描二维码</h1>
        <video
          ref={video}
          muted
          playsInline
          className={`size-full object-cover transition-opacity duration-300 ${logic.camera === "running" ? "" : "opacity-0"}`}
        />
        <div className="absolute inset-0 flex items-center justify-center overflow-hidden">
          <div className="relative size-240 rounded-10 shadow-[0_0_0_100vmax_rgb(0_0_0/0.5)]">
            {CORNERS.map((corner) => (
              <span key={corner} className={`absolute size-30 border-brand ${corner}`} />
            ))}
            {logic.camera === "missing" && (
              <p className="flex h-full items-center justify-center px-30 text-center text-14 text-white/80">
                相机无法使用，请选择一张含有二维码的图片
              </p>
            )}
          </div>
        </div>
        <button
          type="button"
          className="absolute bottom-[calc(60*var(--spacing)+env(safe-area-inset-bottom,0px))] left-1/2 flex h-44 -translate-x-1/2 items-center gap-8 rounded-44 bg-white/15 px-20 text-14 whitespace-nowrap backdrop-blur-sm"
          onClick={logic.choosePhoto.run}
        >
          <Image className="size-20" />
          从相册选择
        </button>
        <div className="absolute inset-x-0 top-0">
          <VelmoraAppBar bgColor="transparent" backColor="white" />
        </div>
      </div>
    </SystemStateBar>
  );
});

/**
 * Ties the view to the logic that `useLogic` finds for it, with the same black ground as behind
 * the state bar.
 */
export const ScanQrCodeBinding = { ...binding(ScanQrCode, ScanQrCodeLogic), ground: "black" };
