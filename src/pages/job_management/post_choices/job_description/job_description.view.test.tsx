/*
 * Checks in a real browser that two forms keep a usable text field when little height is left.
 */
import { expect, onTestFinished, test } from "vitest";
import { page } from "vitest/browser";
import { JMEditCompanyIntroBinding } from "@/pages/job_management/company/editors/company_intro_view";
import { openPage } from "@/testing/phone";
import { JobDescriptionBinding } from "./job_description_view";

test.each([
  ["post", JobDescriptionBinding, { duty: "", onWritten: () => {} }],
  ["company", JMEditCompanyIntroBinding, { introduction: "" }],
])(
  "what a %s is like is written in several lines, also beside the keyboard of a split screen",
  async (_, form, args) => {
    // 200 pixels of height stand for what the keyboard leaves.
    await page.viewport(375, 200);
    // Registered before anything can fail, so the next test gets the full height back.
    onTestFinished(() => page.viewport(375, 812));
    await openPage(form, args);
    const field = page.getByRole("textbox").element();
    // The field must be taller than 84 pixels.
    expect(field.clientHeight).toBeGreaterThan(4 * 21);
    field.scrollIntoView();
    expect(field.getBoundingClientRect().top).toBeLessThan(100);
  },
);
