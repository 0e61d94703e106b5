import { anyText, id, record } from "@/core/record";

/** A category in which a company has posts. */
export class PostTypeModel extends record({ id, name: anyText }) {}
