import { createHash } from "node:crypto";
import { once } from "node:events";
import { copyFileSync, existsSync, mkdirSync, renameSync, rmSync, statSync, writeFileSync } from "node:fs";
import { createServer, type IncomingMessage, request } from "node:http";
import { createServer as createHttpsServer, get } from "node:https";
import { type AddressInfo, connect, type Server, type Socket } from "node:net";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { afterEach, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { imLogin, newFolder, sampleFolder } from "../testing.ts";
import { builtApp } from "./built_app.ts";
import { clientAddress } from "./client_address.ts";
import { claimData } from "./data.ts";
import { certificateFor, leadToHttps } from "./phones.ts";
import { inTurns, openSite } from "./site.ts";
import { limitMemory } from "./slow_clients.ts";

const servers: Server[] = [];
afterEach(() => {
  // `splice(0)` empties the shared list while it hands out the servers, so the next test doesn't
  // close them a second time.
  for (const server of servers.splice(0)) server.close();
});

async function listen(server: Server): Promise<number> {
  servers.push(server);
  // Port 0 lets the system choose a free one, which is why the real number has to be read from
  // `address()` afterwards.
  await once(server.listen(0, "127.0.0.1"), "listening");
  return (server.address() as AddressInfo).port;
}

/**
 * Returns what `openSite` gives plus the address, so a test can reach into `data` directly and
 * compare that with what comes over the network.
 */
async function start(folder: string, app?: ReturnType<typeof builtApp>) {
  const site = openSite(folder, { app, sample: true, standIns: true });
  const server = createServer(site.listener).on("upgrade", site.takeWebSocket);
  return { ...site, address: `127.0.0.1:${await listen(server)}` };
}

/** As it stands: `fetch` would make "/desk" of "/vl-api/../desk" by itself. */
const statusOf = (address: string, path: string) =>
  new Promise((resolve) => {
    const [host, port] = address.split(":");
    request({ host, port, path }, (reply) => resolve(reply.resume().statusCode)).end();
  });

test("the desk opens to who brings its key, and a server that is started again has the same key and has lost nothing", async () => {
  const folder = sampleFolder();
  writeFileSync(join(folder, "desk_key"), "", { mode: 0o600 }); // as a full disk leaves it
  const { address, deskPath, data } = await start(folder);
  // The key file was left empty, so "?key=" would match if an empty key counted as one. The other
  // paths lead to the desk by a detour: ".." is resolved, and %64 is the letter "d".
  for (const path of ["/desk", "/desk?key=", "/vl-api/../desk", "/%64esk", "/desk/"])
    expect(await statusOf(address, path), path).toBe(403);
  expect(await statusOf(address, "/storage/%2e%2e/desk")).toBe(400);
  expect(await statusOf(address, "/vl-api/login/phone")).toBe(404); // which is the back end's answer

  const body = JSON.stringify({ client: "app", dignity: 1, phone: "13800000001" });
  // The number shows up on the desk's page, which makes it the mark to look for again after the
  // restart.
  await fetch(`http://${address}/vl-api/login/phone`, { method: "POST", body });
  const opened = await fetch(`http://${address}${deskPath}`);
  expect(await opened.text()).toContain("13800000001");
  const [cookie = ""] = opened.headers.getSetCookie();
  expect(cookie).toMatch(/HttpOnly; SameSite=Strict$/);
  // A browser returns the bare name and value without the attributes. With this cookie the desk
  // needs no key in the URL, and sets no second cookie.
  const asked = { headers: { cookie: cookie.split(";")[0]! } };
  expect((await fetch(`http://${address}/desk`, asked)).headers.getSetCookie()).toEqual([]);

  // Closing twice has to be harmless, as the data may be closed once by the site's owner and again
  // by the handler for the process's end.
  for (const _ of ["with the site", "with the process"]) data.close();
  const again = await start(folder);
  expect(again.deskPath).toBe(deskPath);
  expect(await (await fetch(`http://${again.address}${deskPath}`)).text()).toContain("13800000001");
  // The mask picks the rights of group and others: 0o600 gives 0, while 0o644 would give 0o044.
  expect(statSync(join(folder, "desk_key")).mode & 0o077).toBe(0);
});

// Of a list, the last entry counts, since a client can write what it likes in front of it. An IPv4
// address in IPv6 form becomes plain IPv4. Of a real IPv6 address the first 56 bits remain: three
// whole groups and the upper half of the fourth, so 0002 leaves "00".
test.each([
  ["1.2.3.4", "1.2.3.4"],
  ["::ffff:1.2.3.4", "1.2.3.4"],
  ["a client's own word, ::FFFF:1.2.3.4", "1.2.3.4"],
  ["2001:db8:1:2:3:4:5:6", "2001:db8:1:00"],
])("a proxy that tells of %s means %s", (told, address) => {
  vi.stubEnv("ADDRESS_HEADER", "X-Real-IP");
  // Node gives header names in lower case, whatever the setting says. The socket is empty, so the
  // result can come from nothing but the header.
  const asked = { headers: { "x-real-ip": told }, socket: {} } as unknown as IncomingMessage;
  expect(clientAddress(asked)).toBe(address);
  vi.unstubAllEnvs();
});

test("takes a request without a body, and leaves no reply in a cache", async () => {
  const { address } = await start(sampleFolder());
  // If no Content-Length comes, `whileThere` compares NaN with its limit, which is false, and
  // leaves the body to the listener. The 401 is a code within the JSON reply.
  const reply = await fetch(`http://${address}/vl-api/company/boss/1`, { method: "DELETE" });
  expect([await reply.json(), reply.headers.get("cache-control")]).toMatchObject([{ code: 401 }, "no-store"]);
});

test("the built app comes small, its files are kept for good, its first page is asked for anew, and no later build takes one away", async () => {
  const built = newFolder();
  mkdirSync(join(built, "assets"));
  writeFileSync(join(built, "index.html"), "<!doctype html>");
  writeFileSync(join(built, "assets", "start-4f2a.js"), "start()");
  writeFileSync(join(built, "assets", "start-4f2a.js.br"), "smaller");
  const { address } = await start(sampleFolder(), builtApp(built));
  // The folder goes before the first request, so whatever is served below must have been read into
  // memory by then.
  rmSync(built, { recursive: true });
  const ask = async (path: string) => {
    const { status, headers } = await fetch(`http://${address}${path}`);
    return [status, headers.get("cache-control"), headers.get("content-type")];
  };
  expect(await ask("/")).toEqual([200, "no-cache", "text/html; charset=utf-8"]);
  expect(await ask("/app/")).toEqual([200, "no-cache", "text/html; charset=utf-8"]);
  expect(await ask("/assets/start-3e19.js")).toEqual([404, "no-store", null]);

  // Uses `request`, as `fetch` would try to unpack the reply by itself, and "smaller" is no real
  // Brotli data. The first piece is enough for so short a file.
  const script = (accepted: string) =>
    new Promise((resolve) => {
      const [host, port] = address.split(":");
      const headers = { "accept-encoding": accepted };
      request({ host, port, path: "/assets/start-4f2a.js", headers }, async (reply) => {
        const [sent] = await once(reply, "data");
        resolve([String(sent), reply.headers["content-encoding"], reply.headers["cache-control"]]);
      }).end();
    });
  const forGood = "public, max-age=31536000, immutable";
  expect(await script("gzip, br")).toEqual(["smaller", "br", forGood]);
  expect(await script("gzip")).toEqual(["start()", undefined, forGood]);
});

test("a page runs the script that it was sent with and none but the server's own besides, and shows in no stranger's frame", async () => {
  const built = newFolder();
  writeFileSync(join(built, "index.html"), "<!doctype html><script>\n  start();\n</script>");
  const { address, deskPath } = await start(sampleFolder(), builtApp(built));
  for (const path of ["/", deskPath]) {
    const page = await fetch(`http://${address}${path}`);
    // The hash covers the exact text between the tags, line breaks and indentation included. The
    // `s` flag lets the dot match those line breaks.
    const [, script = ""] = /<script>(.*)<\/script>/s.exec(await page.text()) ?? [];
    const hash = createHash("sha256").update(script).digest("base64");
    const [scripts, , frames] = page.headers.get("content-security-policy")!.split("; ");
    expect([scripts, frames]).toEqual([`script-src 'self' 'sha256-${hash}'`, "frame-ancestors 'self'"]);
  }
});

test("nothing that a line says ends the server, deleting its data begins it anew, and exchanging them ends it", async () => {
  const folder = sampleFolder();
  const { address, deskPath, data } = await start(folder);
  // Opens the data anew at each call. A kept reference would go on showing the old people after
  // the folder has been deleted.
  const people = () => data.open().world.account.accounts.look();
  const connect = async (said: object) => {
    const socket = new WebSocket(`ws://${address}/im`);
    await once(socket, "open");
    // Takes the next message for the answer, so it holds only while nothing else is pushed to this
    // line.
    const ask = async (said: object) => {
      socket.send(JSON.stringify(said));
      const [heard] = await once(socket, "message");
      return JSON.parse(String(heard)).type;
    };
    return { socket, ask, heard: await ask(said) };
  };
  const login = (who = people()[0]!) => JSON.parse(imLogin(data.open(), who));
  const stranger = await connect({});
  expect(stranger.heard).toBe("refused");
  await once(stranger.socket, "close");

  // After parsing, this object's own `toString` and `valueOf` are numbers, so turning it into a
  // string or a number throws. The line has to get ready all the same.
  const { socket, heard, ask } = await connect({ ...login(), heard: { toString: 1, valueOf: 1 } });
  expect(heard).toBe("ready");
  const { socket: endless } = await connect(login(people()[1]));
  // Sends without waiting for a single answer, until the server ends this line.
  for (let time = 0; time < 2_000; time++) endless.send(`{"type":"ping"}`);
  await once(endless, "close");
  const { socket: deaf } = await connect(login(people()[2]));
  // A client that doesn't read: 50 messages of a million characters pile up for it, and the server
  // has to give up the line rather than keep them. It must read again afterwards to notice the
  // end.
  deaf.pause();
  for (let time = 0; time < 50; time++) {
    data.open().im.push(people()[2]!.hxUname, { message: { text: "!".repeat(1_000_000) } });
    data.open().store.commit();
  }
  deaf.resume();
  await once(deaf, "close");
  // The first line still answers, so the trouble on the others stayed theirs.
  expect(await ask({ type: "ping" })).toBe("pong");

  const { hxPass } = people()[0]!;
  rmSync(folder, { recursive: true, maxRetries: 5 }); // sample files may still be arriving
  // What is said doesn't matter: `serveLine` compares the opened data with those the line began
  // with before it passes a message on, and closes the line if they differ.
  socket.send("{}");
  await once(socket, "close");
  expect(await statusOf(address, deskPath)).toBe(200);
  // The key of the desk outlives the folder, as the site read it at its start, but a new password
  // shows that the people were made anew.
  expect(people()[0]!.hxPass).not.toBe(hxPass);

  const said = vi.spyOn(console, "error").mockImplementation(() => {});
  // Throwing in place of exiting stops the code at the same point without ending the test run.
  vi.spyOn(process, "exit").mockImplementation(() => {
    throw new Error("ended");
  });
  // Copying writes new content into the file that is there, while renaming puts another file in
  // its place. Both have to be noticed.
  for (const exchange of [copyFileSync, renameSync]) {
    exchange(join(sampleFolder(), "data.sqlite"), join(folder, "data.sqlite"));
    expect(people).toThrow("ended");
  }
  expect(said).toHaveBeenCalledWith(expect.stringContaining("start it again"));
  vi.restoreAllMocks();
});

test.each([
  ["SAMPLE", "None"],
  ["PORT", "80a"],
  ["LOCAL_DATA", " "],
  ["LOCAL_DATA", "'/var/lib/jobs'"],
  ["ADDRESS_HEADER", "X-Forwarded-For:"],
  ["VITE_DEFAULT_PLACE", "31.3853"],
  ["VITE_BANK_ACCOUNT", "昆山青禾有限公司|3205"],
])("the start ends at %s=%s, before anything is written", async (name, value) => {
  vi.stubEnv(name, value);
  const said = vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(process, "exit").mockImplementation(() => {
    throw new Error("ended");
  });
  // A folder that doesn't exist yet, so that its absence at the end proves that the settings are
  // checked before it is made.
  const folder = join(newFolder(), "data");
  await expect(claimData(folder)).rejects.toThrow("ended");
  expect(said).toHaveBeenCalledWith(expect.stringContaining(`${name}=${value} cannot be used`));
  expect(existsSync(folder)).toBe(false);
  vi.restoreAllMocks();
  vi.unstubAllEnvs();
});

test("phones get a certificate for the machine's address, made once, and are led to HTTPS", async () => {
  const folder = newFolder();
  const pem = await certificateFor(["127.0.0.1"], folder);
  // The second call returns the kept file, since its certificate holds for more than another day.
  expect(await certificateFor(["127.0.0.1"], folder)).toBe(pem);

  const secure = createHttpsServer({ key: pem, cert: pem }, (_, response) => response.end("over HTTPS"));
  // The HTTPS server never listens itself: `leadToHttps` hands it the connections whose first byte
  // is 22. The plain request below begins with "G", which is 71, and gets the redirect.
  const port = await listen(leadToHttps(secure));
  const typed = await fetch(`http://127.0.0.1:${port}/app/`, { redirect: "manual" });
  expect([typed.status, typed.headers.get("location")]).toEqual([307, `https://127.0.0.1:${port}/app/`]);
  const [reply] = await once(get(`https://127.0.0.1:${port}/`, { ca: pem }), "response");
  expect(String((await once(reply, "data"))[0])).toBe("over HTTPS");
});

test("an address with hundreds of unread answers, half requests or large ones gets no more, and neither a slow phone nor a crowd is cut off", async () => {
  vi.stubEnv("ADDRESS_HEADER", "X-Forwarded-For");
  const begin: (() => void)[] = [];
  const server = createServer(
    limitMemory(({ url }, response) => {
      const answer = () => response.end("!".repeat(100_000));
      if (url === "/wait") begin.push(answer);
      else if (url !== "/half") answer();
    }),
  );
  const port = await listen(server);
  const ask = (of: string, path = "/") =>
    once(request({ port, path, agent: false, headers: { "X-Forwarded-For": of } }).end(), "response");
  const write = (text: string) => {
    const socket = connect(port, "127.0.0.1").pause();
    socket.on("error", () => {}).write(text);
    return socket;
  };
  // This answer stays unread until the end of the test, while another connection from the same
  // address goes over the limit.
  const [slow] = await ask("1.1.1.1");

  const deaf = write("GET / HTTP/1.1\r\nHost: a\r\nX-Forwarded-For: 1.1.1.1\r\n\r\n".repeat(1_000));
  // The server's end of the connection is watched, as the paused client would not notice that it
  // was closed.
  const [taken]: Socket[] = await once(server, "connection");
  await once(taken!, "close");
  const half = "POST /half HTTP/1.1\r\nHost: a\r\nX-Forwarded-For: 2.2.2.2\r\nContent-Length: 9\r\n\r\nhalf";
  // Four of nine promised bytes arrive, so each request counts as late, with 350,000 bytes. 430 of
  // them make 150,500,000, just over the limit of 150,000,000.
  const late = Array.from({ length: 430 }, () => write(half));
  await vi.waitFor(() => expect(ask("2.2.2.2")).rejects.toThrow("socket hang up"), 10_000);

  const large = `POST /wait HTTP/1.1\r\nHost: a\r\nX-Forwarded-For: 4.4.4.4\r\nContent-Length: 90000\r\n\r\n${"!".repeat(90_000)}`;
  // Once complete, such a request counts 18,000 + 90,000 = 108,000 bytes while it waits. 1,389
  // reach the limit, so 1,400 are enough.
  late.push(...Array.from({ length: 1_400 }, () => write(large)));
  await vi.waitFor(() => expect(ask("4.4.4.4")).rejects.toThrow("socket hang up"), 10_000);
  begin.length = 0;

  // Without a body each counts 18,000 bytes, together 36,000,000, so all 2,000 get in.
  const crowd = Array.from({ length: 2_000 }, () => ask("3.3.3.3", "/wait"));
  await vi.waitFor(() => expect(begin).toHaveLength(2_000), 10_000);
  // Once answered, each counts 350,000 and together they exceed the limit by far. It is checked
  // only when a request arrives, though, so nobody here is cut off.
  for (const answer of begin) answer();
  for (const [reply] of await Promise.all(crowd)) reply.resume();
  let length = 0;
  for await (const piece of slow) length += piece.length;
  expect(length).toBe(100_000);
  // Closing a server doesn't end connections with a request under way, so they are ended here.
  for (const socket of [deaf, ...late]) socket.destroy();
  vi.unstubAllEnvs();
});

test("whoever hangs up before their turn loses it, and what has begun is done", async () => {
  const { address, data } = await start(sampleFolder());
  const { store, world } = data.open();
  // The filler makes the body take several reads to arrive, yet keeps it below the 300,000 bytes
  // up to which `whileThere` reads it in advance.
  const sent = (phone: string) => JSON.stringify({ client: "app", dignity: 1, phone, rest: "!".repeat(90_000) });
  const ask = (phone: string, signal?: AbortSignal) =>
    fetch(`http://${address}/vl-api/login/phone`, { method: "POST", body: sent(phone), signal });

  const body = sent("13800000001");
  const head = `POST /vl-api/login/phone HTTP/1.1\r\nHost: a\r\nContent-Length: ${body.length}\r\n\r\n`;
  const hasty = Array.from({ length: 20 }, () => connect(Number(address.split(":")[1]), "127.0.0.1"));
  // Each sends its whole request and hangs up as soon as it is written, so the server may receive
  // it complete from a client that is gone.
  for (const one of hasty) one.write(head + body, () => one.destroy());
  await Promise.all(hasty.map((one) => once(one, "close")));
  await setTimeout(100);

  const client = new AbortController();
  // Holds the store's transaction while the second phone's request waits behind it. The same
  // signal then aborts both: the waiting request must leave nothing, but this work has begun and
  // has to finish.
  const work = async () => {
    const waiting = ask("13800000002", client.signal);
    await setTimeout(100);
    client.abort();
    await expect(waiting).rejects.toThrow("aborted");
    await setTimeout(100);
    return true;
  };
  await store.transaction(work, "", client.signal);
  await ask("13800000003");
  // Neither the twenty hasty requests nor the aborted one has left a text.
  expect(world.account.texts.look().map(({ phone }) => phone)).toEqual(["13800000003"]);
});

test("whoever asks for hundreds of things at once waits for them alone", async () => {
  const turnOf = inTurns();
  const begun: string[] = [];
  const ask = (who: string) => turnOf(who).then(() => begun.push(who));
  // Four of "many" start at once, and the other 96 wait for later turns of the event loop, four at
  // a time. "one" has a count of its own and starts right behind the first four, though it asked
  // last.
  await Promise.all([...Array.from({ length: 100 }, () => ask("many")), ask("one")]);
  expect(begun.indexOf("one")).toBeLessThan(10);
  // Nobody is lost in the queue: 100 and 1 have begun.
  expect(begun).toHaveLength(101);
});
