/*
 * Renders the layers that one `Transitions` object lists in `drawn`, so a frame stands for as long
 * as its layer is listed there. The back button goes through that object, Escape straight to the
 * navigator. A timer loads the sheet's frame ahead of its first use.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { useBackButton, useEscape } from "./back_button";
import { DialogFrame } from "./frames/dialog_frame";
import { LazySheetFrame, loadSheetFrame } from "./frames/lazy_sheet_frame";
import { PageFrame } from "./frames/page_frame";
import type { Navigator } from "./navigator";
import { Transitions } from "./transitions";

/** In milliseconds: by then the first screen stands. */
const SPARE_TIME = 2000;

/** Draws all layers, each in its frame. */
export const NavigatorView = observer(({ navigator }: { navigator: Navigator }) => {
  const [transitions] = useState(() => new Transitions(navigator));
  useEffect(() => transitions.follow(), [transitions]);
  useEffect(() => void setTimeout(loadSheetFrame, SPARE_TIME), []);
  useBackButton(transitions);
  useEscape(navigator);
  return (
    <>
      <div className="absolute inset-0" style={{ zIndex: transitions.shield }} />
      {transitions.drawn.map((layer) => {
        // A page can be listed before its `binding` is there; it gets no frame until then.
        if (layer.kind === "page" && !layer.binding) return null;
        const Frame = { page: PageFrame, dialog: DialogFrame, sheet: LazySheetFrame }[layer.kind];
        return <Frame key={layer.id} layer={layer} transitions={transitions} />;
      })}
    </>
  );
});
