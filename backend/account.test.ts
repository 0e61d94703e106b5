import { describe, expect, test, vi } from "vitest";
import { consoleErrors } from "../src/testing/console_errors.ts";
import { completeStep } from "./account/accounts.ts";
import { accountRoutes } from "./account/routes.ts";
import type { Texter } from "./account/sms.ts";
import { DAY, HOUR, MINUTE } from "./clock.ts";
import { credentialRoutes } from "./storage/routes.ts";
import { supportRoutes } from "./support/routes.ts";
import { accountOf, goToMorning, imLogin, newBackend, PICTURE, tryOut } from "./testing.ts";

const PHONE = "13800000001";

test("an unknown path answers 404 and a stranger 401, both in an envelope", async () => {
  const { call } = tryOut();
  expect(await call("GET", "/nowhere")).toMatchObject({ code: 404 });
  for (const token of ["", "nobody", "__proto__"]) {
    expect(await call("GET", "/user/info", undefined, token)).toMatchObject({ code: 401 });
  }
});

test("what lies too deep in itself is refused, and leaves no word in the log", async () => {
  const { fetch, signIn } = tryOut();
  const headers = { Velmora: await signIn(PHONE, 1) };
  const failed = vi.spyOn(console, "error").mockImplementation(() => {});
  const body = `{"type":"custom","to":["xl1"],"body":{"customEvent":"x","customExts":${"[".repeat(9_000)}${"]".repeat(9_000)}}}`;
  const sent = new Request("http://localhost/vl-api/message/messageChatDetail", { method: "POST", headers, body });
  expect(await (await fetch(sent)).json()).toMatchObject({ msg: "请求内容格式不正确" });
  expect(failed).not.toHaveBeenCalled();
  failed.mockRestore();
});

