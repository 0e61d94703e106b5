/*
 * Runs a whole back end in memory of its own and sends files to it as phones do, to fix what is
 * taken, what is served in its place and when it goes. Most tests begin with `start`, whose people
 * upload with a credential of their own; some write straight to the store, to have files from
 * before uploads were checked. Whether a file goes is seen by moving the clock on and asking for
 * it again. Two tests use `Pictures` alone, for its queue and its cache.
 */
import { randomBytes } from "node:crypto";
import sharp from "sharp";
import { expect, test } from "vitest";
import type { Dignity } from "../../src/shared/codes.ts";
import { cancelAccount } from "../account/cancel_account.ts";
import { Step } from "../account/steps.ts";
import { DAY } from "../clock.ts";
import { Flow } from "../onboarding/flow.ts";
import { accountOf, PICTURE, tryOut } from "../testing.ts";
import { filmedAt, gifOfFrames, jpegOfScans, mp4Of, soundOf } from "../testing_files.ts";
import { Pictures } from "./photos.ts";
import { keepFileUses } from "./references.ts";
import { serviceCode } from "./service_code.ts";

const TALENT = "13903160001";
const RECRUITER = "13803160001";

/** A back end, and people who store files there. */
function start() {
  const backend = tryOut();
  const { call, clock, fetch, phoneOf, signIn } = backend;
  const get = (key: string, wish = "") => fetch(new Request(`http://localhost/storage/${key}${wish}`));
  const person = async (phone: string, dignity: Dignity) => {
    const phoneIn = await phoneOf(phone, dignity);
    // `size` only changes the header, so a tiny body can claim to be large: the test of the day's
    // room claims 50 MB for each small picture.
    const put = async (key: string, body: Uint8Array | string = PICTURE, size = body.length) => {
      const { securityToken } = (await phoneIn.call("GET", "/aliyun/upload/credential")).data;
      const headers = { "x-oss-security-token": securityToken, "content-length": String(size) };
      const request = { method: "PUT", headers, body: body as BodyInit };
      const { status } = await fetch(new Request(`http://localhost/storage/${key}`, request));
      return status;
    };
    const account = accountOf(backend, phone);
    // The account is looked up again by its id when this runs, so it must still be there: call it
    // once for each person.
    const cancel = () => cancelAccount(backend, backend.world.account.accounts.get(account.id)!);
    return { ...phoneIn, put, cancel, id: account.id };
  };
  /** Of these the ones that are still there two days later. */
  const left = async (...keys: string[]) => {
    // The clock has to move before the request, so that the back end meets a request two days
    // later. It comes from a number of its own, to leave the sessions of the others as they are.
    clock.advance(2 * DAY);
    await call("GET", "/aliyun/upload/credential", undefined, await signIn("13800000099", 1));
    const statuses = await Promise.all(keys.map(async (key) => (await get(key)).status));
    // Keeps the order of the keys it was given, so that a test can compare whole lists. Any status
    // but 200 counts as gone.
    return keys.filter((_, nth) => statuses[nth] === 200);
  };
  return { ...backend, get, person, left };
}

/**
 * Leaves the format to the caller. One plain colour makes small files even of large pictures, so
 * these are refused for their dimensions and not for their bytes.
 */
const drawn = (width: number, height: number) => sharp({ create: { width, height, channels: 3, background: "#c33" } });

