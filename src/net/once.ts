import { preferences } from "@/platform/storage/preferences";
import { ApiResponse } from "./api_response";
import { newKey, withKey } from "./http_utils";

const readWish = (text: unknown) => JSON.parse(text as string) as [key: string, end: number];

/**
 * An operation that must not happen twice for one wish of the user's: a message, a payment, a new record. Until it is done,
 * each try carries the same key, and the server does what is unchanged only once. `ask` makes its request at once: behind an
 * `await`, an upload say, it would have another key each time. A wish may end by itself, after `lasts`, and outlives the app
 * where it has a `name` of its own on the phone.
 */
export function once<A extends unknown[], R>(
  ask: (...args: A) => Promise<R>,
  lasts = Number.POSITIVE_INFINITY,
  name?: string,
) {
  let [key = "", end = 0] = (name && preferences.get(`wish/${name}`, { read: readWish })) || [];
  return async (...args: A): Promise<R> => {
    const now = Date.now();
    const isFirst = now >= end;
    if (isFirst) [key, end] = [newKey(), now + lasts];
    if (isFirst && name) preferences.set(`wish/${name}`, JSON.stringify([key, end]));
    const reply = await withKey(key, () => ask(...args));
    if (!(reply instanceof ApiResponse) || reply.isSuccess) {
      end = 0;
      if (name) preferences.remove(`wish/${name}`);
    }
    if (isFirst && reply instanceof ApiResponse) reply.isEarlier = false; // the same try, sent again
    return reply;
  };
}

/**
 * One record that is added once to a list of the user's: another try changes what an earlier one has added after all. Where
 * `change` gives nothing, that can't become the new one.
 */
export class OnceAdded<T extends { id: number | null }> {
  private readonly once = once(<R>(add: () => Promise<ApiResponse<R>>) => add());
  /** The ids that there were before the first try, as only the server knows them for sure. */
  private known: (number | null)[] | null = null;

  /** The list is asked for whole: of one that comes in pages, the ids are enough. */
  constructor(private readonly list: () => Promise<readonly T[]>) {}

  async run<R>(
    add: () => Promise<ApiResponse<R>>,
    change: (id: number | null, added: T) => Promise<ApiResponse<R> | null>,
  ): Promise<ApiResponse<R>> {
    const { known } = this;
    const list = await this.list();
    for (const one of list) {
      const changed = known?.includes(one.id) === false && (await change(one.id, one));
      if (changed) return changed;
    }
    this.known ??= list.map(({ id }) => id);
    const reply = await this.once(add);
    if (!reply.isSuccess && !reply.isLost) this.known = known;
    return reply;
  }
}
