/*
 * Drives the sheets in a real browser by taps and finger pulls, and checks both what their
 * promises give back and how many layers remain. Requests never finish, so a test that needs
 * salaries puts them into the DictionaryController itself. Most steps are followed by still(), and
 * a sheet's promise is kept unawaited while the test works in it, because it settles only when the
 * sheet closes.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { DictionaryController, DictionaryEnum } from "@/common/dictionary_controller";
import { CommonDataService } from "@/controller/common_data_service";
import { find, navigator, put } from "@/core/navigator";
import { CompanyBossInfo } from "@/model/company_detail_model";
import { DefaultModel } from "@/model/default_model";
import { PostFilterSelectModel } from "@/model/post_filter_select_model";
import { device } from "@/platform/device/device";
import { transport } from "@/platform/network/transport";
import { fingers, openPage, still } from "@/testing/phone";
import { JobFilterDialog } from "../filter/job_filter";
import { showOptionFilter } from "../filter/option_filter";
import { openOutside } from "../in_browser";
import { VelmoraToast } from "../velmora_toast";
import { VelmoraBottomSheet } from "./velmora_bottom_sheet";

beforeEach(async () => {
  transport.fetch = () => new Promise(() => {}); // industries and dictionaries are still on their way
  put(new DictionaryController());
  put(new CommonDataService());
  await openPage();
});

/**
 * The exact name checks counts too: "确定(2)" is found only while the button shows two choices.
 */
const tap = (name: string) => userEvent.click(page.getByRole("button", { name, exact: true }));

/**
 * 61 options, enough to scroll. "3-4K" comes from k = 3 and has code 4, since "不限" takes code 0.
 */
const salaries = ["不限", ...Array.from({ length: 60 }, (_, k) => `${k}-${k + 1}K`)].map(
  (name, code) => new DefaultModel({ code, name }),
);

test("a filter opened before its dictionaries follows them, and only 确定 hands it back", async () => {
  const before = new PostFilterSelectModel({ experience: new DefaultModel({ code: 3, name: "1-3年" }) });
  const dropped = JobFilterDialog.show(before);
  await still();
  // The dictionary arrives while the filter is open; the next tap finds its option only if the
  // sheet has drawn again.
  find(DictionaryController).dictionaryData = { [DictionaryEnum.salary]: salaries };
  await tap("3-4K");
  await tap("关闭");
  // Closing gives null, and the model handed in is untouched: the tap changed a draft only.
  expect([await dropped, before.salary]).toEqual([null, null]);

  await still();
  const confirmed = JobFilterDialog.show(before);
  await still();
  await tap("3-4K");
  // Two: the salary just tapped and the experience that came with the model.
  await tap("确定(2)");
  expect(await confirmed).toMatchObject({ salary: { name: "3-4K" }, experience: { code: 3 } });
});

test("options of one's own are chosen one by one or several at a time, and reset together", async () => {
  // "全部" gets the value null, since 0 || null is null; 甲, 乙 and 丙 get 1, 2 and 3.
  const options = ["全部", "甲", "乙", "丙"].map((name, at) => ({ name, value: at || null }));
  // The second group leaves out "全部" and takes up to two. The other names stand on the page twice,
  // the first group's before the second's, which is why taps use first() and last().
  const groups = { one: { title: "一个", options }, few: { title: "两个", options: options.slice(1), most: 2 } };
  const isChosen = (name: string) =>
    page
      .getByRole("button", { name, exact: true })
      .elements()
      .map(({ ariaPressed }) => ariaPressed === "true");
  const answer = showOptionFilter(groups, { one: [1] });
  await still();
  const last = (name: string) => userEvent.click(page.getByRole("button", { name, exact: true }).last());

  await userEvent.click(page.getByRole("button", { name: "乙", exact: true }).first());
  await last("甲");
  await last("丙");
  await last("乙");
  // In the first group 乙 has replaced 甲. In the second, 甲 and 丙 fill the two places, so 乙 is
  // refused with a toast.
  expect([VelmoraToast.text, isChosen("甲"), isChosen("乙")]).toEqual(["最多选择2个", [false, true], [true, false]]);
  await tap("重置");
  expect([isChosen("全部"), isChosen("丙")]).toEqual([[true], [false, false]]);
  await last("丙");
  await tap("确定(1)");
  // "全部" comes back as an empty list, not as a list holding null.
  expect(await answer).toEqual({ one: [], few: [3] });
});

