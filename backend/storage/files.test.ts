import sharp from "sharp";
import { expect, test } from "vitest";
import type { Dignity } from "../../src/shared/codes.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import { Step } from "../account/steps.ts";
import { DAY } from "../clock.ts";
import { Flow } from "../onboarding/flow.ts";
import { accountOf, PICTURE, tryOut } from "../testing.ts";
import { SmallCopies } from "./photos.ts";
import { keepFileUses } from "./references.ts";

const TALENT = "13903160001";
const RECRUITER = "13803160001";

/** A back end, and people who store files there. */
function start() {
  const backend = tryOut();
  const { call, clock, fetch, phoneOf, signIn } = backend;
  const get = (key: string, wish = "") => fetch(new Request(`http://localhost/storage/${key}${wish}`));
  const person = async (phone: string, dignity: Dignity) => {
    const phoneIn = await phoneOf(phone, dignity);
    const put = async (key: string, body: Uint8Array | string = PICTURE, size = body.length) => {
      const { securityToken } = (await phoneIn.call("GET", "/aliyun/upload/credential")).data;
      const headers = { "x-oss-security-token": securityToken, "content-length": String(size) };
      const request = { method: "PUT", headers, body: body as BodyInit };
      const { status } = await fetch(new Request(`http://localhost/storage/${key}`, request));
      return status;
    };
    const account = accountOf(backend, phone);
    const cancel = () => cancelAccount(backend, backend.world.account.accounts.get(account.id)!);
    return { ...phoneIn, put, cancel, id: account.id };
  };
  /** Of these the ones that are still there two days later. */
  const left = async (...keys: string[]) => {
    clock.advance(2 * DAY);
    await call("GET", "/aliyun/upload/credential", undefined, await signIn("13800000099", 1));
    const statuses = await Promise.all(keys.map(async (key) => (await get(key)).status));
    return keys.filter((_, nth) => statuses[nth] === 200);
  };
  return { ...backend, get, person, left };
}

const drawn = (width: number, height: number) => sharp({ create: { width, height, channels: 3, background: "#c33" } });

test("only pictures are kept as such, none larger than the app sends, and lists get small ones", async () => {
  const { get, person } = start();
  const { call, id, put } = await person(TALENT, 1);
  const huge = PICTURE.slice();
  new DataView(huge.buffer).setUint32(6, 0x204e204e); // 20,000 in both directions, though it has but 43 bytes
  const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';
  for (const [name, body, status] of [
    ["huge.gif", huge, 400],
    ["large.png", await drawn(2_001, 2_001).png().toBuffer(), 400],
    ["wide.png", await drawn(8_001, 9).png().toBuffer(), 400],
    ["text.heic", "picture", 400],
    ["drawing.png", svg, 400],
    ["renamed.jpg", await drawn(2_000, 3_000).webp().toBuffer(), 200],
    ["huge.mp4", huge, 200],
  ] as const)
    expect(await put(`head/${id}/1/${name}`, body), name).toBe(status);
  // Browsers would show it.
  const avatar = `head/${id}/1/huge.mp4`;
  expect((await call("PUT", "/user/set/changeAvatar", { avatar })).msg).toBe("文件类型不正确");

  await call("PUT", "/user/set/changeAvatar", { avatar: `head/${id}/1/renamed.jpg` });
  const wish = "?x-oss-process=image/resize,w_100/quality,q_50";
  const small = await get(`head/${id}/1/renamed.jpg`, wish);
  const bytes = new Uint8Array(await small.arrayBuffer());
  expect(await sharp(bytes).metadata()).toMatchObject({ format: "webp", width: 200, height: 300 });
});

test("whoever has many large pictures waits for their small copies behind somebody with one", async () => {
  const copies = new SmallCopies();
  const picture = new Uint8Array(await drawn(400, 400).png().toBuffer());
  const made: string[] = [];
  const copy = async (key: string, owner: number) => {
    await copies.of(key, picture, "image/resize,w_100", owner);
    made.push(key);
  };
  await Promise.all([...Array.from({ length: 30 }, (_, nth) => copy(`${nth}`, 1)), copy("other", 2)]);
  expect(made.indexOf("other")).toBeLessThan(20); // third to begin, on a busy machine later to end
});

test("what others have seen at an address is never exchanged, and whoever sends the same again is told that it is there", async () => {
  const { get, person } = start();
  const { call, id, put } = await person(TALENT, 1);
  const key = `head/${id}/1/a.gif`;
  const other = new Uint8Array([...PICTURE, 0]);
  // A phone that has lost the answer may draw its picture a little differently the next time.
  expect([await put(key, other), await put(key)]).toEqual([200, 200]);
  const use = (avatar: string) => call("PUT", "/user/set/changeAvatar", { avatar });
  await use(key);
  expect([await put(key), await put(key, other)]).toEqual([200, 409]);
  await use("/storage/drawn/avatar/f1.svg"); // others still have it open
  expect([await put(key), await put(key, other)]).toEqual([200, 409]);
  expect(new Uint8Array(await (await get(key)).arrayBuffer())).toEqual(PICTURE);
});

