/*
 * Changes the user's phone number with a code sent to the new one. Sending the code and saving
 * both refuse the number already in use before any request goes out. The form holds what is typed,
 * and the quota tells whether a change is still allowed. After a save the shared profile gets the
 * new number, so other pages show it without loading again.
 */
import { makeAutoObservable } from "mobx";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { SMSApi } from "@/net/apis/sms_api";
import { UserApi } from "@/net/apis/user_api";
import { PhoneCodeForm } from "@/widgets/phone_code/phone_code_form";
import { loadedQuota } from "@/widgets/quota";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

export class ChangePhoneLogic implements Logic {
  page!: Layer;
  readonly form = new PhoneCodeForm("/jobhunter/me/setting/change_phone", 1, "手机号不能为空");
  isTipClosed = false;
  readonly quota = loadedQuota(UserApi.getChangePhoneLeave);

  readonly save = new Task(async () => {
    const { phone, code } = this.form;
    if (!this.isOther()) return;
    // A refusal ends the run here, so the profile keeps the old number and the page stays open for
    // another code.
    await granted(VelmoraLoading.during(UserApi.changePhone(phone, code)));
    find(ProfileController).updatePhone(phone);
    VelmoraToast.show("修改成功");
    this.page.close();
  });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onClose() {
    StorageManager.clearSentCode();
  }

  get currentPhone() {
    return find(ProfileController).userInfo?.phone;
  }

  get mayChange(): boolean {
    // False while the quota is not loaded and also when leave is 0; a leave of 2 gives true.
    return !!this.quota.value?.leave;
  }

  closeTips() {
    this.isTipClosed = true;
  }

  private isOther(): boolean {
    // A user without a number has null or undefined here, so whatever is typed counts as another
    // number.
    const isOther = this.form.phone !== this.currentPhone;
    if (!isOther) VelmoraToast.show("新手机号与当前手机号相同");
    return isOther;
  }

  /** The code goes to the new number. True when it is on its way. */
  async onTapVerifyCode(): Promise<boolean> {
    // The form's own check comes first, and a number that fails it isn't compared any more.
    if (!this.form.checkPhone() || !this.isOther()) return false;
    const { isSuccess, msg } = await VelmoraLoading.during(SMSApi.bindPhone(this.form.phone), "", {
      dismissOnTap: true,
    });
    // The form starts waiting only after a successful send; a failure shows its message instead
    // and returns false.
    if (isSuccess) this.form.waitForCode("");
    else VelmoraToast.failed(msg);
    return isSuccess;
  }
}
