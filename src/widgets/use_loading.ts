import { useCallback, useState } from "react";
import { sinceMoved } from "./since_moved";

/** What comes to sight while something scrolls has to stay this long: a row that is flung past asks for nothing. */
const STAY = 100;
let restsFor = () => STAY;
globalThis.window?.addEventListener("scroll", () => (restsFor = sinceMoved()), { capture: true, passive: true });

/** What has been shown once comes from the browser's memory: there is nothing to wait for. */
const shown = new Set<string>();

/** How far a picture of the network is, and what its `img` takes for that instead of an address. */
export function useLoading(address: string) {
  const [state, setState] = useState<"loading" | "ready" | "failed">(() => {
    if (shown.has(address)) return "ready";
    return address ? "loading" : "failed";
  });

  const onLoad = useCallback(() => {
    shown.add(address);
    setState("ready");
  }, [address]);
  const ref = useCallback(
    (img: HTMLImageElement) => {
      const load = () => {
        if (img.complete && !img.naturalWidth) img.src = address;
        if (img.complete && img.naturalWidth) onLoad(); // the page had it already: no picture without it in between
      };
      const isPassing = !shown.has(address) && restsFor() < STAY;
      const timer = isPassing ? setTimeout(load, STAY) : void load();
      addEventListener("online", load);
      return () => {
        clearTimeout(timer);
        removeEventListener("online", load);
        // Out of sight it would go on loading, before those that can be seen.
        if (!img.complete) img.removeAttribute("src");
      };
    },
    [address, onLoad],
  );
  return { state, img: { ref, onLoad, onError: () => setState("failed") } };
}
