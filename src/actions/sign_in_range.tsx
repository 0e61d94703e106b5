import { AMapService, isRough, PLACE_ROUGH, PLACE_UNKNOWN } from "@/controller/amap_service";
import { find } from "@/core/navigator";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { AMapLocationModel } from "@/model/amap_location_model";
import { RedEnvelopeApi } from "@/net/apis/interview_api";
import { permissions } from "@/platform/permissions/permissions";
import { showInBrowser } from "@/widgets/in_browser";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { Words } from "@/widgets/words";
import { isOnMap, type Place } from "./directions";
import { metresBetween } from "./distance";

const isRefused = async () => (await permissions.status("location")) === "refused for good";

/** Where the phone is; null if nobody knows. Who doesn't let the app know isn't asked again, and reads of it once they sign in. */
export async function whereIsPhone(): Promise<AMapLocationModel | null> {
  if (await isRefused()) return null;
  return find(AMapService)
    .requestLocation()
    .catch(() => null);
}

/** Nobody signs in from a place that isn't known. */
export function isInRange(fix: Place | null, place: Place): boolean {
  if (!fix || !isOnMap(fix) || !isOnMap(place)) return false;
  return metresBetween(fix, place) <= EnvConfig.current.defaultDistance;
}

/** Why somebody can't sign in from there, and what helps: null for a browser, inside another app. */
async function reasonFor(fix: AMapLocationModel | null): Promise<[title: string, advice: string | null]> {
  if (isRough(fix)) return ["位置不够精确", PLACE_ROUGH];
  if (fix) return ["不在范围内", "请在公司地址范围内进行签到!"];
  const way = permissions.wayToSettings("location");
  if (!way || (await isRefused())) return [PLACE_UNKNOWN, way];
  return [PLACE_UNKNOWN, "请在手机设置中打开定位服务，并允许浏览器使用"];
}

/**
 * Whoever can't sign in may stand at the door all the same: its pin is wrong maybe, or their phone doesn't know its place. So the try is
 * noted for a dispute about who has come, and whoever pays can let them in.
 */
export async function tellOutOfRange(interviewRecordId: number, fix: AMapLocationModel | null, isPaid: boolean) {
  const known = fix && isOnMap(fix) ? fix : null;
  const from = known && {
    latitude: known.latitude,
    longitude: known.longitude,
    ...(isRough(known) && { accuracy: known.accuracy ?? 0 }),
  };
  const { isSuccess } = await VelmoraLoading.during(RedEnvelopeApi.noteTry(interviewRecordId, { ...from }));
  const [title, advice] = await reasonFor(known);
  const help = isPaid ? "请对方在“面试管理”的“签到红包”中点“待签到”，为您确认到场" : "请联系对方";
  const content = (
    <div className="flex flex-col gap-10 whitespace-pre-line">
      {advice && <Words>{advice}</Words>}
      <Words>{`如您已到达面试地点，${help}`}</Words>
      {isSuccess && (
        <p className="text-12 text-ink-faint">
          <Words>{`本次签到的时间${known ? "和位置" : ""}已记录，如有争议，平台会据此核实`}</Words>
        </p>
      )}
    </div>
  );
  if (!advice) return showInBrowser({ title, children: content });
  await VelmoraDialog.showAlert({ title, contentWidget: content, okText: "知道了", isShowCancel: false });
}
