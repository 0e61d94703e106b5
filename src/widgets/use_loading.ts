import { useCallback, useState } from "react";
import { onReconnect } from "@/platform/im/on_reconnect";
import { sinceMoved } from "./taps/since_moved";

/** What comes to sight while something scrolls has to stay this long: a row that is flung past asks for nothing. */
const STAY = 100;
let restsFor = () => STAY;
globalThis.window?.addEventListener("scroll", () => (restsFor = sinceMoved()), { capture: true, passive: true });

/** What has been shown once comes from the browser's memory: there is nothing to wait for. */
const shown = new Set<string>();

/** A picture of which nothing has come by then is asked for again, and later after twice as long each time. */
const LOST_AFTER = 8_000;

/** A browser that still waits for an address asks for that no second time. */
const another = (address: string) => `${address}${address.includes("?") ? "&" : "?"}again=${Date.now()}`;

/** How far a picture of the network is, and what its `img` takes for that instead of an address. */
export function useLoading(address: string) {
  const [state, setState] = useState<"loading" | "ready" | "failed">(() => {
    if (shown.has(address)) return "ready";
    return address ? "loading" : "failed";
  });

  const ref = useCallback(
    (img: HTMLImageElement) => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      let patience = LOST_AFTER;
      const load = () => {
        clearTimeout(timer);
        timer = setTimeout(load, patience);
        patience *= 2;
        if (!img.naturalWidth) img.src = img.complete ? address : another(address);
        if (img.complete && img.naturalWidth) arrive(); // the page had it already: no picture without it in between
      };
      const sight = new IntersectionObserver(([seen]) => seen!.isIntersecting && load());
      const end = () => {
        clearTimeout(timer);
        sight.disconnect();
        forget();
      };
      const arrive = () => {
        end();
        shown.add(address);
        setState("ready");
      };
      img.onload = arrive;
      img.onerror = () => {
        sight.observe(img);
        setState("failed");
      };
      const forget = onReconnect(load);
      if (!shown.has(address) && restsFor() < STAY) timer = setTimeout(load, STAY);
      else load();
      return () => {
        end();
        // Out of sight it would go on loading, before those that can be seen.
        if (!img.complete) img.removeAttribute("src");
      };
    },
    [address],
  );
  return { state, img: { ref } };
}
