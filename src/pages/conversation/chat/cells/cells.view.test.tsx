/*
 * Draws the samples in a real browser and checks what only a layout can tell, such as sizes and
 * marked text, along with which buttons are there. Every test starts from fresh controllers and
 * waits for the first picture button, so its body can query the document at once. Several
 * expectations rest on the order and number of the sample messages.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { DictionaryController } from "@/common/dictionary_controller";
import { ProfileController } from "@/controller/profile_controller";
import { put } from "@/core/navigator";
import { eventually } from "@/testing/eventually";
import { draw } from "@/testing/phone";
import Samples from "./cells.samples";

/**
 * An `aria-label` goes before the text content, and the match is exact.
 */
const buttons = (name: string) =>
  [...document.querySelectorAll("button")].filter((button) => (button.ariaLabel ?? button.textContent) === name);

beforeEach(async () => {
  put(new DictionaryController());
  put(new ProfileController());
  draw(<Samples />);
  await eventually(() => expect(buttons("查看图片").length).toBeGreaterThan(0));
});

test("a picture takes its room before it has come, as high as its proportions make it", () => {
  const rooms = buttons("查看图片").map(({ offsetWidth, offsetHeight }) => `${offsetWidth}x${offsetHeight}`);
  // 600 by 400 shrinks to 150 by 100, once from each side, and 300 by 800 to 150 by 400.
  expect(rooms.slice(0, 3)).toEqual(["150x100", "150x100", "150x400"]);
});

test("nothing that is sent pushes the rest of a chat out of sight", () => {
  const heights = [...document.querySelectorAll<HTMLElement>(".rounded-9, .rounded-8")].map((one) => one.offsetHeight);
  // Twenty lines of 22 with 16 of padding make 456, and the tallest picture has 450.
  expect(Math.max(...heights)).toBeLessThan(470);
  expect(buttons("查看更多")).toHaveLength(2); // on each side; of empty lines none is left
});

test("only a request that waits can be answered, and only by the other side", () => {
  // Both requests carry `waits`, but in the samples the phone request follows the phone answers,
  // while the WeChat request stands before its own.
  const [phoneOfRecruiter, wechatOfRecruiter, ...others] = buttons("同意");
  expect(phoneOfRecruiter!.disabled).toBe(false);
  expect(wechatOfRecruiter!.disabled).toBe(true);
  expect(others).toHaveLength(4);
});

test("behind a picture is the post for the job seeker, the talent for the recruiter", () => {
  for (const name of ["职位详情", "我的简历", "简历详情", "个人信息"]) expect(buttons(name)).not.toHaveLength(0);
});

test("an invitation shows the company that it came from, whichever one its recruiter works for now", () => {
  const cards = [...document.querySelectorAll("p")].map(({ textContent }) => textContent);
  // The offer names another company than the recruiter's profile does, so the text reveals which
  // one was read.
  expect(cards).toContain("“弘远科技萧浩然”向你发来重要邀约，等待你的接受");
});

test.each(["您好", "河北省廊坊市广阳区新华路50号万达广场写字楼A座1205"])(
  "%s can be marked and copied",
  async (words) => {
    await userEvent.tripleClick(page.getByText(words, { exact: true }).first());
    expect(String(getSelection()).trim()).toBe(words);
  },
);