test("a pull on a scrolled list scrolls it; on the title it closes the sheet, once and with nothing", async () => {
  find(DictionaryController).dictionaryData = { [DictionaryEnum.salary]: salaries };
  const answer = JobFilterDialog.show(null);
  await still();
  const list = document.querySelector("[role=dialog] .scrolls-y")!;
  list.scrollTop = 400;
  // The finger moves 200 down from inside the list, which should take scrollTop from 400 to about
  // 200, while the sheet stays open as the second layer.
  await fingers([[180, 400]], [[180, 600]]);
  await still();
  expect(list.scrollTop).toBeLessThan(300);
  expect(navigator.layers).toHaveLength(2);

  // This pull starts on the title, outside what scrolls. One layer left means that the sheet went
  // and the page below it did not.
  await fingers([[100, 190]], [[100, 700]]);
  await still();
  expect(await answer).toBeNull();
  expect(navigator.layers).toHaveLength(1);
});

test("senior staff are leafed through sideways", async () => {
  // The long text gives the pages something to scroll upright as well, so the swipe must be told
  // apart by its direction.
  const bosses = ["王建国", "李晓兰"].map(
    (bossName) => new CompanyBossInfo({ bossName, introduction: "很长".repeat(999) }),
  );
  void VelmoraBottomSheet.showCompanyBossInfo(bosses);
  await still();
  await fingers([[300, 600]], [[60, 600]]);
  await still();
  // Polled, as the page may still be moving. Two layers afterwards show that the sideways swipe
  // did not close the sheet.
  await expect.poll(() => page.getByText("李晓兰").element().getBoundingClientRect().left).toBeLessThan(375);
  expect(navigator.layers).toHaveLength(2);
});

test("one tap gives one reason; the user's own words may be left unsaid", async () => {
  const reason = VelmoraBottomSheet.showInAppropriate("厨师");
  await still();
  // Both clicks are sent with no wait between them, so the second falls into the pause before the
  // sheet closes. The first reason must win.
  for (const name of ["薪资不匹配", "学历不匹配"])
    (page.getByRole("button", { name }).element() as HTMLElement).click();
  expect(await reason).toBe("薪资不匹配");

  await still();
  const other = VelmoraBottomSheet.showInAppropriate("厨师");
  await still();
  await userEvent.click(page.getByText("其它原因"));
  await still();
  await tap("取消");
  // Cancelling the input dialog closes the reasons with it, leaving the page alone.
  expect(await other).toBeNull();
  expect(navigator.layers).toHaveLength(1);
});

test("where another app opens no window the address can be copied, also without the clipboard", async () => {
  // These three close the usual ways: no window opens and device.copy fails, so the sheet has to
  // fall back on marking the text and the browser's copy command.
  vi.spyOn(device, "isInOtherApp", "get").mockReturnValue(true);
  vi.spyOn(window, "open").mockReturnValue(null);
  vi.spyOn(device, "copy").mockResolvedValue(false);
  let copied = "";
  // Reads the selection at the moment of copying, which is what the copy command would take;
  // trimmed below, since selected blocks can bring line breaks.
  document.addEventListener("copy", () => (copied = String(getSelection())), { once: true });
  openOutside("https://example.com/resume.docx");
  await still();
  await tap("复制网址");
  await expect.poll(() => VelmoraToast.text).toBe("复制成功");
  expect(copied.trim()).toBe("https://example.com/resume.docx");
});
