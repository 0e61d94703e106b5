import { anyText, id, int, record } from "@/core/record";
import { listOf } from "../fields";

export class PropFreeModelHelpers extends record({ name: anyText, avatar: anyText }) {}

/** A free prop that a job seeker wins once a friend has helped. */
export class PropFreeModel extends record({
  activityId: id,
  createUserName: anyText,
  createUserAvatar: anyText,
  status: int,
  expireTime: anyText,
  helpers: listOf(() => PropFreeModelHelpers),
}) {}
