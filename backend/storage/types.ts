/*
 * Finds the media type of a stored file by the extension in its key.
 */
import { own } from "../kit.ts";

/** What may be stored, by extension: nothing that a browser would run. */
const TYPES: Record<string, string> = {
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  png: "image/png",
  gif: "image/gif",
  webp: "image/webp",
  heic: "image/heic",
  bmp: "image/bmp",
  mp4: "video/mp4",
  mov: "video/quicktime",
  webm: "video/webm",
  mp3: "audio/mpeg",
  m4a: "audio/mp4",
  aac: "audio/aac",
  amr: "audio/amr",
  wav: "audio/wav",
  ogg: "audio/ogg",
  pdf: "application/pdf",
  doc: "application/msword",
  docx: "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
};

/**
 * Case doesn't matter: `a/b.JPG` is looked up as `jpg`. Without a dot `lastIndexOf` gives -1, so
 * the whole key is looked up.
 */
export const typeOf = (key: string) => own(TYPES, key.slice(key.lastIndexOf(".") + 1).toLowerCase());
