/*
 * Declares an address record whose fields are all of the kind `json`.
 */
import { json, record } from "@/core/record";

export class UserAddressModel extends record({
  id: json,
  userId: json,
  details: json,
  createTime: json,
  lon: json,
  lat: json,
  province: json,
  city: json,
  district: json,
  street: json,
}) {}
