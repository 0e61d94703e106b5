import { restore } from "../storage/preferences";
import { protectedStorage } from "../storage/protected_storage";
import { device } from "./device";

interface Sight {
  /** Of the app that it is of: another one may look different. */
  startScript: string | null;
  styles: string[];
  page: string;
}
const kind = { read: (json: unknown) => json as Sight };

const apply = (href: string) =>
  new Promise((resolve, reject) => {
    const link = document.createElement("link");
    document.head.append(Object.assign(link, { rel: "stylesheet", href, onload: resolve, onerror: reject }));
  });

const BUTTONS = "button, [role=tab]";
/** What comes a moment after the page, such as the number of unread messages. */
const LATE = "[data-late]";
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
export const lastSight = {
  element: null as HTMLElement | null,

  async show() {
    const last = restore(protectedStorage.get("sightKey"), kind);
    const picture = document.getElementById("launch");
    if (!picture || !last?.startScript || last.startScript !== device.startScript()) return;
    await Promise.all(last.styles.map(apply));
    if (!picture.isConnected) return;
    const element = document.createElement("div");
    Object.assign(element, {
      inert: true,
      className: "absolute inset-0 overflow-hidden bg-white",
      innerHTML: last.page,
    });
    picture.replaceWith(element);
    lastSight.element = element;
    addEventListener("click", ({ clientX, clientY }) => {
      if (!element.isConnected) return;
      element.inert = false;
      const button = document.elementFromPoint(clientX, clientY)?.closest(BUTTONS);
      element.inert = true;
      tapped = button ? lookOf(button) : null;
    });
  },

  /** Home is there, and its rows soon. */
  end() {
    lastSight.element = null;
    const latest = performance.now() + 1000;
    const press = () => {
      if (tapped === null || performance.now() > latest) return;
      const buttons = [...document.querySelectorAll<HTMLElement>(BUTTONS)];
      const button = buttons.find((button) => lookOf(button) === tapped);
      if (!button) return requestAnimationFrame(press);
      tapped = null;
      button.click();
    };
    press();
  },

  /** Keeps it now, and whenever the app is left; returns what ends that. */
  follow(page: HTMLElement): () => void {
    const keep = () => device.isInSight() || keepSight(page);
    keepSight(page);
    document.addEventListener("visibilitychange", keep);
    return () => document.removeEventListener("visibilitychange", keep);
  },
};

/** Only as a start shows it: with its first tabs, and posts from the top. */
function keepSight(page: HTMLElement) {
  const startScript = device.startScript();
  const isFirst = (tabs: Element) => tabs.querySelector("[role=tab]")?.ariaSelected === "true";
  const isRead = [...page.querySelectorAll("*")].some((part) => part.scrollTop > 0);
  const isAsOpened = page.checkVisibility() && !isRead && [...page.querySelectorAll("[role=tablist]")].every(isFirst);
  if (!startScript || !isAsOpened || !page.querySelector("article")) return;

  const copy = page.cloneNode(true) as HTMLElement;
  const copies = [...copy.querySelectorAll(PARTS)];
  for (const [at, part] of page.querySelectorAll(PARTS).entries())
    if (!part.checkVisibility() || part.getBoundingClientRect().top > innerHeight || part.matches(LATE))
      copies[at]!.remove();
  const styles = [...document.querySelectorAll("link[rel=stylesheet]")].map((link) => link.getAttribute("href")!);
  protectedStorage.set("sightKey", JSON.stringify({ startScript, styles, page: copy.outerHTML }));
}
