import { PermissionUtils } from "@/actions/permission_utils";
import { find } from "@/core/navigator";
import { AMapLocationModel } from "@/model/amap_location_model";
import { enterpriseApiGet } from "@/net/apis/enterprise_api";
import { locate } from "@/platform/location/location";
import { permissions } from "@/platform/permissions/permissions";
import { ProfileController } from "./profile_controller";

/** The user does not let the app know where the phone is. */
export class LocationRefused extends Error {
  readonly permission = false;
}

/** What a list says that needs a place and has none. */
export const PLACE_UNKNOWN = "无法获取您的位置";

/** Where the phone is, with its address. Every fix is kept as the login state's last location. */
export class AMapService {
  private pending: Promise<AMapLocationModel | null> | null = null;

  /** Requests that overlap share one fix. Null when the phone can't tell; fails when the user refuses. */
  requestLocation(): Promise<AMapLocationModel | null> {
    this.pending ??= this.locate().finally(() => {
      this.pending = null;
    });
    return this.pending;
  }

  /** A tap has chosen what is near: who has refused for good is told how to let the app know after all. */
  wanted() {
    if (!find(ProfileController).location) this.requestLocation().catch(() => null);
  }

  /** Where the phone last was, or is now; null when it can't tell or the user refuses. Lists ask by themselves, time and again. */
  async lastKnown(): Promise<AMapLocationModel | null> {
    const { location } = find(ProfileController);
    if (location || (await permissions.status("location")) === "refused for good") return location;
    return this.requestLocation().catch(() => null);
  }

  private async locate(): Promise<AMapLocationModel | null> {
    if (!(await PermissionUtils.requestLocationPermission())) throw new LocationRefused();
    const place = await locate();
    this.pending = null; // whoever asks while the address is on its way wants a newer one
    if (!place) return null;
    const { latitude, longitude, accuracy } = place;
    const fix = new AMapLocationModel({
      latitude,
      longitude,
      accuracy: Math.trunc(accuracy),
      locationTime: new Date().toISOString(),
      ...(await addressOf(latitude, longitude)),
    });
    find(ProfileController).location = fix;
    return fix;
  }
}

/** The address of the nearest known place; a fix is worth having without one. */
async function addressOf(latitude: number, longitude: number): Promise<Partial<AMapLocationModel>> {
  const query = { location: `${latitude},${longitude}`, radius: 1000 };
  const reply = await enterpriseApiGet("/job/map/around", query).catch(() => null);
  const [place] = (reply?.data.data ?? []) as Record<string, string>[];
  if (!place) return {};
  const { pname, cityname, adname, address, adcode, name } = place;
  return { province: pname, city: cityname, district: adname, adCode: adcode, address, description: name };
}
