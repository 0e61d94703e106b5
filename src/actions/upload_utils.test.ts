/*
 * Runs uploads from UploadUtils to the test backend, signed in as a job seeker, and checks the
 * address, the toast and the requests that went out. Faults come from a replaced transport.fetch
 * or pictures.prepare, or from answerOnce for one storage request. Several tests leave their
 * replacement in place, so each counts on the fresh start before it. Whether a page is open
 * matters too: without one, a lost connection ends the upload at once.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { imClient } from "@/platform/im/im_client";
import { ServerReached } from "@/platform/im/im_events";
import { pictures } from "@/platform/media/pictures";
import { Transfer } from "@/platform/media/transfer";
import { transport } from "@/platform/network/transport";
import { answerOnce, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { PICTURE } from "../../backend/testing.ts";
import { UploadUtils } from "./upload_utils";

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, "13800138000", RoleType.Jobhunter);
});

/**
 * The slash, the space and the extra dots must not reach the key: keyIn takes only what follows
 * the last dot, here "JPG".
 */
const photo = (name = "我的.照片.v2/IMG 1.JPG", type = "image/jpeg") =>
  new File([new Uint8Array([1, 2, 3])], name, { type });
const keyOf = (address: string) => new URL(address).pathname.replace("/storage/", "");

test("a stored file can be read at the address that comes back", async () => {
  const address = await UploadUtils.uploadHeadImage(photo());
  const { userId } = find(ProfileController).userInfo ?? {};
  // The folder ends with what dignityOf gives for the chosen role, here 1. The 13 digits are
  // Date.now(), and the word after the dash is the random number in base 36.
  expect(keyOf(address)).toMatch(new RegExp(`^head/${userId}/1/\\d{13}-\\w+\\.JPG$`));
  const stored = await backend.fetch(new Request(address));
  expect(new Uint8Array(await stored.arrayBuffer())).toEqual(PICTURE);
});

test("files of the same moment keep apart, and one without an extension that is known gets that of its kind", async () => {
  // Both start together, so their times may be equal and only the random part keeps the keys
  // apart. typeOf knows neither "a" nor "a.jfif", so the extension comes from "image/jpeg".
  const [first, second] = await Promise.all([
    UploadUtils.uploadReport(photo("a")),
    UploadUtils.uploadReport(photo("a.jfif")),
  ]);
  for (const address of [first, second]) expect(address).toMatch(/\.jpeg$/);
  expect(second).not.toBe(first);
});

test("a failure says once what went wrong and gives no address", async () => {
  const { fetch } = transport;
  // Only the PUT fails; the credential still arrives. No page is open here, so untilSent throws
  // instead of trying again.
  transport.fetch = (request) => (request.method === "PUT" ? Promise.reject(new TypeError("lost")) : fetch(request));
  expect(await UploadUtils.uploadReport(photo())).toBe("");
  expect(VelmoraToast.text).toBe("网络连接失败，请检查网络");

  // Here the credential request, which comes first, is already refused, and askCredential passes
  // the server's msg on to the toast.
  transport.fetch = async () => Response.json({ code: 500, msg: "请稍后再试", data: null });
  expect(await UploadUtils.uploadReport(photo())).toBe("");
  expect(VelmoraToast.text).toBe("请稍后再试");

  transport.fetch = fetch;
  // An HTML body has no msg to show, so the words have to come from the status 413.
  answerOnce("/storage/", () => new Response("<h1>413 Request Entity Too Large</h1>", { status: 413 }));
  expect(await UploadUtils.uploadReport(photo())).toBe("");
  expect(VelmoraToast.text).toBe("文件过大，请换一个较小的");
});

