import { Loaded } from "@/core/loaded";
import { granted } from "@/net/api_response";
import { SystemDictApi } from "@/net/apis/system_dict_api";

/** The accounts that were punished today. */
export class NoticeViolationLogic {
  readonly notices = new Loaded(() => granted(SystemDictApi.getNoticeViolation()));
}
