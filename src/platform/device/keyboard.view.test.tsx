import { expect, test, vi } from "vitest";
import { draw, still } from "@/testing/phone";
import { keyboard } from "./keyboard";

test("where the keyboard lies over the page, the screen ends above it, with the field that was tapped", async () => {
  draw(
    <div className="scrolls-y h-full pt-700 pb-100">
      <input className="h-40" />
    </div>,
  );
  await still();
  const [phone, whole] = [document.getElementById("phone")!, innerHeight];
  keyboard.follow();
  const see = (height: number, offsetTop: number) => {
    vi.spyOn(visualViewport!, "height", "get").mockReturnValue(height);
    vi.spyOn(visualViewport!, "offsetTop", "get").mockReturnValue(offsetTop);
    visualViewport!.dispatchEvent(new Event("resize"));
    const { top, height: shown } = phone.getBoundingClientRect();
    return [keyboard.height, top, shown];
  };
  expect(see(whole - 300, 0)).toEqual([0, 0, whole]); // a window that has become smaller
  expect(see(whole, 0)).toEqual([0, 0, whole]);
  document.querySelector("input")!.focus();
  expect(see(whole - 300, 250)).toEqual([300, 250, whole - 300]);
  expect(document.querySelector("input")!.getBoundingClientRect().bottom).toBeLessThan(250 + whole - 300);
  document.querySelector("input")!.blur();
  expect(see(whole - 300, 0)).toEqual([300, 0, whole - 300]); // still on its way down
  expect(see(whole, 0)).toEqual([0, 0, whole]);
});
