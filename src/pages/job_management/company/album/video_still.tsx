/*
 * Draws the still of a video in a rounded frame, with a play mark centred over it unless isPlain
 * is set. The size comes from the caller's className, as the picture fills the frame and is
 * cropped to cover it.
 */
import { SourceType, VelmoraImage } from "@/widgets/velmora_image";

interface VideoStillProps {
  url: string | null;
  /** Without the mark that it plays. */
  isPlain?: boolean;
  className: string;
}

/** A video's picture. */
export const VideoStill = ({ url, isPlain = false, className }: VideoStillProps) => (
  <span className={`relative block shrink-0 overflow-hidden rounded-8 bg-ground ${className}`}>
    <VelmoraImage source={url} sourceType={SourceType.VIDEO_THUBNAI} fit="cover" className="size-full" />
    {!isPlain && (
      <span className="absolute inset-0 flex items-center justify-center">
        <VelmoraImage source="assets/images/video_play.svg" width={24} height={24} />
      </span>
    )}
  </span>
);
