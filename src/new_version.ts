import { device } from "@/platform/device/device";
import { keptApp } from "@/platform/device/kept_app";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

const START_SCRIPT = /<link id="start"[^>]* href="([^"]+)"/;
const TIMEOUT = 3000;

/** Whether the server has another version than the one that runs here: the start script's name tells its content. */
async function isOutdated(): Promise<boolean> {
  const running = device.startScript();
  const reply = await fetch(location.pathname, { cache: "no-store", signal: AbortSignal.timeout(TIMEOUT) });
  const [, current] = START_SCRIPT.exec(await reply.text()) ?? [];
  return !!running && !!current && current !== running;
}

let offer: Promise<boolean> | null = null;

async function offerOnce(): Promise<boolean> {
  if (!(await isOutdated().catch(() => false))) return false;
  const question = { title: "应用已更新", content: "重新打开后即可使用新版本", okText: "重新打开", cancelText: "稍后" };
  void VelmoraDialog.showAlert(question).then(async (opens) => {
    offer = null;
    if (!opens) return;
    await keptApp.forget();
    location.reload();
  });
  return true;
}

/**
 * For a script that did not come: an app that stands open while the server gets a new version asks for some that are gone.
 * Then offers to open the new one; false when that is not why.
 */
export async function offerNewVersion(): Promise<boolean> {
  offer ??= offerOnce();
  const isOffered = await offer;
  if (!isOffered) offer = null;
  return isOffered;
}

/** An app that nobody closes for weeks has a new version offered once, when it is looked at again. */
export function offerWhenSeenAgain() {
  const leave = device.onInSight(async () => {
    if ((await keptApp.hasNewer()) && (await offerNewVersion())) leave();
  });
}
