import { pause } from "./pause";

/** For suggestions, searches, filters and map moves: only the newest request's reply is used. */
export class Latest {
  /** Of the request that is being made right now: nobody waits for its reply any more, so that it needs no further try. */
  static isOvertaken = () => false;

  /** Makes a request that is not tried again when its answer gets lost: who asks does that later. */
  static once = <T>(ask: () => T): T => during(() => true, ask);

  private turn = 0;

  /**
   * The reply, or undefined when a newer request (or `drop`) has overtaken it. With a `rest` it is only made once so many
   * milliseconds have gone by without a newer one.
   */
  async of<T extends object>(ask: () => Promise<T>, rest = 0): Promise<T | undefined> {
    const turn = ++this.turn;
    const isOvertaken = () => turn !== this.turn;
    if (rest > 0) await pause(rest);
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

/** Of several loads only the newest one's answer counts: whoever waits for an earlier one gets that. */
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
