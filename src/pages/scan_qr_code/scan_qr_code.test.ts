/*
 * Runs the scanner's logic in a real `Navigator`, with the camera, the sound and `readCode`
 * replaced and the clock under control. It checks what the page hands back, and that a late end of
 * the sound does not disturb the page opened after it.
 */
import { beforeEach, expect, it, vi } from "vitest";
import "@/assets/addresses";
import { Navigator } from "@/core/navigator";
import { binding } from "@/core/navigator_hooks";
import { readCode } from "./code_reader";
import { ScanQrCodeLogic } from "./scan_qr_code_logic";

vi.mock("./code_reader");

const stop = vi.fn();
const video = { play: async () => {}, pause: () => {} } as HTMLVideoElement;
/**
 * Set by each test; the stub calls it late, so the name can be the same.
 */
let play: () => Promise<void>;

beforeEach(() => {
  vi.useFakeTimers();
  stop.mockClear();
  vi.stubGlobal("navigator", { mediaDevices: { getUserMedia: async () => ({ getTracks: () => [{ stop }] }) } });
  vi.stubGlobal(
    "Audio",
    class {
      play = () => play();
    },
  );
});

/**
 * The page draws nothing, so `watch` is called here, as the view's effect would do.
 */
function scan() {
  const stack = new Navigator();
  const result = stack.openPage(binding(() => null, ScanQrCodeLogic));
  const logic = stack.peek(ScanQrCodeLogic)!;
  return { stack, result, logic, end: logic.watch(video) };
}

it.each([
  ["cannot be played", () => Promise.reject(new Error("blocked"))],
  ["never ends", () => Promise.resolve()],
])("hands back the first code when the sound %s", async (_, sound) => {
  play = sound;
  vi.mocked(readCode).mockResolvedValueOnce(null).mockResolvedValueOnce("first").mockResolvedValue("second");
  const { stack, result } = scan();
  // Covers the pause of 80 after the empty frame and the 1000 that limit the sound. The stub never
  // calls `onended`.
  await vi.advanceTimersByTimeAsync(1500);
  expect(await result).toBe("first");
  expect(stack.layers).toHaveLength(0);
});

it("hands back nothing when the user leaves before the sound has ended, and lets go of the camera", async () => {
  play = () => Promise.resolve();
  vi.mocked(readCode).mockResolvedValue("late");
  const { stack, result, end } = scan();
  await vi.advanceTimersByTimeAsync(200);
  stack.top!.close();
  end();
  // When the 1000 are over, the logic closes its own page again; this one must stay open.
  const next = stack.openPage(binding(() => null));
  await vi.advanceTimersByTimeAsync(2000);
  expect(await result).toBeNull();
  expect(stack.layers).toHaveLength(1);
  expect(next).not.toBeNull();
  expect(stop).toHaveBeenCalled();
});
