/*
 * Draws a sheet as soon as the module with its frame has arrived, and nothing until then. The
 * fetched component is kept in one `Loaded` for the whole module, so later sheets find it there at
 * once. Observing its value is what renders a waiting sheet again.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Loaded } from "@/core/loaded";
import { withTimeout } from "@/core/navigator";
import { taskFeedback } from "@/core/task";
import type { FrameProps } from "@/core/transitions";
import { LayerContent } from "./layer_content";

const script = new Loaded(async () => (await withTimeout(import("./sheet_frame"))).SheetFrame);
let loading: Promise<void> | null = null;

/** Lazy loading: the library behind sheets comes after the first screen, or with the first sheet. */
export const loadSheetFrame = () => {
  // Callers during a load share its promise. It is forgotten afterwards, so that a failed load can
  // be tried again.
  loading ??= script.load().finally(() => {
    loading = null;
  });
  return loading;
};

export const LazySheetFrame = observer(({ layer, transitions }: FrameProps) => {
  const Frame = script.value;
  useEffect(() => {
    if (Frame) return;
    const hide = taskFeedback.busy("");
    void loadSheetFrame().then(() => {
      // `load()` settles after a failure too, so a missing value is the sign of one.
      if (script.value) return;
      transitions.navigator.onFailed(new Error("The frame of the sheets did not come"));
      layer.close();
    });
    return hide;
  }, [layer, transitions, Frame]);
  return (
    Frame &&
    layer.content && (
      <Frame layer={layer} transitions={transitions}>
        <LayerContent layer={layer} transitions={transitions}>
          {layer.content}
        </LayerContent>
      </Frame>
    )
  );
});
