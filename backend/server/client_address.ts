import type { IncomingMessage } from "node:http";

/**
 * The client's IP address. A proxy appends it to the header that ADDRESS_HEADER names. Without that setting, requests from this
 * machine have no known address, as they may come from a proxy.
 */
export function clientAddress({ headers, socket }: IncomingMessage): string {
  const { ADDRESS_HEADER } = process.env;
  const told = ADDRESS_HEADER && String(headers[ADDRESS_HEADER.toLowerCase()] ?? "");
  const written = told?.split(",").at(-1)?.trim() ?? socket.remoteAddress ?? "";
  const address = written.replace(/^::ffff:(?=[\d.]+$)/i, ""); // IPv4 written as IPv6
  if (!ADDRESS_HEADER && /^127\.|^::1$/.test(address)) return "";
  // Of IPv6 only the first 56 bits: one customer often has all addresses behind them.
  const [a, b, c, d = "0"] = address.includes(":") ? address.split("::")[0]!.split(":") : [];
  return a === undefined ? address : [a, b, c, d.padStart(4, "0").slice(0, 2)].join(":");
}
