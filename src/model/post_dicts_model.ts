/*
 * Lists post titles as flat rows; their id is a plain int here, unlike records that use the id
 * kind.
 */
import { int, record, required, text } from "@/core/record";
import { listOf } from "./fields";

const number = required(int, 0);

export class JobDatum extends record({
  id: number,
  name: required(text, ""),
  type: number,
  level: number,
  sort: number,
}) {}

/** The post titles of a post category. */
export class PostDictsModel extends record({
  data: required(
    listOf(() => JobDatum),
    [],
  ),
}) {}
