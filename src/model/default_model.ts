/*
 * Models dictionary entries as a tree: an entry's list holds entries of the same class.
 */
import {
  anyText,
  id,
  int,
  list,
  nested,
  optional,
  type Reader,
  type RecordMethods,
  record,
  sometimes,
} from "@/core/record";

/**
 * Written out by hand because TypeScript can't infer a class whose base expression refers to the
 * class itself; a field changed in the record below must change here too.
 */
interface DictionaryItem {
  id: number | null;
  code: number | null;
  name: string | null;
  remark: string | null;
  subList: DefaultModel[] | null;
  type: number | null;
}

/** The generic dictionary item, and the item of every picker that works on dictionaries. */
export class DefaultModel extends record({
  id: sometimes(id),
  code: int,
  name: anyText,
  remark: sometimes(anyText),
  subList: sometimes(
    optional(
      list(
        nested(
          (): Reader<DictionaryItem & RecordMethods<DictionaryItem, Exclude<keyof DictionaryItem, "code" | "name">>> =>
            DefaultModel,
        ),
      ),
    ),
  ),
  type: sometimes(int),
}) {}
