/*
 * Checks how one setting is split into call servers, with and without a name and password.
 */
import { expect, test, vi } from "vitest";
import { Env } from "./env";

const turn = "turn:calls.example.com:3478";

test.each([
  ["", []],
  ["stun:one.example.com,stun:two.example.com", [{ urls: "stun:one.example.com" }, { urls: "stun:two.example.com" }]],
  [
    `stun:one.example.com, ${turn}?transport=tcp 1735:lan a,b:c d=`,
    [{ urls: "stun:one.example.com" }, { urls: `${turn}?transport=tcp`, username: "1735:lan", credential: "a,b:c d=" }],
  ],
])("the servers for calls that %j names", (setting, servers) => {
  // Env reads its settings while it is made, so the stub must come first.
  vi.stubEnv("VITE_ICE_SERVERS", setting);
  expect(new Env().iceServers).toEqual(servers);
});
