import { anyText, id, int, list, nested, optional, type Reader, type RecordMethods, record } from "@/core/record";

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
  id,
  code: int,
  name: anyText,
  remark: anyText,
  subList: optional(list(nested((): Reader<DictionaryItem & RecordMethods<DictionaryItem>> => DefaultModel))),
  type: int,
}) {}