test("after a lost connection an upload goes on by itself, until it is called off or its page is left", async () => {
  // untilSent notes the open page when it starts, and goes on after a lost connection only if
  // there is one.
  void navigator.reset("/jobhunter/home");
  const { fetch } = transport;
  const asked: string[] = [];
  let lost = 1;
  transport.fetch = async (request) => {
    if (request.method !== "PUT") return fetch(request);
    asked.push(request.url);
    // With lost at 1 the first PUT fails and the second gets through.
    if (lost-- > 0) throw new TypeError("lost");
    return fetch(request);
  };
  const triedAgain = (times: number) =>
    eventually(() => {
      // Ends the wait of 2000 ms early. It is fired at each check, since one event could come
      // before the wait has begun.
      imClient.events.fire(new ServerReached());
      expect(asked.length).toBeGreaterThanOrEqual(times);
    });
  const sent = UploadUtils.uploadReport(photo());
  await triedAgain(2);
  const address = await sent;
  // Both tries have the same address because uploadTo makes the name once, before the first. There
  // is no toast, as that comes only with the second failure in a row.
  expect([asked, VelmoraToast.text]).toEqual([[address, address], ""]);

  // Counting down from infinity leaves infinity, so from here on each PUT fails.
  lost = Number.POSITIVE_INFINITY;
  const left = UploadUtils.uploadReport(photo());
  await eventually(() => expect(asked).toHaveLength(3));
  void navigator.reset("/login");
  // Once the page has closed, untilSent cancels the transfer itself: no fourth request, no toast,
  // and "" as the address.
  expect([await left, asked.length, VelmoraToast.text]).toEqual(["", 3, ""]);

  void navigator.reset("/jobhunter/home");
  const transfer = new Transfer();
  const unwanted = UploadUtils.uploadReport(photo(), transfer);
  // Three requests went before, so the fifth is this upload's second failure, the one that shows
  // the message.
  await triedAgain(5);
  await eventually(() => expect(VelmoraToast.text).toBe("网络连接失败，请检查网络"));
  transfer.cancel();
  expect(await unwanted).toBe("");

  // No other try helps where the phone no longer has the file.
  void navigator.reset("/jobhunter/home");
  const gone = photo("简历.pdf", "application/pdf");
  // Fails as the bytes are read, which is no lost connection, so it is not tried again although a
  // page is open. A resume is not redrawn, so this very object reaches the storage code.
  gone.slice = () => Object.assign(new Blob(), { arrayBuffer: () => Promise.reject(new Error("NotReadableError")) });
  expect(await UploadUtils.uploadResume(gone)).toBe("");
  expect(VelmoraToast.text).toBe("文件无法读取，请重新选择");
});

test("what the storage would refuse is never sent", async () => {
  const { fetch } = transport;
  transport.fetch = (request) => (request.method === "PUT" ? Promise.reject(new TypeError("sent")) : fetch(request));
  // One megabyte over the limit. If it were sent, the toast would speak of the network instead of
  // the size.
  const video = new File([new Uint8Array(51 * 1024 * 1024)], "宣传片.mp4", { type: "video/mp4" });
  expect(await UploadUtils.uploadCompanyAlbum(video)).toBe("");
  expect(VelmoraToast.text).toBe("视频不能超过50MB");
});

test("a file that the storage could not keep goes out again", async () => {
  transport.pauses = [0];
  // A status 500 is no lost connection, so the second PUT comes from withRetries, not from
  // untilSent.
  answerOnce("/storage/", () => Response.json({ code: 500, msg: "请稍后再试", data: null }, { status: 500 }));
  const address = await UploadUtils.uploadReport(photo());
  expect((await backend.fetch(new Request(address))).status).toBe(200);
});

test("what is no picture is refused in words, but a voice message may go where pictures go", async () => {
  pictures.prepare = async () => null;
  expect(await UploadUtils.uploadReport(photo())).toBe("");
  expect(VelmoraToast.text).toBe("无法识别，请换一张JPG或PNG图片");
  // An "audio/" type lets uploadIM skip pictures.prepare, which would return null here and end in
  // an error.
  expect(await UploadUtils.uploadIM(photo("voice.wav", "audio/wav"), "7")).toMatch(/im\/7\/.*\.wav$/);
});

test("a video whose type the phone doesn't name is known by its ending", async () => {
  const sent: (string | null)[] = [];
  transport.fetch = async (request) => {
    if (request.method === "PUT") sent.push(request.headers.get("content-type"));
    return Response.json({ code: 200, data: {} });
  };
  // Also leaves the video without a thumbnail, so the only PUT is that of the video itself.
  pictures.prepare = async () => null;
  expect(await UploadUtils.uploadCompanyAlbum(photo("宣传片.MOV", ""))).toMatch(/\.MOV$/);
  expect(sent).toEqual(["video/quicktime"]);
});

test("an upload tells how far it is, and is silent once it is called off", async () => {
  // Made for two files, so half of the first counts as 0.25 of the whole. The 0 in `told` is from
  // the credential request, which moves no progress.
  const transfer = new Transfer(2);
  const { fetch } = transport;
  const told: number[] = [];
  transport.fetch = (request, onSent) => {
    onSent?.(0.5);
    told.push(transfer.share);
    return fetch(request);
  };
  await UploadUtils.uploadReport(photo(), transfer);
  transport.fetch = async (request) => {
    // The PUT still goes through, but upload gives no address for a cancelled transfer.
    if (request.method === "PUT") transfer.cancel();
    return fetch(request);
  };
  expect(await UploadUtils.uploadReport(photo(), transfer)).toBe("");
  expect(told).toEqual([0, 0.25]);
  expect(VelmoraToast.text).toBe("");
});
