/*
 * Asks the server for a pair of coordinates if the profile has a token, and gives null without
 * one.
 */
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { decimal, record } from "@/core/record";
import { get, read } from "@/net/operation";

class Place extends record({ latitude: decimal, longitude: decimal }) {}

/** The desk sends people to their interviews. */
export async function placeAtDesk() {
  if (!find(ProfileController).token) return null;
  const { responseData } = await get("/stand-in/place", undefined, read(Place, { guard: "if present" }));
  const { latitude = null, longitude = null } = responseData ?? {};
  // Half a pair counts as none. The comparison with null lets 0, a valid coordinate, through.
  return latitude === null || longitude === null ? null : { latitude, longitude };
}