test("a harmful picture is refused wherever it is sent, or kept as one that does no harm", async () => {
  const { get, person } = start();
  const { id, put } = await person(TALENT, 1);
  const photo = await drawn(900, 600).jpeg().toBuffer();
  const png = await drawn(900, 600).png().toBuffer();
  const bytes = (file: Uint8Array) => new Uint8Array(file);
  // A copy, as the whole PNG is still needed for `half.png`. It also has a buffer of its own, in
  // which offset 0 is the first byte of the file.
  const claims = bytes(png);
  // A PNG starts with 8 bytes of signature, 8 of length and type, and 4 of width, so its height is
  // at 20. It now claims 900 x 100,000,000 dots, with data for 600 rows.
  new DataView(claims.buffer).setUint32(20, 100_000_000);
  const moving = await sharp(gifOfFrames(300, 300, 4), { animated: true })
    .webp()
    .toBuffer();
  // 30 pieces of 800,000 bytes are 24,000,000, which is 2,000 x 3,000 dots of 4 channels. WebP
  // finds the repetition and stays small; drawn anew as a PNG, because it has alpha, it passes the
  // 20 MB that a picture may have.
  const noise = Buffer.concat(Array<Buffer>(30).fill(randomBytes(800_000))); // a PNG doesn't look back that far
  const dense = sharp(noise, { raw: { width: 2_000, height: 3_000, channels: 4 } });
  const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';
  // `shown` is 400 or what is served afterwards. A square of 2,001 is refused, while 2,000 passes
  // in `long.gif`, of which only the first frame is drawn because its 5,000 frames have too many
  // dots together. A WebP without alpha counts as a photo and becomes a JPEG. Orientation 6 is a
  // quarter turn, so 200 x 300 comes back as 300 x 200.
  const files: [name: string, body: Uint8Array | string, shown: string | number][] = [
    ["claims.png", claims, 400],
    ["large.png", await drawn(2_001, 2_001).png().toBuffer(), 400],
    ["wide.png", await drawn(8_001, 9).png().toBuffer(), 400],
    ["half.jpg", photo.subarray(0, photo.length / 2), 400],
    ["half.png", png.subarray(0, png.length / 2), 400],
    ["half.webp", moving.subarray(0, moving.length / 2), 400],
    ["dense.webp", await dense.webp({ lossless: true, effort: 0 }).toBuffer(), 400],
    ["text.heic", "picture", 400],
    ["page.jpg", "<script>alert(1)</script>", 400],
    ["drawing.png", svg, 400],
    ["long.gif", gifOfFrames(2_000, 2_000, 5_000), "png 2000 x 2000"],
    ["renamed.jpg", await drawn(200, 300).webp().toBuffer(), "jpeg 200 x 300"],
    ["turned.jpg", await drawn(200, 300).withMetadata({ orientation: 6 }).jpeg().toBuffer(), "jpeg 300 x 200"],
  ];
  for (const [name, body, shown] of files) {
    const key = `head/${id}/1/${name}`;
    expect(await put(key, body), name).toBe(shown === 400 ? 400 : 200);
    if (shown === 400) continue;
    // Reads the picture that is served, not the one that was sent: its format follows from the
    // content, whatever the name ends in.
    const { format, width, height, exif } = await sharp(await (await get(key)).arrayBuffer()).metadata();
    // Without EXIF, a viewer can't turn the picture a second time, and nothing else that a camera
    // wrote there is passed on.
    expect([`${format} ${width} x ${height}`, exif], name).toEqual([shown, undefined]);
  }
  // The other folders have to check pictures too, so each gets one that breaks off in the middle.
  for (const folder of ["im/7", "template/7", "logo/7", "album/7/image", "boss/7", "license/7"])
    expect(await put(`${folder}/half.jpg`, photo.subarray(0, photo.length / 2)), folder).toBe(400);
});

test("a file of another format, or too large, is refused in words that say what is taken", async () => {
  const { fetch, person } = start();
  const { call, id } = await person(TALENT, 1);
  const { securityToken } = (await call("GET", "/aliyun/upload/credential")).data;
  // With 0 megabytes the size can't be the reason, so the format must be. The AVI of 80 is wrong
  // in both ways and hears of its format first, since a smaller one would be refused as well.
  const files: [key: string, type: string, megabytes: number, said: string][] = [
    ["album/7/image/a.mkv", "video/x-matroska", 0, "请选择MP4、MOV格式的视频"],
    ["album/7/image/a.avi", "video/x-msvideo", 80, "请选择MP4、MOV格式的视频"],
    ["album/7/image/a.mp4", "video/mp4", 51, "视频不能超过50MB"],
    ["album/7/image/a.gif", "image/gif", 21, "图片不能超过20MB"],
    ["license/7/a.tiff", "application/octet-stream", 0, "请选择JPG、PNG格式的图片"],
    ["license/7/a.png", "image/png", 51, "图片不能超过20MB"],
    [`resume/${id}/a.png`, "image/png", 0, "请选择pdf、doc、docx格式简历"],
    [`resume/${id}/a.pdf`, "application/pdf", 21, "附件简历不能超过20MB"],
  ];
  for (const [key, type, megabytes, said] of files) {
    const headers = { "x-oss-security-token": securityToken, "content-type": type };
    // One byte more than the full megabytes: 21 make 22,020,097 bytes. All of them are zeros, so
    // nothing in the content tells the format.
    const request = { method: "PUT", headers, body: new Uint8Array(1 + megabytes * 1024 * 1024) };
    const reply = await fetch(new Request(`http://localhost/storage/${key}`, request));
    expect((await reply.json()).msg, key).toBe(said);
  }
});

