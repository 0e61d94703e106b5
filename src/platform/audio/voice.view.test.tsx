/*
 * Runs recorder, player and ringtone in a real browser. The recorder and player are shared
 * objects, so state such as a granted permission passes from one test to the next.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { eventually } from "@/testing/eventually";
import { draw } from "@/testing/phone";
import { permissions } from "../permissions/permissions";
import { ring } from "./ring";
import { type Ending, voicePlayer } from "./voice_player";
import { voiceRecorder } from "./voice_recorder";

test("what has been said can be heard, in a format that every browser plays", async () => {
  expect(await voiceRecorder.start()).toBe("recording");
  await eventually(() => expect(voiceRecorder.level).toBeGreaterThan(0.01)); // the test's microphone beeps every second
  await eventually(() => expect(voiceRecorder.seconds).toBeGreaterThan(1.2));
  const voice = await voiceRecorder.stop();
  expect([voice?.file.type, voiceRecorder.seconds, voiceRecorder.level]).toEqual(["audio/wav", 0, 0]);
  expect(voice!.seconds).toBeGreaterThan(1);
  // A header of 44 bytes, then two bytes a sample: 1.5 seconds would be 24,000 samples and 48,044
  // bytes.
  expect(voice!.file.size).toBe(44 + Math.round(voice!.seconds * 16_000) * 2);

  const url = URL.createObjectURL(voice!.file);
  const endings: Promise<Ending>[] = [];
  // Two plays in one click: the second stops the first, whose promise must still resolve, without
  // clearing the address that the second has set.
  draw(
    <button type="button" onClick={() => endings.push(voicePlayer.play(url), voicePlayer.play(url))}>
      播放
    </button>,
  );
  await userEvent.click(page.getByText("播放"));
  expect([await endings[0], voicePlayer.url]).toEqual(["stopped", url]);
  expect([await endings[1], voicePlayer.url]).toEqual(["ended", null]);
  expect(await voicePlayer.play("/nothing.wav")).toBe("failed");
});

test("a press that ends before the microphone is on leaves it off", async () => {
  const opened = vi.spyOn(navigator.mediaDevices, "getUserMedia");
  // Not awaited, so that the discard meets a microphone that is still being opened.
  const start = voiceRecorder.start();
  await voiceRecorder.discard();
  await start;
  const microphone = (await opened.mock.results[0]!.value) as MediaStream;
  expect(microphone.getTracks().map(({ readyState }) => readyState)).toEqual(["ended"]);
  expect(await voiceRecorder.stop()).toBeNull();
});

// "refused" has to come first: "asked" leaves the recorder's permission flag set, and a later
// start would no longer ask for the status.
test.each(["refused", "asked"])("a question for the microphone ends the press: %s", async (result) => {
  vi.spyOn(permissions, "status").mockResolvedValueOnce("undecided");
  vi.spyOn(permissions, "request").mockResolvedValueOnce(result === "asked" ? "granted" : "refused");
  expect([await voiceRecorder.start(), await voiceRecorder.stop()]).toEqual([result, null]);
});

test("a ring that the browser holds back begins with the next touch, and ends for good", async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, "play").mockRejectedValue(new Error("no touch yet"));
  const end = ring("/ring.mp3");
  const touchAgain = async () => {
    // Lets the rejection of `play` arrive first, as only then does the ring listen for a touch.
    await new Promise((resolve) => setTimeout(resolve));
    dispatchEvent(new Event("pointerup"));
    return play.mock.calls.length;
  };
  // The ring's own attempt was the first call, so the two touches make it 2 and 3.
  expect([await touchAgain(), await touchAgain()]).toEqual([2, 3]);
  end();
  expect(await touchAgain()).toBe(3);
  play.mockRestore();
});
