import { EnvConfig } from "@/globalconfig/environments/env_config";
import { RedEnvelopeApi } from "@/net/apis/interview_api";
import { LocationUtils } from "@/platform/map/location_utils";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { isOnMap } from "./directions";

interface Place {
  latitude: number | null;
  longitude: number | null;
}

/** Nobody signs in from a place that isn't known. */
export function isInRange(fix: Place | null, place: Place): boolean {
  if (!fix || !isOnMap(fix) || !isOnMap(place)) return false;
  const distance = LocationUtils.calculateDistance(fix.latitude, place.latitude, fix.longitude, place.longitude);
  return distance <= EnvConfig.current.defaultDistance;
}

/**
 * Whoever is too far from an interview's place to sign in may stand at its door, if its pin is wrong. So the try is noted for a dispute
 * about who has come.
 */
export async function tellOutOfRange(interviewRecordId: number, fix: Place | null): Promise<void> {
  const note = (at: { latitude: number; longitude: number }) =>
    VelmoraLoading.during(RedEnvelopeApi.noteTry(interviewRecordId, at.latitude, at.longitude));
  const isNoted = fix !== null && isOnMap(fix) && (await note(fix)).isSuccess;
  const noted = isNoted ? "本次签到的时间和位置已记录，如有争议，平台会据此核实。" : "";
  const content = `请在公司地址范围内进行签到!如您已到达面试地点，请联系对方。${noted}`;
  await VelmoraDialog.showAlert({ title: "不在范围内", content, okText: "知道了", isShowCancel: false });
}
