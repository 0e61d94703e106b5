import { anyText, decimal, id, int, record } from "@/core/record";
import { listOf } from "./fields";

export class IndustryMapCompanyModel extends record({
  corporationId: id,
  financeStage: int,
  logo: anyText,
  name: anyText,
  scale: int,
}) {}

export class IndustryMapSalaryModel extends record({
  salary: decimal, // thousands a month
  name: anyText,
}) {}

/** One month of the recruiting trend. */
export class IndustryMapChainModel extends record({ year: int, month: int, chain: int }) {}

/** The share of the recruiting companies, in percent, that a town or street has. */
export class IndustryMapRatioModel extends record({ name: anyText, areaId: id, ratio: int }) {}

export class IndustryMapTownModel extends record({
  coms: listOf(() => IndustryMapCompanyModel),
  ratios: listOf(() => IndustryMapRatioModel),
}) {}