test("a video or a sound that ends whoever plays it is refused, whatever its name", async () => {
  const { id, put } = await start().person(TALENT, 1);
  // Well below the 2,000,000 samples that `isPlayable` allows, so this one passes and serves as
  // the whole file from which broken ones are cut.
  const video = mp4Of(200_000);
  // The 9 bytes behind `camera.mov` claim a length past the end, but their kind isn't four
  // letters, so reading stops there without refusing. One byte less in `half.mp4` cuts a part with
  // a proper name, which is refused. In `edits.m4a` the numbers multiply: 200 x 100,000 are
  // 20,000,000. In `raw.mp4` a thousandth of 20,000 x 9,000,000 is still 180,000,000.
  const files: [name: string, body: Uint8Array | string, status: number][] = [
    ["a.mp4", video, 200],
    ["camera.mov", Buffer.concat([video, Buffer.from([9, 9, 9, 9, 0, 1, 2, 3, 4])]), 200],
    ["many.mp4", mp4Of(170_000_000), 400],
    ["many.wav", mp4Of(170_000_000), 400],
    ["edits.m4a", mp4Of(200, 100_000), 400],
    ["raw.m4a", soundOf(200, 24_000), 200],
    ["raw.mp4", soundOf(20_000, 9_000_000), 400],
    ["half.mp4", video.subarray(0, -1), 400],
    ["half.wav", mp4Of(170_000_000).subarray(12, -12), 400], // players read what there is
    ["head.mp4", video.subarray(0, 12), 400],
    ["page.mp4", "<script>alert(1)</script>", 400],
    ["voice.wav", "RIFF0000WAVE", 200],
    ["short.mp3", "voice", 200],
  ];
  // Where no MP4 part is found, the name decides: the script is refused as `page.mp4`, while
  // `voice.wav` passes. `short.mp3` has 5 bytes, fewer than the 8 that a part's head needs, so it
  // isn't even looked into.
  for (const [name, body, status] of files) expect(await put(`im/${id}/${name}`, body), name).toBe(status);
});

test("a picture that was kept as it came is drawn anew before it is seen, and a harmful one isn't seen", async () => {
  const { files, get, world } = start();
  const { objects } = world.storage;
  // Writes the record and the bytes past the upload, which would have drawn the picture at once.
  // Both are needed, and the record has no `drawn` yet.
  const keep = (name: string, file: Uint8Array) => {
    objects.set(`im/7/${name}`, { owner: 1, size: file.length });
    files.put(`im/7/${name}`, new Uint8Array(file));
  };
  const photo = await drawn(400, 600).withMetadata({ orientation: 6 }).jpeg().toBuffer();
  keep("photo.jpg", photo);
  keep("half.jpg", photo.subarray(0, photo.length / 2));
  keep("page.jpg", new TextEncoder().encode("<script>alert(1)</script>"));
  const small = "?x-oss-process=image/resize,w_100";
  // All at once, so that the same photo is wanted three times before it has been drawn. The half
  // photo is still shown, since it was kept before such were refused; the script is no picture in
  // either size.
  const statuses = await Promise.all(
    ["photo.jpg", "photo.jpg", `photo.jpg${small}`, "half.jpg", "page.jpg", `page.jpg${small}`].map(
      async (name) => (await get(`im/7/${name}`)).status,
    ),
  );
  expect(statuses).toEqual([200, 200, 200, 200, 404, 404]);
  // The size is that after turning: 400 x 600 with orientation 6 becomes 600 x 400.
  expect(objects.peek("im/7/photo.jpg")?.drawn).toEqual({ width: 600, height: 400 });
  const { width, exif } = await sharp(await (await get("im/7/photo.jpg")).arrayBuffer()).metadata();
  expect([width, exif]).toEqual([600, undefined]);
});

