import { observer } from "mobx-react-lite";
import { type ComponentType, type ReactNode, useEffect } from "react";
import { Loaded } from "@/core/loaded";
import { withTimeout } from "@/core/navigator";
import { Spinner } from "@/core/spinner";
import { FailedLine, FailedList } from "./no_data_widget";

interface LoadedViewProps<T> {
  of: Loaded<T>;
  /** Part of a page: the failure then takes one line. */
  isPart?: boolean;
  /** Stands there until the first answer, in place of the sign of waiting. */
  waiting?: ReactNode;
  /** What is known of it before: it stands above the sign of waiting, and above that of a failure. */
  known?: ReactNode;
  /** Asked for anew whenever it comes to sight again. */
  isLive?: boolean;
  /** For several that are asked for again together. */
  onRetry?: () => void;
  children: (value: NonNullable<T>) => ReactNode;
}

/** The one view of a `Loaded`: asks for it when it comes to sight, says when that fails, and offers another try. */
export const LoadedView = observer(
  <T,>({ of, isPart = false, waiting, known, isLive = false, onRetry = of.load, children }: LoadedViewProps<T>) => {
    const { value, state, message } = of;
    useEffect(() => {
      if (of.state === "idle" || (isLive && of.state !== "loading")) void of.load();
    }, [of, isLive]);
    if (value !== null && value !== undefined) return children(value);
    if (state !== "failed")
      return (
        <>
          {known}
          {waiting ?? <Waiting />}
        </>
      );
    if (!isPart && !known) return <FailedList message={message} onRetry={onRetry} />;
    return (
      <>
        {known}
        <div className="m-auto">
          <FailedLine message={message} onRetry={onRetry} />
        </div>
      </>
    );
  },
);

/** A view with a script of its own, which is fetched when the view is first seen, or ahead: then its first picture is whole. */
export function lazyTab(fetch: () => Promise<ComponentType>) {
  const script = new Loaded(() => withTimeout(fetch()));
  const Late = () => <LoadedView of={script}>{(View) => <View />}</LoadedView>;
  return Object.assign(Late, { prepare: () => void script.known().catch(() => {}) });
}

/** The sign of waiting, in the middle of what room is left. */
const Waiting = () => (
  <span className="m-auto animate-late text-ink-faint" role="status" aria-label="加载中">
    <Spinner className="size-20" />
  </span>
);
