import { type CSSProperties, useLayoutEffect, useRef, useState } from "react";

/** The first lines of a text, and the rest when it is asked for. */
export function FoldedText({ text, lines = 3 }: { text: string; lines?: number }) {
  const paragraph = useRef<HTMLParagraphElement>(null);
  const [isLong, setLong] = useState(false);
  const [isOpen, setOpen] = useState(false);
  useLayoutEffect(() => {
    const folded = paragraph.current;
    if (folded) setLong(folded.scrollHeight > folded.clientHeight + 1);
  }, [text, isOpen]);

  const link = (
    <button
      type="button"
      className={`relative text-[#B5B7C0] before:absolute before:-inset-10 ${isOpen ? "ml-6" : "float-right clear-both ml-6"}`}
      onClick={() => setOpen(!isOpen)}
    >
      {isOpen ? "收起" : "查看更多"}
    </button>
  );
  if (isOpen) {
    return (
      <p className="leading-22 whitespace-pre-line">
        {text}
        {link}
      </p>
    );
  }
  // An invisible post keeps the link on the last line. Empty lines would leave little to be read.
  const post = "before:float-right before:h-[calc((var(--lines)-0.98)*1lh)] before:content-['']";
  return (
    <p
      ref={paragraph}
      className={`line-clamp-(--lines) leading-22 whitespace-pre-line ${isLong ? post : ""}`}
      style={{ "--lines": lines } as CSSProperties}
    >
      {isLong && link}
      {text.replace(/\n\s+/g, "\n")}
    </p>
  );
}
