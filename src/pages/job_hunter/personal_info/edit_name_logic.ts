/*
 * Describes the name field for the shared editor, with a binding quota.
 */
import { UserApi } from "@/net/apis/user_api";
import { fieldEditor } from "./field_editor_logic";

const LONGEST = 15;

export const EditNameLogic = fieldEditor({
  title: "姓名",
  argument: "name",
  keyboard: { autoComplete: "name" },
  // Counts UTF-16 units: 15 pass, 16 are refused, and most emoji take two.
  isValid: (name) => name.length <= LONGEST,
  refusal: `输入的姓名不能超过${LONGEST}个字符`,
  save: UserApi.updateNickName,
  takeOver: (profile, name) => profile.updateName(name),
  quota: UserApi.getChangeNameLeaveTimes,
  isBoundByQuota: true,
});
