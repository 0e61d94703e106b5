import { Loaded } from "@/core/loaded";
import { type ApiResponse, granted } from "@/net/api_response";
import type { Body } from "@/net/http_utils";

/** How many changes a month allows, and how many are left. */
export interface Quota {
  base: number;
  leave: number;
}

export const loadedQuota = (ask: () => Promise<ApiResponse<Body | null>>) =>
  new Loaded<Quota>(async () => {
    const { base, leave } = (await granted(ask())) ?? {};
    return { base: Number(base) || 0, leave: Number(leave) || 0 };
  });
