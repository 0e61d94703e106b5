export interface CodedEntry {
  id: string;
  code: number;
  name: string;
  /** Its other names, joined by "、". */
  remark: string | null;
  subList: CodedEntry[] | null;
}

/** Of "code name=other name/other name/…". */
export function codedEntry(text: string, subList: CodedEntry[] | null): CodedEntry {
  const [, id = "", names = ""] = /^(?:(\d+) )?(.*)$/.exec(text) ?? [];
  const [name = "", others] = names.split("=");
  return { id, code: Number(id), name, remark: others?.replaceAll("/", "、") ?? null, subList };
}

/**
 * Ends the start where a code of a table stands twice, or outside of its group: people's records name an entry by its code. Those of a
 * group are 1 to 99 steps above its own.
 */
export function expectOwnCodes(file: string, entries: readonly CodedEntry[], step: number, group = 0): void {
  const codes = entries.map(({ code }) => code);
  const allowed = Array.from({ length: 99 }, (_, nth) => group + (nth + 1) * step);
  const free = allowed.findLast(
    (code) => !codes.includes(code) && (codes.includes(code - step) || code === allowed[0]),
  );
  for (const [place, { code, name, subList }] of entries.entries()) {
    const first = codes.indexOf(code);
    if (!allowed.includes(code))
      throw new Error(
        `${file}: ${name} stands where codes go from ${allowed[0]} to ${allowed.at(-1)}. If it is new, give it ${free}, which is free; else put it back where it was, with its old code.`,
      );
    if (first !== place)
      throw new Error(
        `${file}: ${entries[first]!.name} and ${name} both have the code ${code}. Give ${free}, which is free, to the new one; the other keeps its own.`,
      );
    expectOwnCodes(file, subList ?? [], step / 100, code);
  }
}
