import { int, record, text } from "@/core/record";
import { listOf, required } from "./fields";

export class KeywordDatum extends record({ k: required(text), v: required(int) }) {
  equals(other: KeywordDatum) {
    return this.k === other.k && this.v === other.v;
  }
}

/** The tags that fit a post category. */
export class KeywordModel extends record({ data: required(listOf(() => KeywordDatum)) }) {}
