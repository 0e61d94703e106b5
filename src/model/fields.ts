import { list, nested, optional } from "@/core/record";

interface RecordType<T> {
  new (): T;
  fromJson<R>(this: new () => R, json: unknown): R;
}

/** A record inside another, whose key is not written while there is none. */
export const recordOf = <T extends { toJson(): unknown }>(type: () => RecordType<T>) => optional(nested<T>(type));

/** A list of records, whose key is not written while there is none. */
export const listOf = <T extends { toJson(): unknown }>(type: () => RecordType<T>) => optional(list(nested<T>(type)));