describe("SMS codes", () => {
  const requested = async () => {
    const world = tryOut();
    const { data } = await world.call("POST", "/login/phone", { client: "app", dignity: 1, phone: PHONE });
    const check = (smscode = world.codeOn(PHONE)) =>
      world.call("POST", "/login/checkcode", { encryptedData: data.v, smscode });
    const wrong = world.codeOn(PHONE) === "000000" ? "111111" : "000000";
    return { ...world, check, wrong };
  };

  test("one a minute for a phone and a purpose, however often it is asked for, and others meanwhile", async () => {
    const { call, clock, world } = await requested();
    for (let other = 0; other < 120; other++)
      expect(await call("GET", `/sms/bind?phone=${13900000000 + other}`)).toMatchObject({ code: 200 });
    for (let time = 0; time < 3; time++) {
      expect(await call("POST", "/login/phone", { dignity: 1, phone: PHONE })).toMatchObject({ code: 200 });
      expect(await call("GET", `/sms/bind?phone=${PHONE}`)).toMatchObject({ code: 200 });
    }
    expect(world.account.texts.where("phone", PHONE)).toHaveLength(2);
    clock.advance(MINUTE);
    expect(await call("GET", `/sms/bind?phone=${PHONE}`)).toMatchObject({ code: 200 });
    expect(world.account.texts.where("phone", PHONE)).toHaveLength(3);
    expect(await call("GET", "/sms/bind?phone=12800000001")).toMatchObject({ code: 500, msg: "请输入正确手机号" });
    // Set back, the clock stands before the last message.
    clock.reset();
    expect(await call("GET", `/sms/bind?phone=${PHONE}`)).toMatchObject({ code: 200 });
  });

  test("expire five minutes after they were first sent, and whichever text arrives first is right", async () => {
    const { call, check, clock, codeOn, world } = await requested();
    expect(world.account.texts.where("phone", PHONE).at(-1)?.text).toContain("5分钟内有效");
    const [first, ask] = [codeOn(PHONE), () => call("POST", "/login/phone", { dignity: 2, phone: PHONE })];
    clock.advance(1.9 * MINUTE);
    await ask();
    expect(world.account.texts.where("phone", PHONE).at(-1)?.text).toContain(`${first}，用于登录，3分钟内有效`);
    clock.advance(2 * MINUTE);
    await ask(); // what has a minute left isn't worth sending
    const second = codeOn(PHONE);
    expect(second).not.toBe(first);
    expect(await check(first)).toMatchObject({ code: 200 });
    clock.advance(2 * MINUTE);
    expect(await check(first)).toMatchObject({ msg: "验证码已失效，请输入最新短信中的验证码" });
    expect(await check(second)).toMatchObject({ code: 200 });
    clock.advance(5 * MINUTE);
    expect(await check(second)).toMatchObject({ msg: "验证码已失效，请重新获取" });
  });

  test("go to a device that the browser names from then on, to nobody's script", async () => {
    const body = JSON.stringify({ dignity: 1, phone: PHONE });
    const ask = (headers = {}) =>
      tryOut().fetch(new Request("https://jobs.example.com/vl-api/login/phone", { method: "POST", headers, body }));
    const [cookie = ""] = (await ask()).headers.getSetCookie();
    expect(cookie).toMatch(/^device=[0-9a-f]{48}; Max-Age=\d+; Path=\/vl-api; HttpOnly; Secure; SameSite=Strict$/);
    expect((await ask({ Cookie: cookie.split(";")[0] })).headers.getSetCookie()).toEqual([]);
  });

  const from = (device: string, address: string) => ({
    Cookie: `device=${device.repeat(48)}`,
    "Client-Address": address,
  });

  test("can't be guessed, from however many addresses, and that keeps nobody from signing in where they have before", async () => {
    const { call, clock, codeOn } = tryOut();
    const ask = (who: object) => call("POST", "/login/phone", { dignity: 1, phone: PHONE }, "", who);
    const type = (ticket: string, smscode: string, who: object) =>
      call("POST", "/login/checkcode", { encryptedData: ticket, smscode }, "", who);
    const [home, elsewhere] = [from("a", "10.0.0.1"), from("b", "10.0.0.1")];
    await type((await ask(home)).data.v, codeOn(PHONE), home);
    clock.advance(5 * MINUTE + 1);
    let tried = 0;
    for (let nth = 0; nth < 300; nth++) {
      const who = from("c", `10.1.${nth}.1`);
      const { code, data } = await ask(who);
      if (code === 200 && (await type(data.v, "no", who)).msg === "验证码错误") tried++;
      if (nth % 10 === 0) clock.advance(MINUTE);
    }
    expect(tried).toBe(10);
    const { data } = await ask(home);
    expect((await type(data.v, "no", home)).msg).toBe("验证码错误");
    expect((await type(data.v, codeOn(PHONE), elsewhere)).msg).toMatch(/^验证码错误次数过多，请\d+小时后再试$/);
    expect((await type(data.v, codeOn(PHONE), home)).code).toBe(200);
    clock.advance(DAY);
    const next = (await ask(elsewhere)).data.v;
    expect((await type(next, codeOn(PHONE), elsewhere)).code).toBe(200);
  });

  test("of many numbers can't be guessed from one address, where those who get theirs right stay welcome", async () => {
    const { call, codeOn, clock } = tryOut();
    const who = from("d", "10.0.0.2");
    const tryNumber = async (nth: number, ...typed: string[]) => {
      const phone = String(13900000000 + nth);
      const { data } = await call("POST", "/login/phone", { dignity: 1, phone }, "", who);
      const said: string[] = [];
      for (const smscode of [...typed, codeOn(phone)])
        said.push((await call("POST", "/login/checkcode", { encryptedData: data.v, smscode }, "", who)).msg);
      return said.at(-1);
    };
    for (let nth = 0; nth < 20; nth++) expect(await tryNumber(nth, "no", "no")).toBe("操作成功");
    const { data } = await call("POST", "/login/phone", { dignity: 1, phone: PHONE }, "", who);
    for (let time = 0; time < 10; time++)
      await call("POST", "/login/checkcode", { encryptedData: data.v, smscode: "no" }, "", who);
    expect(await tryNumber(30)).toBe("操作成功"); // twenty others have got theirs right
    for (let nth = 40; nth < 45; nth++) {
      const phone = String(13900000000 + nth);
      const { data } = await call("POST", "/login/phone", { dignity: 1, phone }, "", who);
      await call("POST", "/login/checkcode", { encryptedData: data.v, smscode: "no" }, "", who);
    }
    expect(await tryNumber(31)).toBe("验证码错误次数过多，请1小时后再试，或换一个网络");
    clock.advance(HOUR);
    expect(await tryNumber(32)).toBe("操作成功");
    const again = (await call("POST", "/login/phone", { dignity: 1, phone: PHONE }, "", who)).data.v; // whose own ten are used up
    const { msg } = await call("POST", "/login/checkcode", { encryptedData: again, smscode: codeOn(PHONE) }, "", who);
    expect(msg).toBe("验证码错误次数过多，请23小时后再试");
  });

  test("are looked at before anybody learns whose number is taken", async () => {
    const { call, codeOn, signIn, world } = tryOut();
    await signIn(PHONE, 1);
    completeStep(accountOf({ world }, PHONE), 2);
    const curious = await signIn("13800000003", 1);
    await call("GET", `/sms/bind?phone=${PHONE}`);
    const move = (smscode: string) => call("PUT", "/user/set/changePhone", { phone: PHONE, smscode }, curious);
    expect([(await move("no")).msg, (await move(codeOn(PHONE))).msg]).toEqual(["验证码错误", "该手机号已被使用"]);
  });

  test("are good for a second check until the login is used, then never again, and the next comes at once", async () => {
    const { call, check } = await requested();
    const first = (await check()).data;
    const second = (await check()).data;
    expect(await call("GET", "/user/info", undefined, first)).toMatchObject({ code: 401 });
    expect(await call("GET", "/user/info", undefined, second)).toMatchObject({ code: 200 });
    expect(await check()).toMatchObject({ code: 500 });
    expect(await call("GET", "/user/info", undefined, second)).toMatchObject({ code: 200 });
    expect(await call("POST", "/login/phone", { dignity: 1, phone: PHONE })).toMatchObject({ code: 200 });
  });

  test("are read by nobody at the desk once text messages really go out", async () => {
    const sent: Parameters<Texter>[0][] = [];
    const { call, atDesk, store } = tryOut(newBackend({ texter: async (message) => void sent.push(message) }));
    const { data } = await call("POST", "/login/phone", { dignity: 1, phone: PHONE });
    const [, code = ""] = /验证码(\d{6})/.exec(sent[0]!.text) ?? [];
    const { page } = await atDesk();
    expect([page.includes(code), page.includes(PHONE), page.includes("短信")]).toEqual([false, false, false]);
    expect(await call("POST", "/login/checkcode", { encryptedData: data.v, smscode: code })).toMatchObject({
      code: 200,
    });
    expect(sent[0]).toMatchObject({ message: "login", values: { code, minutes: "5" } });
    expect(store.select("SELECT body FROM texts")).toEqual([]);
  });

  test("that couldn't be sent don't count, and whoever has asked reads so", async () => {
    let isBroken = true;
    const texter = async () => {
      if (isBroken) throw new Error("no credit");
    };
    const { call } = tryOut(newBackend({ texter }));
    const ask = async () => (await call("POST", "/login/phone", { dignity: 1, phone: PHONE })).msg;
    const answers = new Set<string>();
    for (let times = 0; times < 30; times++) answers.add(await ask());
    expect([...answers]).toEqual(["短信发送失败，请稍后再试"]);
    expect(consoleErrors()).toHaveLength(30);
    isBroken = false;
    expect(await ask()).toBe("操作成功");
  });

  test("of one purpose do not serve another", async () => {
    const { call, clock, codeOn, signIn } = tryOut();
    const token = await signIn(PHONE, 1);
    clock.advance(MINUTE);
    await call("GET", `/sms/bind?phone=${PHONE}`);
    expect(await call("GET", `/user/set/logoff/?code=${codeOn(PHONE)}`, undefined, token)).toMatchObject({ code: 500 });
  });
});

