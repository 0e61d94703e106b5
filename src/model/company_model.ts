import { anyText, int, record } from "@/core/record";
import { recordOf } from "./fields";

export class CompanyTradeInfo extends record({ tid: int, cname: anyText, pname: anyText }) {}

/** A company in a list. */
export class CompanyModel extends record({
  corporationId: int,
  name: anyText,
  logo: anyText,
  scale: int,
  financeStage: int,
  tradeInfo: recordOf(() => CompanyTradeInfo),
}) {}