test("a portrait goes once no role shows it, a resume once no chat does", async () => {
  const { left, person, world } = start();
  const [talent, recruiter] = [await person(TALENT, 1), await person(RECRUITER, 2)];
  const { id, call, put } = talent;
  const portraits = ["a", "b", "c"].map((name) => `head/${id}/1/${name}.gif`);
  for (const avatar of portraits) {
    await put(avatar);
    expect(await call("PUT", "/user/set/changeAvatar", { avatar })).toMatchObject({ code: 200 });
  }
  const account = world.account.accounts.get(id)!;
  account.recruiter = { ...accountOf({ world }, RECRUITER).recruiter!, avatar: `/storage/${portraits[1]}` };

  const resumes = ["a", "b"].map((name) => `resume/${id}/${name}.pdf`);
  for (const { id: old } of (await call("GET", "/resume/resumeFile/list")).data)
    await call("GET", `/resume/resumeFile/removeById?id=${old}`);
  for (const url of resumes) {
    await put(url, "%PDF");
    expect(await call("POST", "/resume/resumeFile/save", { url, fileName: "a.pdf" })).toMatchObject({ code: 200 });
  }
  const chat = world.chat.chats.where("jobSeekerId", id).find(({ recruiterId }) => recruiterId === recruiter.id)!;
  chat.resumes = [`/storage/${resumes[1]}`];
  for (const { id: file } of (await call("GET", "/resume/resumeFile/list")).data)
    await call("GET", `/resume/resumeFile/removeById?id=${file}`);
  expect(await left(...portraits, ...resumes)).toEqual([portraits[1], portraits[2], resumes[1]]);

  await recruiter.cancel();
  expect(await left(...resumes)).toEqual([]);
});

test("a picture stays while anything shows it, whatever its owner or a colleague does with it elsewhere", async () => {
  const { left, person, world } = start();
  const [talent, owner, colleague] = [
    await person(TALENT, 1),
    await person(RECRUITER, 2),
    await person("13803160002", 2),
  ];
  const say = ({ call }: typeof owner, url: string) =>
    call("POST", "/message/messageChatDetail", {
      to: [accountOf({ world }, TALENT).hxUname],
      type: "img",
      body: { url },
      ext: {},
    });
  const { call, cancel, put } = owner;
  const about = { respondent: talent.id, typeId: 3101, reasonIds: "1", reasonContent: "广告" };
  const places: Record<string, (url: string) => Promise<{ code: number }>> = {
    chat: (url) => say(owner, url),
    feedback: (url) => call("POST", "/opinion/add", { type: 0, opinionText: "闪退", pictureUrl: [url] }),
    complaint: (url) => call("POST", "/system/complaintRecord", { ...about, imgUrls: `[${url}]` }),
    paper: (url) => call("POST", "/company/approve", { type: 3, newObject: "青禾", annex: url }),
  };
  const changeAvatar = (avatar: string) => call("PUT", "/user/set/changeAvatar", { avatar });
  const keyOf = (place: string) => `im/1/${place}.gif`;
  for (const [place, show] of Object.entries(places)) {
    await put(keyOf(place));
    expect(await show(keyOf(place)), place).toMatchObject({ code: 200 });
    await changeAvatar(keyOf(place));
  }
  await changeAvatar("/storage/drawn/avatar/f1.svg");
  const ofCompany = `album/${accountOf({ world }, RECRUITER).recruiter!.corporationId}/a.gif`;
  await put(ofCompany);
  expect(await say(colleague, ofCompany)).toMatchObject({ code: 200 });
  const keys = [...Object.keys(places).map(keyOf), ofCompany];
  expect(await left(...keys)).toEqual(keys);
  await cancel();
  expect(await left(...keys)).toEqual([keyOf("complaint"), keyOf("paper"), ofCompany]);
});

test("which records name a file is the same whether they were followed or are read anew", async () => {
  const { person, store, world } = start();
  const { call, id, put } = await person(TALENT, 1);
  await put(`head/${id}/1/a.gif`);
  await call("PUT", "/user/set/changeAvatar", { avatar: `head/${id}/1/a.gif` });
  const uses = () => store.select("SELECT * FROM file_uses ORDER BY file, record");
  const followed = uses();
  expect(followed).toContainEqual({ file: `head/${id}/1/a.gif`, record: `accounts/${id}` });
  store.run("DELETE FROM list_versions WHERE name = 'files'");
  keepFileUses(world, store);
  expect(uses()).toEqual(followed);
});

test("a founder's licence goes once it is replaced, and the last one once the company is there", async () => {
  const { left, person, world, ...backend } = start();
  const { call, id, put } = await person("13800000001", 2);
  const licences = ["a", "b"].map((name) => `license//${name}.gif`);
  const founder = () => world.account.accounts.get(id)!;
  Object.assign(founder().recruiter!, {
    step: Step.licence,
    company: { corporationName: "三河青禾科技", corporationAbbreviation: "青禾", trade: 101, scale: 1 },
  });
  for (const businessLicense of licences) {
    await put(businessLicense);
    const reply = await call("POST", "/company/createflow", { step: String(Step.licence), businessLicense });
    expect(reply).toMatchObject({ code: 200 });
    founder().recruiter!.step = Step.licence;
  }
  expect(await left(...licences)).toEqual([licences[1]]);
  expect(new Flow({ ...backend, world }).pass(founder())).toBe(true);
  expect(await left(...licences)).toEqual([]);
});

test("one phone number has one day's room, however often it signs up", async () => {
  const { person } = start();
  const phone = "13800000001";
  const large = 50_000_000;
  const statuses: number[] = [];
  for (let times = 0; times < 2; times++) {
    const { cancel, put } = await person(phone, 2);
    for (let nth = 0; nth < 11; nth++) statuses.push(await put(`logo/99/${times}-${nth}.gif`, PICTURE, large));
    await cancel();
  }
  expect(statuses.filter((status) => status === 200)).toHaveLength(20);
});
