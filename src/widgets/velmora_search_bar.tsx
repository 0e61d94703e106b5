/*
 * Draws a search bar in one of two forms. Normally it is a controlled text input whose text lives
 * with the owner: typing and the clear button both go through `onChange`, and the bar changes when
 * a new `value` comes back. With `readOnly` it is a button that looks like the bar and only
 * reports the tap.
 */
import { CircleX } from "lucide-react";
import type { MouseEvent, ReactNode, Ref } from "react";
import { VelmoraImage } from "./velmora_image";
import { TextInput } from "./velmora_text_field";

interface SearchBarProps {
  hintText: string;
  value?: string;
  onChange?: (value: string) => void;
  onSubmitted?: (value: string) => void;
  autoFocus?: boolean;
  focusNode?: Ref<HTMLInputElement | HTMLTextAreaElement>;
  /** Stands before the search icon. */
  leading?: ReactNode;
  /** Only opens something: the bar is a button that runs `onTapSearch`. */
  readOnly?: boolean;
  onTapSearch?: () => void;
  /**
   * Also outlines the cross in the clear button, so that it looks cut out of the disc.
   */
  searchBarColor?: string;
}

/** Every search takes as much. */
const LONGEST = 50;

export function VelmoraSearchBar({
  hintText,
  value = "",
  onChange = () => {},
  onSubmitted,
  autoFocus,
  focusNode,
  leading,
  readOnly = false,
  onTapSearch,
  searchBarColor = "var(--color-ground)",
}: SearchBarProps) {
  // The `search` landmark is only for the form that can be typed in; the other merely holds a
  // button.
  const Bar = readOnly ? "div" : "search";
  // The input is pulled 14 to the left, beneath this icon, and its padding of 23 leaves 9 between
  // icon and text. Ignoring the pointer lets a tap on the icon reach the input.
  const icon = (
    <VelmoraImage source="assets/images/search.svg" width={14} height={14} className="pointer-events-none" />
  );
  return (
    <Bar
      className="group relative flex h-34 w-full min-w-0 items-center rounded-34 px-14 text-13"
      style={{ background: searchBarColor }}
    >
      {leading && <div className="relative z-10 shrink-0">{leading}</div>}
      {readOnly ? (
        <button
          type="button"
          className="flex min-w-0 items-center presses-card before:rounded-34"
          onClick={() => onTapSearch?.()}
        >
          {icon}
          <span className="truncate pl-8 text-ink-faint">{hintText}</span>
        </button>
      ) : (
        <>
          {icon}
          <TextInput
            ref={focusNode}
            type="search"
            enterKeyHint="search"
            autoComplete="off"
            value={value}
            onChange={onChange}
            onSubmitted={onSubmitted}
            maxLength={LONGEST}
            autoFocus={autoFocus}
            placeholder={hintText}
            aria-label={hintText}
            className="-ml-14 h-full min-w-0 flex-1 appearance-none bg-transparent pr-7 pl-23 [&::-webkit-search-cancel-button]:hidden"
          />
          {value && (
            <button
              type="button"
              aria-label="清空"
              className="invisible relative text-[#C0C0C0] group-focus-within:visible before:absolute before:-inset-10"
              onMouseDown={keepFocus}
              onClick={() => onChange("")}
            >
              <CircleX className="size-16 fill-current" stroke={searchBarColor} />
            </button>
          )}
        </>
      )}
    </Bar>
  );
}

/**
 * Pressing the clear button would otherwise take the focus from the input. The button is visible
 * only while the focus is within the bar, and typing can go on after clearing.
 */
const keepFocus = (event: MouseEvent) => event.preventDefault();
