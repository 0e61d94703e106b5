/*
 * Runs the sign-in: by phone and code, by WeChat or by Apple, and reconnects a login that is still
 * good. The phone path checks the code and signs in from the reply; WeChat and Apple drop the old
 * token, fetch a new reply and meet in goOn, which signs in, opens the page for binding a phone or
 * shows a failure. WeChat comes in two halves: wechatLogin asks, and the answer arrives later
 * through the listener set up in onInit. All three need the protocol accepted, which selProtocol
 * remembers.
 */
import { makeAutoObservable } from "mobx";
import { StorageManager } from "@/common/storage";
import { AppController } from "@/controller/app_controller";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { pause } from "@/core/pause";
import { anyText } from "@/core/record";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { LoginApi } from "@/net/apis/login_api";
import type { Body } from "@/net/http_utils";
import { requestAppleCredential } from "@/platform/apple/apple_sign_in";
import { device } from "@/platform/device/device";
import { isForThisMachine } from "@/platform/stand_in/stand_ins";
import { SIGN_IN, type WechatResponse } from "@/platform/wechat/wechat";
import { awaitedCode, PhoneCodeForm } from "@/widgets/phone_code/phone_code_form";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { askWhose } from "./ask_whose";

/**
 * Compared with the reply's next in goOn by ===, so a "2" sent as text would count as a failed
 * login.
 */
const SIGNED_IN = 2;
const BIND_PHONE = 1;
/** In milliseconds. */
const LOOKS_EVERY = 2000;
const BIND_PAGE = "/login/bind_phone";

export class LoginLogic implements Logic {
  /**
   * The constructor leaves it unset, yet onInit already reads it, so it must be assigned between
   * the two.
   */
  page!: PageOf<"/login">;
  readonly form = new PhoneCodeForm("/login", 6);
  selProtocol = false;
  wechatInstalled = false;
  readonly isIOS = device.isIOS && isForThisMachine;
  /** They had not left by themselves. */
  readonly whySignedOut = StorageManager.getWhySignedOut();
  /** Somebody is signed in, and has no line. */
  awaitsLine = find(ProfileController).isLogin && !device.hasConnection();

  readonly login = new Task(async (ask) => {
    const { form } = this;
    if (!form.check()) return;
    // Called without isMine first. Only when askWhose yields 0 or 1 does a second call send the
    // same code along with that answer.
    const check = (isMine?: 0 | 1) =>
      ask(VelmoraLoading.during(LoginApi.checkCode(form.encryptedData, form.code, isMine)));
    let reply = await check();
    // The protocol comes up only after the code was accepted, unlike with WeChat and Apple, where
    // it comes first.
    if (reply.code !== 200 || !(await ask(this.acceptProtocol()))) return;
    const isMine = await ask(askWhose(reply.data));
    // null ends the login here, while undefined means there is no answer to send and the first
    // reply serves for signing in.
    if (isMine === null) return;
    if (isMine !== undefined) reply = await check(isMine);
    if (reply.code !== 200) return;
    await find(ProfileController).signIn(reply.data);
  });

  readonly wechatLogin = new Task(async (ask) => {
    if (!(await ask(this.acceptProtocol()))) return;
    const wechat = await ask(AppController.wechatApi);
    // Nothing is signed in yet when this returns: the code comes to onWechatResponse, which starts
    // takeWechatCode.
    await VelmoraLoading.during(wechat.authorize("snsapi_userinfo", SIGN_IN));
  });

  readonly appleLogin = new Task(async (ask) => {
    if (!(await ask(this.acceptProtocol()))) return;
    const identityToken = await ask(requestAppleCredential());
    // Stops before leaveLogin, so without a credential the present token stays as it was.
    if (identityToken === null) return;
    this.leaveLogin();
    await this.goOn(await ask(granted(VelmoraLoading.during(LoginApi.appleLogin(identityToken)))));
  });

  private readonly takeWechatCode = new Task(async (ask, code: string) => {
    this.leaveLogin();
    await this.goOn(await ask(granted(VelmoraLoading.during(LoginApi.wxLogin(code), "登录中"))));
  });

  constructor() {
    // The view and the listeners get methods such as onTapVerifyCode and goOnWithLogin without
    // their object, so autoBind has to keep this for them.
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  async onInit() {
    // A number already in the form wins over the one the page was opened with.
    this.form.phone ||= this.page.arguments ?? "";
    const code = awaitedCode();
    if (code?.page === BIND_PAGE) void navigator.open(BIND_PAGE, { wxEncryptedData: code.encryptedData });
    this.page.whileOpen(device.onConnected(this.goOnWithLogin));
    // Not awaited: the loop may go on for as long as the page is open and would hold up the WeChat
    // setup below.
    if (this.awaitsLine) void this.lookForLine();
    const wechat = await AppController.wechatApi;
    this.wechatInstalled = await wechat.isInstalled();
    this.page.whileOpen(wechat.onResponse(this.onWechatResponse));
  }

  /** Without a connection the app starts here, also with a login that is still good: from the splash page on it tries until it is there. */
  private goOnWithLogin() {
    // Ends the loop in lookForLine and takes the notice off the page, even when no reset follows.
    this.awaitsLine = false;
    // Another page on top is left alone, as a reset would take the user away from it.
    if (find(ProfileController).isLogin && navigator.top === this.page) void navigator.reset("/splash");
  }

  /** Not every browser tells of it. */
  private async lookForLine() {
    while (this.awaitsLine && this.page.isOpen) {
      await pause(LOOKS_EVERY);
      // Asks awaitsLine again because the connection listener may have run during the pause;
      // otherwise goOnWithLogin would run twice.
      if (this.awaitsLine && device.hasConnection()) this.goOnWithLogin();
    }
  }

  /** To a login that is still good, the server would bind the WeChat or Apple user instead of signing them in. */
  private leaveLogin() {
    find(ProfileController).token = null;
  }

  /** True when a code is on its way. */
  async onTapVerifyCode(): Promise<boolean> {
    if (!this.form.checkPhone()) return false;
    const { code, data, msg } = await VelmoraLoading.during(LoginApi.phone(this.form.phone));
    // Object turns null or undefined into an object without v, so taking it apart can't throw.
    const { v } = Object(data) as Body; // without it no code can be checked
    // Both are needed: a 200 without v shows the general text and returns false, and any other
    // code shows the server's msg if it has one.
    if (code === 200 && v) this.form.waitForCode(String(v));
    else VelmoraToast.show((code !== 200 && anyText.read(msg)) || "验证码发送失败，请稍后再试");
    return code === 200 && !!v;
  }

  onTapReadProtocol() {
    this.selProtocol = !this.selProtocol;
  }

  private async acceptProtocol(): Promise<boolean> {
    this.form.clearError();
    // Asks only while the box isn't ticked. Any answer but true counts as no, and a yes ticks the
    // box, so the next attempt doesn't ask again.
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

  /**
   * With next 2 it signs in with the token; with 1 it keeps the token and opens the bind page with
   * enc. A null reply has no next and so ends at the failure toast.
   */
  private async goOn(reply: Body | null) {
    const { token, enc, next } = reply ?? {};
    const profile = find(ProfileController);
    if (next === SIGNED_IN) return profile.signIn(token);
    // Has to come before the bind page opens, since leaveLogin has set the old token to null.
    if (typeof token === "string" && token) profile.token = token;
    if (next === BIND_PHONE) return void navigator.open(BIND_PAGE, { wxEncryptedData: enc as string | null });
    VelmoraToast.show("登录失败，请稍后再试");
  }
}
