import { createHash } from "node:crypto";
import { once } from "node:events";
import { createServer, type IncomingMessage, request, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";

/** Built files are named after their content: the next version has none of this one's names. */
const renamed = (text: string) => text.replace(/(-[\w-]{8})\.(js|css)\b/g, "$1.next.$2");

/**
 * The app on a port of its own, where it can get a new version. The server then has no script of the old one any more. Returns the
 * address, what brings the new version, what moves the app to another address, what puts a firewall before it, and what ends it.
 */
export async function serveVersions() {
  const port = Number(process.env.APP_PORT);
  let isNext = false;
  let hasMoved = false;
  let isBlocked = false;

  const textOf = async (path: string) => renamed(await (await fetch(`http://localhost:${port}${path}`)).text());

  async function answerNext(path: string, reply: ServerResponse) {
    if (path.startsWith("/assets/") && !path.includes(".next.")) return reply.writeHead(404).end();
    let text = await textOf(path.replace(".next.", "."));
    if (path === "/service_worker.js") {
      const start = createHash("sha256").update(await textOf("/"));
      text = text.replace(/sha256-[\w+/=]+/, `sha256-${start.digest("base64")}`);
    }
    const type = /\.js$/.test(path) ? "text/javascript" : /\.css$/.test(path) ? "text/css" : "text/html";
    return reply.writeHead(200, { "Content-Type": `${type}; charset=utf-8`, "Cache-Control": "no-cache" }).end(text);
  }

  function passOn(asked: IncomingMessage, reply: ServerResponse) {
    const { method, url: path, headers } = asked;
    const passed = request({ port, host: "localhost", method, path, headers }, (answer) => {
      reply.writeHead(answer.statusCode!, answer.headers);
      answer.pipe(reply);
    });
    asked.pipe(passed.on("error", () => reply.destroy()));
  }

  const server = createServer((asked, reply) => {
    const path = asked.url!;
    if (hasMoved) return reply.writeHead(301, { Location: `http://localhost:${port}${path}` }).end();
    if (isBlocked && path.startsWith("/assets/"))
      return reply.writeHead(200, { "Content-Type": "text/html" }).end("<p>正在检查您的连接</p>");
    if (isNext && /^\/(index\.html|service_worker\.js|assets\/.*\.(js|css))?$/.test(path)) void answerNext(path, reply);
    else passOn(asked, reply);
  });
  await once(server.listen(0, "localhost"), "listening");
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}/`,
    update: () => {
      isNext = true;
    },
    /** To another name, to which the old one leads. */
    move: () => {
      hasMoved = true;
    },
    /** Which answers for a while with a page of its own, whatever script it is asked for. */
    block: (isOn: boolean) => {
      isBlocked = isOn;
    },
    close: () => server.close().closeAllConnections(),
  };
}
