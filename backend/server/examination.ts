import { execFile } from "node:child_process";
import { constants, setPriority } from "node:os";
import { dirname } from "node:path";
import Database from "libsql";
import { examine, noteHealth } from "../store/health.ts";
import { giveUp } from "./data.ts";

const WORD = "--examine";

/** A server's program begins with this: it is also the one that reads a data file beside a server, and then does nothing else. */
export function examineIfAsked(): void {
  const [, , word, file = ""] = process.argv;
  if (word !== WORD) return;
  setPriority(constants.priority.PRIORITY_LOW);
  process.stdout.write(examine(new Database(file)));
  process.exit(); // closing the file could write into it
}

/** Has a process of its own read the file. One that could not do so is no reason to end: the next start begins again. */
export const examineBeside = (program: string) => (file: string) =>
  new Promise<void>((goOn) => {
    const reader = execFile(process.execPath, [program, WORD, file], (_, health) => {
      if (health === "sound") goOn();
      if (health !== "damaged") return;
      noteHealth(file, "damaged");
      giveUp(
        `The data in ${dirname(file)} is damaged: put a saved copy in its place, or begin anew in another folder.`,
      );
    });
    process.once("exit", () => reader.kill("SIGKILL"));
  });
