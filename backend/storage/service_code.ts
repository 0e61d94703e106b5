import { isInvented } from "../invented.ts";
import type { Backend } from "../kit.ts";
import { REPLACEABLE, SERVICE_CODE } from "./pictures.ts";

/**
 * The address of the code that leads to the customer service. The drawn one leads nowhere, so where people are real there is none until the
 * operator has put their own into the folder of uploads.
 */
export async function serviceCode({ files, store, world }: Backend): Promise<string> {
  let isThere = isInvented(world);
  await store.yieldLock(async () => {
    isThere ||= (await files.sizeOf(REPLACEABLE.get(SERVICE_CODE)!)) !== undefined;
  });
  return isThere ? `/storage/${SERVICE_CODE}` : "";
}
