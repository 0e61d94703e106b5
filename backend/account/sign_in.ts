import type { Context } from "hono";
import { Dignity } from "../../src/shared/codes.ts";
import { MINUTE } from "../clock.ts";
import { Api, type Asked, type Sent } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, caller, DISABLED, fresh, ok, ownOnly, refuse, reply } from "../kit.ts";
import { Market } from "../market/market.ts";
import { secret } from "../secret.ts";
import { mustNotBeBanned } from "../support/past_accounts.ts";
import { Invitations } from "../team/invitations.ts";
import { Members } from "../team/members.ts";
import { accountOfPhone, addIdentity, canBindWechat, endSession, findAccount, openSession } from "./accounts.ts";
import { cancelAccount, mustBeSettled } from "./cancel_account.ts";
import { remember } from "./devices.ts";
import { doubtfulAccount, hintOf, loseNumber } from "./reissued.ts";
import { checkCode, checkLoginCode, holdCode, sendCode, type Typed, ticketFor, useCode } from "./sms.ts";
import { type Account, type PhonelessLogin, WEB_LOGIN_LASTS } from "./world.ts";

/** The time to add a phone number after signing in by WeChat or Apple. */
const PHONE_ASKED_FOR = 30 * MINUTE;
/** In characters: any QR code may be scanned. */
const LONGEST_QR_CODE = 7089;

const readDignity = (input: Input<"dignity">): Dignity => {
  const dignity = input.int("dignity");
  return dignity === Dignity.jobSeeker || dignity === Dignity.recruiter ? dignity : refuse("请选择身份");
};

