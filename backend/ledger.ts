/** Where the ledgers' lines lie. */
export interface LedgerFiles {
  /** Empty for a ledger that is new. */
  read(name: string): string;
  append(name: string, text: string): void;
  /** Puts a new text in the place of the old one, all of it or nothing; an empty one leaves no file. */
  replace(name: string, text: string): void;
}

export const noFiles: LedgerFiles = { read: () => "", append: () => {}, replace: () => {} };

/** How many outdated lines are left standing, beside as many as there are records. */
const OUTDATED = 1000;

/**
 * A Map for what grows with use, such as messages and visits: each `set` and `delete` adds a line to a file of its own
 * and costs no more than that. What it holds is replaced by another `set`, never changed in place.
 */
export class Ledger<T> extends Map<string, Readonly<T>> {
  private lines = 0;

  constructor(
    private readonly name: string,
    private readonly files: LedgerFiles,
  ) {
    super();
    for (const line of files.read(name).split("\n")) this.recall(line);
    this.compact();
  }

  override set(key: string, value: Readonly<T>): this {
    this.write([key, value]);
    return super.set(key, value);
  }

  override delete(key: string): boolean {
    if (!this.has(key)) return false;
    this.write([key]);
    return super.delete(key);
  }

  override clear(): void {
    super.clear();
    this.compact();
  }

  /** Leaves no trace in the file of what has been deleted. */
  compact(): void {
    if (this.lines === this.size) return;
    this.files.replace(this.name, Array.from(this, (entry) => `\n${JSON.stringify(entry)}`).join(""));
    this.lines = this.size;
  }

  /** The line break comes first: a line that was cut off, as its process was killed, spoils none but itself. */
  private write(entry: [key: string, value?: Readonly<T>]): void {
    if (this.lines > 2 * this.size + OUTDATED) this.compact();
    this.files.append(this.name, `\n${JSON.stringify(entry)}`);
    this.lines++;
  }

  private recall(line: string): void {
    if (line === "") return;
    this.lines++;
    try {
      const [key, ...value] = JSON.parse(line) as [string, Readonly<T>?];
      if (value.length > 0) super.set(key, value[0] as Readonly<T>);
      else super.delete(key);
    } catch {
      // Cut off.
    }
  }
}
