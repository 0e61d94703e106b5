import { anyText, id, int, record } from "@/core/record";
import { foundPage } from "../pages";

/** A post of the company, whichever colleague published it. */
export class PostManagerModelRecords extends record({
  publishPostId: id,
  hrName: anyText,
  postName: anyText,
  postTitle: anyText,
  createTime: anyText,
  address: anyText,
  status: int,
  moneyType: int,
  maxMoney: int,
  minMoney: int,
  avatar: anyText,
  type: int,
  interiorPostStr: anyText, // what its recruiter does in the company
  unit: int, // the settlement unit; without one the salary is in thousands
}) {}

export class PostManagerModel extends record(foundPage(() => PostManagerModelRecords)) {}
