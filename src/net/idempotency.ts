import { StorageManager } from "@/common/storage";
import { newKey } from "@/platform/network/transport";
import { preferences } from "@/platform/storage/preferences";
import { ApiResponse } from "./api_response";
import { withIdempotencyKey } from "./http_utils";

/** Something that the user wants done once. All attempts carry its key, so the server does it once. */
interface Intent {
  key: string;
  end: number;
}

const newIntent = (lasts: number): Intent => ({ key: newKey(), end: Date.now() + lasts });

/** The page visit that is asking right now. */
let visit = "";

/** Marks the request that `ask` makes: the reply has `isEarlier` when another visit to the page has done it already. */
export function fromVisit<T>(name: string, ask: () => T): T {
  const outer = visit;
  visit = name;
  try {
    return ask();
  } finally {
    visit = outer;
  }
}

async function attempt<R>(intent: Intent, ask: () => Promise<R>): Promise<R> {
  const reply = await withIdempotencyKey(visit ? `${intent.key}/${visit}` : intent.key, ask);
  if (!(reply instanceof ApiResponse) || reply.isSuccess) intent.end = 0;
  return reply;
}

/**
 * Idempotency: for what must not happen twice, such as a message, a payment or a new record. All attempts have the same key until
 * one succeeds, or `lasts` milliseconds have gone by. `ask` must make its request before any `await`, or this throws.
 */
export function once<A extends unknown[], C extends Promise<unknown>>(
  ask: (...args: A) => C,
  lasts = Number.POSITIVE_INFINITY,
) {
  let intent = newIntent(0);
  return (...args: A): C => {
    if (Date.now() >= intent.end) intent = newIntent(lasts);
    return attempt(intent, () => ask(...args)) as C;
  };
}

/** As `once`, with a key for each user and set of arguments, stored on the phone: it survives a restart. */
export function onceEach<A extends unknown[], C extends Promise<unknown>>(
  name: string,
  ask: (...args: A) => C,
  lasts: number,
) {
  const store = `wishes/${name}`;
  const read = (text: unknown) => JSON.parse(text as string) as Record<string, Intent>;
  return (async (...args: A) => {
    const which = JSON.stringify([StorageManager.getUserInfoStorage()?.userId, ...args]);
    const keep = (intent: Intent) => {
      const all = Object.entries({ ...preferences.get(store, { read }), [which]: intent });
      preferences.set(store, JSON.stringify(Object.fromEntries(all.filter(([, { end }]) => Date.now() < end))));
    };
    const known = () => preferences.get(store, { read })?.[which];
    const { key, end } = known() ?? newIntent(0);
    const intent = newIntent(lasts); // from the last attempt
    if (Date.now() < end) intent.key = key;
    const trying = attempt(intent, () => ask(...args));
    keep(intent);
    const reply = await trying;
    if (known()?.key === intent.key) keep(intent); // unless a newer one has begun
    return reply;
  }) as (...args: A) => C;
}

/**
 * Adds a record to a list of the user's, once. If an earlier attempt has added it after all, the next one updates that record by
 * `change` (which gives null when it can't).
 */
export class OnceAdded<T extends { id: number | null }> {
  private readonly once = once(<R>(add: () => Promise<ApiResponse<R>>) => add());
  /** The ids before the first attempt. */
  private known: (number | null)[] | null = null;

  /** `list` loads the whole list, not a page of it; ids are enough. */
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
