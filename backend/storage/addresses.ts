import { type Backend, type Caller, own, refuse } from "../kit.ts";

/** A picture's or file's address as a request names it: on the web or in the storage, nothing that could run. */
export const addressOrRefuse = (address: string) =>
  /^(https?:\/\/[^\s,"'<>\\]+|\/storage\/[^\s,"'<>\\]+)$/.test(address) && address.length <= 500
    ? address
    : refuse("文件地址不正确");

/** Some uploads are named by their storage key alone. */
export const storedAddress = (text: string) => addressOrRefuse(/^(https?:|\/)/.test(text) ? text : `/storage/${text}`);

/** The storage key that an address names; of no file when it leads elsewhere. */
export function keyIn(address: string): string {
  try {
    return decodeURIComponent(new URL(address, "http://localhost").pathname.replace(/^\/storage\//, ""));
  } catch {
    return "";
  }
}

/** An address that makes a file one's own: knowing where somebody else's lies is not enough. */
export function ownAddress({ world }: Backend, { account }: Caller, address: string): string {
  const file = own(world.storage.objects, keyIn(addressOrRefuse(address)));
  return !file || file.owner === account.id ? address : refuse("无权使用他人的文件", 403);
}
