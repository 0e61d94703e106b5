import type { Lacking, PageReply } from "@/core/paged_list";
import type { ApiResponse } from "./api_response";

interface Page<T> extends Lacking {
  rows: readonly T[] | null;
  last: boolean;
  total?: number | null;
}

/** Pagination: a reply as one page of a `PagedList`. `read` finds the rows in it. */
export async function pageOf<D, T>(
  call: Promise<ApiResponse<D>>,
  read: (data: NonNullable<D>) => Page<T>,
): Promise<PageReply<T>> {
  const { isSuccess, responseData, msg } = await call;
  if (!isSuccess) return { failed: msg };
  const { rows, ...place } = responseData ? read(responseData) : { rows: null, last: true };
  return { rows: rows ?? [], ...place };
}

interface ListPage<T> extends Lacking {
  list: readonly T[] | null;
  isLastPage: boolean | null;
  total?: number | null;
}

export interface RecordsPage<T> {
  records: readonly T[] | null;
  current?: number | null;
  pages?: number | null;
  total?: number | null;
}

/** When the page is only a part of the reply, for `pageOf`. */
export const listIn = <T>(page: ListPage<T> | null): Page<T> => ({
  rows: page?.list ?? null,
  last: page?.isLastPage !== false,
  total: page?.total,
  notFound: page?.notFound,
  leftOut: page?.leftOut,
});
export const recordsIn = <T>(page: RecordsPage<T> | null): Page<T> => ({
  rows: page?.records ?? null,
  last: (page?.current ?? 1) >= (page?.pages ?? 0),
  total: page?.total,
});

/** For the server's two page formats. */
export const listPageOf = <T>(call: Promise<ApiResponse<ListPage<T> | null>>) => pageOf(call, listIn<T>);
export const recordsPageOf = <T>(call: Promise<ApiResponse<RecordsPage<T> | null>>) => pageOf(call, recordsIn<T>);

/** For lists without pages. */
export const wholeList = <T>(call: Promise<ApiResponse<T[] | null>>) => pageOf(call, (rows) => ({ rows, last: true }));
