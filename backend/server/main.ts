/*
 * The program that serves the app. How it is started decides whom it serves:
 *   --local    this machine alone (npm start)
 *   --host     the phones of the same network too, by HTTPS (npm start -- --host)
 *   otherwise  whoever comes through the proxy before it
 * With --try it only says whether it could start, and ends. With --backup it makes a backup, while another one serves.
 */
import "./beijing.ts";
import { once } from "node:events";
import { createServer } from "node:http";
import { createServer as createHttpsServer } from "node:https";
import type { AddressInfo, Server } from "node:net";
import { join } from "node:path";
import { setFlagsFromString } from "node:v8";
import encodeQR from "qr";
import { texter } from "../account/sms.ts";
import { HOUR, MINUTE } from "../clock.ts";
import { isInvented } from "../invented.ts";
import { isSampleTown } from "../reference/areas.ts";
import { learnWords } from "../search/typed.ts";
import { backUp } from "./backup.ts";
import { builtApp } from "./built_app.ts";
import { claimData, dataFolder, giveUp } from "./data.ts";
import { examineBeside, examineIfAsked } from "./examination.ts";
import { certificateFor, leadToHttps, ownAddresses } from "./phones.ts";
import { openSite, saveAtEnd } from "./site.ts";

examineIfAsked();
/** Collects garbage once it makes a third of the memory; by default the heap grows to several times what is in use. */
setFlagsFromString("--heap-growing-percent=50");

const { PORT, HOST, SAMPLE, ADDRESS_HEADER } = process.env;
const isForPhones = process.argv.includes("--host");
const isLocal = process.argv.includes("--local") && !isForPhones;
const isProxied = !isForPhones && !isLocal;
const host = isForPhones ? undefined : isLocal ? "localhost" : HOST || "127.0.0.1";

/** With systemd's socket activation, requests wait while the server restarts. */
const kept = process.env.LISTEN_FDS ? { fd: 3 } : undefined;
/** As many connections, which is the most that Linux allows; with Node's 511, the proxy would tell a crowd that nobody is there. */
const MOST_WAITING = 4096;

/** Tries the next port if one is taken; behind a proxy it has to be this one. */
async function listen(server: Server): Promise<number> {
  for (let port = Number(PORT || 5173); ; port++) {
    try {
      await once(server.listen(kept ?? { port, host }, MOST_WAITING), "listening");
      return (server.address() as AddressInfo).port;
    } catch (error) {
      const { code, message } = error as NodeJS.ErrnoException;
      const setting = code === "ENOTFOUND" || code === "EADDRNOTAVAIL" ? `HOST=${host}` : `PORT=${port}`;
      if (code !== "EADDRINUSE") giveUp(`${setting} cannot be used: ${message}`);
      if (PORT || isProxied)
        giveUp(`Port ${port} is in use: end the program that has it, or name another one in PORT.`);
    }
  }
}

const PATIENCE = {
  /** Caddy keeps an idle connection for two minutes: if the server ended it first, a request that is just coming would be lost. */
  keepAliveTimeout: 3 * MINUTE,
  /** A video over a slow line may take as long as an upload's credential holds. */
  requestTimeout: HOUR,
};

/** Advice for errors on opening the data, by code. */
const REMEDIES: Record<string, string> = {
  ENOSPC: "make room on its disk",
  SQLITE_FULL: "make room on its disk",
  SQLITE_IOERR_SHMSIZE: "make room on its disk",
  NEWER_DATA: "a newer server has changed them; start that one, or a later one",
  MOVED_STREET:
    "each street has its number by its place in VITE_TOWN_STREETS, so leave those that stand there in their order, or the town's own name in front if there were none, write new ones behind them, and build the app again",
};

function open(folder: string) {
  try {
    const site = openSite(folder, {
      app: builtApp(join(import.meta.dirname, "app")),
      sample: SAMPLE !== "none",
      standIns: isLocal,
      isServer: isProxied,
      texter: isProxied ? texter : null,
      examineBeside: examineBeside(import.meta.filename),
    });
    site.data.open();
    return site;
  } catch (error) {
    const { code = "" } = error as NodeJS.ErrnoException;
    const remedy = REMEDIES[code] ?? "put a saved copy in its place, or begin anew in another folder";
    return giveUp(`The data in ${folder} cannot be opened (${error}): ${remedy}.`);
  }
}

const folder = dataFolder();
if (process.argv.includes("--backup")) process.exit(await backUp(folder));
await claimData(folder);
if (process.argv.includes("--try")) {
  await listen(createServer());
  process.exit();
}
const addresses = isForPhones ? ownAddresses() : [];
const pem = isForPhones ? await certificateFor(addresses, folder) : "";
const web = isForPhones ? createHttpsServer({ ...PATIENCE, key: pem, cert: pem }) : createServer(PATIENCE);
const port = await listen(isForPhones ? leadToHttps(web) : web);

// Only now, as no data may begin with settings that cannot be used. Whoever asks meanwhile waits.
const site = open(folder);
saveAtEnd(site.data);
web.on("request", site.listener);
web.on("upgrade", (request, socket, head) => {
  if (!site.takeWebSocket(request, socket, head)) socket.destroy();
});

const here = `${isForPhones ? "https" : "http"}://${host ?? "localhost"}:${port}`;
console.log(`\n  The app:   ${here}/\n  Its desk:  ${here}${site.deskPath}\n`);
if ((SAMPLE === "none" || !isSampleTown) && isInvented(site.data.open().world))
  console.log(
    `  The data in ${folder} began with sample people, who stay. Without them begins a new folder in LOCAL_DATA.\n`,
  );
const ADVICE =
  "Set ADDRESS_HEADER to the header in which your proxy tells who asks: whoever asks too much then waits alone.";
if (isProxied && !ADDRESS_HEADER) console.log(`  ${ADVICE}\n`);
if (isProxied && ADDRESS_HEADER)
  web.on("request", function look({ headers }) {
    if (!headers.velmora) return; // only who has signed in surely comes through the proxy
    web.off("request", look);
    if (!headers[ADDRESS_HEADER.toLowerCase()]) console.error(`Nobody sends the header ${ADDRESS_HEADER}. ${ADVICE}`);
  });
for (const address of addresses) console.log(`  On a phone in the same network:  https://${address}:${port}/`);
if (addresses[0]) {
  const code = encodeQR(`https://${addresses[0]}:${port}/`, "ascii");
  console.log(`\n${code.replace(/^.+$/gm, "\x1b[97;40m$&\x1b[0m")}`); // light on dark, whatever the terminal's colours
  console.log("  The phone warns of the certificate, which this machine has made itself: go on all the same.\n");
}

learnWords();
