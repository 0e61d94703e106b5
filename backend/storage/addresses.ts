import { type Backend, type Caller, own, refuse } from "../kit.ts";

/** A picture's or file's address as a request names it: on the web or in the storage, nothing that could run. */
const addressOrRefuse = (address: string) =>
  /^(https?:\/\/[^\s,"'<>\\]+|\/storage\/[^\s,"'<>\\]+)$/.test(address) && address.length <= 500
    ? address
    : refuse("文件地址不正确");

/** Some uploads are named by their storage key alone. */
export const storedAddress = (text: string) => (/^(https?:|\/)/.test(text) ? text : `/storage/${text}`);

/** The storage key that an address names; of no file when it leads elsewhere. */
export function keyIn(address: string): string {
  try {
    return decodeURIComponent(new URL(address, "http://localhost").pathname.replace(/^\/storage\//, ""));
  } catch {
    return "";
  }
}

/**
 * An address by which somebody puts a file to use: knowing where another's lies is not enough. What has been stored for a
 * company lies in a folder with its number, and is there for all its recruiters.
 */
export function ownAddress({ world }: Backend, { account }: Caller, address: string): string {
  const key = keyIn(addressOrRefuse(address));
  const file = own(world.storage.objects, key);
  const [, folder = ""] = key.split("/");
  const isCompanys = folder === account.recruiter?.corporationId;
  return !file || file.owner === account.id || isCompanys ? address : refuse("无权使用他人的文件", 403);
}
