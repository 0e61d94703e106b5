import { observer } from "mobx-react-lite";
import { Activity, createElement, useLayoutEffect, useRef, useState } from "react";
import type { FrameProps } from "@/core/transitions";
import { bringIntoSight } from "./bring_into_sight";
import { LayerContent } from "./layer_content";
import { SwipeBack } from "./swipe_back";

const FIELDS = "input, textarea, [contenteditable]";

/** A page, with its transitions. Hidden pages stay mounted, but their effects stop (`Activity`). */
export const PageFrame = observer(({ layer, transitions }: FrameProps) => {
  const frame = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const forget = transitions.addFrame(layer, frame.current!);
    // Closes the keyboard of the page below. Other elements lose the focus once hidden: now that would cost a layout.
    const focused = document.activeElement as HTMLElement | null;
    if (focused?.matches(FIELDS) && !frame.current!.contains(focused)) focused.blur();
    transitions.enter(layer);
    bringIntoSight(frame.current!.parentElement!, "start"); // the way back is at the upper left
    return forget;
  }, [layer, transitions]);

  const isLeaving = transitions.isLeaving(layer);
  useLayoutEffect(() => {
    if (isLeaving) transitions.leave(layer);
  }, [layer, transitions, isLeaving]);

  const [view] = useState(() => createElement(layer.binding!.view)); // the same element: no render while it moves
  const isHidden = transitions.isHidden(layer);
  return (
    <div
      ref={frame}
      data-page={layer.name}
      role="group"
      aria-labelledby={layer.titleId}
      tabIndex={-1}
      className={`absolute inset-0 overflow-hidden bg-white outline-none shadow-[-8px_0_24px_rgba(0,0,0,0.06)] will-change-transform contain-strict ${transitions.tapClass(layer)}`}
      style={{ zIndex: layer.id, visibility: isHidden ? "hidden" : undefined, background: layer.binding!.ground }}
      inert={transitions.navigator.top?.kind === "dialog"}
    >
      <Activity mode={isHidden ? "hidden" : "visible"}>
        <LayerContent layer={layer} transitions={transitions}>
          {view}
        </LayerContent>
      </Activity>
      {transitions.navigator.layers[0] !== layer && <SwipeBack layer={layer} transitions={transitions} />}
    </div>
  );
});
