import type { Context } from "hono";
import { getCookie } from "hono/cookie";
import { keepCookie } from "../cookies.ts";
import type { Backend } from "../kit.ts";
import { addressOf } from "../rate_limits.ts";
import { secret } from "../secret.ts";

const DEVICE = /^[0-9a-f]{48}$/;
/** With one number. */
const MOST_DEVICES = 20;

/** Who asks for a code, or types one. */
export interface Asker {
  /** Their phone or browser, by a cookie. */
  device: string;
  /** It has just got its name, if it keeps any. */
  isNew: boolean;
  /** Undefined where nobody knows it. */
  address: string | undefined;
}

export function askerOf(c: Context): Asker {
  const known = getCookie(c, "device") ?? "";
  const isNew = !DEVICE.test(known);
  const device = isNew ? secret() : known;
  if (isNew) keepCookie(c, "/vl-api", "device", device);
  // Whoever has addresses of the newer kind may have 2 to the 80 that begin alike.
  const address = addressOf(c)?.split(":").slice(0, 3).join(":");
  return { device, isNew, address };
}

/** One on which somebody has signed in before waits for nobody else at its address. */
export function ownDeviceOf({ world }: Backend, c: Context): string | undefined {
  const device = getCookie(c, "device") ?? "";
  const isKnown = DEVICE.test(device) && world.account.devices.keyAfter(`${device}/`)?.startsWith(device);
  return isKnown ? device : undefined;
}

/** Whether somebody has proved there before that the number is theirs. */
export const isTrustedDevice = ({ world }: Backend, { device }: Asker, phone: string): boolean =>
  world.account.devices.has(`${device}/${phone}`);

export function remember({ world, clock }: Backend, { device, isNew }: Asker, phone: string): void {
  if (isNew) return;
  const { devices } = world.account;
  devices.set(`${device}/${phone}`, { phone, at: clock.now() });
  const theirs = devices.entriesWhere("phone", phone).sort(([, a], [, b]) => b.at - a.at);
  for (const [old] of theirs.slice(MOST_DEVICES)) devices.delete(old);
}
