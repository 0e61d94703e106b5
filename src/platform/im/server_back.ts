import { device } from "../device/device";
import { imClient } from "./im_client";
import { LineRestored } from "./im_events";

/**
 * Calls when the server can be reached again, whether the phone had lost its network or the line alone was gone; returns what
 * ends that.
 */
export function onServerBack(listener: () => void): () => void {
  const signs = [device.onConnected(listener), imClient.events.on(LineRestored, listener)];
  return () => {
    for (const forget of signs) forget();
  };
}
