import type { PageReply } from "@/core/paged_list";
import type { ApiResponse } from "./api_response";

interface Page<T> {
  rows: readonly T[] | null;
  last: boolean;
}

/** A reply as one page of a `PagedList`; `read` finds the rows in it. */
export async function pageOf<D, T>(
  call: Promise<ApiResponse<D>>,
  read: (data: NonNullable<D>) => Page<T>,
): Promise<PageReply<T>> {
  const { isSuccess, responseData, msg } = await call;
  if (!isSuccess) return { failed: msg ?? "" };
  const { rows, last } = responseData ? read(responseData) : { rows: null, last: true };
  return { rows: rows ?? [], last };
}

/** The same for lists that the server sends at once. */
export const wholeList = <T>(call: Promise<ApiResponse<T[] | null>>) => pageOf(call, (rows) => ({ rows, last: true }));
