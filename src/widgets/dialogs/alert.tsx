import type { ReactNode } from "react";
import { S } from "@/common/l10n";
import { LayerTitle, useLayer } from "@/core/navigator_hooks";
import { unit } from "../unit";
import { Words } from "../words";

export interface AlertOptions {
  title?: string;
  titleTopSpace?: number;
  content?: string;
  /** Takes the place of `content`. */
  contentWidget?: ReactNode;
  okText?: string;
  /** The same as `cancelColor` where neither answer is to be suggested. */
  okColor?: string;
  cancelText?: string;
  cancelColor?: string;
  isShowCancel?: boolean;
  /** The back key closes it in any case. */
  dismissOnTouchOutside?: boolean;
}

/** In characters: a longer text runs like print, a shorter one stands in balanced lines. */
const SHORT = 54;

/** The one box that asks: title, text and up to two answers. It stands above the middle, by 0.3 of the room it has. */
export function Alert({
  title,
  titleTopSpace = 0,
  content = "",
  contentWidget,
  okText = S.current.agree,
  okColor = "#037AFF",
  cancelText = S.current.refuse,
  cancelColor = "var(--color-ink)",
  isShowCancel = true,
  dismissOnTouchOutside = false,
}: AlertOptions) {
  const layer = useLayer();
  return (
    <div className="relative w-300 [translate:0_calc(15%-15*var(--seen))]">
      {/* Takes the taps beside the box, which would close any dialog. */}
      <div
        className="absolute -inset-[calc(100*var(--seen))]"
        aria-hidden="true"
        onClick={() => dismissOnTouchOutside && layer.close()}
      />
      <div className="relative flex max-h-[calc(90*var(--seen))] flex-col overflow-hidden rounded-12 bg-white text-center">
        {title && (
          <LayerTitle
            className="border-b border-[#979797]/40 px-20 py-14 text-18 font-semibold whitespace-pre-line"
            style={{ paddingTop: unit(14 + titleTopSpace) }}
          >
            <Words>{title}</Words>
          </LayerTitle>
        )}
        <div
          id={title ? undefined : layer.titleId}
          className="min-h-0 scrolls-y px-20 py-20 text-14 leading-21 text-ink-soft"
        >
          {contentWidget ??
            (content.length > SHORT ? <p className="text-justify">{content}</p> : <Words>{content}</Words>)}
        </div>
        <div className="flex h-46 shrink-0 border-t border-[#979797]/40 text-14">
          {isShowCancel && (
            <button
              type="button"
              className="flex-1 border-r border-[#979797]/40 presses-row"
              style={{ color: cancelColor }}
              onClick={() => layer.close(false)}
            >
              {cancelText}
            </button>
          )}
          <button
            type="button"
            className={`flex-1 presses-row ${okColor === cancelColor ? "" : "font-semibold"}`}
            style={{ color: okColor }}
            onClick={() => layer.close(true)}
          >
            {okText}
          </button>
        </div>
      </div>
    </div>
  );
}

/** The grey text of an explanation; it scrolls when it does not fit. */
export const Explanation = ({ children }: { children: ReactNode }) => (
  <div className="max-h-320 scrolls-y text-justify text-14 leading-21 whitespace-pre-wrap text-ink-faint">
    {children}
  </div>
);
