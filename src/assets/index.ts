/// <reference types="vite/client" />

/** Where each picture and sound lies; at first only that of the splash page, which index.html shows too. */
let addresses = import.meta.glob<string>("./images/launch.svg", { eager: true, query: "?url&no-inline", import: "default" });

export function knowAddresses(all: Record<string, string>) {
  addresses = all;
}

/** Addresses that hold the picture itself: at first only those of the first screens, which stand there complete. */
let drawings = import.meta.glob<string>(
  [
    "./images/{apple,close1,error,icon_sel,login-*,logo,switch_over,wechat}.svg",
    "./*/tab_*.svg",
    "./image_recruit/icon_{sex_f,sex_m,work_experience}.svg",
    "./images/{arrow_down,home_header_bg,red_packet,recruitment_item_red_packet_bg,remove,search_white}.svg",
  ],
  { eager: true, query: "?inline", import: "default" },
);

const answers = new Map<string, string>();
const AGAIN_AFTER = 3000;
let areAllHere = false;
/** Something has not come: addresses that were given may lead to nothing. */
let isBroken = false;
const shown = new Set<() => void>();

/**
 * Fetches all pictures in one piece before a screen asks for them, so that none is missing when the network is. Without one just
 * then it goes on trying.
 */
export async function fetchDrawings() {
  try {
    drawings = (await import("./drawings")).drawings;
    areAllHere = true;
    mend();
  } catch {
    isBroken = true;
    setTimeout(fetchDrawings, AGAIN_AFTER);
  }
}

/** To be told of a picture that did not come to its address. */
export function reportBroken() {
  isBroken = true;
  mend();
}

/** Calls when pictures may have another address, since theirs was of no use; returns what ends that. */
export function onMended(listener: () => void): () => void {
  shown.add(listener);
  return () => shown.delete(listener);
}

function mend() {
  if (!isBroken || !areAllHere) return;
  isBroken = false;
  answers.clear();
  for (const listener of shown) listener();
}

/**
 * The address of a bundled picture, sound or animation, named from the folder up: "assets/images/logo.svg". All pictures
 * are drawings, also those that are named as bitmaps. It stays the same unless one did not come, so that nothing on the screen is
 * loaded again.
 */
export function asset(path: string): string {
  const name = path.replace(/^\/?assets\//, "./").replace(/\.(png|gif)$/, ".svg");
  const address = answers.get(name) ?? drawings[name] ?? addresses[name];
  if (!address && import.meta.env.DEV) throw new Error(`Unknown asset: ${path}`);
  if (address) answers.set(name, address);
  return address ?? "";
}
