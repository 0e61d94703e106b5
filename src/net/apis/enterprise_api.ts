import { anyText } from "@/core/record";
import { HttpError } from "@/platform/network/transport";
import { ApiResponse } from "../api_response";
import { type Body, HttpUtils } from "../http_utils";

/** The result of the generic calls: the reply's data, always as a map. */
export class ResponseDta extends ApiResponse<Record<string, unknown>> {
  override responseData: Record<string, unknown> = {};
  override code = 0;
  override msg = "";

  get data(): Record<string, unknown> {
    return this.responseData;
  }
}

export const enterpriseApiGet = (path: string, params: Body) => call(() => HttpUtils.get(path, params));
export const enterpriseApiPost = (path: string, data: Body) => call(() => HttpUtils.post(path, data));
export const enterpriseApiPut = (path: string, data: Body) => call(() => HttpUtils.put(path, data));

async function call(request: () => Promise<Body>): Promise<ResponseDta> {
  const response = new ResponseDta();
  try {
    const body = await request();
    if (Number.isInteger(body.code)) response.code = body.code as number;
    response.isSuccess = response.code === 200;
    if (response.isSuccess) response.responseData = asMap(body.data);
    else response.msg = anyText.read(body.msg) ?? "";
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    Object.assign(response, { isSuccess: false, isLost: true, msg: error.message });
  }
  return response;
}

function asMap(data: unknown): Record<string, unknown> {
  if (data === null || data === undefined) return {};
  if (typeof data === "string" || Array.isArray(data)) return { data };
  if (typeof data !== "object") throw new TypeError("The reply's data has an unexpected shape");
  return data as Record<string, unknown>;
}
