import { StorageManager } from "@/common/storage";
import type { ApiResponse } from "@/net/api_response";

/**
 * Loads data of the signed-in user. Null when it fails, or another user has signed in meanwhile. If `held`, the local value, has
 * changed during the request, the answer may be stale: then it asks again.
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
