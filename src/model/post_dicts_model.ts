import { int, record, text } from "@/core/record";
import { listOf, required } from "./fields";

const number = required(int);

export class JobDatum extends record({ id: number, name: required(text), type: number, level: number, sort: number }) {}

/** The post titles of a post category. */
export class PostDictsModel extends record({ data: required(listOf(() => JobDatum)) }) {}
