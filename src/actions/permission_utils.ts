import { type Permission, permissions } from "@/platform/permissions/permissions";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

/**
 * True if the permission is granted or undecided: the browser itself asks when the camera is opened, and asking earlier would use
 * up the tap that it needs. Explains a permanent refusal.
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
