import { anyText, id, record } from "@/core/record";
import { listOf } from "./fields";

export class HelpCenterModelTypes extends record({ id, name: anyText }) {}

export class HelpCenterModelContents extends record({ id, typeId: id, question: anyText, answer: anyText }) {}

/** The kinds of questions, and the questions of one kind. */
export class HelpCenterModel extends record({
  types: listOf(() => HelpCenterModelTypes),
  contents: listOf(() => HelpCenterModelContents),
  phone: anyText,
  wechatQrCode: anyText,
}) {}
