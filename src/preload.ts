/*
 * Opens the protected storage at once; in production it then has the startup requests asked again
 * and shows the home snapshot before it appends the main script.
 */
import { startupRequests } from "@/net/startup_requests";
import { homeSnapshot } from "@/platform/device/home_snapshot";
import { protectedStorage } from "@/platform/storage/protected_storage";

export const storageIsOpen = protectedStorage.open();

async function goOnWhereLeft() {
  await storageIsOpen;
  startupRequests.askAgain();
  await homeSnapshot.show();
}

/** The app's large scripts run after this small one; index.html has them fetched. */
async function start() {
  // A failure up to here must not keep the app from loading.
  await goOnWhereLeft().catch(() => {});
  const { href } = document.getElementById("start") as HTMLLinkElement;
  document.body.append(Object.assign(document.createElement("script"), { type: "module", crossOrigin: "", src: href }));
}
if (import.meta.env.PROD) void start();
