/*
 * Holds the few facts that a list shows of a company; the full company profile nests the same
 * trade record.
 */
import { anyText, id, int, record } from "@/core/record";
import { recordOf } from "./fields";

export class CompanyTradeInfo extends record({ tid: id, cname: anyText, pname: anyText }) {}

/** A company in a list. */
export class CompanyModel extends record({
  corporationId: id,
  name: anyText,
  logo: anyText,
  scale: int,
  financeStage: int,
  tradeInfo: recordOf(() => CompanyTradeInfo),
}) {}
