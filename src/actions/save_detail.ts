import type { ApiResponse } from "@/net/api_response";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Saves a change of the user's record, and calls `takeOver` after a success. Shows a toast in any case. */
export async function saveDetail(request: () => Promise<ApiResponse>, takeOver: () => void): Promise<boolean> {
  const { isSuccess, msg } = await request();
  if (isSuccess) takeOver();
  VelmoraToast.show(isSuccess ? "更新成功" : msg || "更新失败");
  return isSuccess;
}
