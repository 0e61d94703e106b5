import { X509Certificate } from "node:crypto";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { createServer as createHttpServer } from "node:http";
import { createServer, type Server } from "node:net";
import { networkInterfaces } from "node:os";
import { join } from "node:path";
import { createSecureContext } from "node:tls";
import { DAY } from "../clock.ts";
import { giveUp } from "./data.ts";

/** Phones take no certificate that holds for longer than 825 days. */
const HOLDS = 800 * DAY;

/** This machine's addresses in its networks. */
export const ownAddresses = () =>
  Object.values(networkInterfaces())
    .flatMap((addresses = []) => addresses)
    .filter(({ family, internal }) => family === "IPv4" && !internal)
    .map(({ address }) => address);

/** Place and microphone need HTTPS. The certificate is kept: a phone asks its user about each new one. */
export async function certificateFor(addresses: string[], folder: string): Promise<string> {
  const file = join(folder, "certificate.pem");
  const kept = existsSync(file) ? readFileSync(file, "utf8") : "";
  try {
    if (kept) createSecureContext({ key: kept, cert: kept });
  } catch (error) {
    giveUp(`${file} has to hold a key and the certificate for it (${error}). Without the file one is made.`);
  }
  if (kept && Date.parse(new X509Certificate(kept).validTo) > Date.now() + DAY) return kept;
  const { generate } = await import("selfsigned");
  const made = await generate([{ name: "commonName", value: "localhost" }], {
    keyType: "ec",
    algorithm: "sha256",
    notAfterDate: new Date(Date.now() + HOLDS),
    extensions: [
      { name: "basicConstraints", cA: false },
      { name: "extKeyUsage", serverAuth: true },
      {
        name: "subjectAltName",
        altNames: [{ type: 2, value: "localhost" }, ...addresses.map((ip) => ({ type: 7 as const, ip }))],
      },
    ],
  });
  const pem = made.private + made.cert;
  writeFileSync(file, pem, { mode: 0o600 });
  return pem;
}

/** The first byte of a TLS connection. */
const HANDSHAKE = 22;

/** Redirects HTTP to HTTPS on the same port. */
export function leadToHttps(secure: Server): Server {
  const plain = createHttpServer(({ headers, url }, response) => {
    response.writeHead(307, { Location: `https://${headers.host}${url}` }).end();
  });
  return createServer((socket) => {
    socket.on("error", () => socket.destroy());
    socket.once("data", (first) => {
      socket.pause().unshift(first);
      (first[0] === HANDSHAKE ? secure : plain).emit("connection", socket);
      process.nextTick(() => socket.resume());
    });
  });
}
