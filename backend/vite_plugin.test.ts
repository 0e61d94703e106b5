/*
 * Runs the development server with the local back end in it, first inside the test process, then
 * as a separate one. The first test makes the data folder the project root and asks over HTTP for
 * what lies there. The second follows the folder's lock from a running holder to a killed one.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import type { AddressInfo } from "node:net";
import { join, resolve } from "node:path";
import { stripVTControlCharacters } from "node:util";
import { createServer } from "vite";
import { expect, onTestFinished, test, vi } from "vitest";
import { lockFolder } from "./folder_lock.ts";
import { sampleFolder } from "./testing.ts";
import { localBackend } from "./vite_plugin.ts";

test("the development server answers for the back end, and gives no saved data out as a file", async () => {
  const folder = sampleFolder();
  writeFileSync(join(folder, ".env"), "SECRET=1");
  writeFileSync(join(folder, "world.txt"), "");
  // Must come before `localBackend()`, which settles its folder when called, not when the server
  // starts.
  vi.stubEnv("LOCAL_DATA", folder);
  onTestFinished(() => void vi.unstubAllEnvs());
  const server = await createServer({
    configFile: false,
    root: folder,
    logLevel: "silent",
    plugins: [localBackend()],
    server: { port: 0, host: "127.0.0.1" },
  });
  onTestFinished(() => server.close());
  await server.listen();
  const { port } = server.httpServer!.address() as AddressInfo;
  const statusOf = async (path: string) => (await fetch(`http://127.0.0.1:${port}${path}`)).status;
  for (const path of ["/desk", "/world.txt", `/@fs${folder}/world.txt`, "/world.txt?raw", "/.env"])
    expect(await statusOf(path), path).toBe(403);
  expect(await statusOf("/storage/nothing.png")).toBe(404);
});

test("one process has the data at a time, also when they lie in the project, and a killed one leaves them free", async () => {
  const folder = mkdtempSync(resolve("data-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const other = spawn(process.execPath, ["node_modules/vite/bin/vite.js", "--bypass-lock", "--port", "0"], {
    env: { ...process.env, LOCAL_DATA: folder },
  });
  let said = "";
  other.stdout.on("data", (text) => (said += stripVTControlCharacters(String(text))));
  // The desk's address is printed only after `claimData` has resolved, so from here on the child
  // holds the lock.
  await vi.waitFor(() => expect(said).toContain("Desk:"), 20_000);
  await fetch(new URL("/src/index.css", /http:\S+/.exec(said)![0]));
  expect(await lockFolder(folder)).toBe(`process ${other.pid}`);
  vi.stubEnv("TMPDIR", folder); // as services have their own
  // The folder is still refused, but under another temporary directory the holder goes unnamed.
  expect(await lockFolder(folder)).toBe("another process");
  vi.unstubAllEnvs();
  other.kill("SIGKILL");
  // `kill` only sends the signal, and SIGKILL lets no handler of the child run, so nothing there
  // can give the lock back.
  await once(other, "exit");
  // Null means not refused, and a second call from the same process isn't refused either.
  expect([await lockFolder(folder), await lockFolder(folder)]).toEqual([null, null]);
});
