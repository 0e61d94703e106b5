import { pause } from "./pause";

/**
 * Against race conditions, in a search say: only the reply to the newest request counts (takeLatest, switchMap). Can debounce,
 * too.
 */
export class Latest {
  /** While a request is being made, `withRetries` takes this along: an overtaken request is not retried. */
  static isOvertaken = () => false;

  /** Makes a request that is never retried. */
  static once = <T>(ask: () => T): T => during(() => true, ask);

  private turn = 0;

  /**
   * The reply; undefined when a newer request or `drop` has overtaken it. `debounce` waits that many milliseconds first, and
   * asks only if there is no newer request by then.
   */
  async of<T extends object>(ask: () => Promise<T>, debounce = 0): Promise<T | undefined> {
    const turn = ++this.turn;
    const isOvertaken = () => turn !== this.turn;
    if (debounce > 0) await pause(debounce);
    if (isOvertaken()) return undefined;
    try {
      const reply = await during(isOvertaken, ask);
      return isOvertaken() ? undefined : reply;
    } catch (error) {
      if (!isOvertaken()) throw error;
      return undefined;
    }
  }

  drop() {
    this.turn++;
  }
}

/** When loads overlap, all callers wait for the newest one. */
export function untilNewest(load: () => Promise<void>): () => Promise<void> {
  let newest: Promise<void>;
  return () => {
    const mine: Promise<void> = load().then(() => (newest === mine ? undefined : newest));
    newest = mine;
    return mine;
  };
}

function during<T>(isOvertaken: () => boolean, ask: () => T): T {
  const outer = Latest.isOvertaken;
  Latest.isOvertaken = isOvertaken;
  try {
    return ask();
  } finally {
    Latest.isOvertaken = outer;
  }
}
