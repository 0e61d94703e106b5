import { anyText, record } from "@/core/record";

/** An account that was punished, and why. */
export class NoticeViolationModel extends record({ phone: anyText, reason: anyText, result: anyText }) {}
