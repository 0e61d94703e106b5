import type { PageReply } from "@/core/paged_list";
import type { ApiResponse } from "./api_response";

/** For lists that the server sends at once: the reply as a `PagedList`'s only page. */
export async function wholeList<T>(call: Promise<ApiResponse<T[]>>): Promise<PageReply<T>> {
  const { isSuccess, responseData, msg } = await call;
  return isSuccess ? { rows: responseData ?? [], last: true } : { failed: msg ?? "" };
}
