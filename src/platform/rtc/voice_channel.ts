import { EnvConfig } from "@/globalconfig/environments/env_config";
import { imClient } from "../im/im_client";
import { Signalled } from "../im/im_events";
import { Speaker } from "./speaker";

/** A voice call between two people. */
export interface VoiceChannel {
  setMicrophone(isOn: boolean): void;
  setSpeaker(isOn: boolean): void;
  leave(): void;
}

export interface ChannelEvents {
  /** Connected, or connected again. */
  joined(): void;
  /** Disconnected for now. */
  lost(): void;
  /** The other side has hung up. */
  left(): void;
  /** There is no way to the other side, or none any more. */
  failed(): void;
}

type Signal =
  { join: true } | { left: true } | { description: RTCSessionDescriptionInit } | { candidate: RTCIceCandidateInit };

/** In milliseconds: how often the callee asks for the offer. */
const JOIN_EVERY = 1000;
/** In milliseconds: a connection that is lost for longer has ended. */
const LOST_AFTER = 10_000;
/** The volume without the loudspeaker: browsers can't switch to the earpiece. */
const EARPIECE = 0.3;

/**
 * WebRTC, from browser to browser; the message service carries the signalling. The callee sends "join" until the caller
 * (`isFirst`) answers with an offer.
 */
export async function joinVoiceChannel(
  channel: string,
  isFirst: boolean,
  events: ChannelEvents,
): Promise<VoiceChannel> {
  const peer = new RTCPeerConnection({ iceServers: EnvConfig.current.iceServers }); // before the microphone: it throws where there is no WebRTC
  const audio = { echoCancellation: true, noiseSuppression: true, autoGainControl: true };
  const microphone = await navigator.mediaDevices.getUserMedia({ audio }).catch((error) => {
    peer.close();
    throw error;
  });
  const speaker = new Speaker();
  const say = (signal: Signal) => imClient.signal(channel, signal);
  let lost: ReturnType<typeof setTimeout> | undefined;

  for (const track of microphone.getTracks()) peer.addTrack(track, microphone);
  peer.ontrack = ({ streams }) => speaker.play(streams[0] ?? null);
  peer.onicecandidate = ({ candidate }) => candidate && say({ candidate: candidate.toJSON() });
  peer.onconnectionstatechange = () => {
    clearTimeout(lost);
    if (peer.connectionState === "connected") events.joined();
    else if (peer.connectionState === "failed") events.failed();
    else if (peer.connectionState === "disconnected") {
      events.lost();
      lost = setTimeout(events.failed, LOST_AFTER);
    }
  };

  /** Sends the offer or answer, or the same offer again if it got lost. */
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
  const joining = isFirst ? undefined : setInterval(() => isConnected() || say({ join: true }), JOIN_EVERY);
  if (!isFirst) say({ join: true });
  let last: Promise<unknown> = Promise.resolve(); // signals are handled in order
  const end = imClient.events.on(Signalled, (told) => {
    if (told.channel === channel) last = last.then(() => hear(told.data as Signal)).catch(() => {});
  });

  return {
    setMicrophone(isOn) {
      for (const track of microphone.getTracks()) track.enabled = isOn;
    },
    setSpeaker(isOn) {
      speaker.turn(isOn ? 1 : EARPIECE);
    },
    leave() {
      clearInterval(joining);
      clearTimeout(lost);
      end();
      if (peer.remoteDescription) say({ left: true });
      peer.onconnectionstatechange = null;
      peer.close();
      for (const track of microphone.getTracks()) track.stop();
      speaker.off();
    },
  };
}
