import { makeAutoObservable } from "mobx";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { LoginApi, LoginType, loginType } from "@/net/apis/login_api";
import { SMSApi } from "@/net/apis/sms_api";
import { PhoneCodeForm } from "@/widgets/phone_code/phone_code_form";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { askWhose } from "../ask_whose";

export class BindPhoneLogic implements Logic {
  page!: PageOf<"/login/bind_phone">;
  readonly form = new PhoneCodeForm("/login/bind_phone");

  readonly bind = new Task(async (ask) => {
    if (!this.form.isSend) return;
    const { phone, code } = this.form;
    const send = loginType.get() === LoginType.apple ? LoginApi.appleBindPhone : LoginApi.wxBindPhone;
    const bind = (isMine?: 0 | 1) =>
      ask(granted(VelmoraLoading.during(send(this.wxEncryptedData, phone, code, isMine))));
    let reply = await bind();
    const isMine = await ask(askWhose(reply));
    if (isMine === null) return;
    if (isMine !== undefined) reply = await bind(isMine);
    const below = navigator.layers.filter((layer) => layer !== this.page);
    await find(ProfileController).signIn(reply?.token);
    // Some steps only take this page's place: the sign-in page goes as well.
    for (const layer of below) if (!this.page.isOpen && layer !== navigator.page) layer.close();
  });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  /** Whoever leaves does not come back here after a restart. */
  onClose() {
    StorageManager.clearSentCode();
  }

  /** Names the WeChat or Apple user. */
  get wxEncryptedData(): string {
    return this.page.args.wxEncryptedData ?? "";
  }

  async onTapVerifyCode(): Promise<boolean> {
    if (!this.form.checkPhone()) return false;
    const reply = await VelmoraLoading.during(SMSApi.bindPhone(this.form.phone), "", { dismissOnTap: true });
    if (reply.isSuccess) this.form.waitForCode(this.wxEncryptedData);
    else VelmoraToast.failed(reply.msg);
    return reply.isSuccess;
  }
}
