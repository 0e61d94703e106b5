import { int, record } from "@/core/record";

export class CompanyCensusModel extends record({
  enter: int, // colleagues who have newly joined
  prop: int, // props in stock
  nologin: int, // colleagues who have not signed in yet
}) {}
