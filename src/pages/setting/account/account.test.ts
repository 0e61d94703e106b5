/*
 * Drives the account settings against a test backend through the navigator: binding and releasing
 * WeChat, changing the phone number, cancelling the account. A test starts signed in with the
 * account page open, acts through a page's logic, and reads the outcome from the toast text, the
 * navigator's layers and the profile. Time is the backend's clock, so it has to be moved by hand
 * wherever a second code must go out.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ProfileController } from "@/controller/profile_controller";
import { navigator } from "@/core/navigator";
import { UserApi } from "@/net/apis/user_api";
import { answerOnce, lastCode, loseAnswer, reach, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ChangePhoneLogic } from "../change_phone/change_phone_logic";
import type { OwnCode } from "../own_code/own_code_logic";
import { AccountSettingLogic } from "./account_setting_logic";

const PHONE = "13803160002";
let backend: TestBackend;
let profile: ProfileController;
let account: AccountSettingLogic;

beforeEach(async () => {
  backend = startApp();
  profile = await signIn(backend, PHONE);
  // 61 seconds is one more than the minute, so a code sent before this point doesn't hold back the
  // first one a test asks for.
  backend.clock.advance(61_000); // codes go out once a minute
  // The navigation isn't awaited here; reach waits for the page's logic and hands it over.
  void navigator.reset("/jobhunter/me/setting/account_safe");
  account = await reach(AccountSettingLogic);
});
afterEach(() => {
  vi.restoreAllMocks();
});

/** What WeChat answers to the next request. */
async function wechatSays(answer: { code: string | null; error?: string }) {
  // The tap has to come first, as it opens the sheet that plays WeChat's part. Closing that sheet
  // with an answer sends the response to the page, and settled lets its handling finish before the
  // test looks.
  account.onTapWechat();
  await eventually(() => expect(navigator.top?.kind).toBe("sheet"));
  navigator.top?.close(answer);
  await settled();
}

test("an empty WeChat id is none: the tap binds, and nobody is bound before WeChat agrees", async () => {
  profile.userInfo = profile.userInfo!.with({ unionId: "" });
  expect(account.isBound).toBe(false);
  await wechatSays({ code: null });
  expect(VelmoraToast.text).toBe("已取消授权");
  await wechatSays({ code: null, error: "授权服务暂时不可用" });
  expect(VelmoraToast.text).toBe("授权服务暂时不可用");
  // A next of 2 says that this WeChat belongs to another account, so the logic shows its message
  // and opens no page.
  answerOnce("/login/wx", () => Response.json({ code: 200, data: { next: 2 } }));
  await wechatSays({ code: "wx-ok-somebody" });
  await eventually(() => expect(VelmoraToast.text).toBe("当前微信已经被绑定!"));
  // One layer is the account page alone; a page for the code would make it two.
  expect(navigator.layers).toHaveLength(1);
});

/** The page that asks for a code, once that has been sent. */
const codePage = () =>
  eventually(() => {
    // The logic is taken through the page's own binding, so one helper serves the pages for
    // binding, releasing and cancelling. Waiting for sentAt matters, because before it is set the
    // backend's last code may be an older one.
    const page = navigator.top!;
    const logic = page.use(page.binding!.logics[0]!) as OwnCode;
    expect(logic.sentAt).toBeDefined();
    return logic;
  });

/** Types a wrong code and then the right one. */
async function confirmByCode() {
  const logic = await codePage();
  // The first three entries are wrong and must leave the page open, which the check at the start
  // of the following round proves. The fourth is the code the backend sent last, and after it the
  // page may close, so nothing is checked behind it.
  for (const code of ["", "123", "000000", lastCode(backend, profile.userInfo!.phone!)]) {
    expect(navigator.layers).toHaveLength(2);
    logic.code = code;
    await logic.confirm.run();
  }
  // Lets the minute pass, so that a page opened next can send its own code, as the release right
  // after the binding does.
  backend.clock.advance(61_000);
}

test("WeChat is bound and let go with codes to the own phone", async () => {
  await wechatSays({ code: "wx-ok-me" });
  await confirmByCode();
  expect(VelmoraToast.text).toBe("绑定微信成功");
  await eventually(() => expect(account.isBound).toBe(true));

  // The question before the release is answered with yes, so the tap goes straight on to the page
  // for the code.
  vi.spyOn(VelmoraDialog, "showAlert").mockResolvedValue(true);
  account.onTapWechat();
  await confirmByCode();
  expect([VelmoraToast.text, account.isBound]).toEqual(["解绑成功", false]);
  expect(navigator.top).toBe(account.page);
});

