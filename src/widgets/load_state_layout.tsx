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

/** Lays over its content what the load state has to say. */
export const LoadStateLayout = ({ state, emptyWidget = <EmptyList />, height, onRetry, children }: LayoutProps) => (
  <div className="relative flex min-h-0 w-full flex-1 flex-col" style={{ height: unitOr(height) }}>
    {children}
    {state === LoadState.Empty && <div className="absolute inset-0">{emptyWidget}</div>}
    {state === LoadState.Error && onRetry && (
      <div className="absolute inset-0">
        <FailedList message="" onRetry={onRetry} />
      </div>
    )}
  </div>
);