test("nobody learns where a video was filmed, also of one that was kept as it came, and its sender may send it again", async () => {
  const { files, get, person, world } = start();
  const { id, put } = await person(TALENT, 1);
  const { objects } = world.storage;
  const home = "+31.3853+120.9537/";
  // The place stands between random bytes, so that a change to anything around it could not pass
  // for the right result by chance.
  const video = filmedAt(home, randomBytes(900), randomBytes(300));
  const keys = ["new.mp4", "old.mov", "voice.m4a"].map((name) => `im/${id}/${name}`);
  const [sent = "", ...old] = keys;
  // These two get their record and bytes directly, as if from before traces were taken out; the
  // first key goes through a real upload below.
  for (const key of old) {
    objects.set(key, { owner: id, size: video.length });
    files.put(key, video);
  }
  expect(await put(sent, video)).toBe(200);
  objects.set(sent, { ...objects.get(sent)!, isNew: undefined }); // a record names it
  expect(await put(old[1]!, video)).toBe(200); // before anybody has looked at it
  for (const key of keys) {
    // Two requests at once, as both may find the file still untouched, and neither may get the
    // place.
    const shown = await Promise.all(
      [get(key), get(key)].map(async (reply) => Buffer.from(await (await reply).arrayBuffer())),
    );
    // The length has to stay the same: the tables of an MP4 point to its samples by their
    // position, which would shift if bytes were cut out.
    expect(
      shown.map((file) => [file.length, file.includes(home)]),
      key,
    ).toEqual(Array(2).fill([video.length, false]));
    // The sender's own file still has the place in it and the kept one doesn't, yet it must count
    // as the same and give 200. Another video at that address gives 409.
    expect([objects.peek(key)?.isClean, await put(key, video), await put(key, mp4Of(9))], key).toEqual([
      true,
      200,
      409,
    ]);
  }
});

test("lists get small copies of pictures, and nobody shows a video as one", async () => {
  const { get, person } = start();
  const { call, id, put } = await person(TALENT, 1);
  // The upload itself isn't what is tested here: the refusal comes when the video is to become a
  // portrait.
  await put(`head/${id}/1/a.mp4`, mp4Of(9));
  const use = (avatar: string) => call("PUT", "/user/set/changeAvatar", { avatar });
  expect((await use(`head/${id}/1/a.mp4`)).msg).toBe("文件类型不正确"); // browsers would show it

  await put(`head/${id}/1/a.jpg`, await drawn(2_000, 3_000).jpeg().toBuffer());
  await use(`head/${id}/1/a.jpg`);
  // Width 100 stands for a shorter side of 200, so 2,000 x 3,000 becomes 200 x 300. Only the width
  // is read from the wish; the quality behind it changes nothing.
  const small = await get(`head/${id}/1/a.jpg`, "?x-oss-process=image/resize,w_100/quality,q_50");
  expect(await sharp(await small.arrayBuffer()).metadata()).toMatchObject({ format: "webp", width: 200, height: 300 });
});

test("pictures that would take hours are refused, and somebody else's is drawn after one of each sender", async () => {
  const pictures = new Pictures();
  // Drawing one of these ends only when its process is killed for taking too long, and then gives
  // null.
  const endless = jpegOfScans(2_000, 2_000, 100_000);
  const refused: number[] = [];
  // Not awaited, so all four are in the queue before the good picture joins it.
  for (const owner of [1, 2, 1, 2])
    void pictures.anew(endless, owner).then((picture) => picture === null && refused.push(owner));
  expect(await pictures.anew(PICTURE, 3)).not.toBeNull();
  // One or two may have been refused by now: at least one was ahead, but the second of either
  // sender has to wait until the third person has had a turn.
  expect(refused.length).toBeGreaterThan(0);
  expect(refused.length).toBeLessThan(3);
});

test("of the small copies, only those that are small stay in memory", async () => {
  const pictures = new Pictures();
  // Noise hardly shrinks, so the height sets the size of the copy: 200 x 8,000 dots have forty
  // times as many as 200 x 200, and pass the 100,000 bytes that may stay. The height is also the
  // key, so the two don't share a copy.
  const isKept = async (height: number) => {
    const noise = sharp(randomBytes(600 * height), { raw: { width: 200, height, channels: 3 } });
    const source = new Uint8Array(await noise.png().toBuffer());
    const small = () => pictures.small(String(height), source, "image/resize,w_100");
    // One after the other: asked for together, both would share the drawing under way and look
    // kept. The same object means that it came from the cache, as drawing again makes a new one.
    const [first, second] = [await small(), await small()];
    return first === second;
  };
  expect([await isKept(200), await isKept(8_000)]).toEqual([true, false]);
});

