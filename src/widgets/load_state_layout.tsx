import type { ReactNode } from "react";
import { EmptyList, FailedList } from "./no_data_widget";
import { unitOr } from "./unit";

/** How the last load of a page went that is no paged list. */
export enum LoadState {
  Loading = "Loading",
  Success = "Success",
  Empty = "Empty",
  Error = "Error",
  NoData = "NoData",
}

interface LayoutProps {
  state: LoadState;
  emptyWidget?: ReactNode;
  height?: number;
  /** With it a failed load says so and offers another try. */
  onRetry?: () => void;
  children: ReactNode;
}

/** Lays over its content what the load state has to say; the content can still be pulled. */
export const LoadStateLayout = ({ state, emptyWidget = <EmptyList />, height, onRetry, children }: LayoutProps) => {
  const said =
    state === LoadState.Empty ? emptyWidget : state === LoadState.Error && onRetry && <FailedList onRetry={onRetry} />;
  return (
    <div
      className={`relative flex w-full flex-col ${height === undefined ? "min-h-0 flex-1" : ""}`}
      style={{ height: unitOr(height) }}
    >
      {children}
      {said && <div className="pointer-events-none absolute inset-0 [&_button]:pointer-events-auto">{said}</div>}
    </div>
  );
};
