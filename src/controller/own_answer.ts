import { StorageManager } from "@/common/storage";
import type { ApiResponse } from "@/net/api_response";

/**
 * What a load brought for the login that asked; nothing after a failure, which leaves what was there. When that has changed
 * meanwhile, the answer may be older, and it is asked for again.
 */
export async function ownAnswer<T>(
  ask: () => Promise<ApiResponse<T> | undefined>,
  held: () => unknown = () => null,
): Promise<T | null> {
  const token = StorageManager.getToken();
  const before = held();
  const reply = await ask().catch(() => null);
  if (!reply?.isSuccess || token !== StorageManager.getToken()) return null;
  return held() === before ? reply.responseData : ownAnswer(ask, held);
}
