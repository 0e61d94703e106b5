import type { RefObject } from "react";

/** The page, sheet or dialog that an element stands in, where what floats beside it belongs too. */
export const layerOf = (element: RefObject<HTMLElement | null>): RefObject<HTMLElement | null> => ({
  get current() {
    return element.current?.closest<HTMLElement>("[data-page], [role=dialog]") ?? document.getElementById("phone");
  },
});
