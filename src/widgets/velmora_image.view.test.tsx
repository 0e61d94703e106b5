/*
 * Checks in a real browser how network pictures fail, retry and wait, and that drawings keep their
 * gradients apart. Requests are blocked or held through the DevTools protocol, and each picture
 * test puts its own word into the address, which keeps its requests apart and its picture out of
 * those already shown.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { cdp } from "vitest/browser";
import { eventually } from "@/testing/eventually";
import { draw, drawn } from "@/testing/phone";
import { Drawing } from "./drawing";
import { VelmoraImage } from "./velmora_image";

const picture = `${location.origin}/src/assets/images/anchor.svg`;
/**
 * One entry for each `img` in page order: the file's name if it is opaque, false while it is still
 * transparent.
 */
const seen = () =>
  Array.from(document.images, (img) => getComputedStyle(img).opacity === "1" && /\w+(?=\.svg)/.exec(img.src)?.[0]);
/**
 * Each call replaces the whole list, so an empty one lifts the block.
 */
const block = (urls: string[]) => cdp().send("Network.setBlockedURLs", { urls } as never);

test("a picture that did not arrive has its stand-in, and comes when the line is back", async () => {
  await cdp().send("Network.enable");
  await block(["*lost*"]);
  draw(VelmoraImage.userAvatar(`${picture}?lost`, { width: 60, height: 60 }));
  await eventually(() => expect(seen()).toEqual(["default_user_avatar", false]));
  await block([]);
  // Has to come after the block is lifted, or the new attempt would fail like the first.
  dispatchEvent(new Event("online"));
  await eventually(() => expect(seen()).toEqual(["anchor"]));
});

test("a picture of which nothing comes is asked for again after a while", async () => {
  let asked = 0;
  cdp().on("Fetch.requestPaused", ({ requestId }: { requestId: string }) => {
    // The first request stays paused for good; only later ones go through.
    if (asked++ > 0) void cdp().send("Fetch.continueRequest", { requestId });
  });
  await cdp().send("Fetch.enable", { patterns: [{ urlPattern: "*silent*" }] });
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  draw(VelmoraImage.userAvatar(`${picture}?silent`));
  await drawn(() => asked === 1);
  // Passes the first wait of 8 seconds but not the next, which would end at 24, so exactly one
  // retry is due.
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  await eventually(() => expect(seen()).toEqual(["anchor"]));
});

test("a row that is flung past asks for no picture", async () => {
  const asked = () => performance.getEntriesByType("resource").filter(({ name }) => name.includes("passing")).length;
  performance.clearResourceTimings(); // the test's own scripts may have filled the list
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  let show = (_isThere: boolean) => {};
  const Row = () => {
    // Sent while rendering, so the scroll is noted before the picture's ref decides whether to
    // load at once or to wait.
    dispatchEvent(new Event("scroll"));
    const [isThere, setThere] = useState(true);
    show = setThere;
    return isThere && VelmoraImage.userAvatar(`${picture}?passing`);
  };
  draw(<Row />);
  await drawn(() => document.images.length > 0);
  const passing = document.images[0]!;
  expect(passing.src).toBe("");
  show(false);
  await drawn(() => document.images.length === 0);
  // Would fire the waiting load if leaving the page had not cleared its timer.
  vi.runAllTimers();
  expect([passing.src, asked()]).toEqual(["", 0]);
  show(true);
  await eventually(() => expect(asked()).toBe(1));
  vi.useRealTimers();
});

test("a drawing keeps its colours where the same one is hidden elsewhere", async () => {
  const home = <Drawing source="assets/images/tab_home_sel.svg" />;
  draw(
    <>
      <div hidden>{home}</div>
      {home}
    </>,
  );
  await eventually(() => expect(document.querySelectorAll("svg")).toHaveLength(2));
  const colours = Array.from(document.querySelectorAll("svg"), (svg) => svg.getAttribute("fill"));
  // Each fill must name the gradient of its own copy: with a shared id both would point to the
  // first, which is hidden.
  expect(colours).toEqual(Array.from(document.querySelectorAll("linearGradient"), ({ id }) => `url(#${id})`));
  expect(colours[0]).not.toBe(colours[1]);
});
