import { observer } from "mobx-react-lite";
import { type ComponentType, type ReactNode, useEffect } from "react";
import { Loaded } from "@/core/loaded";
import { withTimeout } from "@/core/navigator";
import { Spinner } from "@/core/spinner";
import { FailedLine, FailedList } from "./no_data_widget";

interface LoadedViewProps<T> {
  of: Loaded<T>;
  /** For a part of a page: the error takes one line. */
  isPart?: boolean;
  /** In place of the loading sign (a skeleton, say). */
  waiting?: ReactNode;
  /** Shown above the loading sign or error: what is known already. */
  known?: ReactNode;
  /** Reloads whenever it is shown again. */
  isLive?: boolean;
  /** To reload several at once. */
  onRetry?: () => void;
  children: (value: NonNullable<T>) => ReactNode;
}

/** Shows a `Loaded`, and loads it when first shown: loading sign, error with retry, or the value. */
export const LoadedView = observer(
  <T,>({ of, isPart = false, waiting, known, isLive = false, onRetry = of.load, children }: LoadedViewProps<T>) => {
    const { value, state, message, isFinal } = of;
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
    if (!isPart && !known) return <FailedList message={message} isFinal={isFinal} onRetry={onRetry} />;
    return (
      <>
        {known}
        <div className="m-auto">
          <FailedLine message={message} isFinal={isFinal} onRetry={onRetry} />
        </div>
      </>
    );
  },
);

/** As `React.lazy`, with loading sign and retry. `prepare` loads the script ahead of time. */
export function lazyTab(fetch: () => Promise<ComponentType>) {
  const script = new Loaded(() => withTimeout(fetch()));
  const Late = () => <LoadedView of={script}>{(View) => <View />}</LoadedView>;
  return Object.assign(Late, { prepare: () => void script.known().catch(() => {}) });
}

const Waiting = () => (
  <span className="m-auto animate-late text-ink-faint" role="status" aria-label="加载中">
    <Spinner className="size-20" />
  </span>
);
