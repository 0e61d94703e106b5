import { device } from "../device/device";
import { imClient } from "./im_client";
import { Reconnected, ServerReached } from "./im_events";

/** Calls when the server can be reached again (online event, or a new socket). Returns what unsubscribes. */
export function onReconnect(listener: () => void): () => void {
  const cleanups = [device.onConnected(listener)];
  for (const event of [Reconnected, ServerReached]) cleanups.push(imClient.events.on(event, listener));
  return () => {
    for (const cleanup of cleanups) cleanup();
  };
}