test("a job seeker's login step follows what is saved", async () => {
  const { call, signIn, world } = tryOut();
  const token = await signIn(PHONE, 1);
  const info = async () => (await call("GET", "/user/info", undefined, token)).data;
  const { step, info: user } = await info();
  expect(step).toBe(2);
  const complete = (step: 1 | 2) => completeStep(world.account.accounts.get(user.userId)!, step);
  complete(1);
  expect((await info()).step).toBe(2);
  complete(2);
  expect((await info()).step).toBe(1);
  complete(1);
  expect((await info()).step).toBe(0);
});

test("switching the identity: refused until it exists, and the old login holds until the new one is used", async () => {
  const { call, signIn } = tryOut();
  const info = (token: string) => call("GET", "/user/info", undefined, token);
  const change = (token: string) => call("GET", "/user/set/switchIdentity", undefined, token);
  const seeker = await signIn(PHONE, 1);
  expect(await change(seeker)).toMatchObject({ code: 500 });
  const recruiter = await signIn(PHONE, 2);
  expect((await info(recruiter)).data).toMatchObject({ dignity: 2, step: 1 });

  const switched = (await change(recruiter)).data;
  expect(await info(recruiter)).toMatchObject({ code: 200 });
  expect((await info(switched)).data).toMatchObject({ dignity: 1, step: 2 });
  expect(await info(recruiter)).toMatchObject({ code: 401 });
});

