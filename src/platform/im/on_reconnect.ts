import { device } from "../device/device";
import { imClient } from "./im_client";
import { Reconnected, ServerReached } from "./im_events";

/**
 * Calls when the server can be reached again, whether the phone had lost its network or the line alone was gone; returns what
 * ends that. Where no line gets through it calls whenever the server has answered.
 */
export function onReconnect(listener: () => void): () => void {
  const signs = [device.onConnected(listener)];
  for (const sign of [Reconnected, ServerReached]) signs.push(imClient.events.on(sign, listener));
  return () => {
    for (const forget of signs) forget();
  };
}
