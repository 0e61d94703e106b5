import { type ReactNode, useEffect, useRef } from "react";

export enum MarqueeDirection {
  forward = "forward",
  backward = "backward",
  forwardAndBackward = "forwardAndBackward",
}

interface MarqueeProps {
  direction?: MarqueeDirection;
  isVertical?: boolean;
  className?: string;
  children: ReactNode;
}

const RUN = 10_000;
const REST = 1_000;

/**
 * Scrolls what does not fit past its slot, without end; what fits stands still. Who wants no movement scrolls it by hand. A
 * vertical one needs a height.
 */
export function Marquee({
  direction = MarqueeDirection.forward,
  isVertical = false,
  className = "",
  children,
}: MarqueeProps) {
  const content = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (matchMedia("(prefers-reduced-motion: reduce)").matches) return;
    const start = { transform: "translate(0)" };
    // The slot's size less the content's own: CSS follows when either changes.
    const end = {
      transform: isVertical ? "translateY(min(0px, 100cqh - 100%))" : "translateX(min(0px, 100cqw - 100%))",
    };
    const [from, to] = direction === MarqueeDirection.backward ? [end, start] : [start, end];
    const isReturning = direction === MarqueeDirection.forwardAndBackward;
    const duration = (RUN + REST) * (isReturning ? 2 : 1);
    const arrived = { ...to, offset: RUN / duration };
    const left = { ...to, offset: (RUN + REST) / duration };
    const back = { ...from, offset: 1 - REST / duration };
    const running = content.current!.animate(isReturning ? [from, arrived, left, back, from] : [from, arrived, to], {
      duration,
      iterations: Number.POSITIVE_INFINITY,
    });
    return () => running.cancel();
  }, [direction, isVertical]);
  return (
    <div
      className={`no-scrollbar overflow-hidden motion-reduce:overflow-auto ${isVertical ? "h-full [container-type:size]" : "min-w-0 flex-1 [container-type:inline-size]"} ${className}`}
    >
      <div ref={content} className={isVertical ? "" : "w-max whitespace-nowrap"}>
        {children}
      </div>
    </div>
  );
}
