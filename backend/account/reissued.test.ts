import { expect, test } from "vitest";
import { DAY, MINUTE } from "../clock.ts";
import { complaintsAbout } from "../support/past_accounts.ts";
import { accountOf, deskEntries, tryOut } from "../testing.ts";
import { loseNumber } from "./reissued.ts";

const [PHONE, LATER] = ["13800000001", "13800000002"];
const on = (device: string) => ({ Cookie: `device=${device.repeat(48)}` });

/** Somebody called 王芳 signed in on the phone "a". */
async function begin() {
  const backend = tryOut();
  const { call, clock, codeOn, world } = backend;
  const ask = async (phone: string, device: string) => {
    clock.advance(MINUTE);
    return (await call("POST", "/login/phone", { dignity: 1, phone }, "", on(device))).data.v as string;
  };
  const type = async (encryptedData: string, device: string, answer = {}, phone = PHONE) => {
    const typed = { encryptedData, smscode: codeOn(phone), ...answer };
    const { data, msg } = await call("POST", "/login/checkcode", typed, "", on(device));
    return data ?? msg;
  };
  const idOf = async (token: string) => (await call("GET", "/user/info", undefined, token)).data.info.userId;
  const token: string = await type(await ask(PHONE, "a"), "a");
  const owner = await idOf(token);
  world.account.accounts.get(owner)!.nickName = "王芳";
  return { ...backend, ask, type, idOf, token, owner };
}

test("who signs in on a new phone after 90 days says first whose account it is, and nothing of it opens before", async () => {
  const { ask, type, idOf, owner, clock, world } = await begin();
  clock.advance(89 * DAY);
  expect(await idOf(await type(await ask(PHONE, "b"), "b"))).toBe(owner);
  clock.advance(91 * DAY);
  expect(await idOf(await type(await ask(PHONE, "a"), "a"))).toBe(owner);

  clock.advance(91 * DAY);
  const logins = world.account.sessions.entries().length;
  const ticket = await ask(PHONE, "c");
  clock.advance(4 * MINUTE);
  const asked = { initial: "王", month: expect.stringMatching(/^\d{4}年\d+月$/) };
  expect(await type(ticket, "c")).toEqual({ asked });
  clock.advance(4 * MINUTE); // they read it
  expect(await type(ticket, "c")).toEqual({ asked });
  expect(world.account.sessions.entries()).toHaveLength(logins);
  expect(await type(ticket, "d", { isMine: 1 })).toBe("验证码已使用，请重新获取");
  expect(await idOf(await type(ticket, "c", { isMine: 1 }))).toBe(owner);
});

test("a former owner's account keeps all but its number, and gets another one at the desk", async () => {
  const { ask, type, idOf, owner, token, clock, world, atDesk, call } = await begin();
  clock.advance(100 * DAY);
  const ticket = await ask(PHONE, "b");
  await type(ticket, "b");
  await idOf(token); // 王芳 looks in on her old phone while the other one reads
  const newcomer = [];
  for (const answer of [{ isMine: 0 }, { isMine: 0 }, {}]) newcomer.push(await type(ticket, "b", answer)); // answers get lost
  const { id } = accountOf({ world }, PHONE);
  expect(id).not.toBe(owner);
  expect(await idOf(newcomer[2])).toBe(id);
  expect(world.account.accounts.peekWhere("phone", PHONE)).toHaveLength(1);
  expect((await call("GET", "/user/info", undefined, token)).data.info).toMatchObject({ userId: owner, phone: "" });

  for (const sought of [PHONE, "王芳"]) {
    const { page } = await atDesk(`?numbers=${encodeURIComponent(sought)}`);
    expect(page.match(/<article id="numbers\/\d+"/g)).toEqual([`<article id="numbers/${owner}"`]);
  }
  await idOf(await type(await ask(LATER, "a"), "a", {}, LATER)); // 王芳 has begun anew meanwhile
  const { press } = await atDesk(`?numbers=${PHONE}`);
  const place = `numbers/${owner}/换绑手机号`;
  expect(await press(place, { text: "1380000", asks: "1" })).toBe("请输入正确手机号");
  expect(await press(place, { text: LATER, asks: "1" })).toMatch(/它现有的账号将失去手机号：13800000002，最近使用/);
  expect(await press(place, { text: LATER })).toBe("");
  expect(world.account.accounts.peekWhere("phone", LATER).map((one) => one.id)).toEqual([owner]);
  expect(accountOf({ world }, PHONE).id).toBe(id);
});

test("nobody sheds a complaint by saying that their account isn't theirs", async () => {
  const { ask, type, owner, clock, world, call, codeOn, token, ...backend } = await begin();
  await call("GET", `/sms/bind?phone=${LATER}`);
  await call("PUT", "/user/set/changePhone", { phone: LATER, smscode: codeOn(LATER) }, token);
  const { complaints } = world.support;
  const id = backend.nextId();
  complaints.set(id, { ...complaints.look()[0]!, id, status: 0, respondentId: owner });
  clock.advance(100 * DAY);
  await type(await ask(LATER, "b"), "b", { isMine: 0 }, LATER);
  expect(complaintsAbout({ world }, accountOf({ world }, LATER)).map((one) => one.id)).toEqual([id]);
  expect(deskEntries(backend, "numbers", LATER)).toHaveLength(1);

  // Where they are still signed in they can add another number themselves.
  const third = "13800000003";
  await call("GET", `/sms/bind?phone=${third}`);
  await call("PUT", "/user/set/changePhone", { phone: third, smscode: codeOn(third) }, token);
  expect(accountOf({ world }, third).id).toBe(owner);
});

test("who binds a number to their WeChat is asked too", async () => {
  const { owner, clock, world, call, codeOn } = await begin();
  world.account.accounts.get(owner)!.unionId = "wang";
  clock.advance(100 * DAY);
  const { enc } = (await call("POST", "/login/wx", { code: "wx-ok-lin", dignity: 1 })).data;
  await call("GET", `/sms/bind?phone=${PHONE}`, undefined, "", on("b"));
  const bind = async (answer = {}) => {
    const typed = { encryptedData: enc, phone: PHONE, smscode: codeOn(PHONE), ...answer };
    return (await call("POST", "/login/bindphone", typed, "", on("b"))).data;
  };
  expect(await bind()).toMatchObject({ token: null, asked: { initial: "王" } });
  expect(await bind({ isMine: 0 })).toEqual({ token: expect.any(String) });
  expect(accountOf({ world }, PHONE)).toMatchObject({ unionId: "lin", nickName: null });
  expect(world.account.accounts.peek(owner)).toMatchObject({ unionId: "wang", phone: "" });
});

test("nobody is rung any more at a number that was lost, also where a colleague has named it", () => {
  const backend = tryOut();
  const { contacts } = backend.world.interviews;
  const left = accountOf(backend, "13803160001");
  const { recruiter } = left;
  const { accounts } = backend.world.account;
  const team = accounts.peekWhere("recruiter.corporationId", recruiter!.corporationId!).map(({ id }) => id);
  const contact = { name: "王经理", createTime: 0, updateTime: 0 };
  const listed = [left.phone, LATER].map((phone, id) => ({ id, phone, ...contact }));
  for (const id of team) contacts.set(id, structuredClone(listed));
  loseNumber(backend, left);
  expect(team.length).toBeGreaterThan(1);
  for (const id of team) expect(contacts.peek(id)!.map(({ phone }) => phone)).toEqual([LATER]);
});
