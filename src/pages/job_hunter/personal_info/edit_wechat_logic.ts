/*
 * Describes the WeChat ID field for the shared editor: it has a quota, but does not set
 * isBoundByQuota as the name does.
 */
import { UserApi } from "@/net/apis/user_api";
import { RegExpUtils } from "@/texts/regexp_utils";
import { fieldEditor } from "./field_editor_logic";

export const EditWechatLogic = fieldEditor({
  title: "微信号",
  argument: "wechat",
  keyboard: { autoCapitalize: "none", spellCheck: false },
  note: "注:微信号格式为6-20个字母、数字、下划线和减号,必须以字母开头",
  isValid: RegExpUtils.matchWechat,
  refusal: "请输入正确的微信号",
  save: UserApi.updateWx,
  takeOver: (profile, wechat) => profile.updateWechat(wechat),
  quota: UserApi.getChangeWxLeaveTimes,
});
