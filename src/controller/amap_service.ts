import { PermissionUtils } from "@/actions/permission_utils";
import { find } from "@/core/navigator";
import { serverNow } from "@/core/server_time";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { AMapLocationModel } from "@/model/amap_location_model";
import { PlaceApi } from "@/net/apis/place_api";
import { device } from "@/platform/device/device";
import { locate, wasRefused } from "@/platform/location/location";
import { permissions } from "@/platform/permissions/permissions";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { ProfileController } from "./profile_controller";

/** The user has denied the location permission. */
export class LocationRefused extends Error {
  readonly permission = false;
}

/** In milliseconds: by then people on their way are elsewhere. */
const LASTS = 2 * 60_000;

/** The error message of lists that need a location. */
export const PLACE_UNKNOWN = "无法获取您的位置";
export const PLACE_ROUGH = "手机只提供了大致位置，请在手机设置的定位权限中打开“精确位置”";

/** Whether who is at the door of a place may seem to be out of its range. */
export const isRough = (fix: AMapLocationModel | null): boolean =>
  (fix?.accuracy ?? 0) > EnvConfig.current.defaultDistance;

/** Geolocation: the phone's position and its address (reverse geocoding). Kept in `ProfileController.location`. */
export class AMapService {
  private pending: Promise<AMapLocationModel | null> | null = null;
  /** When the phone last knew. */
  private knownAt = Number.NEGATIVE_INFINITY;

  /** Null when the position is unknown; throws `LocationRefused`. Overlapping calls share one request. */
  requestLocation(): Promise<AMapLocationModel | null> {
    this.pending ??= this.locate().finally(() => {
      this.pending = null;
    });
    return this.pending;
  }

  /** The user asks what is near: looks where they are now. Asks for the permission, or explains how to change it. */
  wanted() {
    this.requestLocation().then(
      (fix) => !fix && device.isInOtherApp && wasRefused() && VelmoraDialog.showPermissionLocation(),
      () => null,
    );
  }

  /** The user is back in the app, and may be elsewhere by now, or have allowed it meanwhile. Asks nobody for a permission. */
  async renew() {
    if (serverNow() - this.knownAt < LASTS) return;
    const answer = await permissions.status("location");
    const isAllowed = answer === "granted" || (answer === "undecided" && find(ProfileController).location); // for this visit, on an iPhone
    if (isAllowed) await this.requestLocation().catch(() => null);
  }

  /** The last position, or the current one; null if unknown or denied. Never bothers a user who has denied it. */
  async lastKnown(): Promise<AMapLocationModel | null> {
    const { location } = find(ProfileController);
    if (location || (await permissions.status("location")) === "refused for good") return location;
    return this.requestLocation().catch(() => null);
  }

  private async locate(): Promise<AMapLocationModel | null> {
    if (!(await PermissionUtils.requestLocationPermission())) throw new LocationRefused();
    const place = await locate();
    this.pending = null; // the position is known: later calls want a newer one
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
    this.knownAt = serverNow();
    return fix;
  }
}

/** Reverse geocoding, by the nearest known place. */
async function addressOf(latitude: number, longitude: number): Promise<Partial<AMapLocationModel>> {
  const reply = await PlaceApi.getPlacesAround(latitude, longitude, 1000).catch(() => null);
  const [place] = reply?.responseData ?? [];
  if (!place) return {};
  const { pname, cityname, adname, address, adcode, name } = place;
  return { province: pname, city: cityname, district: adname, adCode: adcode, address, description: name };
}
