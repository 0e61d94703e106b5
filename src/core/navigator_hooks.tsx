import { type ComponentProps, type ComponentType, createContext, useContext, useEffect } from "react";
import type { Binding, Layer, LogicClass } from "./layer";

export const LayerContext = createContext<Layer | null>(null);

/** The page, sheet or dialog that the view stands in; of a page with arguments, `useLayer<PageOf<"/name">>()`. */
export function useLayer<L extends Layer = Layer>(): L {
  const layer = useContext(LayerContext);
  if (!layer) throw new Error("This view stands in no layer");
  return layer as L;
}

/** The logic of the page that the view stands in. */
export const useLogic = <T extends object>(type: LogicClass<T>): T => useLayer().use(type);

/** What a page's file exports for its route: the view, and the logics that it uses. */
export const binding = (view: ComponentType, ...logics: LogicClass[]): Binding => ({ view, logics });

/** The heading by which a screen reader names a sheet or a dialog. */
export const LayerTitle = (props: ComponentProps<"h2">) => <h2 {...props} id={useLayer().titleId} />;

/** While the view is mounted, the back key first calls `handler`: true when that has closed something, a panel say. */
export function useBackHandler(handler: () => boolean) {
  const layer = useLayer();
  useEffect(() => layer.addBackHandler(handler), [layer, handler]);
}
