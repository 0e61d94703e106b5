import { type ClipboardEvent, type RefObject, useEffect, useLayoutEffect } from "react";
import { TextInput, type TextInputProps } from "@/widgets/velmora_text_field";
import { toCodes, toFaces } from "./emoji";
import "./emoji_font.css";

interface EmojiLineProps extends TextInputProps {
  ref: RefObject<HTMLInputElement | null>;
}

/** A line of text that shows emoji as pictures while it is typed. Its owner knows them by their names. */
export function EmojiLine({ value, onChange, className = "", ref, ...field }: EmojiLineProps) {
  const text = toFaces(value);
  useEffect(() => void document.fonts.load("13px faces", toFaces("[微笑]")), []);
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
      onCopy={copyNames}
      onCut={copyNames}
      className={`shows-faces ${className}`}
    />
  );
}

/** Elsewhere nobody has the font. */
function copyNames(event: ClipboardEvent<HTMLInputElement>) {
  const { value, selectionStart, selectionEnd } = event.currentTarget;
  event.clipboardData.setData("text/plain", toCodes(value.slice(selectionStart ?? 0, selectionEnd ?? 0)));
  event.preventDefault();
  if (event.type === "cut") document.execCommand("delete"); // as if typed, so that it can be undone
}
