import { anyText, int, record } from "@/core/record";

/** A category in which a company has posts. */
export class PostTypeModel extends record({ id: int, name: anyText }) {}
