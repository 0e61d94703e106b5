import { isLongNumber, plainText, writeJson } from "./json";

/** The type of one field (schema, codec): validates its JSON and writes it back. `read` gets undefined for a missing value. */
export interface Kind<T> {
  read(json: unknown): T;
  write(value: T): unknown;
  /** The default in `new Model()`, if not what `read(undefined)` gives. */
  blank?(): T;
}

/** Called when an invalid list entry was left out. Set by the app, for its log. */
export const recordEvents = { leftOut: (_error: unknown) => {} };

/** A field that some replies leave out: null then. Without this mark the compiler wants it of each reply. */
export const sometimes = <T>(kind: Kind<T>) => kind as Kind<T> & { isSometimes: true };

type Fields = Record<string, Kind<unknown>>;
type Values<F extends Fields> = { [K in keyof F]: ReturnType<F[K]["read"]> };
type Missing<F extends Fields> = { [K in keyof F]: F[K] extends { isSometimes: true } ? K : never }[keyof F];

export interface RecordMethods<V, M = unknown> {
  /** For the compiler alone. */
  readonly mayMiss?: M;
  toJson(): { [K in keyof V]?: unknown };
  /** A copy with some fields changed: records are immutable. */
  with(changes: Partial<V>): this;
}

/** Some fields of a record, as they are sent. */
export type Json<M extends { toJson(): unknown }> = ReturnType<M["toJson"]>;

/** A record's class, which tells the compiler what it reads. */
export interface RecordReader<T> {
  new (): T;
  fromJson<R>(this: new () => R, json: unknown): R;
}

interface RecordClass<V, M> extends Pick<RecordReader<V>, "fromJson"> {
  new (values?: Partial<V>): V & RecordMethods<V, M>;
}

/** Makes a model class from its fields: `class Label extends record({ id: int, name: text }) {}`. */
export function record<F extends Fields>(fields: F): RecordClass<Values<F>, Missing<F>> {
  const kinds = Object.entries(fields);

  class RecordBase {
    constructor(values: Record<string, unknown> = {}) {
      for (const [key, kind] of kinds) {
        const blank = () => (kind.blank ? kind.blank() : kind.read(undefined));
        (this as Record<string, unknown>)[key] = values[key] === undefined ? blank() : values[key];
      }
    }

    toJson() {
      return Object.fromEntries(kinds.map(([key, kind]) => [key, kind.write((this as Record<string, unknown>)[key])]));
    }

    /** What `JSON.stringify` asks for. */
    toJSON() {
      return this.toJson();
    }

    with(changes: Record<string, unknown>) {
      return new (this.constructor as typeof RecordBase)({ ...this, ...changes });
    }

    static fromJson(json: unknown) {
      if (typeof json !== "object" || json === null || Array.isArray(json)) {
        throw new TypeError(`${this.name}: an object was expected, not ${describe(json)}`);
      }
      const values: Record<string, unknown> = {};
      for (const [key, kind] of kinds) {
        try {
          values[key] = kind.read((json as Record<string, unknown>)[key]);
        } catch (error) {
          throw new TypeError(`${this.name}.${key}: ${(error as Error).message}`);
        }
      }
      return new this(values);
    }
  }
  return RecordBase as unknown as RecordClass<Values<F>, Missing<F>>;
}

const describe = (json: unknown) => (json === null ? "null" : Array.isArray(json) ? "a list" : `a ${typeof json}`);

function kind<T>(expected: string, read: (json: unknown) => T | undefined, write: (value: T) => unknown = (v) => v) {
  return {
    read(json: unknown): T | null {
      if (json === undefined || json === null) return null;
      const value = read(json);
      if (value === undefined) throw new TypeError(`${expected} was expected, not ${describe(json)}`);
      return value;
    },
    write: (value: T | null) => (value === null ? null : write(value)),
  };
}

const number = (json: unknown) =>
  typeof json === "number" ? json : isLongNumber(json) ? Number(plainText(json)) : undefined;

/** An integer; fractions are cut off. */
export const int = kind("a number", (json) => {
  const value = number(json);
  return value === undefined ? undefined : Math.trunc(value);
});
export const decimal = kind("a number", number);
export const text = kind<string>("a text", (json) =>
  typeof json === "string" && !isLongNumber(json) ? json : undefined,
);
/** Any value, as text: 5 becomes "5". */
export const anyText = kind("a value", (json) => (typeof json === "object" ? writeJson(json) : plainText(json)));
export const bool = kind("true or false", (json) => (typeof json === "boolean" ? json : undefined));
/**
 * A 64-bit id. One that is too long for a number is a marked string in truth (see json.ts), typed as a number: ids are only
 * compared and sent back. To show one use `plainText`.
 */
export const id = kind<number>("an id", (json) =>
  typeof json === "number" || isLongNumber(json) ? (json as number) : undefined,
);
/** Any JSON value, kept as it is. */
export const json = kind<unknown>("a value", (value) => value);

/** A record's class. Recursive records need this type, or TypeScript finds a circle. */
export interface Reader<T> {
  fromJson(json: unknown): T;
}

type Writer = { toJson(): unknown };
/** A record inside another. */
export function nested<T extends Writer>(type: () => new () => T): Kind<T | null>;
export function nested<T extends Writer>(type: () => Reader<T>): Kind<T | null>;
export function nested<T extends Writer>(type: () => unknown) {
  return kind<T>(
    "an object",
    (value) => (type() as Reader<T>).fromJson(value),
    (value) => value.toJson(),
  );
}

/** Longer lists are cut: a phone would take minutes to draw them. */
const LONGEST = 1000;

/** The valid entries: one bad entry doesn't lose the list. */
export function readable<E, T>(entries: readonly E[], read: (entry: E) => T): NonNullable<T>[] {
  if (entries.length > LONGEST) recordEvents.leftOut(new RangeError(`a list has ${entries.length} entries`));
  return entries.slice(0, LONGEST).flatMap((entry) => {
    try {
      const value = read(entry);
      if (value === null || value === undefined) throw new TypeError("a list has a gap");
      return [value];
    } catch (error) {
      recordEvents.leftOut(error);
      return [];
    }
  });
}

export function list<T>(item: Kind<T>) {
  return kind<NonNullable<T>[]>(
    "a list",
    (value) => (Array.isArray(value) ? readable(value, item.read) : undefined),
    (value) => value.map((entry) => item.write(entry)),
  );
}

/** With a default for a missing value. */
export function or<T>(item: Kind<T>, missing: () => NonNullable<T>): Kind<NonNullable<T>> {
  return {
    read: (value) => item.read(value) ?? missing(),
    write: (value) => item.write(value),
  };
}

/** A reply without it is an error; `new Model()` begins with `blank`. */
export function required<T>(item: Kind<T>, blank: NonNullable<T>): Kind<NonNullable<T>> {
  const read = (value: unknown) => {
    const found = item.read(value);
    if (found === null || found === undefined) throw new TypeError("a value was expected, not nothing");
    return found;
  };
  return { read, write: (value) => item.write(value), blank: () => blank };
}

/** Null is left out of the JSON. */
export function optional<T>(item: Kind<T>): Kind<T> {
  return { read: item.read, write: (value) => (value === null ? undefined : item.write(value)) };
}
