/*
 * Drives the camera choice through the real dialog while the browser's picker and permission query
 * are replaced. The page's button runs a Task that opens the dialog, and each round taps through
 * to the camera and then looks at whether the Task is still pending.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { binding } from "@/core/navigator_hooks";
import { Task } from "@/core/task";
import { openPage } from "@/testing/phone";
import { camerasAndAlbumsDialog } from "@/widgets/sheets/cameras_and_albums_bottom";

// Hoisted above the imports, so modules that ask while they load already get this answer. It comes
// through a timer: code that waits for it within a tap finds `isTap` false again.
vi.hoisted(() => {
  const answer = { state: "prompt" } as PermissionStatus;
  navigator.permissions.query = () => new Promise((resolve) => setTimeout(resolve, 0, answer));
});

const tap = (name: string) => userEvent.click(page.getByRole("button", { name, exact: true }));

test("the camera opens within the tap itself; a choice that never opened or that nothing more is heard of leaves room for the next", async () => {
  // As an iPhone has it: what the tap has brought about counts, what comes after any wait does not.
  let isTap = false;
  const follow = () => {
    isTap = true;
    setTimeout(() => (isTap = false));
  };
  addEventListener("click", follow, true);
  let goes: "nowhere" | "silently" | "well" = "nowhere";
  const opened = vi.spyOn(HTMLInputElement.prototype, "showPicker").mockImplementation(function (this: Element) {
    if (goes === "nowhere" || !isTap) throw new DOMException("", "NotAllowedError");
    if (goes === "well") this.dispatchEvent(new Event("cancel"));
  });
  const photo = new Task(async () => void (await camerasAndAlbumsDialog()));
  await openPage(binding(() => <button type="button" onClick={photo.run} children="头像" />));
  // The loop assigns the outer `goes`, which the mock reads. After "silently" the choice stays
  // pending until the next round's first tap.
  for (goes of ["nowhere", "silently", "well"] as const) {
    await tap("头像");
    await tap("拍照");
    await expect.poll(() => photo.pending).toBe(goes === "silently");
  }
  expect(opened.mock.results.map(({ type }) => type)).toEqual(["throw", "return", "return"]);
  removeEventListener("click", follow, true);
});
