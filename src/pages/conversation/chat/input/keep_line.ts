import type { MouseEvent } from "react";
import { device } from "@/platform/device/device";

/** At a computer the keys go on to write in the line, and Enter to send it, while buttons beside it are clicked. */
export function keepLine(event: MouseEvent) {
  if (device.hasMouse && (event.target as Element).closest("button")) event.preventDefault();
}
