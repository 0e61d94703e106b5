import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createServer, type ViteDevServer } from "vite";
import { afterEach, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { eventually } from "@/testing/eventually";
import { localBackend } from "./vite_plugin.ts";

const servers: ViteDevServer[] = [];
afterEach(async () => {
  await Promise.all(servers.splice(0).map((server) => server.close()));
  vi.unstubAllEnvs();
});

async function start(folder: string) {
  vi.stubEnv("LOCAL_DATA", folder);
  const server = await createServer({
    configFile: false,
    root: folder,
    logLevel: "silent",
    plugins: [localBackend()],
    server: { port: 0, host: "127.0.0.1" },
  });
  servers.push(server);
  await server.listen();
  return (server.httpServer!.address() as AddressInfo).port;
}

const statusOf = (port: number, path: string, host: string) =>
  new Promise((resolve) => {
    request({ port, path, headers: { host } }, (reply) => resolve(reply.resume().statusCode)).end();
  });

test("serves on the app's port, the desk to this machine only, and loses nothing when started again", async () => {
  const folder = mkdtempSync(join(tmpdir(), "backend-"));
  const port = await start(folder);
  const askForCode = async (phone: string) => {
    const body = JSON.stringify({ client: "app", dignity: 1, phone });
    const reply = await fetch(`http://127.0.0.1:${port}/vl-api/login/phone`, { method: "POST", body });
    expect(await reply.json()).toMatchObject({ code: 200 });
  };
  await askForCode("13800000001");
  expect(await statusOf(port, "/desk", `127.0.0.1:${port}`)).toBe(200);
  for (const path of ["/desk", "/vl-api/../desk", "/storage/%2e%2e/desk"]) {
    expect(await statusOf(port, path, "rebound.example"), path).toBe(403);
  }

  const socket = new WebSocket(`ws://127.0.0.1:${port}/im`);
  socket.on("open", () => socket.send("{}"));
  const heard = await new Promise((resolve) => socket.once("message", (data) => resolve(JSON.parse(String(data)))));
  expect(heard).toMatchObject({ type: "refused" });
  socket.close();

  await eventually(() => expect(readdirSync(folder)).toContain("world.json"));
  await askForCode("13800000002");
  await servers.pop()?.close();
  const again = await start(folder);
  const desk = await (await fetch(`http://127.0.0.1:${again}/desk`)).text();
  for (const phone of ["13800000001", "13800000002"]) expect(desk).toContain(phone);
});

test("sets a file that it cannot use aside", async () => {
  const folder = mkdtempSync(join(tmpdir(), "backend-"));
  const warned = vi.spyOn(console, "warn").mockImplementation(() => {});
  writeFileSync(join(folder, "world.json"), '{"half');
  const port = await start(folder);
  expect((await fetch(`http://127.0.0.1:${port}/desk`)).status).toBe(200);
  const aside = readdirSync(folder).find((name) => name.endsWith(".old")) ?? "";
  expect(readFileSync(join(folder, aside), "utf8")).toBe('{"half');
  expect(warned).toHaveBeenCalledOnce();
  warned.mockRestore();
});
