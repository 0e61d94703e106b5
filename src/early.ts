import { pause } from "@/core/pause";
import { firstQuestions } from "@/net/first_questions";
import { lastSight } from "@/platform/device/last_sight";
import { protectedStorage } from "@/platform/storage/protected_storage";

/** What home last looked like is worth so long a wait; it is a matter of a few milliseconds. */
const PATIENCE = 1000;

export const storageIsOpen = protectedStorage.open();

const isDrawn = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

async function showLastSight() {
  await storageIsOpen;
  firstQuestions.askAgain();
  await lastSight.show();
  if (lastSight.element) await isDrawn();
}

/** The app's large scripts run after this small one; index.html has them fetched. */
async function start() {
  await Promise.race([showLastSight().catch(() => {}), pause(PATIENCE)]);
  const { href } = document.getElementById("start") as HTMLLinkElement;
  document.body.append(Object.assign(document.createElement("script"), { type: "module", crossOrigin: "", src: href }));
}
if (import.meta.env.PROD) void start();
