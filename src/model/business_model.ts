import { anyText, record } from "@/core/record";
import { listOf, treeEntry } from "./fields";

export class BusinessModelSub extends record({ ...treeEntry, subList: anyText }) {
  /** Two choices of an industry are the same by code and name. */
  equals(other: BusinessModelSub) {
    return this.code === other.code && this.name === other.name;
  }
}

/** An industry with its branches. */
export class BusinessModel extends record({ ...treeEntry, subList: listOf(() => BusinessModelSub) }) {}
