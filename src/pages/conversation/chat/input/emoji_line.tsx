import { type ClipboardEvent, type RefObject, useEffect, useLayoutEffect } from "react";
import faces from "@/assets/chat/faces/faces.woff2";
import { device } from "@/platform/device/device";
import { TextInput, type TextInputProps } from "@/widgets/velmora_text_field";
import { toCodes, toFaces } from "./emoji";

let isFontAsked = false;
/** Not by a style: a font that one names is never asked for again once it did not come. */
async function fetchFont() {
  if (isFontAsked) return;
  isFontAsked = true;
  try {
    const font = new FontFace("faces", `url("${faces}")`, { unicodeRange: "U+E100-E120" });
    document.fonts.add(await font.load());
  } catch {
    isFontAsked = false;
  }
}

type Field = HTMLInputElement | HTMLTextAreaElement;

/** More lines scroll. */
const MOST_LINES = 5;

interface EmojiLineProps extends TextInputProps {
  ref: RefObject<Field | null>;
}

/**
 * A line of text that shows emoji as pictures while it is typed. Its owner knows them by their names. At a computer Shift+Enter
 * begins another line.
 */
export function EmojiLine({ value, onChange, className = "", ref, ...field }: EmojiLineProps) {
  const text = toFaces(value);
  useEffect(() => void fetchFont(), [text]); // each change is another chance
  // What comes from elsewhere is put at the end.
  useLayoutEffect(() => {
    const { current: line } = ref;
    if (line && text && line !== document.activeElement) line.scrollLeft = line.scrollWidth;
  }, [text, ref]);

  const take = (typed: string) => {
    onChange(toCodes(typed));
    const shown = toFaces(typed);
    if (shown === typed) return;
    // Brackets that the keyboard had set as a pair have closed around a name.
    let at = 0;
    while (shown[at] === typed[at]) at++;
    ref.current!.value = shown;
    ref.current!.setSelectionRange(at + 1, at + 1);
  };
  return (
    <TextInput
      {...field}
      ref={ref}
      value={text}
      onChange={take}
      filter={toFaces}
      isMultiline={device.hasMouse}
      rows={Math.min(text.split("\n").length, MOST_LINES)}
      onCopy={copyNames}
      onCut={copyNames}
      className={`[font-family:faces,var(--font-sans)] ${className}`}
    />
  );
}

/** Elsewhere nobody has the font. */
function copyNames(event: ClipboardEvent<Field>) {
  const { value, selectionStart, selectionEnd } = event.currentTarget;
  event.clipboardData.setData("text/plain", toCodes(value.slice(selectionStart ?? 0, selectionEnd ?? 0)));
  event.preventDefault();
  if (event.type === "cut") document.execCommand("delete"); // as if typed, so that it can be undone
}
