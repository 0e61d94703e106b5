import { pause } from "@/core/pause";
import { restore } from "../storage/preferences";
import { protectedStorage } from "../storage/protected_storage";
import { device } from "./device";

interface Sight {
  frame: string;
  styles: string[];
  page: string;
}
const kind = { read: (json: unknown) => json as Sight };

/** Another version of the app may look different, and on a phone that was turned the rows have other places. */
const frameOfNow = () => `${device.startScript()} ${innerWidth}`;

/** The browser has the styles ready, as a rule. */
const PATIENCE = 1000;

/** True once they are there. What does not come leaves no link behind, which the app would take for loaded. */
async function apply(styles: string[]): Promise<boolean> {
  const links = styles.map((href) => Object.assign(document.createElement("link"), { rel: "stylesheet", href }));
  const loads = links.map((link) => new Promise((onload, onerror) => Object.assign(link, { onload, onerror })));
  document.head.append(...links);
  const areThere = await Promise.race([Promise.all(loads).then(Boolean), pause(PATIENCE)]).catch(() => false);
  if (!areThere) for (const link of links) link.remove();
  return !!areThere;
}

/** The last one, if it still fits. */
function keptSight(): Sight | null {
  const last = restore(protectedStorage.get("sightKey"), kind);
  return last?.frame === frameOfNow() ? last : null;
}

const isSeen = (part: Element) => part.getClientRects().length > 0;

const BUTTONS = "button, [role=tab]";
/** What comes a moment after the page, such as the number of unread messages. */
const LATE = "[data-late]";
/** What the user has closed for now, and a start shows again. */
const BACK = "[data-back-at-start]";
/** Left out while they are not to be seen. */
const PARTS = `article, [role=tabpanel], ${LATE}`;

/** Tells whether two buttons are the same to the user: by their words, those of their card, and their place. */
function lookOf(button: Element): string {
  const { left, top } = button.getBoundingClientRect();
  const words = [button.ariaLabel ?? button.textContent, button.closest("article")?.textContent];
  return [...words, Math.round(left), Math.round(top)].join();
}

let tapped: string | null = null;

/**
 * Home as it last looked. It stands there while the app's scripts still run, as phones do it for the apps of their stores. What is
 * tapped in it is pressed once home itself is there, if it has the same in that place.
 */
export const homeSnapshot = {
  element: null as HTMLElement | null,

  async show() {
    const last = keptSight();
    if (!last || !device.hasConnection() || !(await apply(last.styles))) return;
    const element = document.createElement("div");
    Object.assign(element, {
      inert: true,
      className: "absolute inset-0 overflow-hidden bg-white",
      innerHTML: last.page,
    });
    document.getElementById("launch")!.replaceWith(element);
    homeSnapshot.element = element;
    // Also below a sign of waiting. Whatever is tapped later counts instead.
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

  /** Home is there, and its rows soon. */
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

  /** Keeps it whenever the app is left, and the first one now; returns what ends that. */
  follow(page: HTMLElement): () => void {
    const keep = () => device.isInSight() || keepSight(page);
    if (!keptSight()) keepSight(page);
    document.addEventListener("visibilitychange", keep);
    return () => document.removeEventListener("visibilitychange", keep);
  },
};

/** Only as a start shows it: with its first tabs, without a filter, and posts from the top. */
function keepSight(page: HTMLElement) {
  const isFirst = (tabs: Element) => !isSeen(tabs) || tabs.querySelector("[role=tab]")?.ariaSelected === "true";
  const isRead = [...page.querySelectorAll("*")].some((part) => part.scrollTop > 0);
  const isSifted = [...page.querySelectorAll("[aria-pressed=true]")].some(isSeen);
  const isAsOpened = !isRead && !isSifted && [...page.querySelectorAll("[role=tablist]")].every(isFirst);
  if (!isAsOpened || !page.querySelector("article")) return;

  const copy = page.cloneNode(true) as HTMLElement;
  const copies = [...copy.querySelectorAll(PARTS)];
  for (const [at, part] of page.querySelectorAll(PARTS).entries())
    if (!isSeen(part) || part.getBoundingClientRect().top > innerHeight || part.matches(LATE)) copies[at]!.remove();
  for (const part of copy.querySelectorAll<HTMLElement>(BACK)) part.hidden = false;
  const styles = [...document.querySelectorAll("link[rel=stylesheet]")].map((link) => link.getAttribute("href")!);
  protectedStorage.set("sightKey", JSON.stringify({ frame: frameOfNow(), styles, page: copy.outerHTML }));
}
