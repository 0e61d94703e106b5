/*
 * Checks in a real layout that the envelopes share one interval, that only visible ones are
 * animated, and that the interval goes with the last of them.
 */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RedEnvelope } from "./red_envelope";

// Only intervals are faked; the animations keep running on real time.
beforeEach(() => void vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] }));
afterEach(() => void vi.useRealTimers());

const shaking = () => document.getAnimations().map(({ effect }) => (effect as KeyframeEffect).target?.closest("p")?.id);

test("only envelopes that are in sight shake, and nothing runs between two times or after they have gone", async () => {
  const root = createRoot(document.body);
  flushSync(() =>
    root.render(
      ["seen", "covered", "below"].map((id) => (
        <p key={id} id={id} inert={id === "covered"} style={{ marginTop: id === "below" ? "200vh" : 0 }}>
          <RedEnvelope />
        </p>
      )),
    ),
  );
  // Three envelopes, yet one timer.
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(1));
  expect(shaking()).toEqual([]);
  vi.advanceTimersByTime(3000);
  expect(shaking()).toEqual(["seen"]);
  // Ends the shake at once instead of waiting out its 1200 ms.
  document.getAnimations()[0]!.finish();
  expect(shaking()).toEqual([]);
  flushSync(() => root.unmount());
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(0));
});
