import { asSeen } from "../../src/shared/as_seen.ts";
import { ReviewStatus } from "../../src/shared/codes.ts";
import { refuse } from "../kit.ts";
import { isOnMap } from "../reference/places.ts";
import type { DeepReadonly } from "../store/table.ts";
import { siteOf } from "./serializers.ts";
import { withLastWords } from "./text_review.ts";
import type { Company, WorkAddress } from "./world.ts";

/**
 * The company's addresses that others read so, and whose place the map knows or a review has passed. Any other has to be one of the map's:
 * cards and invitations are the app's own, and nobody reviews what is typed into them.
 */
export function knownAs(address: string, { addresses }: DeepReadonly<Company>): DeepReadonly<WorkAddress>[] {
  const isSame = (site: string) => asSeen(site) === asSeen(address);
  const isPassed = ({ mapDetails, review }: DeepReadonly<WorkAddress>) =>
    isOnMap(mapDetails) || !review?.isShown || review.status === ReviewStatus.passed || isSame(siteOf(review.other));
  const known = addresses.filter((one) => isSame(siteOf(one)) && isPassed(one));
  if (known.length > 0 || isOnMap(address)) return known;
  const own = addresses.find((one) => isSame(siteOf(withLastWords(one)))) ?? refuse("请从企业地址或地图中选择地点");
  return refuse(
    own.review?.status === ReviewStatus.waits ? "该地址通过审核后才能发送" : "该地址未通过审核，请修改后再发送",
  );
}
