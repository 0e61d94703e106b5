import type { Sentence } from "../../src/shared/sentence.ts";

/**
 * A section of the admin panel (the "desk" at `/desk`), where the operator moderates, pays and answers. Areas add their own to
 * `backend.desk`.
 */
export interface DeskSection {
  id: string;
  title: string;
  empty: string;
  /** What stands here, the most urgent first; with a search, only what it finds. Only the first entries are read. */
  entries(sought?: string): DeskEntry[];
  /** The placeholder of the search field; without one there is no search. */
  seeks?: string;
  /** Buttons above the list. */
  actions?: DeskAction[];
}

export interface DeskEntry {
  id: string;
  /** The account or company behind it: one with many entries doesn't hide the others'. */
  by?: number;
  /** Whether the operator has something to do here. These are counted and shown first, and so is their section. */
  waits: boolean;
  /** Called for those that are shown, and for that of a pressed button. */
  read(): DeskDetails;
}

/** What somebody has written or sent, in a frame with whose or what it is; without any of that there is no frame. */
export interface Quote {
  whose: Sentence;
  words?: string;
  /** Pictures and videos, by address. */
  files?: readonly string[];
}

/** What the operator sees of an entry, and can do with it. */
export interface DeskDetails {
  at: number;
  title: Sentence;
  /** What the app knows, a line each. A confirmation repeats them. */
  facts?: readonly (Sentence | false | undefined)[];
  quotes?: readonly Quote[];
  /** Shown large, such as a code from a text message. */
  code?: string;
  /** A link into the app. */
  link?: string;
  /** Shown as a QR code. */
  qrCode?: string;
  actions?: DeskAction[];
}

export interface DeskAction {
  label: string;
  /** A select beside the button; the first choice is the default. */
  choices?: readonly string[];
  /** A text field beside the button, with this placeholder. */
  hint?: string;
  /** It can't be undone: asks for confirmation, and says so. */
  isFinal?: boolean;
  /** Asks for confirmation. */
  isWeighty?: boolean;
  /** The text of the confirmation. Throws like `run`. */
  preview?(text: string, choice?: string): Sentence;
  /**
   * Of a verdict: what it goes by besides people's own words, which may change each time that the operator reads them. It is carried out
   * unless this has changed; anything else, only on an entry that is just as it was seen.
   */
  restsOn?: unknown;
  /** May take its time. An error from `refuse` is shown. `seenAt` is the time that the entry had as the operator saw it. */
  run(text: string, choice?: string, seenAt?: number): unknown;
}
