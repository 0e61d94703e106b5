import { Plus } from "lucide-react";
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";

interface PictureTileProps {
  /** What it shows; without one it asks for it. */
  address?: string;
  title?: string;
  className?: string;
  onTap: () => void;
}

/** A square that takes a picture, or another one. */
export const PictureTile = ({ address, title = "上传", className = "size-96", onTap }: PictureTileProps) => (
  <button
    type="button"
    aria-label={address ? "更换图片" : title}
    className={`flex flex-col items-center justify-center gap-6 overflow-hidden rounded-8 border border-[#DCDCDC] text-14 text-ink-faint ${className}`}
    onClick={() => onTap()}
  >
    {address ? (
      <VelmoraImage source={address} sourceType={SourceType.NETIMAGE} fit="cover" className="size-full" />
    ) : (
      <>
        <Plus className="size-24" strokeWidth={1.5} />
        {title}
      </>
    )}
  </button>
);
