import { SourceType, VelmoraImage } from "@/widgets/velmora_image";

/** A video's picture, with the mark that it plays. */
export const VideoStill = ({ url, className }: { url: string | null; className: string }) => (
  <span className={`relative block shrink-0 overflow-hidden rounded-8 bg-ground ${className}`}>
    <VelmoraImage source={url} sourceType={SourceType.VIDEO_THUBNAI} fit="cover" className="size-full" />
    <span className="absolute inset-0 flex items-center justify-center">
      <VelmoraImage source="assets/images/video_play.svg" width={24} height={24} />
    </span>
  </span>
);
