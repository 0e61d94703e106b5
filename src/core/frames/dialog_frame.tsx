/*
 * Shows a layer as a dialog: fades it in, moves the focus to it, and fades it out once isOpen
 * turns false. Escape and a tap on the backdrop merely call navigator.back(); the frame, as an
 * observer, reacts to the layer's state. The layer is removed after the fade has finished, so its
 * content stays mounted until then.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useLayoutEffect, useRef } from "react";
import { keepFocus } from "@/core/focus";
import { timing } from "@/core/slide";
import type { FrameProps } from "@/core/transitions";
import { bringIntoSight } from "./bring_into_sight";
import { LayerContent } from "./layer_content";

const DURATION = 300;

/** A modal dialog in the middle of the screen. The layers below are out of reach, so it needs no focus trap. */
export const DialogFrame = observer(({ layer, transitions }: FrameProps) => {
  const { navigator } = transitions;
  const frame = useRef<HTMLDivElement>(null);
  const popup = useRef<HTMLDivElement>(null);
  const focusBefore = useRef<ReturnType<typeof keepFocus>>(null);
  const { isOpen } = layer;

  // A layout effect runs before the browser paints, so the dialog is never seen at full opacity
  // before its fade begins.
  useLayoutEffect(() => {
    const forget = transitions.addFrame(layer, frame.current!);
    frame.current!.animate({ opacity: [0, 1] }, timing(DURATION));
    popup.current!.animate({ scale: [0.95, 1] }, timing(DURATION));
    // Must come before the popup takes the focus, or the popup itself would be remembered. If the
    // effect runs again, the first element is kept.
    focusBefore.current ??= keepFocus();
    popup.current!.focus({ preventScroll: true });
    bringIntoSight(popup.current!, "center");
    return forget;
  }, [layer, transitions]);

  useEffect(() => {
    const onKey = ({ key, isComposing }: KeyboardEvent) => {
      // While an input method is composing, Escape belongs to it. With two dialogs open, only the
      // upper one answers.
      if (key === "Escape" && !isComposing && navigator.top === layer) navigator.back();
    };
    addEventListener("keydown", onKey);
    return () => removeEventListener("keydown", onKey);
  }, [layer, navigator]);

  useEffect(() => {
    if (isOpen) return;
    requestAnimationFrame(() => focusBefore.current?.giveBack()); // no longer inert by then
    // Filling forwards holds the opacity at 0 until the layer is removed; otherwise the dialog
    // could flash up again.
    const leaving = frame.current!.animate({ opacity: [1, 0] }, { ...timing(DURATION), fill: "forwards" });
    leaving.onfinish = () => transitions.remove(layer);
  }, [layer, transitions, isOpen]);

  return (
    <div
      ref={frame}
      className={`absolute inset-0 flex items-center justify-center overflow-hidden ${isOpen ? transitions.tapClass(layer) : ""}`}
      style={{ zIndex: layer.id, visibility: transitions.isHidden(layer) ? "hidden" : undefined }}
      inert={navigator.top !== layer}
    >
      <div className="absolute inset-0 bg-black/54" onClick={() => navigator.back()} aria-hidden="true" />
      <div
        ref={popup}
        role="dialog"
        aria-modal="true"
        aria-labelledby={layer.titleId}
        tabIndex={-1}
        className="relative outline-none"
      >
        <LayerContent layer={layer} transitions={transitions}>
          {layer.content}
        </LayerContent>
      </div>
    </div>
  );
});
