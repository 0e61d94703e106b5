import { spawn } from "node:child_process";
import { once } from "node:events";
import { writeFileSync } from "node:fs";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { createServer } from "vite";
import { expect, onTestFinished, test, vi } from "vitest";
import { lockFolder } from "./folder_lock.ts";
import { sampleFolder } from "./testing.ts";
import { localBackend } from "./vite_plugin.ts";

test("the development server answers for the back end, and gives no saved data out as a file", async () => {
  const folder = sampleFolder();
  writeFileSync(join(folder, ".env"), "SECRET=1");
  writeFileSync(join(folder, "world.txt"), "");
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

test("one process has the data at a time, and a killed one leaves it free", async () => {
  const folder = sampleFolder();
  const other = spawn(process.execPath, ["node_modules/vite/bin/vite.js", "--bypass-lock", "--port", "0"], {
    env: { ...process.env, LOCAL_DATA: folder },
  });
  await once(other.stdout, "data");
  expect(await lockFolder(folder)).toBe(`process ${other.pid}`);
  vi.stubEnv("TMPDIR", folder); // as services have their own
  expect(await lockFolder(folder)).toBe("another process");
  vi.unstubAllEnvs();
  other.kill("SIGKILL");
  await once(other, "exit");
  expect([await lockFolder(folder), await lockFolder(folder)]).toEqual([null, null]);
});
