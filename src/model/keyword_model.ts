/*
 * Describes tag entries as k/v pairs and the list that carries them; separate entries count as
 * equal when both parts match.
 */
import { int, record, required, text } from "@/core/record";
import { listOf } from "./fields";

export class KeywordDatum extends record({ k: required(text, ""), v: required(int, 0) }) {
  equals(other: KeywordDatum) {
    return this.k === other.k && this.v === other.v;
  }
}

/** The tags that fit a post category. */
export class KeywordModel extends record({
  data: required(
    listOf(() => KeywordDatum),
    [],
  ),
}) {}
