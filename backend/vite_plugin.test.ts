import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { type AddressInfo, createServer as createLine } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createServer, type PreviewServer, preview, type ViteDevServer } from "vite";
import { afterEach, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { eventually } from "@/testing/eventually";
import type { Account } from "./account/world.ts";
import { claim } from "./claim.ts";
import { localBackend } from "./vite_plugin.ts";

const servers: (ViteDevServer | PreviewServer)[] = [];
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

test("takes a request without a body, leaves no reply in a cache and gives no saved data out as a file", async () => {
  const folder = mkdtempSync(join(tmpdir(), "backend-"));
  writeFileSync(join(folder, ".env"), "SECRET=1");
  const port = await start(folder);
  const reply = await fetch(`http://127.0.0.1:${port}/vl-api/company/boss/1`, { method: "DELETE" });
  expect([await reply.json(), reply.headers.get("cache-control")]).toMatchObject([{ code: 401 }, "no-store"]);
  const host = `127.0.0.1:${port}`;
  for (const path of ["/world.json", `/@fs${folder}/world.json`, "/world.json?raw", "/.env"]) {
    expect(await statusOf(port, path, host), path).toBe(403);
  }
});

test("the built app's files are kept for good, its first page is asked for anew, and one that is lost ends no server", async () => {
  const root = mkdtempSync(join(tmpdir(), "app-"));
  mkdirSync(join(root, "dist", "assets"), { recursive: true });
  writeFileSync(join(root, "dist", "index.html"), "<!doctype html>");
  writeFileSync(join(root, "dist", "assets", "start-4f2a.js"), "start()");
  const server = await preview({
    configFile: false,
    root,
    logLevel: "silent",
    plugins: [localBackend()],
    preview: { port: 0, host: "127.0.0.1" },
  });
  servers.push(server);
  const { port } = server.httpServer.address() as AddressInfo;
  const ask = async (path: string) => {
    const { status, headers } = await fetch(`http://127.0.0.1:${port}${path}`);
    return [status, headers.get("cache-control")];
  };
  expect(await ask("/")).toEqual([200, "no-cache"]);
  expect(await ask("/assets/start-4f2a.js")).toEqual([200, expect.stringContaining("immutable")]);
  expect(await ask("/assets/start-3e19.js")).toEqual([404, "no-store"]);

  const unreadable = createLine().listen(join(root, "dist", "assets", "chat-77c0.js"));
  await once(unreadable, "listening");
  await expect(ask("/assets/chat-77c0.js")).rejects.toThrow();
  unreadable.close();
  expect(await ask("/")).toEqual([200, "no-cache"]);
});

test("nothing that a line says ends the server, and deleting its data begins it anew", async () => {
  const folder = mkdtempSync(join(tmpdir(), "backend-"));
  const address = `127.0.0.1:${await start(folder)}`;
  const deskStatus = async () => (await fetch(`http://${address}/desk`)).status;
  const anybody = () => {
    const { account } = JSON.parse(readFileSync(join(folder, "world.json"), "utf8"));
    return Object.values(account.accounts)[0] as Account;
  };
  await deskStatus();
  const { hxUname: name, hxPass: password } = anybody();
  const socket = new WebSocket(`ws://${address}/im`);
  await once(socket, "open");
  const ask = async (said: object) => {
    socket.send(JSON.stringify(said));
    const [heard] = await once(socket, "message");
    return JSON.parse(String(heard)).type;
  };
  expect(await ask({ type: "login", name, password, heard: { toString: 1, valueOf: 1 } })).toBe("ready");

  rmSync(folder, { recursive: true });
  socket.send("{}");
  await once(socket, "close");
  expect(await deskStatus()).toBe(200);
  expect(anybody().hxPass).not.toBe(password);
});

test("one process has the data at a time, and a killed one leaves it free", async () => {
  const folder = mkdtempSync(join(tmpdir(), "backend-"));
  const other = spawn(process.execPath, ["node_modules/vite/bin/vite.js", "--bypass-lock", "--port", "0"], {
    env: { ...process.env, LOCAL_DATA: folder },
  });
  await once(other.stdout, "data");
  expect(await claim(folder)).toBe(`process ${other.pid}`);
  other.kill("SIGKILL");
  await once(other, "exit");
  expect([await claim(folder), await claim(folder)]).toEqual([null, null]);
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
