import { anyText, record } from "@/core/record";
import { id } from "./fields";

/** A category in which a company has posts. */
export class PostTypeModel extends record({ id, name: anyText }) {}
