/*
 * Moves the button with simulated fingers in a browser, then checks where it stands and whether
 * the help was opened.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { AppNavigator } from "@/routes/app_navigator";
import { eventually } from "@/testing/eventually";
import { draw, fingers, type Point } from "@/testing/phone";
import { ServiceButton } from "./service_button";

test("a drag moves the button, as far as the screen goes, and only a tap opens the help", async () => {
  const open = vi.spyOn(AppNavigator, "toHelpCenter").mockReturnValue(null);
  draw(<ServiceButton />);
  await eventually(() => expect(document.querySelector("button")).not.toBeNull());
  const button = document.querySelector("button")!;
  // Measured afresh at each call, since the button moves between gestures.
  const middle = (): Point => {
    const { x, y, width, height } = button.getBoundingClientRect();
    return [x + width / 2, y + height / 2];
  };
  await fingers([middle()], [[100, 200]]);
  await eventually(() => expect(middle().map(Math.round)).toEqual([100, 200]));
  // A center at 5, 5 would push the corner past the top left edges, so the clamp holds it at 0, 0.
  await fingers([middle()], [[5, 5]]);
  await eventually(() => expect(button.getBoundingClientRect()).toMatchObject({ x: 0, y: 0 }));
  expect(open).not.toHaveBeenCalled();
  // This press must clear the flag that the last drag left, or the click would be ignored.
  await page.getByRole("button").click();
  expect(open).toHaveBeenCalledOnce();
});
