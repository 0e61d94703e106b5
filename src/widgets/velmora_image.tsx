import type { CSSProperties, Ref } from "react";
import { asset } from "@/assets";
import { Drawing } from "./drawing";
import { unit, unitOr } from "./unit";
import { useLoading } from "./use_loading";

/** What the source of a picture is. */
export enum SourceType {
  /** A bundled drawing. */
  SVG = "SVG",
  /** A bundled photo or rendered picture. */
  IMAGE = "IMAGE",
  NETIMAGE = "NETIMAGE",
  NETSVG = "NETSVG",
  /** A file of the phone, by the address that the browser gave it. */
  FILEIMAGE = "FILEIMAGE",
  /** A video in the object storage, shown by its frame at one second. */
  VIDEO_THUBNAI = "VIDEO_THUBNAI",
}

/** What stands in for a network picture that is missing. */
export enum NetImageDefaultStyle {
  USER_AVATAR = "USER_AVATAR",
  COMPANY_LOGO = "COMPANY_LOGO",
  NORMAL = "NORMAL",
}

interface ImageProps {
  source: string | null | undefined;
  sourceType?: SourceType;
  width?: number;
  height?: number;
  /** Paints a bundled drawing in one colour. */
  color?: string;
  fit?: CSSProperties["objectFit"];
  radius?: number;
  boxShape?: "rectangle" | "circle";
  netImageDefaultStyle?: NetImageDefaultStyle;
  /** What a screen reader says; most pictures stand beside their text and say nothing. */
  alt?: string;
  className?: string;
}

/** Object storage makes the small copy that lists show. */
const SMALL = "?x-oss-process=image/resize,w_100/quality,q_50";
const small = (url: string | null | undefined) => (url ? url + SMALL : "");
/** The picture of a stored video at one second. */
export const videoFrame = (url: string) => url && `${url}?x-oss-process=video/snapshot,t_1000,m_fast`;

/** The one picture of the app: bundled, from the network or from the phone, in a frame of the given size and shape. */
export function VelmoraImage({
  source,
  sourceType = SourceType.SVG,
  width,
  height,
  color,
  fit = "contain",
  radius,
  boxShape,
  netImageDefaultStyle = NetImageDefaultStyle.NORMAL,
  alt = "",
  className = "",
}: ImageProps) {
  const isBundled = sourceType === SourceType.SVG || sourceType === SourceType.IMAGE;
  const isLoaded = sourceType === SourceType.NETIMAGE || sourceType === SourceType.VIDEO_THUBNAI;
  const look = { address: source ?? "", fit, alt };
  return (
    <span
      className={`relative inline-block max-w-full shrink-0 overflow-hidden align-middle ${className}`}
      style={{
        width: unitOr(width),
        height: unitOr(height),
        borderRadius: boxShape === "circle" ? "50%" : unitOr(radius),
      }}
    >
      {isLoaded ? (
        <LoadedPicture
          {...look}
          key={look.address}
          address={sourceType === SourceType.VIDEO_THUBNAI ? videoFrame(look.address) : look.address}
          placeholder={netImageDefaultStyle}
        />
      ) : (
        source && (isBundled ? <Drawing source={source} color={color} alt={alt} /> : <Picture {...look} />)
      )}
    </span>
  );
}

interface AvatarOptions extends Pick<ImageProps, "width" | "height"> {
  /** The person may not be recognised yet. */
  isFiltered?: boolean;
  isOnline?: boolean;
  onLineRight?: number;
  onLineSize?: number;
}

/** A person's round picture. */
VelmoraImage.userAvatar = (
  url: string | null | undefined,
  { width, height, isFiltered, isOnline, onLineRight = 0, onLineSize = 6 }: AvatarOptions = {},
) => (
  <span
    className="relative inline-block shrink-0 align-middle"
    style={{ width: unitOr(width), height: unitOr(height) }}
  >
    <VelmoraImage
      source={url || isFiltered ? small(url) : "assets/image_recruit/recruit_defalut_avatar.png"}
      sourceType={url || isFiltered ? SourceType.NETIMAGE : SourceType.IMAGE}
      width={width}
      height={height}
      fit="cover"
      boxShape="circle"
      netImageDefaultStyle={NetImageDefaultStyle.USER_AVATAR}
      className={isFiltered ? "*:blur-[5px]" : ""}
    />
    {isOnline && (
      <span
        className="absolute top-0 flex items-center justify-center rounded-full bg-white"
        style={{ right: unit(onLineRight), width: unit(onLineSize + 1), height: unit(onLineSize + 1) }}
      >
        <span className="rounded-full bg-[#58FD50]" style={{ width: unit(onLineSize), height: unit(onLineSize) }} />
      </span>
    )}
  </span>
);

VelmoraImage.companyLogo = (
  url: string | null | undefined,
  size: Pick<ImageProps, "width" | "height" | "radius"> = {},
) => (
  <VelmoraImage
    source={small(url)}
    sourceType={SourceType.NETIMAGE}
    fit="cover"
    netImageDefaultStyle={NetImageDefaultStyle.COMPANY_LOGO}
    {...size}
  />
);

interface PictureProps extends Pick<ImageProps, "fit" | "alt"> {
  address: string;
  className?: string;
  /** Whoever holds the picture also loads it. */
  ref?: Ref<HTMLImageElement>;
}

const Picture = ({ address, fit, alt = "", className = "", ...rest }: PictureProps) => (
  <img
    src={rest.ref ? undefined : address}
    alt={alt}
    draggable={false}
    decoding="async"
    className={`block size-full max-w-none ${className}`}
    style={{ objectFit: fit }}
    {...rest}
  />
);

function LoadedPicture({ placeholder, ...look }: PictureProps & { placeholder: NetImageDefaultStyle }) {
  const { state, img } = useLoading(look.address);
  return (
    <>
      {state === "loading" && <Loading />}
      {state === "failed" && <Placeholder style={placeholder} />}
      {look.address && <Picture {...look} {...img} className={state === "ready" ? "" : "absolute inset-0 opacity-0"} />}
    </>
  );
}

const Loading = () => (
  <span
    className="absolute inset-0 animate-late bg-ground bg-size-[100%_100%]"
    style={{ backgroundImage: `url("${asset("assets/json/minloading.svg")}")` }}
  />
);

function Placeholder({ style }: { style: NetImageDefaultStyle }) {
  if (style === NetImageDefaultStyle.USER_AVATAR) return <Drawing source="assets/images/default_user_avatar.svg" />;
  if (style === NetImageDefaultStyle.NORMAL) return null;
  return (
    <span className="block size-full bg-white p-5">
      <Drawing source="assets/images/default_company_logo.svg" />
    </span>
  );
}
