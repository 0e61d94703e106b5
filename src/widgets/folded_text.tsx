import { useLayoutEffect, useRef, useState } from "react";

/** Three lines of a text, and the rest when it is asked for. */
export function FoldedText({ text }: { text: string }) {
  const paragraph = useRef<HTMLParagraphElement>(null);
  const [isLong, setLong] = useState(false);
  const [isOpen, setOpen] = useState(false);
  useLayoutEffect(() => {
    const folded = paragraph.current;
    if (folded) setLong(folded.scrollHeight > folded.clientHeight + 1);
  }, [text]);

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
  // An invisible post, two lines high, keeps the link on the third. Empty lines would leave little to be read.
  return (
    <p
      ref={paragraph}
      className="line-clamp-3 leading-22 whitespace-pre-line before:float-right before:h-[2.02lh] before:content-['']"
    >
      {isLong && link}
      {text.replace(/\n\s+/g, "\n")}
    </p>
  );
}
