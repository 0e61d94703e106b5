import { anyText, id, int, record } from "@/core/record";

/** One of the people who recruit for a company. */
export class ColleagueModel extends record({
  relationId: id, // their place in the company: what is done to it names this
  userId: id,
  realName: anyText,
  phone: anyText,
  email: anyText,
  interiorPost: int, // code of a duty
  outPost: anyText,
  avatar: anyText,
  sex: anyText,
  deleted: int,
  status: int,
  companyName: anyText,
  handleUser: anyText,
  handleTime: anyText,
  interiorPostStr: anyText,
  role: int,
  enterTime: anyText,
}) {}

/** What one of them would leave behind. */
export class OpenWorkModel extends record({
  interviews: int, // these end, as do the next two
  offers: int,
  posts: int,
  hired: int, // people who go on waiting, as do all others here
  results: int,
  waiting: int,
}) {}

/** The same for pickers. */
export class ColleagueSimpleModel extends record({
  relationId: id,
  userId: id,
  realName: anyText,
  phone: anyText,
  post: int,
}) {}

/** Somebody who asks to join. */
export class ApproveModel extends record({
  joinId: id,
  name: anyText,
  post: anyText,
  email: anyText,
  createTime: anyText,
  approveTime: anyText,
  status: int, // 1 approved, 2 rejected
  phone: anyText,
}) {}

export class ApproveCountModel extends record({ pendCount: int, alreadyCount: int }) {}

/** What happened to a colleague, or to the company. */
export class CompanyLogModel extends record({
  logId: id,
  corporationId: id,
  relationId: id,
  type: int, // 1 company changed, 2 joined, 3 disabled, 4 left, 5 changed duty
  handleBy: id,
  createTime: anyText,
  relationName: anyText,
  handleByName: anyText,
  userId: id,
}) {}