test.each([
  ["/login/wx", "/login/bindphone", "code", "wx-ok-lin", "wx-refused"],
  ["/login/apple/login", "/login/apple/bindPhone", "identityToken", "apple-ok-lin", ""],
])("%s asks a new user for a phone, and knows them afterwards", async (login, bind, key, good, bad) => {
  const { call, codeOn, world } = tryOut();
  const enter = (value: string) => call("POST", login, { [key]: value, client: "app", dignity: 1 });
  expect(await enter(bad)).toMatchObject({ code: 500 });
  const { data } = await enter(good);
  expect(data).toMatchObject({ next: 1, token: null });
  await call("GET", `/sms/bind?phone=${PHONE}`);
  const bound = { encryptedData: data.enc, phone: PHONE, smscode: codeOn(PHONE) };
  const { token } = (await call("POST", bind, bound)).data;
  expect((await call("GET", "/user/info", undefined, token)).data.info.phone).toBe(PHONE);
  expect(await call("POST", bind, bound)).toMatchObject({ code: 500 });
  expect((await enter(good)).data).toMatchObject({ next: 2, token: expect.any(String) });
  expect(world.answers.look().filter(({ text, accountId }) => text.includes('"next":2') && !accountId)).toEqual([]);
});

test("whoever binds WeChat opens no login, neither their own nor that of the account that has it", async () => {
  const { call, codeOn, signIn, world } = tryOut();
  const { sessions, accounts } = world.account;
  const [first, second] = [await signIn(PHONE, 1), await signIn("13800000002", 2)];
  const logins = () => sessions.entries().map(([token]) => token);
  const before = logins();
  const ask = (token: string) => call("POST", "/login/wx", { code: "wx-ok-lin", client: "app", dignity: 2 }, token);
  const { enc } = (await ask(first)).data;
  const bind = async (phone: string) => {
    await call("GET", `/sms/bind?phone=${phone}`);
    return call("POST", "/login/bindphone", { encryptedData: enc, phone, smscode: codeOn(phone) }, first);
  };
  expect(await bind("13800000003")).toMatchObject({ code: 500 });
  for (let times = 0; times < 2; times++) expect(await bind(PHONE)).toMatchObject({ code: 200, data: { token: null } });
  expect((await ask(second)).data).toEqual({ token: null, enc: null, next: 2 });
  expect(logins()).toEqual(before);
  expect(accounts.get(sessions.get(first)!.accountId)).toMatchObject({ unionId: "lin", recruiter: null });
});

test("cancelling ends every login and forgets the person, their files and what they looked at", async () => {
  const { call, clock, codeOn, fetch, signIn, world } = tryOut();
  const tokens = [await signIn(PHONE, 1), await signIn(PHONE, 2)];
  const { userId } = (await call("GET", "/user/info", undefined, tokens[0])).data.info;
  await call("POST", "/resume/resumeNotes/save", { personalStrength: "踏实肯干的人" }, tokens[0]);
  await call("POST", "/opinion/add", { type: 1, opinionText: "很好", phoneNumber: PHONE }, tokens[0]);
  const [post] = world.market.posts.look();
  const visits = world.market.visits.look().length;
  await call("POST", "/post/publishPost/getPublishPost", { postId: post!.id }, tokens[0]);
  expect(world.market.visits.look()).toHaveLength(visits + 1);
  const { securityToken } = (await call("GET", "/aliyun/upload/credential", undefined, tokens[0])).data;
  const statusOf = async (key: string, body?: BodyInit) => {
    const request = { method: body ? "PUT" : "GET", headers: { "x-oss-security-token": securityToken }, body };
    return (await fetch(new Request(`http://localhost/storage/${key}`, request))).status;
  };
  const personal = [`head/${userId}/1/a.png`, "im/7/a.png", `license/${userId}/a.png`];
  const files = [...personal, "logo/7/a.png", "logo/1001/a.png"]; // no company has the number 7
  for (const key of files) expect(await statusOf(key, PICTURE)).toBe(200);
  world.market.companies.get(1001)!.logo = "/storage/logo/1001/a.png";
  clock.advance(MINUTE);
  await call("GET", `/sms/logoff?phone=${PHONE}`, undefined, tokens[0]);
  expect(await call("GET", `/user/set/logoff/?code=${codeOn(PHONE)}`, undefined, tokens[0])).toMatchObject({
    code: 200,
  });
  for (const token of tokens) expect(await call("GET", "/user/info", undefined, token)).toMatchObject({ code: 401 });
  expect(await Promise.all(files.map((key) => statusOf(key)))).toEqual([404, 404, 404, 404, 200]);
  expect(await statusOf("im/7/b.png", PICTURE)).toBe(403);
  expect(world.market.visits.look()).toHaveLength(visits);
  const kept = [world.account.accounts, world.market.resumes, world.support.opinions].map((table) => table.look());
  for (const trace of [PHONE, "踏实肯干的人"]) expect(JSON.stringify(kept)).not.toContain(trace);
  const again = (await call("GET", "/user/info", undefined, await signIn(PHONE, 1))).data;
  expect(again.step).toBe(2);
  expect(again.info.userId).not.toBe(userId);
});

