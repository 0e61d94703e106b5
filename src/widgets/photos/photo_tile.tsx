import { SourceType, VelmoraImage } from "../velmora_image";

/** A small square of a stored photo. */
export const PhotoTile = ({ address }: { address: string }) => (
  <VelmoraImage
    source={`${address}?x-oss-process=image/resize,w_210`}
    sourceType={SourceType.NETIMAGE}
    width={70}
    height={70}
    radius={4}
    fit="cover"
    className="bg-black/5"
  />
);
