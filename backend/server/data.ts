import { accessSync, constants, mkdirSync } from "node:fs";
import { resolve } from "node:path";
import { claim } from "../claim.ts";
import { dropHalves, openBackend } from "../disk.ts";

export interface DataOptions {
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

/** Two servers would write over each other's data. */
export async function claimData(folder: string): Promise<void> {
  try {
    mkdirSync(folder, { recursive: true });
    accessSync(folder, constants.W_OK);
  } catch {
    giveUp(`The folder for the data, ${folder}, is not yours to write: name another one in LOCAL_DATA.`);
  }
  const owner = await claim(folder);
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
