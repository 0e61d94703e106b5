import { anyText, record } from "@/core/record";
import { listOf, treeEntry } from "./fields";

/** The category that a post or an expectation names. */
export class JobListSubListSubList extends record({ ...treeEntry, subList: anyText }) {}
export class JobListSubList extends record({ ...treeEntry, subList: listOf(() => JobListSubListSubList) }) {}
/** A post category of the top level. */
export class JobModel extends record({ ...treeEntry, subList: listOf(() => JobListSubList) }) {}