test.each([
  [{ birthday: "2024-02-29" }, 200],
  [{ birthday: "2024-02-31" }, 500],
  [{ birthday: "9999-12-31" }, 500],
  [{ birthday: "1024-01-01" }, 500],
  [{ startWorkDate: "2020-6" }, 200],
  [{ startWorkDate: "2020-13" }, 500],
  [{ sex: 99 }, 500],
  [{ jobWantedStatus: 99 }, 500],
])("a person with %o: %i", async (fields, code) => {
  const { call, signIn } = tryOut();
  expect(await call("POST", "/user/userJobDetails/update", fields, await signIn(PHONE, 1))).toMatchObject({ code });
});

test("somebody may begin to work on a day that has come by the clock of the desk alone", async () => {
  const { call, clock, signIn } = tryOut();
  clock.advance(60 * DAY);
  const token = await signIn(PHONE, 1);
  const startWorkDate = clock.stamp().slice(0, 10);
  expect(await call("POST", "/user/userJobDetails/update", { startWorkDate }, token)).toMatchObject({ code: 200 });
});

test("what old phones send in Latin letters is kept as it is meant", async () => {
  const back = tryOut();
  const { call } = await back.phoneOf(PHONE, 1);
  await call("POST", "/user/userJobDetails/update", { email: "lan.w＠qq。com" });
  await call("PUT", "/user/set/changeWxNo", { wxNo: "wx＿ 123" });
  expect(accountOf(back, PHONE)).toMatchObject({ email: "lan.w@qq.com", wechat: "wx_123" });
});

test("the first name is free, then three changes a month; the same name is none", async () => {
  const backend = tryOut();
  const { call, clock, signIn } = backend;
  goToMorning(backend);
  const token = await signIn(PHONE, 1);
  const rename = (nickName: string) =>
    call("POST", "/user/userJobDetails/updateNick", { first: true, nickName }, token);
  const left = async () => (await call("GET", "/user/userJobDetails/changeNickCount", undefined, token)).data;
  for (const asked of ["林晓", "林晓"]) await rename(asked);
  expect(await left()).toEqual({ base: 3, leave: 3 });
  for (const name of ["甲", "乙", "丙"]) expect(await rename(name)).toMatchObject({ code: 200 });
  expect(await rename("丁")).toMatchObject({ code: 500 });
  clock.advance(31 * DAY);
  expect(await left()).toEqual({ base: 3, leave: 3 });
});

test("settings are kept for their owner and closed to others", async () => {
  const { call, signIn } = tryOut();
  const [mine, theirs] = [await signIn(PHONE, 1), await signIn("13800000002", 1)];
  const { userId } = (await call("GET", "/user/info", undefined, mine)).data.info;
  const path = `/user/jobSeekerPersonalSettings/privacyProtectionBoss/${userId}`;
  expect(await call("POST", path, { hideResumeFromBoss: 1, userId }, mine)).toMatchObject({ code: 200 });
  expect(await call("POST", path, { hideResumeFromBoss: 2, userId }, mine)).toMatchObject({ code: 500 });
  expect(await call("POST", path, { hideResumeFromBoss: 0, userId }, theirs)).toMatchObject({ code: 403 });
  expect((await call("GET", path, undefined, mine)).data).toMatchObject({
    hideResumeFromBoss: 1,
    hideActivityFromBoss: 0,
  });
  const isHidden = () => call("POST", "/user/jobSeekerPersonalSettings/getHideResumeToBoss", undefined, mine);
  expect((await isHidden()).data).toBe(1);
  await call("POST", "/user/jobSeekerPersonalSettings/setHideResumeToBoss", { status: 0 }, mine);
  expect((await isHidden()).data).toBe(0);
});

