import type { ReactNode } from "react";
import { useLayer } from "@/core/navigator_view";
import { S } from "@/generated/l10n";

export interface AlertOptions {
  title?: string;
  titleTopSpace?: number;
  content?: string;
  /** Takes the place of `content`. */
  contentWidget?: ReactNode;
  okText?: string;
  okColor?: string;
  cancelText?: string;
  cancelColor?: string;
  isShowCancel?: boolean;
  dismissOnTouchOutside?: boolean;
}

/** The one box that asks: title, text and up to two answers, a little above the middle. */
export function Alert({
  title,
  titleTopSpace = 0,
  content = "",
  contentWidget,
  okText = S.current.agree,
  okColor = "#037AFF",
  cancelText = S.current.refuse,
  cancelColor = "#333333",
  isShowCancel = true,
}: AlertOptions) {
  const layer = useLayer();
  return (
    <div
      className="-mt-120 w-300 overflow-hidden rounded-12 bg-white text-center"
      role="alertdialog"
      aria-label={title}
    >
      {title && (
        <h2
          className="border-b border-[#979797]/40 px-20 py-14 text-18 font-semibold whitespace-pre-line"
          style={{ paddingTop: `calc(${14 + titleTopSpace} * var(--spacing))` }}
        >
          {title}
        </h2>
      )}
      <div className="px-20 py-20 text-14 leading-21 text-ink-soft">{contentWidget ?? content}</div>
      <div className="flex h-46 border-t border-[#979797]/40 text-14">
        {isShowCancel && (
          <button
            type="button"
            className="flex-1 border-r border-[#979797]/40 active:bg-ground"
            style={{ color: cancelColor }}
            onClick={() => layer.close(false)}
          >
            {cancelText}
          </button>
        )}
        <button
          type="button"
          className="flex-1 font-semibold active:bg-ground"
          style={{ color: okColor }}
          onClick={() => layer.close(true)}
        >
          {okText}
        </button>
      </div>
    </div>
  );
}

/** The grey text of an explanation; it scrolls when it does not fit. */
export const Explanation = ({ children }: { children: ReactNode }) => (
  <div className="max-h-320 scrolls-y text-left text-14 leading-21 whitespace-pre-wrap text-ink-faint">{children}</div>
);
