import { refuse } from "../kit.ts";

/** A picture's or file's address as a request names it: on the web or in the storage, nothing that could run. */
export const addressOrRefuse = (address: string) =>
  /^(https?:\/\/[^\s,"'<>\\]+|\/storage\/[^\s,"'<>\\]+)$/.test(address) && address.length <= 500
    ? address
    : refuse("文件地址不正确");

/** Some uploads are named by their storage key alone. */
export const storedAddress = (text: string) => addressOrRefuse(/^(https?:|\/)/.test(text) ? text : `/storage/${text}`);