test("who has signed out uploads nothing more, and goes on from another phone", async () => {
  const { fetch, phoneOf } = start();
  const phones = [await phoneOf(TALENT, 1), await phoneOf(TALENT, 1)];
  const uploads = await Promise.all(
    phones.map(async (phone) => {
      // Fetched before the sign-out, so what is refused later is a credential that was good when
      // it was given.
      const { securityToken } = (await phone.call("GET", "/aliyun/upload/credential")).data;
      const headers = { "x-oss-security-token": securityToken };
      return async (name: string) =>
        (await fetch(new Request(`http://localhost/storage/im/7/${name}`, { method: "PUT", headers, body: PICTURE })))
          .status;
    }),
  );
  await phones[0]!.call("POST", "/login/logout", { token: phones[0]!.token });
  // Both phones belong to one account, so the 403 follows from the session that ended and not from
  // the person.
  expect([await uploads[0]!("a.png"), await uploads[1]!("b.png")]).toEqual([403, 200]);
});

test("what others have seen at an address is never exchanged, and whoever sends the same again is told that it is there", async () => {
  const { get, person } = start();
  const { call, id, put } = await person(TALENT, 1);
  const key = `head/${id}/1/a.gif`;
  const other = new Uint8Array(await drawn(2, 2).png().toBuffer());
  // A phone that has lost the answer may draw its picture a little differently the next time.
  expect([await put(key, other), await put(key)]).toEqual([200, 200]);
  const use = (avatar: string) => call("PUT", "/user/set/changeAvatar", { avatar });
  await use(key);
  // From now on an account shows the picture, so other bytes get 409; before, the second upload
  // could still replace the first.
  expect([await put(key), await put(key, other)]).toEqual([200, 409]);
  await use("/storage/drawn/avatar/f1.svg"); // others still have it open
  expect([await put(key), await put(key, other)]).toEqual([200, 409]);
  // Neither refused upload has left anything behind: it is still the picture of the second upload.
  expect(new Uint8Array(await (await get(key)).arrayBuffer())).toEqual(PICTURE);
});

test("a portrait goes once no role shows it, a resume once no chat does", async () => {
  const { get, left, person, world } = start();
  const [talent, recruiter] = [await person(TALENT, 1), await person(RECRUITER, 2)];
  const { id, call, put } = talent;
  const portraits = ["a", "b", "c"].map((name) => `head/${id}/1/${name}.gif`);
  // Each takes the place of the one before, so in the end this role shows only the third.
  for (const avatar of portraits) {
    await put(avatar);
    expect(await call("PUT", "/user/set/changeAvatar", { avatar })).toMatchObject({ code: 200 });
  }
  const account = world.account.accounts.get(id)!;
  // The same account gets a second role that shows the second portrait. Here it is a full address
  // and not a bare key, and has to count all the same.
  account.recruiter = { ...accountOf({ world }, RECRUITER).recruiter!, avatar: `/storage/${portraits[1]}` };

  const resumes = ["a", "b"].map((name) => `resume/${id}/${name}.pdf`);
  // Clears what the list already holds, so that only the two files below are in it.
  for (const { id: old } of (await call("GET", "/resume/resumeFile/list")).data)
    await call("GET", `/resume/resumeFile/removeById?id=${old}`);
  for (const url of resumes) {
    await put(url, "%PDF");
    expect(await call("POST", "/resume/resumeFile/save", { url, fileName: "简历.pdf" })).toMatchObject({ code: 200 });
    const { headers } = await get(url);
    expect(decodeURIComponent(headers.get("Content-Disposition")!)).toBe("inline; filename*=UTF-8''简历.pdf");
  }
  const chat = world.chat.chats.where("jobSeekerId", id).find(({ recruiterId }) => recruiterId === recruiter.id)!;
  // Now the second resume is named twice, by the list and by the chat. Emptying the list takes one
  // name from each, and only the first file is left without any.
  chat.resumes = [`/storage/${resumes[1]}`];
  for (const { id: file } of (await call("GET", "/resume/resumeFile/list")).data)
    await call("GET", `/resume/resumeFile/removeById?id=${file}`);
  expect(await left(...portraits, ...resumes)).toEqual([portraits[1], portraits[2], resumes[1]]);

  // With the recruiter goes the chat, the last that named the second resume.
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
  // Each shows a picture in another kind of record. The complaint takes its pictures as one text
  // in brackets, the feedback as a list.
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
    // Makes it the portrait too. The next round replaces that portrait, which must not take away a
    // picture that the other record still shows.
    await changeAvatar(keyOf(place));
  }
  // Frees the last of them as well, so that from here on no portrait keeps any.
  await changeAvatar("/storage/drawn/avatar/f1.svg");
  const ofCompany = `album/${accountOf({ world }, RECRUITER).recruiter!.corporationId}/a.gif`;
  await put(ofCompany);
  // The owner has uploaded it, but the message is the colleague's, so it has to outlast the
  // owner's account.
  expect(await say(colleague, ofCompany)).toMatchObject({ code: 200 });
  const keys = [...Object.keys(places).map(keyOf), ofCompany];
  expect(await left(...keys)).toEqual(keys);
  await cancel();
  // The owner's chat and feedback go with the account, and their pictures too. The complaint and
  // the company's paper stay, and so does what the colleague has sent.
  expect(await left(...keys)).toEqual([keyOf("complaint"), keyOf("paper"), ofCompany]);
});

