import { StorageManager } from "@/common/storage";
import { newKey } from "@/platform/network/transport";
import { preferences } from "@/platform/storage/preferences";
import { ApiResponse } from "./api_response";
import { withIdempotencyKey } from "./http_utils";

/** What the user wants done once: each try carries the same key, and the server does what is unchanged only once. */
interface Wish {
  key: string;
  end: number;
}

const newWish = (lasts: number): Wish => ({ key: newKey(), end: Date.now() + lasts });

/** The visit to a page from which somebody asks right now. */
let visit = "";

/** What `ask` begins, before it waits for anything, comes from this visit: the server tells of what an earlier one has done. */
export function fromVisit<T>(name: string, ask: () => T): T {
  const outer = visit;
  visit = name;
  try {
    return ask();
  } finally {
    visit = outer;
  }
}

async function attempt<R>(wish: Wish, ask: () => Promise<R>): Promise<R> {
  const reply = await withIdempotencyKey(visit ? `${wish.key}/${visit}` : wish.key, ask);
  if (!(reply instanceof ApiResponse) || reply.isSuccess) wish.end = 0;
  return reply;
}

/**
 * An operation that must not happen twice for one wish of the user's: a message, a payment, a new record. `ask` makes its
 * request at once: behind an `await`, an upload say, it would have another key each time, so that throws. A wish may end by
 * itself, after `lasts`.
 */
export function once<A extends unknown[], R>(ask: (...args: A) => Promise<R>, lasts = Number.POSITIVE_INFINITY) {
  let wish = newWish(0);
  return (...args: A): Promise<R> => {
    if (Date.now() >= wish.end) wish = newWish(lasts);
    return attempt(wish, () => ask(...args));
  };
}

/** The same for each user and each thing that is asked for. Until it is done, it outlives the page and the app. */
export function onceEach<A extends unknown[], R>(name: string, ask: (...args: A) => Promise<R>, lasts: number) {
  const store = `wishes/${name}`;
  const read = (text: unknown) => JSON.parse(text as string) as Record<string, Wish>;
  return async (...args: A): Promise<R> => {
    const which = JSON.stringify([StorageManager.getUserInfoStorage()?.userId, ...args]);
    const keep = (wish: Wish) => {
      const all = Object.entries({ ...preferences.get(store, { read }), [which]: wish });
      preferences.set(store, JSON.stringify(Object.fromEntries(all.filter(([, { end }]) => Date.now() < end))));
    };
    const known = () => preferences.get(store, { read })?.[which];
    const { key, end } = known() ?? newWish(0);
    const wish = newWish(lasts); // counted from the last try
    if (Date.now() < end) wish.key = key;
    const trying = attempt(wish, () => ask(...args));
    keep(wish);
    const reply = await trying;
    if (known()?.key === wish.key) keep(wish); // there may be another wish by now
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
