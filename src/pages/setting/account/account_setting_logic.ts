/*
 * Holds what the account page shows and does: whether WeChat is bound, and the ways to bind or
 * release it. A tap without a binding asks WeChat for authorization, and the answer comes back
 * later through a subscription. Its code is exchanged at the server, which decides whether the
 * page for the phone code opens. The binding is read from the shared profile, so a change made
 * there by another page shows here too.
 */
import { makeAutoObservable } from "mobx";
import { AppController } from "@/controller/app_controller";
import { ofRole } from "@/controller/of_role";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { LoginApi } from "@/net/apis/login_api";
import { SIGN_IN, type WechatResponse } from "@/platform/wechat/wechat";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

const CAN_BIND = 1;
const BOUND_TO_ANOTHER = 2;

/** How the user signs in: a phone number, and WeChat where it is bound. */
export class AccountSettingLogic implements Logic {
  page!: Layer;
  /** Each request is answered once. */
  private acceptWxAuth = true;
  readonly role = ofRole({
    jobSeeker: { unbound: "未绑定", isTipped: true },
    recruiter: { unbound: "去绑定", isTipped: false },
  });

  readonly bindingWx = new Task(async (ask) => {
    const wechat = await ask(AppController.wechatApi);
    // Raised before authorize is called, so that even an immediate answer is taken.
    this.acceptWxAuth = true;
    await wechat.authorize("snsapi_userinfo", SIGN_IN);
  });

  private readonly takeWechatCode = new Task(async (ask, code: string) => {
    // A granted reply may hold no data; next is then undefined and the run ends at the check for
    // CAN_BIND. With next 1 the page for the phone code opens and gets enc along, with 2 a message
    // is shown and nothing opens.
    const { next, enc } = (await ask(granted(VelmoraLoading.during(LoginApi.wxLogin(code))))) ?? {};
    if (next === BOUND_TO_ANOTHER) VelmoraToast.show("当前微信已经被绑定!");
    if (next !== CAN_BIND) return;
    void navigator.open("/jobhunter/me/setting/account_safe/binding_wx", { wxEncryptedData: enc as string | null });
  });

  constructor() {
    makeAutoObservable(this, { page: false, role: false }, { autoBind: true });
  }

  async onInit() {
    const wechat = await AppController.wechatApi;
    // The subscriber can be passed bare because autoBind ties it to this object. The page keeps
    // the subscription for as long as it is open.
    this.page.whileOpen(wechat.onResponse(this.wxSubscriber));
  }

  get user() {
    return find(ProfileController).userInfo;
  }

  get isBound(): boolean {
    // Null, undefined and an empty id all count as not bound.
    return !!this.user?.unionId;
  }

  /**
   * Releasing is asked about first, while binding goes to WeChat at once, since WeChat asks for
   * consent itself.
   */
  onTapWechat() {
    if (this.isBound) void this.showUnBindTipsDialog();
    else void this.bindingWx.run();
  }

  async showBindTipsDialog() {
    const content = "绑定后可使用微信快速登录";
    if (await VelmoraDialog.showAlert({ title: "提示", content, okText: "去授权", cancelText: "取消" }))
      await this.bindingWx.run();
  }

  private async showUnBindTipsDialog() {
    const content = "解除微信绑定后, 将无法使用微信快速登录汐岚职选。确认要解除么?";
    if (await VelmoraDialog.showAlert({ title: "友情提示", content, okText: "确定解除", cancelText: "取消" }))
      void navigator.open("/jobhunter/me/setting/account_safe/un_binding_wx");
  }

  /** Other pages ask WeChat too; the answer is this page's while it is on top. */
  private wxSubscriber({ kind, code, errCode, errStr }: WechatResponse) {
    if (kind !== "auth" || navigator.page !== this.page || !this.acceptWxAuth) return;
    // Lowered before the answer is handled, so a repeated one is dropped until bindingWx raises it
    // again.
    this.acceptWxAuth = false;
    // A code wins over any error. An answer with no code, no -4 and no error text passes silently.
    if (code) void this.takeWechatCode.run(code);
    else if (errCode === -4) VelmoraToast.show("已取消授权");
    else if (errStr) VelmoraToast.show(errStr);
  }
}
