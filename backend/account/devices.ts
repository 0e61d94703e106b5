import type { Context } from "hono";
import { getCookie } from "hono/cookie";
import { keepCookie } from "../cookies.ts";
import type { Backend } from "../kit.ts";
import { addressOf } from "../rate_limits.ts";
import { secret } from "../secret.ts";

const DEVICE = /^[0-9a-f]{48}$/;
/** Trusted devices of one phone number. */
const MOST_DEVICES = 20;

/** The client that asks for a code or types one. */
export interface Asker {
  /** The id of the phone or browser, from a cookie. */
  device: string;
  /** It has no cookie yet, and may not keep one. */
  isNew: boolean;
  /** The IP address, if it is known. */
  address: string | undefined;
}

export function askerOf(c: Context): Asker {
  const known = getCookie(c, "device") ?? "";
  const isNew = !DEVICE.test(known);
  const device = isNew ? secret() : known;
  if (isNew) keepCookie(c, "/vl-api", "device", device);
  // Of IPv6 only the first 48 bits: one customer may have all addresses behind them.
  const address = addressOf(c)?.split(":").slice(0, 3).join(":");
  return { device, isNew, address };
}

/** The device's id if somebody has signed in on it before: it has a queue of its own, not its address's. */
export function ownDeviceOf({ world }: Backend, c: Context): string | undefined {
  const device = getCookie(c, "device") ?? "";
  const isKnown = DEVICE.test(device) && world.account.devices.keyAfter(`${device}/`)?.startsWith(device);
  return isKnown ? device : undefined;
}

/** Whether this phone number has signed in on this device before. */
export const isTrustedDevice = ({ world }: Backend, { device }: Asker, phone: string): boolean =>
  world.account.devices.has(`${device}/${phone}`);

export function remember({ world, clock }: Backend, { device, isNew }: Asker, phone: string): void {
  if (isNew || !phone) return;
  const { devices } = world.account;
  devices.set(`${device}/${phone}`, { phone, at: clock.now() });
  const theirs = devices.entriesWhere("phone", phone).sort(([, a], [, b]) => b.at - a.at);
  for (const [old] of theirs.slice(MOST_DEVICES)) devices.delete(old);
}