test("which records name a file is the same whether they were followed or are read anew", async () => {
  const { person, store, world } = start();
  const { call, id, put } = await person(TALENT, 1);
  await put(`head/${id}/1/a.gif`);
  await call("PUT", "/user/set/changeAvatar", { avatar: `head/${id}/1/a.gif` });
  // In a fixed order, as the two lists are compared row by row and may have been written in
  // different orders.
  const uses = () => store.select("SELECT * FROM file_uses ORDER BY file, record");
  const followed = uses();
  // Without this the test would also pass if both lists were empty.
  expect(followed).toContainEqual({ file: `head/${id}/1/a.gif`, record: `accounts/${id}` });
  // Without its version the list counts as never made, so the next call reads all records anew.
  store.run("DELETE FROM list_versions WHERE name = 'files'");
  keepFileUses(world, store);
  expect(uses()).toEqual(followed);
});

test("a founder's licence goes once it is replaced, and the last one once the company is there", async () => {
  const { left, person, world, ...backend } = start();
  const { call, id, put } = await person("13800000001", 2);
  const licences = ["a", "b"].map((name) => `license//${name}.gif`);
  const founder = () => world.account.accounts.get(id)!;
  // Puts the founder straight at the step of the licence, with the company's data that the steps
  // before would have left.
  Object.assign(founder().recruiter!, {
    step: Step.licence,
    company: { corporationName: "三河青禾科技", corporationAbbreviation: "青禾", trade: 101, scale: 1 },
  });
  for (const businessLicense of licences) {
    await put(businessLicense);
    const reply = await call("POST", "/company/createflow", { step: String(Step.licence), businessLicense });
    expect(reply).toMatchObject({ code: 200 });
    // Back to the same step, so that the second licence can replace the first.
    founder().recruiter!.step = Step.licence;
  }
  expect(await left(...licences)).toEqual([licences[1]]);
  // Once this has passed, the company exists and the founder's record no longer needs the licence.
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
    // 11 times 50 MB are 550 MB, so one account stays within the 1,000 MB that the 20 successes
    // add up to. If the second account had room of its own, all 22 would pass.
    for (let nth = 0; nth < 11; nth++) statuses.push(await put(`logo/99/${times}-${nth}.gif`, PICTURE, large));
    await cancel();
  }
  expect(statuses.filter((status) => status === 200)).toHaveLength(20);
});

test("where people are real the code of the customer service is the operator's own, or there is none", async () => {
  const backend = tryOut();
  expect(await serviceCode(backend)).toBe("/storage/resource/service_qr.svg");
  backend.world.market.companies.delete(1001); // by which the sample is known
  expect(await serviceCode(backend)).toBe("");
  // The name has to be the one that `REPLACEABLE` gives for this code, or the file wouldn't be
  // found in its place.
  (await backend.files.receive(PICTURE)).keepAs("service_qr.png");
  const reply = await backend.fetch(new Request(`http://localhost${await serviceCode(backend)}`));
  expect([reply.headers.get("content-type"), new Uint8Array(await reply.arrayBuffer())]).toEqual([
    "image/png",
    PICTURE,
  ]);
});
