import { Dignity, PostStatus } from "../../src/shared/codes.ts";
import { distanceText } from "../../src/shared/distance_text.ts";
import { stamp } from "../clock.ts";
import type { Held } from "../contract.ts";
import { type Caller, own } from "../kit.ts";
import { industryGroup, industryName } from "../reference/industries.ts";
import { postOf } from "../reference/occupations.ts";
import { metresBetween, type Point } from "../reference/places.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Market } from "./market.ts";
import { isPromiseGood } from "./promise.ts";
import { POST_TEXTS } from "./texts.ts";
import type { Company, Place, Post } from "./world.ts";

/** What others read of a post that was refused, or is shown once it has passed: whoever knows it from before can still open it. */
const WITHHELD: Partial<Post> = Object.fromEntries(Object.entries(POST_TEXTS).map(([key, [, text]]) => [key, text]));

/** All that the app reads of a post in a list. */
type PostOut = Held<"/post/publishPost/getListByUserId">[number];

/** A post as one viewer sees it, who measures from a place; `isOther` where it only comes near to what they have asked for. */
export function postOut(
  market: Market,
  full: Post,
  viewer: Caller | null,
  from: Point | null = null,
  isOther = false,
): PostOut {
  const isWithheld = full.status === PostStatus.REVIE_FAILD && !isInsider(viewer, full);
  const post = isWithheld ? { ...full, ...WITHHELD } : full;
  const company = market.company(post.companyId);
  const owner = market.backend.world.account.accounts.peek(post.belonger);
  const address = company.addresses.find(({ id }) => id === post.addressId) ?? company.addresses[0];
  const marks = viewer && market.marks(viewer.account.id);
  const collected = marks && own(marks.collected.posts, post.id);
  const industries = post.industry.split(",").filter(Boolean);
  return {
    id: post.id,
    postId: post.id,
    collectTime: collected ? stamp(collected.at) : null,
    postName: postOf(post.category)?.name ?? post.title,
    title: post.title,
    corporationId: company.id,
    corporationName: company.abbreviation,
    moneyType: post.maximumMoney === 0 ? 1 : 0,
    lowestMoney: post.lowestMoney,
    maximumMoney: post.maximumMoney,
    monthMoney: post.monthMoney,
    longitude: address?.lon ?? null,
    latitude: address?.lat ?? null,
    postAddressId: address?.id ?? null,
    postAddress: address ? doorOf(address) : "",
    experience: post.experience,
    background: post.background,
    tag: post.tag,
    type: post.type,
    ...envelopeOn(market, viewer, post),
    postDuty: post.duty,
    urgent: post.urgent,
    sattus: statusFor(market, viewer, post),
    belonger: post.belonger,
    createTime: stamp(post.createTime),
    updateTime: stamp(post.updateTime),
    createBy: post.belonger,
    updateBy: String(post.belonger),
    deleted: 0,
    sort: post.sort,
    industryType: industries.length > 0 ? 1 : 0,
    industry: post.industry,
    distance: address && from ? distanceText(metresBetween(from.lat, from.lon, address.lat, address.lon)) : "0",
    scale: company.scale,
    financeStage: company.financeStage,
    logo: company.logo,
    outPost: owner?.recruiter?.outPost ?? "",
    outName: owner?.recruiter?.outName ?? "",
    avatar: owner?.recruiter?.avatar ?? "",
    userName: owner?.hxUname ?? "",
    collected: collected ? 1 : 0,
    inappropriate: viewer && market.isUnwanted(viewer.account.id, post) ? 1 : 0,
    province: address?.province ?? "",
    city: address?.city ?? "",
    tradeName: industryName(company.trade),
    trade: String(company.trade),
    online: market.isOnline(owner, owner?.recruiter?.hideActivity === 1),
    latest: !(viewer && market.lastVisit(viewer.account.id, "post", post.id)),
    settlementMethod: post.settlementMethod,
    settlementUnit: post.settlementUnit,
    workDays: post.workDays,
    endTime: post.endTime,
    workTimeMode: post.workTimeMode,
    workTimes: post.workTimes,
    otherWork: isOther,
    industryNames: industries.map((code) => industryName(Number(code))).join(","),
  };
}

/** Whether somebody recruits for the company whose post it is. */
export const isInsider = (viewer: Caller | null, { companyId }: Post): boolean =>
  viewer?.dignity === Dignity.recruiter && viewer.account.recruiter?.corporationId === String(companyId);

/** Others don't see a red envelope that nobody could pay. */
function envelopeOn({ backend }: Market, viewer: Caller | null, post: Post): Pick<Post, "redPacket" | "packetMoney"> {
  const isShown = post.redPacket === 0 || isInsider(viewer, post) || isPromiseGood(backend, post);
  return isShown ? { redPacket: post.redPacket, packetMoney: post.packetMoney } : { redPacket: 0, packetMoney: 0 };
}

/** Others see a refused post as closed. */
function statusFor(market: Market, viewer: Caller | null, post: Post): Post["status"] {
  return isInsider(viewer, post) || market.isOpen(post) ? market.statusOf(post) : 0;
}

/** A company as a row of a list. */
export function companyRow(company: DeepReadonly<Company>) {
  const { id, abbreviation, logo, scale, financeStage, trade } = company;
  return {
    corporationId: id,
    name: abbreviation,
    logo,
    scale,
    financeStage,
    tradeName: industryName(trade),
    tradeInfo: tradeInfo(trade),
  };
}

export const tradeInfo = (code: number) => ({
  tid: code,
  cname: industryName(code),
  pname: industryName(industryGroup(code)),
});

/** An address without its door. In a village the map often knows no more than a road: then its name is what counts. */
export const siteOf = ({ mapDetails, community = "" }: DeepReadonly<Place>) => mapDetails + community;

/** An address down to the door, for who comes to work there. */
export const doorOf = (place: DeepReadonly<Place>) => `${place.district}${siteOf(place)}${place.details}`;
