/*
 * Describes the email field for the shared editor, without any quota on changes.
 */
import { UserApi } from "@/net/apis/user_api";
import { RegExpUtils } from "@/texts/regexp_utils";
import { fieldEditor } from "./field_editor_logic";

export const EditEmailLogic = fieldEditor({
  title: "邮箱",
  argument: "email",
  keyboard: { inputMode: "email", autoComplete: "email", autoCapitalize: "none" },
  isValid: RegExpUtils.matchEmail,
  refusal: "请输入正确的邮箱",
  // The first argument is not needed here; only the email is sent.
  save: (_, email) => UserApi.updateJobDetails({ email }),
  takeOver: (profile, email) => profile.updateEmail(email),
});