test("the number changes with a code to the new one, as often as the month allows", async () => {
  void navigator.open("/jobhunter/me/setting/change_phone");
  const logic = await reach(ChangePhoneLogic);
  // Until the quota has loaded no change is allowed, and without a number typed no code is sent.
  expect([logic.mayChange, await logic.onTapVerifyCode()]).toEqual([false, false]);
  await logic.quota.load();
  expect(logic.mayChange).toBe(true);
  logic.form.setPhone(PHONE);
  logic.form.setCode("1");
  // The user's own number stops the save before any request, so the short code doesn't matter and
  // the page stays open.
  await logic.save.run();
  expect([VelmoraToast.text, logic.page.isOpen]).toEqual(["新手机号与当前手机号相同", true]);
  const phone = "13912345678";
  logic.form.setPhone(phone);
  expect(await logic.onTapVerifyCode()).toBe(true);
  logic.form.setCode("000000");
  await logic.save.run();
  // A refused code ends the save before the profile is touched, so the old number still stands
  // there.
  expect([VelmoraToast.text, account.user?.phone]).toEqual(["验证码错误", PHONE]);
  logic.form.setCode(lastCode(backend, phone));
  await logic.save.run();
  expect([VelmoraToast.text, account.user?.phone, navigator.top]).toEqual(["修改成功", phone, account.page]);
});

test("a cancelled account ends at the sign-in, with one code though the page was left to read it", async () => {
  const open = () => void navigator.open("/jobhunter/me/setting/account_safe/remove_account_verify");
  open();
  await codePage();
  const code = lastCode(backend, PHONE);
  navigator.back();
  backend.clock.advance(61_000);
  open();
  await codePage();
  // The minute is over, so another code could have gone out; the same one as before shows that
  // reopening the page didn't ask for it.
  expect(lastCode(backend, PHONE)).toBe(code);
  await confirmByCode();
  expect([VelmoraToast.text, navigator.top?.name, profile.isLogin]).toEqual(["注销成功", "/login", false]);
});

test.each([
  ["at another try", () => navigator.top?.close(true)],
  ["when something else is asked", UserApi.getMyPageInfo],
])("an account whose cancellation was done without an answer is known to be gone %s", async (_, goOn) => {
  void navigator.open("/jobhunter/me/setting/account_safe/remove_account_verify");
  const logic = await codePage();
  logic.code = lastCode(backend, PHONE);
  // The backend carries the cancellation out and only its answer is lost, so the app can't tell at
  // first whether the account still exists.
  loseAnswer("/user/set/logoff");
  const done = logic.confirm.run();
  // The run is still pending while the dialog is up, so awaiting it here would hang. What ends it
  // is the step from the table: another try, or a different request that finds the account gone.
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  await goOn();
  await done;
  await eventually(() => expect([VelmoraToast.text, navigator.top?.name]).toEqual(["注销成功", "/login"]));
});

test("an account whose cancellation never arrived is there, whatever ends its login later", async () => {
  void navigator.open("/jobhunter/me/setting/account_safe/remove_account_verify");
  const logic = await codePage();
  logic.code = lastCode(backend, PHONE);
  // Here the request itself fails and the account remains, unlike the lost answer in the test
  // before.
  answerOnce("/user/set/logoff", () => Promise.reject(new TypeError("offline")));
  const done = logic.confirm.run();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(false);
  await done;
  // Ends the login for a reason of its own. The next request leads to the sign-in, but the message
  // of a successful cancellation must not appear.
  backend.world.account.sessions.delete(profile.token!);
  await UserApi.getMyPageInfo();
  await eventually(() => expect([VelmoraToast.text, navigator.top?.name]).toEqual(["", "/login"]));
});

test("who has no phone number is told so, and no code is asked for", async () => {
  profile.userInfo = profile.userInfo!.with({ phone: null });
  void navigator.open("/jobhunter/me/setting/account_safe/remove_account_verify");
  await eventually(() => expect(VelmoraToast.text).toBe("请先绑定手机号"));
});
