import { accessSync, constants, mkdirSync, readdirSync } from "node:fs";
import { join, resolve } from "node:path";
import { type DiskOptions, dropHalves, openBackend, UPLOADS } from "../disk.ts";
import { lockFolder } from "../folder_lock.ts";

export interface DataOptions extends DiskOptions {
  /** Whether a new world begins with sample people. */
  sample: boolean;
  /** Whether the stand-ins for WeChat and Apple may sign people in: anybody can be anybody by them. */
  standIns: boolean;
}

/** All that a server keeps lies in `.data`, or in the folder that LOCAL_DATA names. */
export const dataFolder = () => resolve(process.env.LOCAL_DATA || ".data");

/** Ends a program that cannot go on, with a sentence on why. */
export function giveUp(reason: string): never {
  console.error(reason);
  process.exit(1);
}

const { R_OK, W_OK } = constants;

/** What the server has in its folder; a disk has things of its own there. */
const OURS = /^(data\.sqlite|lock|desk_key|certificate|uploads)/;

/** Whoever has put a copy back has put back all of it: of hundreds of thousands of files some tell. */
const SOME = 100;

/** Fails where a first start as root, or a copy that somebody else has put back, has left what this user can't open. */
function expectOpen(folder: string): void {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  accessSync(folder, R_OK | W_OK);
  for (const name of readdirSync(folder).filter((one) => OURS.test(one))) {
    const path = join(folder, name);
    accessSync(path, /^(desk|cert)/.test(name) ? R_OK : R_OK | W_OK);
    if (name === UPLOADS) for (const file of readdirSync(path).slice(0, SOME)) accessSync(join(path, file), R_OK);
  }
}

/** Two servers would write over each other's data. */
export async function claimData(folder: string): Promise<void> {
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

/** The back end of a folder. It is opened when it is first asked for, and anew once its data has been deleted. */
export function dataIn(folder: string, options: DataOptions) {
  let opened: ReturnType<typeof openBackend> | undefined;
  return {
    open() {
      if (!opened || opened.isGone()) opened = openBackend(folder, options);
      return opened.backend;
    },
    close: () => opened?.close(),
  };
}
export type Data = ReturnType<typeof dataIn>;
