import { accessSync, constants, existsSync, mkdirSync, readdirSync } from "node:fs";
import { join, resolve } from "node:path";
import { type DiskOptions, dropHalves, openBackend, UPLOADS } from "../disk.ts";
import { lockFolder } from "../folder_lock.ts";
import { lostStreets } from "../reference/areas.ts";

export interface DataOptions extends DiskOptions {
  /** Whether new data begins with sample people. */
  sample: boolean;
  /** Whether mocked WeChat and Apple sign-ins are accepted: by them anybody can be anybody. */
  standIns: boolean;
}

/** All that a server keeps lies in `.data`, or in the folder that LOCAL_DATA names. */
export const dataFolder = () => resolve(process.env.LOCAL_DATA || ".data");

/** Ends a program that cannot go on, with a sentence on why. */
export function giveUp(reason: string): never {
  console.error(reason);
  process.exit(1);
}

/** The settings that have a form. A misspelt one would count as none: new data would begin with sample people, who stay. */
const FORMS: [name: string, form: RegExp, allowed: string][] = [
  ["SAMPLE", /^none$/, '"none"'],
  ["PORT", /^\d+$/, "a number"],
  ["LOCAL_DATA", /^[^\s"']/, "a folder, without quotes"],
  ["ADDRESS_HEADER", /^[\w-]+$/, 'the name of a header, such as "X-Forwarded-For"'],
  ["VITE_DEFAULT_CITY_ID", /^\d+$/, "a number"],
  ["VITE_DEFAULT_DISTRICT_ID", /^\d+$/, "a number"],
  ["VITE_DEFAULT_PLACE", /^[^\d.]*[\d.]+[^\d.]+[\d.]+[^\d.]*$/, 'two numbers, such as "31.3853,120.9537"'],
  [
    "VITE_BANK_ACCOUNT",
    /^[^|]+\|[^|]+\|[^|]+$/,
    'a holder, a number and a bank, such as "昆山某某科技有限公司|3205 …|中国建设银行昆山支行"',
  ],
];

function expectKnownSettings(): void {
  const settings = { ...process.env, ...import.meta.env }; // what the build has read, too
  for (const [name, form, allowed] of FORMS) {
    const value = settings[name];
    if (value && !form.test(value)) giveUp(`${name}=${value} cannot be used: it has to be ${allowed}, or left out.`);
  }
}

/** By these the app tells where an address lies. A town that runs already goes on without them. */
function expectKnownStreets(folder: string): void {
  if (lostStreets.length === 0) return;
  const advice = `VITE_TOWN_STREETS doesn't say where these are: ${lostStreets.join("、")}. Write the middle behind each name, as in "玉山镇 31.3853,120.9537", and build the app again.`;
  if (existsSync(join(folder, "data.sqlite"))) console.error(advice);
  else giveUp(advice);
}

const { R_OK, W_OK } = constants;

/** The server's files in the data folder. */
const OURS = /^(data\.sqlite|lock|desk_key|certificate|uploads)/;

/** Uploads whose rights are checked: a restored backup has the same for all. */
const SOME = 100;

/** Fails if files belong to another user, after a first start as root or from a restored backup. */
function expectOpen(folder: string): void {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  accessSync(folder, R_OK | W_OK);
  for (const name of readdirSync(folder).filter((one) => OURS.test(one))) {
    const path = join(folder, name);
    accessSync(path, /^(desk|cert)/.test(name) ? R_OK : R_OK | W_OK);
    if (name === UPLOADS) for (const file of readdirSync(path).slice(0, SOME)) accessSync(join(path, file), R_OK);
  }
}

/** Locks the data folder: two servers would overwrite each other's data. Nothing is written before. */
export async function claimData(folder: string): Promise<void> {
  expectKnownSettings();
  expectKnownStreets(folder);
  try {
    expectOpen(folder);
  } catch (error) {
    const remedy = `if it is another user's, have root run "mkdir -p ${folder} && chown -R ${process.getuid?.()} ${folder}"`;
    giveUp(`The data cannot be used (${error}): ${remedy}, or name another folder in LOCAL_DATA.`);
  }
  const owner = await lockFolder(folder);
  if (owner)
    giveUp(`The data in ${folder} is in use by ${owner}: end that one first, or name another folder in LOCAL_DATA.`);
  dropHalves(folder);
}

/**
 * The back end of a folder, opened when it is first needed, and again after all its data was deleted. Whoever exchanges some of it needs
 * a new start: two databases of one name, one after the other, would share files and locks in this process.
 */
export function dataIn(folder: string, options: DataOptions) {
  let opened: ReturnType<typeof openBackend> | undefined;
  return {
    open() {
      if (opened?.isGone() && existsSync(join(folder, UPLOADS)))
        giveUp(`The data in ${folder} are no longer those that the server has begun with: start it again.`);
      if (!opened || opened.isGone()) opened = openBackend(folder, options);
      return opened.backend;
    },
    close: () => opened?.close(),
  };
}
export type Data = ReturnType<typeof dataIn>;
