import { EnvConfig } from "@/globalconfig/environments/env_config";
import { imClient } from "../im/im_client";
import { Signalled } from "../im/im_events";
import { Speaker } from "./speaker";

/** What the app asks of the hosted voice service: the two of a chat hear each other in a channel of its name. */
export interface VoiceChannel {
  setMicrophone(isOn: boolean): void;
  setSpeaker(isOn: boolean): void;
  leave(): void;
}

export interface ChannelEvents {
  /** The two hear each other, at first or again. */
  joined(): void;
  /** They don't for now. */
  lost(): void;
  /** The other one has gone, or can't be reached any more. */
  left(): void;
}

type Signal =
  { join: true } | { left: true } | { description: RTCSessionDescriptionInit } | { candidate: RTCIceCandidateInit };

/** How often somebody who has come later knocks. */
const KNOCK = 1000;
/** A line that comes back by then was only a tunnel. */
const TUNNEL = 10_000;
/** Held to the ear a phone is quieter. A browser can't choose the speaker, only how loud it is. */
const AT_THE_EAR = 0.3;

/**
 * Speaks from browser to browser; the message service's line carries what the two need to find each other. Who is there
 * first (the caller) answers the other's knocking with an offer.
 */
export async function joinVoiceChannel(
  channel: string,
  isFirst: boolean,
  events: ChannelEvents,
): Promise<VoiceChannel> {
  const peer = new RTCPeerConnection({ iceServers: EnvConfig.current.iceServers }); // who has none needs no microphone
  const audio = { echoCancellation: true, noiseSuppression: true, autoGainControl: true };
  const microphone = await navigator.mediaDevices.getUserMedia({ audio }).catch((error) => {
    peer.close();
    throw error;
  });
  const speaker = new Speaker();
  const say = (signal: Signal) => imClient.signal(channel, signal);
  let tunnel: ReturnType<typeof setTimeout> | undefined;

  for (const track of microphone.getTracks()) peer.addTrack(track, microphone);
  peer.ontrack = ({ streams }) => speaker.play(streams[0] ?? null);
  peer.onicecandidate = ({ candidate }) => candidate && say({ candidate: candidate.toJSON() });
  peer.onconnectionstatechange = () => {
    clearTimeout(tunnel);
    if (peer.connectionState === "connected") events.joined();
    else if (peer.connectionState === "failed") events.left();
    else if (peer.connectionState === "disconnected") {
      events.lost();
      tunnel = setTimeout(events.left, TUNNEL);
    }
  };

  /** One that got lost with the line is told again, with all the ways that have been found since. */
  const describe = async (kind: "createOffer" | "createAnswer") => {
    if (peer.signalingState !== "have-local-offer") await peer.setLocalDescription(await peer[kind]());
    say({ description: peer.localDescription!.toJSON() });
  };
  const hear = async (signal: Signal) => {
    if ("left" in signal) events.left();
    else if ("candidate" in signal) await peer.addIceCandidate(signal.candidate);
    else if ("join" in signal) {
      if (isFirst && !peer.remoteDescription) await describe("createOffer");
    } else {
      await peer.setRemoteDescription(signal.description);
      if (signal.description.type === "offer") await describe("createAnswer");
    }
  };
  const isConnected = () => peer.connectionState === "connected";
  const knocking = isFirst ? undefined : setInterval(() => isConnected() || say({ join: true }), KNOCK);
  if (!isFirst) say({ join: true });
  let last: Promise<unknown> = Promise.resolve(); // each signal builds on the one before
  const end = imClient.events.on(Signalled, (told) => {
    if (told.channel === channel) last = last.then(() => hear(told.data as Signal)).catch(() => {});
  });

  return {
    setMicrophone(isOn) {
      for (const track of microphone.getTracks()) track.enabled = isOn;
    },
    setSpeaker(isOn) {
      speaker.turn(isOn ? 1 : AT_THE_EAR);
    },
    leave() {
      clearInterval(knocking);
      clearTimeout(tunnel);
      end();
      if (peer.remoteDescription) say({ left: true });
      peer.onconnectionstatechange = null;
      peer.close();
      for (const track of microphone.getTracks()) track.stop();
      speaker.off();
    },
  };
}
