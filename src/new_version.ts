import { when } from "mobx";
import { navigator } from "@/core/navigator";
import { device } from "@/platform/device/device";
import { keptApp } from "@/platform/device/kept_app";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

const START_SCRIPT = /<link id="start"[^>]* href="([^"]+)"/;
const TIMEOUT = 3000;

/** The start script of the server's version; its name tells its content. */
async function scriptThere(): Promise<string | undefined> {
  const reply = await fetch(location.pathname, { cache: "no-store", signal: AbortSignal.timeout(TIMEOUT) });
  return START_SCRIPT.exec(await reply.text())?.[1];
}

/** Whether the server has another version than the one that runs here. */
async function isOutdated(): Promise<boolean> {
  const running = device.startScript();
  const current = await scriptThere().catch(() => undefined);
  return !!running && !!current && current !== running;
}

/**
 * Whether the server goes by another name now, to which this one only leads: nothing else answers here any more. Asked by an address
 * that the service worker leaves to the browser: a new one waits until the old one has nothing to do.
 */
async function hasMoved(): Promise<boolean> {
  const asked = {
    method: "HEAD",
    cache: "no-store",
    redirect: "manual",
    signal: AbortSignal.timeout(TIMEOUT),
  } as const;
  const reply = await fetch("/service_worker.js", asked).catch(() => undefined);
  return reply?.type === "opaqueredirect";
}

/** Nothing is half written, chosen or said: whatever the user works on lies above home, or comes before it. */
export const isAtRest = () => navigator.layers.length === 1 && navigator.top?.name === "/jobhunter/home";

let isOffered = false;

async function offer() {
  if (isOffered) return;
  isOffered = true;
  const content = `重新打开后即可使用新版本${isAtRest() ? "" : "，尚未保存的内容会丢失"}`;
  const question = { title: "应用已更新", content, okText: "重新打开", cancelText: "稍后" };
  const opens = await VelmoraDialog.showAlert(question);
  isOffered = false;
  if (opens) location.reload();
}

/**
 * For a script that did not come: an app that stands open while the server gets a new version asks for some that are gone.
 * Then offers to open the new one; false when that is not why.
 */
export async function offerNewVersion(): Promise<boolean> {
  const isWhy = await isOutdated();
  if (isWhy) void offer();
  return isWhy;
}

/**
 * An app that nobody closes for weeks has a new version offered once, when it is looked at again and next at rest. One whose server has moved
 * follows at once.
 */
export function offerWhenSeenAgain() {
  const leave = device.onInSight(async () => {
    if (await hasMoved()) return isAtRest() ? location.reload() : void offer();
    if (!(await keptApp.hasNewer()) || !(await isOutdated())) return;
    leave();
    await when(isAtRest);
    void offer();
  });
}
