/** Something of the outside world that the person at the desk sees, and may answer. Areas add their own. */
export interface DeskSection {
  id: string;
  title: string;
  empty: string;
  /**
   * What has to be seen first: of many only the first are drawn. Whoever has waited longest comes before others. Where something can
   * be sought, it is handed what somebody has typed, each in their own window, and shows what was found and nothing else.
   */
  entries(sought?: string): DeskEntry[];
  /** Says what can be sought here. */
  seeks?: string;
  /** Buttons above the list. */
  actions?: DeskAction[];
}

export interface DeskEntry {
  id: string;
  /** The account or company that has brought it: whoever brings many hides nobody else's. */
  by?: number;
  at: number;
  title: string;
  text: string;
  /** Shown large, to be read or copied. */
  code?: string;
  /** Opens the app. */
  link?: string;
  /** Drawn as a code to be scanned. */
  qrCode?: string;
  /** Addresses of the pictures and videos that it is about. */
  files?: readonly string[];
  actions?: DeskAction[];
}

export interface DeskAction {
  label: string;
  /** What has to be chosen beside the button; the first stands there already. */
  choices?: readonly string[];
  /** With a hint the button comes with a text field, whose text is handed over. */
  hint?: string;
  /** It can't be taken back: the page asks first, and says so. */
  isFinal?: boolean;
  /** It can, but has weight: the page asks. */
  isWeighty?: boolean;
  /** What comes of the typed words, which the page's question shows in their place. Refuses what `run` would. */
  preview?(text: string, choice?: string): string;
  /** What it refuses, the page shows. */
  run(text: string, choice?: string): void;
}
