import { anyText, int, list, nested, optional } from "@/core/record";

/** A record's class, named late: records may be declared in any order. */
export type RecordType<T extends { toJson(): unknown }> = () => new () => T;

/** A record inside another, whose key is not written while there is none. */
export const recordOf = <T extends { toJson(): unknown }>(type: RecordType<T>) => optional(nested(type));

/** A list of records, whose key is not written while there is none. */
export const listOf = <T extends { toJson(): unknown }>(type: RecordType<T>) => optional(list(nested(type)));

/** What every entry of the server's trees has; the lowest level's "subList" is a mere text. */
export const treeEntry = { id: anyText, code: int, name: anyText, remark: anyText };

/** An entry of a tree, as it is chosen. */
export interface TreeEntry {
  id: string | null;
  code: number | null;
  name: string | null;
}
