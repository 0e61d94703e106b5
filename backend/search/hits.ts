/** Those that answer, by their ids in ascending order, and how well each does. */
export interface Hits {
  ids: Float64Array;
  levels: Float64Array;
}

/** Some in ascending order, and what it is worth to be one of them; so many times as much where each has a level. */
export interface Part {
  ids: ArrayLike<number>;
  levels?: ArrayLike<number>;
  worth: number;
}

/**
 * Everybody who is in one of these parts, by what that is worth in all, where it is so much at least; `more` only adds to it. Hundreds of
 * thousands share a common word: to read the parts side by side takes a tenth of the time that a Map of them would.
 */
export function together(parts: readonly Part[], { more = [] as readonly Part[], least = 0 } = {}): Hits {
  const all = [...parts, ...more].map((part) => {
    const ids = new Float64Array(part.ids.length + 1).fill(Number.POSITIVE_INFINITY); // so that none is read beyond its end
    ids.set(part.ids);
    return { ...part, ids };
  });
  const at = new Uint32Array(all.length);
  const most = parts.reduce((sum, { ids }) => sum + ids.length, 0);
  const [ids, levels] = [new Float64Array(most), new Float64Array(most)];
  for (let size = 0; ; ) {
    let id = Number.POSITIVE_INFINITY;
    for (let nth = 0; nth < parts.length; nth++) id = Math.min(id, all[nth]!.ids[at[nth]!]!);
    if (id === Number.POSITIVE_INFINITY) return { ids: ids.subarray(0, size), levels: levels.subarray(0, size) };
    let level = 0;
    for (let nth = 0; nth < all.length; nth++)
      for (const part = all[nth]!; part.ids[at[nth]!]! <= id; at[nth]!++)
        if (part.ids[at[nth]!] === id) level += part.worth * (part.levels?.[at[nth]!] ?? 1);
    if (level < least) continue;
    ids[size] = id;
    levels[size++] = level;
  }
}

export const alike = (ids: ArrayLike<number>, level: number): Hits => ({
  ids: Float64Array.from(ids),
  levels: new Float64Array(ids.length).fill(level),
});

/** All but some. */
export function without({ ids, levels }: Hits, some: ArrayLike<number>): Hits {
  const left = new Set(Array.from(some));
  const isOther = (_: number, nth: number) => !left.has(ids[nth]!);
  return { ids: ids.filter(isOther), levels: levels.filter(isOther) };
}

/** So many of them, from one on, as JSON for the statements of the lists: an object with as many keys would take long to make. */
export function listed({ ids, levels }: Record<keyof Hits, ArrayLike<number>>, from = 0, size = ids.length): string {
  let text = "";
  for (let nth = from; nth < Math.min(from + size, ids.length); nth++) text += `,"${ids[nth]}":${levels[nth]}`;
  return `{${text.slice(1)}}`;
}
