import type { ReactNode } from "react";
import { unit } from "./unit";
import { VelmoraImage } from "./velmora_image";

export enum NoDataType {
  NO_DATA = "NO_DATA",
  /** A search without results. */
  NO_SEAERCH_DATA = "NO_SEAERCH_DATA",
}

interface NoDataProps {
  title: string;
  subtitle?: string;
  type?: NoDataType;
  titleSize?: number;
  titleColor?: string;
  children?: ReactNode;
}

/** What stands where there is nothing to show. */
export function NoDataWidget({
  title,
  type = NoDataType.NO_DATA,
  subtitle = type === NoDataType.NO_DATA ? "" : "换个搜索条件试试吧",
  titleSize = 16,
  titleColor = "#333333",
  children,
}: NoDataProps) {
  const picture = type === NoDataType.NO_DATA ? "no_data_2" : "search_no_data";
  return (
    <div className="flex h-full flex-col items-center justify-center pb-100 text-center">
      <VelmoraImage source={`assets/images/${picture}.svg`} />
      <p style={{ fontSize: unit(titleSize), color: titleColor }}>{title}</p>
      <p className="min-h-18 text-13 text-ink-faint">{subtitle}</p>
      {children}
    </div>
  );
}

/** The empty view of a list, 50 below its top. */
export const EmptyList = () => (
  <div className="pt-50">
    <NoDataWidget title="暂无数据" titleSize={13} titleColor="#666666" />
  </div>
);

/** Says that nothing could be loaded, and offers another try. */
export const FailedList = ({ message, onRetry }: { message: string; onRetry: () => void }) => (
  <div className="pt-50">
    <NoDataWidget title={message || "加载失败"} titleSize={13} titleColor="#666666">
      <button
        type="button"
        className="mt-6 h-34 rounded-34 border border-brand px-24 text-13 text-brand active:opacity-70"
        onClick={() => onRetry()}
      >
        重新加载
      </button>
    </NoDataWidget>
  </div>
);
