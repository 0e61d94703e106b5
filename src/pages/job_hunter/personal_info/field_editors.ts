/*
 * Describes the profile texts that have an editor page and turns each description into a logic
 * class through fieldEditor. A description holds only what differs: the check, the refusal, the
 * request and the profile update that follows a successful save.
 */
import { UserApi } from "@/net/apis/user_api";
import { latin } from "@/shared/latin";
import { RegExpUtils } from "@/texts/regexp_utils";
import { forEmail } from "@/widgets/velmora_text_field";
import { fieldEditor } from "./field_editor_logic";

const LONGEST_NAME = 15;

export const EditNameLogic = fieldEditor({
  title: "姓名",
  argument: "name",
  keyboard: { autoComplete: "name" },
  // length counts UTF-16 units, so an emoji usually takes two of the 15.
  isValid: (name) => name.length <= LONGEST_NAME,
  refusal: `输入的姓名不能超过${LONGEST_NAME}个字符`,
  save: UserApi.updateNickName,
  takeOver: (profile, name) => profile.updateName(name),
  quota: UserApi.getChangeNameLeaveTimes,
  isBoundByQuota: true,
});

export const EditEmailLogic = fieldEditor({
  title: "邮箱",
  argument: "email",
  keyboard: forEmail,
  isValid: RegExpUtils.matchEmail,
  refusal: "请输入正确的邮箱",
  // The flag for a first text is ignored: this field has no quota.
  save: (_, email) => UserApi.updateJobDetails({ email }),
  takeOver: (profile, email) => profile.updateEmail(email),
});

/**
 * Has a quota but is not bound by it, so the button stays enabled at 0 left and the server's
 * refusal is shown.
 */
export const EditWechatLogic = fieldEditor({
  title: "微信号",
  argument: "wechat",
  keyboard: { autoCapitalize: "none", spellCheck: false, filter: latin },
  note: "注:微信号格式为6-20个字母、数字、下划线和减号,必须以字母开头;也可填写手机号",
  isValid: RegExpUtils.matchWechat,
  refusal: "请输入正确的微信号",
  save: UserApi.updateWx,
  takeOver: (profile, wechat) => profile.updateWechat(wechat),
  quota: UserApi.getChangeWxLeaveTimes,
});
