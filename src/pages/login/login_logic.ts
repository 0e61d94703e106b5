import { makeAutoObservable } from "mobx";
import { AppController } from "@/controller/app_controller";
import { ProfileController } from "@/controller/profile_controller";
import type { Layer, Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { type Ask, Task } from "@/core/task";
import type { ApiResponse } from "@/net/api_response";
import { LoginApi } from "@/net/apis/login_api";
import { requestAppleCredential } from "@/platform/apple/apple_sign_in";
import { device } from "@/platform/device/device";
import type { WechatResponse } from "@/platform/wechat/wechat";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PhoneCodeForm } from "./phone_code_form";

const SIGNED_IN = 2;
const BIND_PHONE = 1;

export class LoginLogic implements Logic {
  page!: Layer;
  readonly form = new PhoneCodeForm(6);
  selProtocol = false;
  wechatInstalled = false;
  readonly isIOS = device.isIOS;
  /** What the last code request gave, sent back with the code. */
  private encryptedData = "";

  readonly login = new Task(async (ask) => {
    if (!this.form.check()) return;
    const reply = await ask(VelmoraLoading.during(LoginApi.checkCode(this.encryptedData, this.form.code)));
    if (reply.code !== 200 || !(await ask(this.acceptProtocol()))) return;
    await find(ProfileController).signIn(reply.data);
  });

  readonly wechatLogin = new Task(async (ask) => {
    if (!(await ask(this.acceptProtocol()))) return;
    const wechat = await ask(AppController.wechatApi);
    await wechat.authorize("snsapi_userinfo", "wxlogin");
  });

  readonly appleLogin = new Task(async (ask) => {
    if (!(await ask(this.acceptProtocol()))) return;
    const identityToken = await ask(requestAppleCredential());
    if (identityToken === null) return;
    await this.goOn(ask, VelmoraLoading.during(LoginApi.appleLogin(identityToken)));
  });

  private readonly takeWechatCode = new Task(async (ask, code: string) => {
    await this.goOn(ask, VelmoraLoading.during(LoginApi.wxLogin(code), "登录中"));
  });

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  async onInit() {
    const wechat = await AppController.wechatApi;
    this.wechatInstalled = await wechat.isInstalled();
    this.page.whileOpen(wechat.onResponse(this.onWechatResponse));
  }

  /** True when a code is on its way. */
  async onTapVerifyCode(): Promise<boolean> {
    if (!this.form.checkPhone()) return false;
    const reply = await VelmoraLoading.during(LoginApi.phone(this.form.phone));
    if (reply.code !== 200) VelmoraToast.show(reply.msg as string | null);
    else this.encryptedData = String((reply.data as { v?: unknown } | null)?.v ?? "");
    return reply.code === 200;
  }

  onTapReadProtocol() {
    this.selProtocol = !this.selProtocol;
  }

  private async acceptProtocol(): Promise<boolean> {
    this.form.clearError();
    if (!this.selProtocol) this.selProtocol = (await VelmoraDialog.readProtocolDialog()) === true;
    return this.selProtocol;
  }

  /** Other pages ask WeChat too; the answer is this page's while it is on top. */
  private onWechatResponse({ kind, code, errCode, errStr }: WechatResponse) {
    if (kind !== "auth" || navigator.page !== this.page) return;
    if (code) void this.takeWechatCode.run(code);
    else if (errCode === -4) VelmoraToast.show("已取消授权");
    else VelmoraToast.show(errStr);
  }

  private async goOn(ask: Ask, call: Promise<ApiResponse<Record<string, unknown>>>) {
    const reply = await ask(call);
    if (!reply.isSuccess) return VelmoraToast.show(reply.msg);
    const { token, enc, next } = reply.responseData ?? {};
    const profile = find(ProfileController);
    if (next === SIGNED_IN) return VelmoraLoading.during(profile.signIn(token));
    if (typeof token === "string" && token) profile.token = token;
    if (next === BIND_PHONE) return void navigator.open("/login/bind_phone", { wxEncryptedData: enc as string | null });
    VelmoraToast.show("登录失败，请稍后再试");
  }
}
