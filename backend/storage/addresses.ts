import { type Backend, type Caller, refuse } from "../kit.ts";
import { operatorPicture } from "./pictures.ts";
import { typeOf } from "./types.ts";
import { stillOf } from "./videos.ts";

/** The storage key that an address names; of no file when it leads elsewhere. */
export function keyIn(address: string): string {
  try {
    return decodeURIComponent(new URL(address, "http://localhost").pathname.replace(/^\/storage\//, ""));
  } catch {
    return "";
  }
}

/** A video's picture stays and goes with it. One that has none by now gets none later, which nobody would have looked at. */
function mark({ world }: Backend, key: string, unusedSince?: number): void {
  const { objects } = world.storage;
  const file = objects.get(key);
  if (!file) return;
  for (const part of new Set([key, stillOf(key)])) {
    const { owner, size } = objects.get(part) ?? { owner: file.owner };
    objects.set(part, { owner, size, unusedSince });
  }
}

/**
 * A record names it no longer: it goes after a day, for whoever still has it open, unless another one shows it. Whatever lets go of
 * a file says so here.
 */
export function releaseFile(backend: Backend, address: string | null | undefined): void {
  if (address) mark(backend, keyIn(address), backend.clock.now());
}

/**
 * The address of a file that somebody puts to use, as all phones find it, whichever way they reach the server; some are named
 * by their storage key alone. It has to lie in the storage, and knowing where another's lies is not enough. What has been stored
 * for a company lies in a folder with its number, and is there for all its recruiters. From then on the file is kept: nothing
 * that a user sends may name one in a record without this. Browsers show a picture whatever its name says: what is no picture by
 * its name, and was not looked at as one, is used for nothing else than what it is.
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
  mark(backend, key);
  return `/storage/${key}`;
}

/** The same in place of another one, which is given up. */
export function replaceFile(backend: Backend, me: Caller, address: string, before: string | null | undefined): string {
  releaseFile(backend, before);
  return claimFile(backend, me, address);
}
