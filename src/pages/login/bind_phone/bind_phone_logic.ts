import { makeAutoObservable } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { LoginApi, LoginType, loginType } from "@/net/apis/login_api";
import { SMSApi } from "@/net/apis/sms_api";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PhoneCodeForm } from "../phone_code_form";

export class BindPhoneLogic implements Logic {
  page!: Layer;
  readonly form = new PhoneCodeForm();

  readonly bind = new Task(
    async (ask) => {
      if (!this.form.isSend) return;
      const { phone, code } = this.form;
      const isApple = loginType.get() === LoginType.apple;
      const send = isApple ? LoginApi.appleBindPhone : LoginApi.wxBindPhone;
      const reply = await ask(send(this.page.argument<string>("wxEncryptedData") ?? "", phone, code));
      if (!reply.isSuccess) return VelmoraToast.show(reply.msg);
      const below = navigator.layers.filter((layer) => layer !== this.page);
      await find(ProfileController).signIn(reply.responseData?.token);
      // Some steps only take this page's place: the sign-in page goes as well.
      for (const layer of below) if (!this.page.isOpen && layer !== navigator.page) layer.close();
    },
    { busy: "" },
  );

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  async onTapVerifyCode(): Promise<boolean> {
    if (!this.form.checkPhone()) return false;
    const reply = await VelmoraLoading.during(SMSApi.bindPhone(this.form.phone));
    if (!reply.isSuccess) VelmoraToast.show(reply.msg);
    return reply.isSuccess;
  }
}
