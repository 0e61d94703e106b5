import type { IncomingMessage } from "node:http";

/**
 * A proxy tells in a header of its own who asks, behind whatever the client has written there. Without that setting, all that comes
 * from this machine may be anybody's: nobody's address is known then.
 */
export function clientAddress({ headers, socket }: IncomingMessage): string {
  const { ADDRESS_HEADER } = process.env;
  const told = ADDRESS_HEADER && String(headers[ADDRESS_HEADER.toLowerCase()] ?? "");
  const written = told?.split(",").at(-1)?.trim() ?? socket.remoteAddress ?? "";
  const address = written.replace(/^::ffff:(?=[\d.]+$)/i, ""); // one of the older kind, as the newer kind writes it
  if (!ADDRESS_HEADER && /^127\.|^::1$/.test(address)) return "";
  // Whoever has one address of the newer kind has 2 to the 64 of them, and often 256 such networks.
  const [a, b, c, d = "0"] = address.includes(":") ? address.split("::")[0]!.split(":") : [];
  return a === undefined ? address : [a, b, c, d.padStart(4, "0").slice(0, 2)].join(":");
}
