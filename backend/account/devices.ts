import type { Context } from "hono";
import { getCookie } from "hono/cookie";
import { keepCookie } from "../cookies.ts";
import type { Backend } from "../kit.ts";
import { addressOf } from "../measure.ts";
import { secret } from "../secret.ts";

const DEVICE = /^[0-9a-f]{48}$/;
/** With one number. */
const MOST_DEVICES = 20;

/** Who asks for a code, or types one. */
export interface Asker {
  /** Their phone or browser, by a cookie. */
  device: string;
  /** Undefined where nobody knows it. */
  address: string | undefined;
}

export function askerOf(c: Context): Asker {
  let device = getCookie(c, "device") ?? "";
  if (!DEVICE.test(device)) {
    device = secret();
    keepCookie(c, "/vl-api", "device", device);
  }
  return { device, address: addressOf(c) };
}

/** Whether somebody has proved there before that the number is theirs. */
export const isAtHome = ({ world }: Backend, { device }: Asker, phone: string): boolean =>
  world.account.devices.has(`${device}/${phone}`);

export function remember({ world }: Backend, { device }: Asker, phone: string): void {
  const { devices } = world.account;
  devices.set(`${device}/${phone}`, { phone });
  for (const [old] of devices.entriesWhere("phone", phone).slice(0, -MOST_DEVICES)) devices.delete(old);
}
