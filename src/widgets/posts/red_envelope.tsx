import { useEffect, useRef } from "react";
import { SourceType, VelmoraImage } from "../velmora_image";

/** Where it turns to, in degrees, each way taking 150 ms; then it rests. */
const TURNS = [0, 14, 0, -14, 0, 14, 0, -14, 0];
const TURN = 150;
const EVERY = 3000;

/** The four arcs of something that falls and bounces: until when, in elevenths, around which moment, and how near to the end. */
const ARCS = [
  [4, 0, 0],
  [8, 6, 3 / 4],
  [10, 9, 15 / 16],
  [11, 10.5, 63 / 64],
] as const;
const fall = (time: number) => {
  const [, middle, height] = ARCS.find(([end]) => 11 * time <= end)!;
  return (11 * time - middle) ** 2 / 16 + height;
};

/** Ten pictures for each way. */
const shaking: Keyframe[] = Array.from({ length: 10 * (TURNS.length - 1) + 1 }, (_, at) => {
  const [from = 0, to = 0] = TURNS.slice(Math.floor(at / 10));
  return { transform: `rotate(${from + (to - from) * fall((at % 10) / 10)}deg)` };
});

const envelopes = new Set<HTMLElement>();
let beat: ReturnType<typeof setInterval> | undefined;

const isInSight = (element: HTMLElement) => {
  const { left, right, top, bottom } = element.getBoundingClientRect();
  return right > 0 && left < innerWidth && bottom > 0 && top < innerHeight && !element.closest("[inert]");
};

/** All that are in sight shake together; in between the phone has nothing to draw. */
function shake() {
  if (document.hidden || matchMedia("(prefers-reduced-motion: reduce)").matches) return;
  for (const envelope of [...envelopes].filter(isInSight)) envelope.animate(shaking, (TURNS.length - 1) * TURN);
}

function keepShaking(envelope: HTMLElement) {
  envelopes.add(envelope);
  beat ??= setInterval(shake, EVERY);
  return () => {
    envelopes.delete(envelope);
    if (envelopes.size > 0) return;
    clearInterval(beat);
    beat = undefined;
  };
}

/** Marks a post that pays for coming to the interview. */
export function RedEnvelope() {
  const envelope = useRef<HTMLSpanElement>(null);
  useEffect(() => keepShaking(envelope.current!), []);
  return (
    <span ref={envelope} className="flex shrink-0">
      <VelmoraImage
        source="assets/images/red_packet.png"
        sourceType={SourceType.IMAGE}
        width={15}
        height={18}
        alt="红包岗"
      />
    </span>
  );
}
