import { anyText, decimal, int, record } from "@/core/record";

/** One fix of the location service. */
export class AMapLocationModel extends record({
  callbackTime: anyText,
  locationTime: anyText,
  locationType: int,
  latitude: decimal,
  longitude: decimal,
  accuracy: int,
  altitude: int,
  bearing: int,
  speed: int,
  country: anyText,
  province: anyText,
  city: anyText,
  district: anyText,
  street: anyText,
  streetNumber: anyText,
  cityCode: anyText,
  adCode: anyText,
  address: anyText,
  description: anyText,
}) {}
