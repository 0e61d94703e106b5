import { useEffect } from "react";
import type { Navigator } from "./navigator";
import type { Transitions } from "./transitions";

/** Escape closes a panel on a page, but never the page. Dialogs and sheets listen by themselves. */
export function useEscape(navigator: Navigator) {
  useEffect(() => {
    const onKey = ({ key, isComposing }: KeyboardEvent) => {
      if (key === "Escape" && !isComposing && navigator.top?.kind === "page") navigator.top.runBackHandlers();
    };
    addEventListener("keydown", onKey, true);
    return () => removeEventListener("keydown", onKey, true);
  }, [navigator]);
}

/** History entries that the app keeps in front of its own: so often the user can go back without a tap in between. */
const GUARDS = 6;

/**
 * The browser's back button, and with it the phone's, closes the top layer. Each press takes one of the guards; the next tap
 * puts them back, since browsers skip entries that were added without a tap.
 */
export function useBackButton(transitions: Transitions) {
  useEffect(() => {
    const guardsLeft = (): number => history.state?.guard ?? 0;
    let last = guardsLeft();
    const addGuards = (count: number) => {
      for (last = guardsLeft(); last < count; ) history.pushState({ guard: ++last }, "");
    };
    const onPop = (event: PopStateEvent) => {
      const isBack = guardsLeft() < last;
      last = guardsLeft();
      if (!isBack) return;
      if (transitions.goBack(event)) addGuards(1);
      else history.go(-1 - last);
    };
    const onTap = () => addGuards(GUARDS);
    addEventListener("popstate", onPop);
    addEventListener("click", onTap, true);
    return () => {
      removeEventListener("popstate", onPop);
      removeEventListener("click", onTap, true);
    };
  }, [transitions]);
}
