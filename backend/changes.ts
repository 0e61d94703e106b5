/** The way to a record, and what it is now; one that has gone is nothing. */
export type Change = [path: string[], value?: unknown];

type Table = Record<string, unknown>;
const isTable = (value: unknown): value is Table =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** An area of the world, one of its tables, a record: what lies deeper belongs to the record. */
const DEPTH = 3;

const [LIST, OBJECT, END] = [Symbol("list"), Symbol("object"), Symbol("end")];

/** All that a value is made of, in order. */
function partsOf(value: unknown, parts: unknown[] = []): unknown[] {
  if (typeof value !== "object" || value === null) parts.push(value);
  else {
    parts.push(Array.isArray(value) ? LIST : OBJECT);
    for (const key in value) {
      parts.push(key);
      partsOf((value as Table)[key], parts);
    }
    parts.push(END);
  }
  return parts;
}

/** Whether a value is made of these parts. */
function isMadeOf(parts: unknown[], value: unknown): boolean {
  let at = 0;
  const goesOn = (value: unknown): boolean => {
    if (typeof value !== "object" || value === null) return parts[at++] === value;
    if (parts[at++] !== (Array.isArray(value) ? LIST : OBJECT)) return false;
    for (const key in value) if (parts[at++] !== key || !goesOn((value as Table)[key])) return false;
    return parts[at++] === END;
  };
  return goesOn(value);
}

/** Tells which records of a world have changed since it was last asked: much faster than turning them into text. */
export class Changes {
  private readonly known = new Map<string, { path: string[]; parts: unknown[] }>();

  constructor(private readonly world: object) {
    this.take();
  }

  take(): Change[] {
    const changes: Change[] = [];
    const gone = new Map(this.known);
    const look = (value: unknown, path: string[]) => {
      if (value === undefined) return; // JSON leaves it out
      if (path.length < DEPTH && isTable(value)) {
        for (const key in value) look(value[key], [...path, key]);
        return;
      }
      const name = path.join("/");
      const known = gone.get(name);
      gone.delete(name);
      if (known && isMadeOf(known.parts, value)) return;
      this.known.set(name, { path, parts: partsOf(value) });
      changes.push([path, value]);
    };
    look(this.world, []);
    for (const name of gone.keys()) this.known.delete(name);
    return [...Array.from(gone.values(), ({ path }): Change => [path]), ...changes];
  }
}

/** Makes the changes in a world that was saved before them. */
export function follow(world: object, changes: Change[]): void {
  for (const [path, ...value] of changes) {
    let table = world as Table;
    for (const name of path.slice(0, -1)) {
      table[name] ??= {};
      table = table[name] as Table;
    }
    const key = path.at(-1) ?? "";
    if (value.length === 0) delete table[key];
    else table[key] = value[0];
  }
}
