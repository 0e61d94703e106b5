import { observer } from "mobx-react-lite";
import type { PropsWithChildren } from "react";
import { ErrorBoundary } from "@/core/error_boundary";
import { LayerContext } from "@/core/navigator_hooks";
import type { FrameProps } from "@/core/transitions";

/** What a layer shows. An error in it leaves the other layers alone. */
export const LayerContent = observer(({ layer, transitions, children }: PropsWithChildren<FrameProps>) => {
  const Broken = transitions.navigator.broken;
  return (
    <LayerContext value={layer}>
      {layer.failure === null ? (
        <ErrorBoundary onError={layer.fail}>{children}</ErrorBoundary>
      ) : (
        <Broken layer={layer} />
      )}
    </LayerContext>
  );
});
