/*
 * Checks in a real browser page what `WebView` shows for documents, web pages and invalid
 * addresses. Requests, the PDF viewer setting and `window.open` are replaced by spies, so each
 * test decides what the view finds out and no file has to exist.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { draw } from "@/testing/phone";
import { WebView } from "./web_view";

test("a PDF is shown outside the sandbox, where browsers draw one, as nothing but a PDF; other documents are handed on", async () => {
  // The answer calls itself HTML and the address ends in capitals, yet it must still be shown as a
  // PDF.
  vi.spyOn(window, "fetch").mockResolvedValue(new Response("%PDF-1.4", { headers: { "Content-Type": "text/html" } }));
  vi.spyOn(navigator, "pdfViewerEnabled", "get").mockReturnValue(true);
  // Opens no window but records the address, which `isHandedOn` reads from the last call.
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  draw(<WebView url="https://files.example/resume/1.PDF" title="简历" />);
  await expect.element(page.getByTitle("简历")).toHaveAttribute("src", expect.stringContaining("blob:"));
  expect(page.getByTitle("简历").element()).not.toHaveAttribute("sandbox");

  const isHandedOn = async (name: string) => {
    draw(<WebView url={`https://files.example/resume/${name}`} title="简历" />);
    await page.getByRole("button", { name: "用其他应用打开" }).click();
    expect(open.mock.lastCall![0]).toBe(`https://files.example/resume/${name}`);
  };
  await isHandedOn("1.docx");
  // Only this one property counts as supported, which makes the view take the browser for an
  // iPhone's; the same kind of file is now handed on.
  const iPhone = vi.spyOn(CSS, "supports").mockImplementation((name) => name === "-webkit-touch-callout");
  await isHandedOn("1.pdf");
  iPhone.mockRestore();
});

test("a PDF that cannot be reached is asked for again; what only has its name is handed on", async () => {
  const ask = vi.spyOn(window, "fetch").mockRejectedValueOnce(new TypeError("offline"));
  // Answers are used up in order: two failures, then text that is no PDF for every later request.
  // It is a new `Response` each time, as a body can be read only once.
  ask.mockRejectedValueOnce(new TypeError("offline"));
  ask.mockImplementation(async () => new Response("a picture"));
  vi.spyOn(navigator, "pdfViewerEnabled", "get").mockReturnValue(true);
  draw(<WebView url="https://files.example/resume/1.pdf" title="简历" />);
  await expect.element(page.getByText("文件无法打开")).toBeVisible();
  await page.getByRole("button", { name: "重新加载" }).click();
  await expect.element(page.getByRole("button", { name: "用其他应用打开" })).toBeVisible();
});

test("a page that cannot be reached says so until it can; what is no address of the web is not opened", async () => {
  const ask = vi.spyOn(window, "fetch").mockRejectedValueOnce(new TypeError("offline"));
  ask.mockResolvedValue(new Response());
  // Without a scheme the view stops before any request, so the single failure prepared above is
  // left for the next page.
  draw(<WebView url="/about.html" title="关于" />);
  await expect.element(page.getByText("网页地址无效")).toBeVisible();
  draw(<WebView url={`${location.origin}/about.html`} title="关于" />);
  await expect.element(page.getByText("网页无法打开")).toBeVisible();
  // Trying again mounts the page anew under another key, which repeats the check; this time it
  // succeeds and the frame loses its transparency.
  await page.getByRole("button", { name: "重新加载" }).click();
  await expect.element(page.getByTitle("关于")).not.toHaveClass("opacity-0");
});
