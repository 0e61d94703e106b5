/*
 * Asks whether a logo is to come from the camera or the album, below one good and three bad
 * examples. The sheet picks no file itself: it closes with "camera" or "album", and with no value
 * on cancel, and the opener acts on that. The examples are all the same bundled logo, spoiled by
 * styles or by an overlay.
 */
import { Check, X } from "lucide-react";
import type { ReactNode } from "react";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { SheetPanel } from "@/widgets/sheets/base_bottom_widget";
import { VelmoraImage } from "@/widgets/velmora_image";

/** Camera or album, under an example of what a logo should be like. */
export function JMEditLogoUploadPhotoView() {
  // The layer is the open sheet itself; what is passed to its close becomes the answer the opener
  // awaits.
  const layer = useLayer();
  const row = "block h-54 w-full border-t-[0.5px] border-line text-15 presses-row";
  return (
    <SheetPanel>
      <div className="px-24 pt-20 pb-20 text-center">
        <LayerTitle className="text-16 font-semibold">Logo示例</LayerTitle>
        <div className="flex justify-between pt-16">
          <Example isGood title="清晰完整" />
          <Example title="图片模糊" look="blur-[3px]" />
          <Example title="内容不全" look="scale-180 translate-x-16 translate-y-10" />
          <Example title="含有水印">
            <span className="absolute inset-0 flex -rotate-30 items-center justify-center text-12 font-semibold text-white [text-shadow:0_0_2px_black]">
              诚聘英才
            </span>
          </Example>
        </div>
      </div>
      <button type="button" className={row} onClick={() => layer.close("camera")}>
        拍照
      </button>
      <button type="button" className={row} onClick={() => layer.close("album")}>
        从手机相册选择
      </button>
      <button type="button" className={`${row} mb-10 text-ink-faint`} onClick={() => layer.close()}>
        取消
      </button>
    </SheetPanel>
  );
}

interface ExampleProps {
  title: string;
  /**
   * Chooses a green tick over a cross in the brand colour; left out, the example counts as a bad
   * one.
   */
  isGood?: boolean;
  /**
   * Classes for the logo picture alone, such as a blur. An enlarged, shifted logo is cut off by
   * the frame, which hides what overflows.
   */
  look?: string;
  /**
   * Drawn over the logo inside the frame, as the watermark is.
   */
  children?: ReactNode;
}

const Example = ({ title, isGood = false, look = "", children }: ExampleProps) => {
  // The capital letter matters: JSX takes a lower-case tag for an HTML element, not for a
  // component held in a variable.
  const Mark = isGood ? Check : X;
  return (
    <figure className="flex flex-col items-center gap-8 text-12 text-ink-soft">
      <span className="relative flex size-64 items-center justify-center overflow-hidden rounded-8 bg-ground">
        <VelmoraImage source="assets/images/logo.svg" width={44} height={44} className={look} />
        {children}
      </span>
      <figcaption className="flex items-center gap-2">
        <Mark className={`size-14 ${isGood ? "text-[#2BB673]" : "text-brand"}`} strokeWidth={2.4} />
        {title}
      </figcaption>
    </figure>
  );
};