export function signInRoutes(backend: Backend): Api {
  const { clock } = backend;
  const { codes, phoneless, webLogins } = backend.world.account;
  const invitations = new Invitations(backend);
  const api = new Api();

  /** A recruiter whom their company has disabled comes in only to answer another one's invitation. */
  const enter = (account: Account, dignity: Dignity, replaces?: string) => {
    const isOut = dignity === Dignity.recruiter && account.recruiter?.disabledAt && !invitations.waitingFor(account);
    return isOut ? refuse(DISABLED) : openSession(backend, account.id, dignity, replaces);
  };
  const signIn = (account: Account, dignity: Dignity) => {
    addIdentity(account, dignity);
    return enter(account, dignity);
  };

  /**
   * The account of a number whose code somebody has typed. Where it may be a former owner's they say first whether it is theirs, and
   * get what names it; until then the device isn't trusted, and nothing is opened.
   */
  const accountFor = (typed: Typed, input: Input<"isMine">) => {
    const { asker, sent } = typed;
    const doubtful = doubtfulAccount(backend, typed);
    if (doubtful && !input.has("isMine")) {
      holdCode(backend, typed, doubtful.id);
      return { asked: hintOf(doubtful) };
    }
    if (doubtful && input.int("isMine") !== 1) loseNumber(backend, doubtful);
    delete sent.asked;
    remember(backend, asker, sent.phone);
    const account = accountOfPhone(backend, sent.phone);
    account.provedAt = clock.now();
    return { account };
  };

  api.post("/login/phone", async (c) => {
    const input = await read(c);
    const dignity = readDignity(input);
    return ok({ v: ticketFor(await sendCode(backend, c, input.text("phone"), "login"), dignity) });
  });

  api.post("/login/checkcode", async (c) => {
    const input = await read(c);
    const [ticket, code] = [input.text("encryptedData", ""), input.text("smscode")];
    const { dignity, ...typed } = checkLoginCode(backend, c, ticket, code);
    const { account, asked } = accountFor(typed, input);
    if (!account) return ok({ asked });
    typed.sent.token = signIn(account, dignity);
    return ok(typed.sent.token);
  });

  /** The token is all that it takes: by the time there is a line, somebody else may have signed in on that phone. */
  api.post("/login/logout", async (c) => {
    endSession(backend, (await read(c)).text("token"));
    return ok();
  });

  /** With a session it links a WeChat or Apple user to the account, in place of signing in. */
  const binder = (c: Context) => (c.req.header("Velmora") ? caller(backend, c).account : null);

  /** `next` 2: known, and signed in; `next` 1: this WeChat or Apple user has to bind a phone number first. */
  const signInAs = (c: Context, kind: PhonelessLogin["kind"], subject: string, dignity: Dignity) => {
    const isBinding = binder(c) !== null;
    const account = findAccount(backend, kind, subject);
    mustNotBeBanned(backend, kind, subject);
    if (account) return ok({ token: isBinding ? null : signIn(account, dignity), enc: null, next: 2 });
    const enc = secret();
    phoneless.deleteExpired("since", clock.now() - PHONE_ASKED_FOR);
    phoneless.set(enc, { kind, subject, dignity, since: clock.now() });
    return ok({ token: null, enc, next: 1 });
  };

  // The app's mocks of the two services send "wx-ok-<name>" and "apple-ok-<name>": the name is the user, so
  // anybody could sign in as anybody.
  const userOf = (service: string, answer: string) => {
    if (!canBindWechat(backend)) refuse(`${service}登录暂未开通，请使用手机号登录`);
    return /^(?:wx|apple)-ok-([\w-]{1,40})$/.exec(answer)?.[1] ?? refuse(`${service}授权已失效，请重新授权`);
  };

  api.post("/login/wx", async (c) => {
    const input = await read(c);
    return signInAs(c, "unionId", userOf("微信", input.text("code")), readDignity(input));
  });

  api.post("/login/apple/login", async (c) => {
    const input = await read(c);
    return signInAs(c, "appleId", userOf("Apple", input.text("identityToken", "")), readDignity(input));
  });

  const bindPhone =
    (kind: PhonelessLogin["kind"], service: string) => async (c: Asked<string, Sent<"/login/bindphone">>) => {
      const me = binder(c);
      const input = await read(c);
      const enc = input.text("encryptedData", "");
      const login = fresh(backend, phoneless, enc, PHONE_ASKED_FOR);
      if (login?.kind !== kind) return refuse(`${service}授权已失效，请重新授权`);
      const [phone, code] = [input.text("phone"), input.text("smscode")];
      if (me?.[kind] === login.subject) return ok({ token: null }); // a retry
      if (me && me.phone !== phone) refuse("请使用当前账号绑定的手机号");
      const typed = checkCode(backend, c, phone, "bind", code);
      const { account, asked } = me ? { account: me } : accountFor(typed, input);
      if (!account) return ok({ token: null, asked });
      codes.delete(typed.id);
      if (account[kind] || findAccount(backend, kind, login.subject)) refuse(`该手机号或${service}账号已绑定其他用户`);
      account[kind] = login.subject;
      return ok({ token: me ? null : signIn(account, login.dignity) });
    };
  const bindWechat = bindPhone("unionId", "微信");
  const bindApple = bindPhone("appleId", "Apple");
  api.post("/login/bindphone", bindWechat);
  api.post("/login/apple/bindPhone", bindApple);

  api.get("/sms/bind", async (c) => {
    await sendCode(backend, c, (await read(c)).text("phone"), "bind");
    return ok({});
  });

  api.get("/sms/logoff", async (c) => {
    const { account } = caller(backend, c);
    if ((await read(c)).text("phone") !== account.phone) refuse("请使用当前账号绑定的手机号");
    new Members(backend).mustBeFree(account);
    mustBeSettled(backend, account);
    await sendCode(backend, c, account.phone, "logoff");
    return ok({});
  });

  api.get("/sms/changeAd", async (c) => {
    const me = caller(backend, c);
    new Market(backend).companyToManage(me);
    await sendCode(backend, c, me.account.phone, "admin");
    return ok();
  });

  api.get("/user/set/logoff/", async (c) => {
    const { account } = caller(backend, c);
    new Members(backend).mustBeFree(account); // new members may have joined meanwhile
    mustBeSettled(backend, account);
    useCode(backend, c, account.phone, "logoff", (await read(c)).text("code"));
    void cancelAccount(backend, account);
    return ok();
  });

  api.get("/user/set/switchIdentity", (c) => {
    const { account, dignity, token } = caller(backend, c);
    const other = dignity === Dignity.jobSeeker ? Dignity.recruiter : Dignity.jobSeeker;
    if (!(other === Dignity.jobSeeker ? account.jobSeeker : account.recruiter)) refuse("身份不存在，请先创建");
    return ok(enter(account, other, token));
  });

  api.post("/qrcode/qrcodeLogin", async (c) => {
    const me = caller(backend, c);
    const input = await read(c);
    ownOnly(me, input.text("userId"));
    if (input.text("appToken") !== me.token) refuse("登录状态已变化，请重试");
    const scanned = input.text("tempToken", "", LONGEST_QR_CODE);
    const login = fresh(backend, webLogins, scanned, WEB_LOGIN_LASTS);
    if (login?.accountId !== null) return refuse("二维码已失效，请刷新后重新扫码");
    login.accountId = me.account.id;
    return reply({ code: 200, msg: "ok", data: null }); // the app checks the message too
  });

  return api;
}
