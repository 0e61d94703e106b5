/*
 * Describes three actions that need a code sent to the user's own phone: binding WeChat, releasing
 * it and cancelling the account. Each gives its title, how the number is shown, how the code is
 * sent and what the right code sets off.
 */
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { LoginApi } from "@/net/apis/login_api";
import { SMSApi } from "@/net/apis/sms_api";
import { UserApi } from "@/net/apis/user_api";
import { mask } from "@/texts/text_utils";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import type { Confirmation } from "./own_code_logic";

/**
 * Drops the first seven digits: 13912345678 becomes 5678.
 */
const ending = (phone: string) => phone.slice(7);

export const bindingWx: Confirmation = {
  title: "绑定微信",
  phoneText: ending,
  send: SMSApi.bindPhone,
  async confirm(phone, code, page) {
    // A refused code ends the method here, leaving the profile alone and the page open for another
    // try.
    await granted(VelmoraLoading.during(LoginApi.wxBindPhone(page.args.wxEncryptedData ?? "", phone, code)));
    // Not awaited, so the page closes without waiting and the binding shows once the profile has
    // loaded.
    void find(ProfileController).getUserInfo();
    VelmoraToast.show("绑定微信成功");
    page.close();
  },
};

export const unBindingWx: Confirmation = {
  title: "解绑微信",
  phoneText: mask,
  send: SMSApi.bindPhone,
  async confirm(_, code, page) {
    await granted(VelmoraLoading.during(UserApi.unBindingWx(code)));
    // Changes the profile directly, so the account page shows the release at once without a
    // request.
    find(ProfileController).unBindingWechat();
    VelmoraToast.show("解绑成功");
    page.close();
  },
};

export const removeAccount: Confirmation = {
  title: "注销账号",
  phoneText: ending,
  send: SMSApi.smsLogoff,
  confirm: (_, code) => find(ProfileController).loginOff(code),
};
