import type { Backend } from "../kit.ts";
import type { Complaint } from "../support/world.ts";

/** What a complaint about somebody who did not come means for the interview, its red envelope and their chat. */
export class NoShows {
  constructor(readonly backend: Backend) {}

  /** What has to be known before it is decided; empty for any other complaint. */
  inWords(_complaint: Readonly<Complaint>): string {
    return "";
  }

  /** It has been decided, or that has been taken back: its status says which. */
  settle(_complaint: Readonly<Complaint>): void {}
}
