import { execFile } from "node:child_process";
import { constants, setPriority } from "node:os";
import { dirname } from "node:path";
import Database from "libsql";
import { examine, noteHealth } from "../store/health.ts";
import { giveUp } from "./data.ts";

const WORD = "--examine";

/** Runs the integrity check in place of the server, if the program was started for that. */
export function examineIfAsked(): void {
  const [, , word, file = ""] = process.argv;
  if (word !== WORD) return;
  setPriority(constants.priority.PRIORITY_LOW);
  process.stdout.write(examine(new Database(file)));
  process.exit(); // closing the file could write into it
}

const ADVICE = {
  damaged: "is damaged: put a saved copy in its place, or begin anew in another folder",
  misindexed: "has broken indexes: the next start makes them anew",
};

/** Starts the integrity check of a database in a second process. If that fails to run, the next start tries again. */
export const examineBeside = (program: string) => (file: string) =>
  new Promise<void>((goOn) => {
    const reader = execFile(process.execPath, [program, WORD, file], (_, health) => {
      if (health === "sound") goOn();
      if (health !== "damaged" && health !== "misindexed") return;
      noteHealth(file, health);
      giveUp(`The data in ${dirname(file)} ${ADVICE[health]}.`);
    });
    process.once("exit", () => reader.kill("SIGKILL"));
  });
