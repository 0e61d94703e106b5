import { type Permission, permissions } from "@/platform/permissions/permissions";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/**
 * May the app go on? A refusal for good is explained, in a dialog that nobody waits for. What is still undecided is
 * asked when the camera, the album or the location is used; a question ahead would use up the tap that opens them.
 */
export const PermissionUtils = {
  requestLocationPermission: () => mayUse("location", VelmoraDialog.showPermissionLocation),
  requestCameraPermission: () => mayUse("camera", VelmoraDialog.showPermissionCamera),
  requestAlbumPermission: () => mayUse("photos", VelmoraDialog.showPermissionAlbum),
};

async function mayUse(permission: Permission, explain: () => void): Promise<boolean> {
  const answer = await permissions.status(permission);
  if (answer === "refused for good") explain();
  return answer === "granted" || answer === "undecided";
}
