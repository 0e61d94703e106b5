import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect, useRef } from "react";
import { navigator } from "@/core/navigator";
import { useLayer } from "@/core/navigator_hooks";

export const VelmoraDialogDropDown = {
  /**
   * A panel that hangs under a header or beside an icon; it comes and goes at once. It places itself by its margins,
   * closes itself with `useLayer().close(value)`, and a tap beside it or the back key closes it with null.
   */
  show: <T,>(panel: ReactNode): Promise<T | null> => navigator.openDialog<T>(<Screen>{panel}</Screen>),
};

/** Fills the dialog's whole layer, so that margins count from the screen's corner. */
const Screen = observer(({ children }: { children: ReactNode }) => {
  const layer = useLayer();
  const screen = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The dialog around it has just begun to rise.
    const popup = screen.current?.parentElement;
    for (const part of [popup, popup?.parentElement]) for (const rise of part?.getAnimations() ?? []) rise.finish();
  }, []);
  if (!layer.isOpen) return null;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a keyboard closes it with Escape
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      ref={screen}
      className="h-[calc(100*var(--seen))] w-375 overflow-hidden"
      onClick={({ target, currentTarget }) => target === currentTarget && layer.close()}
    >
      {children}
    </div>
  );
});
