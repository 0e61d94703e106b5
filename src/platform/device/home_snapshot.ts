import { pause } from "@/core/pause";
import { restore } from "../storage/preferences";
import { protectedStorage } from "../storage/protected_storage";
import { device } from "./device";

interface Snapshot {
  frame: string;
  styles: string[];
  page: string;
}
const kind = { read: (json: unknown) => json as Snapshot };

/** A snapshot of another version of the app, or of another screen width, is not shown. */
const frameOfNow = () => `${device.startScript()} ${innerWidth}`;

/** In milliseconds; the styles are in the browser's cache, as a rule. */
const TIMEOUT = 1000;

/** False when they did not load; their links are removed then, as the app would take them for loaded. */
async function apply(styles: string[]): Promise<boolean> {
  const links = styles.map((href) => Object.assign(document.createElement("link"), { rel: "stylesheet", href }));
  const loads = links.map((link) => new Promise((onload, onerror) => Object.assign(link, { onload, onerror })));
  document.head.append(...links);
  const areThere = await Promise.race([Promise.all(loads).then(Boolean), pause(TIMEOUT)]).catch(() => false);
  if (!areThere) for (const link of links) link.remove();
  return !!areThere;
}

/** The stored one, if it still fits. */
function storedSnapshot(): Snapshot | null {
  const last = restore(protectedStorage.get("sightKey"), kind);
  return last?.frame === frameOfNow() ? last : null;
}

const isSeen = (part: Element) => part.getClientRects().length > 0;

const BUTTONS = "button, [role=tab]";
/** What is rendered later than the page, such as the unread badge, is left out. */
const LATE = "[data-late]";
/** What the user has closed, but is open again after a start. */
const BACK = "[data-back-at-start]";
/** Left out while they are off the screen. */
const PARTS = `article, [role=tabpanel], ${LATE}`;

/** Identifies a button by its text, its card's text, and its position. */
function lookOf(button: Element): string {
  const { left, top } = button.getBoundingClientRect();
  const words = [button.ariaLabel ?? button.textContent, button.closest("article")?.textContent];
  return [...words, Math.round(left), Math.round(top)].join();
}

let tapped: string | null = null;

/**
 * A snapshot of the home page (its HTML), shown at the next start until the app has loaded. A tap on it is repeated on the real
 * page, if that has the same button in the same place.
 */
export const homeSnapshot = {
  element: null as HTMLElement | null,

  async show() {
    const last = storedSnapshot();
    if (!last || !device.hasConnection() || !(await apply(last.styles))) return;
    const element = document.createElement("div");
    Object.assign(element, {
      inert: true,
      className: "absolute inset-0 overflow-hidden bg-white",
      innerHTML: last.page,
    });
    document.getElementById("launch")!.replaceWith(element);
    homeSnapshot.element = element;
    // Only the last tap counts. The loading sign may lie over the snapshot.
    element.parentElement!.addEventListener("click", ({ clientX, clientY }) => {
      tapped = null;
      if (!element.isConnected) return;
      element.inert = false;
      const found = document.elementsFromPoint(clientX, clientY).find((part) => element.contains(part));
      const button = found?.closest(BUTTONS);
      element.inert = true;
      if (button) tapped = lookOf(button);
    });
    if (device.isInSight()) await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  },

  /** The real page has been rendered; its rows may still be loading. */
  end(page: HTMLElement) {
    homeSnapshot.element = null;
    const latest = performance.now() + 1000;
    const press = () => {
      if (performance.now() > latest) tapped = null;
      if (tapped === null) return;
      const buttons = [...page.querySelectorAll<HTMLElement>(BUTTONS)];
      const button = buttons.find((button) => lookOf(button) === tapped);
      if (!button) return requestAnimationFrame(press);
      tapped = null;
      button.click();
    };
    press();
  },

  /** Takes a snapshot now if there is none, and whenever the app goes to the background. Returns what ends that. */
  follow(page: HTMLElement): () => void {
    const keep = () => device.isInSight() || takeSnapshot(page);
    if (!storedSnapshot()) takeSnapshot(page);
    document.addEventListener("visibilitychange", keep);
    return () => document.removeEventListener("visibilitychange", keep);
  },
};

/** Only if the page looks as after a start: first tabs, no filter, not scrolled. */
function takeSnapshot(page: HTMLElement) {
  const isFirst = (tabs: Element) => !isSeen(tabs) || tabs.querySelector("[role=tab]")?.ariaSelected === "true";
  const isScrolled = [...page.querySelectorAll("*")].some((part) => part.scrollTop > 0);
  const isFiltered = [...page.querySelectorAll("[aria-pressed=true]")].some(isSeen);
  const isAsOpened = !isScrolled && !isFiltered && [...page.querySelectorAll("[role=tablist]")].every(isFirst);
  if (!isAsOpened || !page.querySelector("article")) return;

  const copy = page.cloneNode(true) as HTMLElement;
  const copies = [...copy.querySelectorAll(PARTS)];
  for (const [at, part] of page.querySelectorAll(PARTS).entries())
    if (!isSeen(part) || part.getBoundingClientRect().top > innerHeight || part.matches(LATE)) copies[at]!.remove();
  for (const part of copy.querySelectorAll<HTMLElement>(BACK)) part.hidden = false;
  const styles = [...document.querySelectorAll("link[rel=stylesheet]")].map((link) => link.getAttribute("href")!);
  protectedStorage.set("sightKey", JSON.stringify({ frame: frameOfNow(), styles, page: copy.outerHTML }));
}
