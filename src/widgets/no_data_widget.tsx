import { type ReactNode, useEffect, useRef } from "react";
import { LOAD_FAILED } from "@/core/task";
import { onReconnect } from "@/platform/im/on_reconnect";
import { unit } from "./unit";
import { VelmoraImage } from "./velmora_image";
import { VelmoraToast } from "./velmora_toast";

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

/** An empty state. */
export function NoDataWidget({
  title,
  type = NoDataType.NO_DATA,
  subtitle = type === NoDataType.NO_DATA ? "" : "换个搜索条件试试吧",
  titleSize = 16,
  titleColor = "var(--color-ink)",
  children,
}: NoDataProps) {
  const picture = type === NoDataType.NO_DATA ? "no_data_2" : "search_no_data";
  return (
    <div className="flex h-full flex-col items-center justify-center pb-100 text-center">
      <VelmoraImage source={`assets/images/${picture}.svg`} width={200} height={150} />
      <p style={{ fontSize: unit(titleSize), color: titleColor }}>{title}</p>
      <p className="min-h-18 text-13 text-ink-faint">{subtitle}</p>
      {children}
    </div>
  );
}

interface ListNoticeProps {
  title: string;
  subtitle?: string;
  button?: string;
  onTap?: () => void;
  /** For dark pages. */
  isWhite?: boolean;
}

/** In place of a list's rows. */
export const ListNotice = ({ title, subtitle, button, onTap, isWhite = false }: ListNoticeProps) => (
  <div className={`pt-50 ${isWhite ? "text-white" : "text-brand"}`}>
    <NoDataWidget
      title={title}
      subtitle={subtitle}
      titleSize={13}
      titleColor={isWhite ? "white" : "var(--color-ink-soft)"}
    >
      {button && (
        <button type="button" className="mt-6 h-34 rounded-34 border px-24 text-13" onClick={() => onTap?.()}>
          {button}
        </button>
      )}
    </NoDataWidget>
  </div>
);

export const EmptyList = () => <ListNotice title="暂无数据" />;

interface FailedProps extends Pick<ListNoticeProps, "isWhite"> {
  /** The error message. */
  message?: string;
  /** Another try can't help: there is no button for it. */
  isFinal?: boolean;
  onRetry: () => void;
  /** Called before it by a tap, but not where the sign retries by itself. */
  onAsked?: () => void;
}

/** For views that show a failed load: retries when the phone is online again, and when the view is shown again. Returns the message. */
export function useFailure(message: string | undefined, onRetry: () => void): string {
  const words = message || LOAD_FAILED;
  useEffect(() => VelmoraToast.yieldTo(words), [words]);
  const retry = useRef(onRetry);
  retry.current = onRetry;
  const wasSeen = useRef(false);
  useEffect(() => {
    if (wasSeen.current) retry.current();
    wasSeen.current = true;
    return onReconnect(() => retry.current());
  }, []);
  return words;
}

/** An error with a retry button. */
export function FailedList({ message, isFinal, onRetry, onAsked, isWhite }: FailedProps) {
  const button = isFinal ? undefined : "重新加载";
  const retry = () => {
    onAsked?.();
    onRetry();
  };
  return <ListNotice title={useFailure(message, onRetry)} button={button} onTap={retry} isWhite={isWhite} />;
}

/** The same in one line. */
export function FailedLine({ message, isFinal, onRetry }: Omit<FailedProps, "isWhite" | "onAsked">) {
  const words = useFailure(message, onRetry);
  if (isFinal) return <p className="px-24 py-12 text-13 text-ink-faint">{words}</p>;
  return (
    <button type="button" className="min-h-44 px-24 text-13 text-ink-faint" onClick={() => onRetry()}>
      {words}，<span className="text-brand">点击重试</span>
    </button>
  );
}