test("the way from home to a post is told in kilometres, once there is a home", async () => {
  const { call, signIn } = tryOut();
  const token = await signIn(PHONE, 1);
  const way = async () =>
    (await call("GET", "/user/jobUserAddress/distance?lon=116.7&lat=39.53", undefined, token)).data;
  expect(await way()).toEqual({ distance: null });
  const home = {
    id: null,
    city: "廊坊市",
    district: "广阳区",
    lat: 39.52,
    lon: 116.7,
    province: "河北省",
    street: null,
  };
  await call("POST", "/user/jobUserAddress/save", { ...home, details: "新华路18号" }, token);
  expect(await way()).toEqual({ distance: 1.11 });
});

test("no malformed request breaks an operation", async () => {
  const backend = tryOut();
  const failed = vi.spyOn(console, "error");
  const keys =
    "phone smscode encryptedData code identityToken dignity userId tempToken appToken nickName wxNo avatar sex birthday email jobWantedStatus outName outPost lat lon details city status greetingsId useGreetings chatNotify hideResumeFromBoss type typeId opinionText pictureUrl phoneNumber".split(
      " ",
    );
  const odd = [null, {}, [], [{}], "", "x", -1, 1.5, 1e300, true, "__proto__"];
  const bodies = [null, [], 5, "text", ...odd.map((value) => Object.fromEntries(keys.map((key) => [key, value])))];
  const routes = [accountRoutes, credentialRoutes, supportRoutes].flatMap((area) => area(backend).routes);
  expect(routes.length).toBeGreaterThan(40);
  for (const { method, path } of routes) {
    // Cancelled accounts and used codes would hide what comes after: a fresh login each time.
    const token = await backend.signIn(PHONE, 2);
    const { userId } = (await backend.call("GET", "/user/info", undefined, token)).data.info;
    for (const body of bodies) {
      const { code, msg } = await backend.call(
        method,
        path.replace(":userId", userId),
        method === "GET" ? undefined : body,
        token,
      );
      expect(typeof code, `${method} ${path} ${msg}`).toBe("number");
    }
  }
  expect(failed).not.toHaveBeenCalled();
  failed.mockRestore();
});

test("who signs out is out, also of the line for messages, and stays signed in elsewhere", async () => {
  const back = tryOut();
  const { call, im, signIn, store } = back;
  const elsewhere = await signIn(PHONE, 1);
  const before = await signIn(PHONE, 2);
  const token = (await call("GET", "/user/set/switchIdentity", undefined, before)).data; // as yet unused
  const account = accountOf(back, PHONE);
  const phones = [token, elsewhere].map((token) => {
    const heard: string[] = [];
    const ended = vi.fn();
    const said = { ...JSON.parse(imLogin(back, account)), token };
    im.connect((text) => heard.push(JSON.parse(text).type), ended).receive(JSON.stringify(said));
    return { heard, ended };
  });
  for (let time = 0; time < 2; time++)
    expect(await call("POST", "/login/logout", { token })).toMatchObject({ code: 200 });
  const codes = [];
  for (const one of [token, before, elsewhere]) codes.push((await call("GET", "/user/info", undefined, one)).code);
  expect(codes).toEqual([401, 401, 200]);
  im.push(account.hxUname, { message: {} });
  store.commit();
  expect(phones.map(({ heard, ended }) => [heard, ended.mock.calls.length])).toEqual([
    [["ready"], 1],
    [["ready", "news"], 0],
  ]);
});

test("an app from before the line for messages took the login's token isn't refused, which it would take for good", () => {
  const back = tryOut();
  const { token, ...said } = JSON.parse(imLogin(back, accountOf(back, "13903160001")));
  const [hears, ended] = [vi.fn(), vi.fn()];
  back.im.connect(hears, ended).receive(JSON.stringify(said));
  expect([hears.mock.calls.length, ended.mock.calls.length]).toEqual([0, 1]);
});

test("somebody has twenty logins at most, and keeps the one in use", async () => {
  const { phoneOf, world, clock } = tryOut();
  const { call, token } = await phoneOf(PHONE, 1);
  for (let login = 0; login < 25; login++) {
    clock.advance(11 * MINUTE);
    expect((await call("GET", "/user/info")).code).toBe(200);
    await phoneOf(PHONE, 1);
  }
  const { accountId } = world.account.sessions.peek(token)!;
  expect(world.account.sessions.where("accountId", accountId)).toHaveLength(20);
});
