import { typeOf } from "../../src/shared/uploads.ts";
import { type Backend, type Caller, refuse } from "../kit.ts";
import { operatorPicture } from "./pictures.ts";
import { stillOf } from "./videos.ts";

/** The storage key in a URL; if it leads elsewhere, there is no such file. */
export function keyIn(address: string): string {
  try {
    return decodeURIComponent(new URL(address, "http://localhost").pathname.replace(/^\/storage\//, ""));
  } catch {
    return "";
  }
}

/** Marks a file as unused since a moment, or as used; a video's picture goes with it. */
function setUnused({ world }: Backend, key: string, unusedSince?: number): void {
  const { objects } = world.storage;
  const file = objects.get(key);
  if (!file) return;
  for (const part of new Set([key, stillOf(key)])) {
    const known = objects.get(part) ?? { owner: file.owner };
    objects.set(part, { ...known, isNew: undefined, unusedSince });
  }
}

/** To be called when a record no longer names a file. A day later it is deleted, unless another record still references it. */
export function releaseFile(backend: Backend, address: string | null | undefined): void {
  if (address) setUnused(backend, keyIn(address), backend.clock.now());
}

/**
 * Checks an upload that a user wants to put into a record, keeps it from being deleted, and returns its address. Every record that
 * names a file has it from here. Users may only name their own files, and those of their company, whose folder has its number. The
 * kind goes by the file's extension, as browsers show a picture whatever its name says.
 */
export function claimFile(
  backend: Backend,
  { account }: Caller,
  address: string,
  kind: "image" | "audio" | "video" | "application" = "image",
): string {
  const key = keyIn(/^(https?:|\/)/.test(address) ? address : `/storage/${address}`);
  const file = backend.world.storage.objects.get(key);
  if (!file && !operatorPicture(key)) refuse("文件地址不正确");
  const [, folder = ""] = key.split("/");
  const isCompanys = folder === account.recruiter?.corporationId;
  if (file && file.owner !== account.id && !isCompanys) refuse("无权使用他人的文件", 403);
  if (file && !typeOf(key)?.startsWith(kind)) refuse("文件类型不正确");
  setUnused(backend, key);
  return `/storage/${key}`;
}

/** How large a picture is; nothing for one that was never uploaded. */
export const pictureSize = ({ world }: Backend, address: string) => world.storage.objects.peek(keyIn(address))?.drawn;

/** The same in place of another file, which is released. */
export function replaceFile(backend: Backend, me: Caller, address: string, before: string | null | undefined): string {
  releaseFile(backend, before);
  return claimFile(backend, me, address);
}
