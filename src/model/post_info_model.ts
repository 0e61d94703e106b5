import { anyText, bool, decimal, id, int, type Kind, record, sometimes, text } from "@/core/record";
import { PostStatus, PostType } from "@/shared/codes";
import { listOf } from "./fields";

/** A post that comes without a state is open. */
const state: Kind<PostStatus | null> = {
  read(json) {
    const value = int.read(json) ?? PostStatus.OPEN;
    if (!(value in PostStatus)) throw new RangeError(`there is no post state ${value}`);
    return value;
  },
  write: int.write,
};

/** One working period of a part-time post. */
export class WorkTimes extends record({ startTime: text, endTime: text }) {}

const PostFields = record({
  id,
  postId: id,
  collectTime: anyText,
  postName: anyText,
  title: anyText,
  corporationId: id,
  corporationName: anyText,
  moneyType: int, // `MoneyType`
  lowestMoney: int, // thousands a month; part-time, yuan for each unit
  maximumMoney: int,
  monthMoney: int, // salaries a year
  longitude: decimal,
  latitude: decimal,
  postAddressId: id,
  postAddress: anyText,
  experience: int,
  background: int,
  tag: anyText,
  type: int, // `PostType`
  redPacket: int,
  packetMoney: int,
  postDuty: anyText,
  urgent: int,
  sattus: state,
  belonger: id, // the recruiter's user id
  createTime: anyText,
  updateTime: anyText,
  createBy: id,
  updateBy: anyText,
  deleted: int,
  sort: int,
  industryType: int,
  industry: anyText,
  distance: anyText,
  scale: int,
  financeStage: int,
  logo: anyText,
  outPost: anyText,
  outName: anyText,
  avatar: anyText,
  userName: anyText,
  collected: int,
  inappropriate: int,
  province: anyText,
  city: anyText,
  tradeName: anyText,
  trade: anyText,
  online: bool,
  latest: bool,
  settlementMethod: int,
  settlementUnit: int,
  workDays: anyText,
  endTime: anyText,
  workTimeMode: int, // `WorkTimeMode`
  workTimes: listOf(() => WorkTimes),
  industryNames: anyText,
  prop: sometimes(bool), // a card is in effect, as recruiters are told
  propType: sometimes(int), // which, see `propTypes`
  otherWork: bool, // of another kind than the list is for, or of another company than was typed
});

/** A job post, wherever it stands. */
export class PostInfoModel extends PostFields {
  /** A screen that knows only a few facts of a post builds one with them; such a post is neither open nor closed. */
  constructor(facts: ConstructorParameters<typeof PostFields>[0] = {}) {
    super({ online: false, latest: true, sattus: null, ...facts });
  }

  get status(): PostStatus | null {
    return this.sattus;
  }

  get isPartTime(): boolean {
    return this.type === PostType.partTime;
  }
}
