/** What may be uploaded, by extension: nothing that a browser would run. */
const TYPES = new Map<string | undefined, `${Kind}/${string}`>([
  ["jpg", "image/jpeg"],
  ["jpeg", "image/jpeg"],
  ["png", "image/png"],
  ["gif", "image/gif"],
  ["webp", "image/webp"],
  ["mp4", "video/mp4"],
  ["mov", "video/quicktime"],
  ["webm", "video/webm"],
  ["mp3", "audio/mpeg"],
  ["m4a", "audio/mp4"],
  ["aac", "audio/aac"],
  ["amr", "audio/amr"],
  ["wav", "audio/wav"],
  ["ogg", "audio/ogg"],
  ["pdf", "application/pdf"],
  ["doc", "application/msword"],
  ["docx", "application/vnd.openxmlformats-officedocument.wordprocessingml.document"],
]);

/** How large they may be, in megabytes, and which formats people are asked for. */
export const FILE_KINDS = {
  image: { name: "图片", most: 20, formats: "JPG、PNG格式的图片" },
  video: { name: "视频", most: 50, formats: "MP4、MOV格式的视频" },
  audio: { name: "录音", most: 50, formats: "MP3、M4A格式的录音" },
  application: { name: "附件简历", most: 20, formats: "pdf、doc、docx格式简历" },
};
type Kind = keyof typeof FILE_KINDS;

export const MEGABYTE = 1024 * 1024;

export const NO_PICTURE = "无法识别，请换一张JPG或PNG图片";

/** The media type of a file, by its name. */
export const typeOf = (name: string) => TYPES.get(/\.(\w+)$/.exec(name)?.[1]?.toLowerCase());

/**
 * Why a file can't be stored under this key, in words for whoever has chosen it; null if it can. Of an extension that nobody knows here, the
 * `type` that the browser gives it tells which kind they need.
 */
export function refusalOf(key: string, size: number, type = ""): string | null {
  const kind = typeOf(key)?.split("/")[0] as Kind | undefined;
  const meant = (/^(video|audio)/.exec(type)?.[0] ?? "image") as Kind;
  const wanted = key.startsWith("resume/") ? "application" : (kind ?? meant);
  const { name, most, formats } = FILE_KINDS[wanted];
  if (kind !== wanted) return `请选择${formats}`;
  return size > most * MEGABYTE ? `${name}不能超过${most}MB` : null;
}
