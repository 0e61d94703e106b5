/*
 * Signs a user out while each request fails, then restarts the app and signs in somebody else,
 * watching the backend's sessions. The token has to outlast the run in the stored list of left
 * logins, from which `endLeftLogins` takes it up again.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { find, navigator } from "@/core/navigator";
import { transport } from "@/platform/network/transport";
import { loseAnswer, restart, signIn, startApp } from "@/testing/app";
import { endLeftLogins } from "./left_logins";
import { ProfileController } from "./profile_controller";

test("the server hears of a sign-out once there is a line, in the next run of the app, and with somebody else signed in", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const backend = startApp();
  const { sessions } = backend.world.account;
  const profile = await signIn(backend, "13903160001");
  const { token } = profile;
  transport.fetch = async () => Promise.reject(new TypeError("offline"));
  profile.loginOut();
  expect([profile.isLogin, navigator.page?.name]).toEqual([false, "/login"]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(sessions.has(token!)).toBe(true);

  // Drops the retry that is still pending, so that from here only the stored list can bring the
  // token back.
  vi.clearAllTimers(); // the app is closed
  restart();
  transport.fetch = backend.fetch;
  await signIn(backend, "13903160002");
  // A lost answer makes `endLogin` pause and ask once more; the token stays on the list until a
  // reply succeeds.
  loseAnswer("/login/logout");
  endLeftLogins();
  await vi.advanceTimersByTimeAsync(120_000);
  expect([sessions.has(token!), sessions.has(find(ProfileController).token!)]).toEqual([false, true]);

  // The successful reply took the token off the list, so another start has nothing to ask, even
  // over twice the longest pause.
  const asked = vi.spyOn(transport, "fetch");
  endLeftLogins();
  await vi.advanceTimersByTimeAsync(120_000);
  expect(asked).not.toHaveBeenCalled();
});
