/*
 * Unfolds a paragraph at the lower end of a small scrolling box and expects the box to scroll
 * until it is wholly seen.
 */
import { observable } from "mobx";
import { observer } from "mobx-react-lite";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { draw, still } from "@/testing/phone";
import { Fold } from "./fold";

test("what unfolds below the edge comes to sight", async () => {
  const shown = observable({ isOpen: false });
  // The spacer fills 290 of the box's 300, so a paragraph with 150 above it unfolds out of sight.
  const Form = observer(() => (
    <div className="h-300 overflow-y-auto">
      <div className="h-290" />
      <Fold isOpen={shown.isOpen}>
        <p className="mt-150">备注说明</p>
      </Fold>
    </div>
  ));
  draw(<Form />);
  await still(); // what unfolds before it was ever drawn does not move
  shown.isOpen = true;
  await expect.element(page.getByText("备注说明")).toBeInViewport({ ratio: 1 });
});
