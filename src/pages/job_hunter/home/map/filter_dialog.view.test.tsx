/*
 * Measures in a browser where the 确定 button of the third panel ends, in a tall and in a low
 * window.
 */
import { expect, onTestFinished, test } from "vitest";
import { page } from "vitest/browser";
import { DictionaryController } from "@/common/dictionary_controller";
import { ResumeController } from "@/controller/resume_controller";
import { put } from "@/core/navigator";
import { draw, still } from "@/testing/phone";
import { FilterDialog } from "./filter_dialog";
import { FilterDialogLogic } from "./filter_dialog_logic";

test("in a split screen the filter's buttons stand above the map's foot", async () => {
  put(new DictionaryController());
  put(new ResumeController());
  onTestFinished(() => page.viewport(375, 812));
  const logic = new FilterDialogLogic(() => {});
  draw(<FilterDialog logic={logic} />);
  await still();
  logic.toggle("more");
  const confirm = page.getByRole("button", { name: "确定" });
  for (const height of [812, 343]) {
    await page.viewport(375, height);
    await still();
    // With a map as high as the window, 343 leaves 315 below the top padding of 28. The panel gets
    // min(280, 315 - 82) = 233 and ends at 28 + 15 + 52 + 233 = 328.
    expect(confirm.element().getBoundingClientRect().bottom).toBeLessThan(Math.min(height, 28 + 15 + 52 + 280));
  }
});
