/*
 * Builds a tree of two levels: a group lists entries whose own `subList` is text.
 */
import { anyText, record } from "@/core/record";
import { listOf, treeEntry } from "./fields";

export class SortSub extends record({ ...treeEntry, subList: anyText }) {}
/** A group of skills. */
export class SortModel extends record({ ...treeEntry, subList: listOf(() => SortSub) }) {}
