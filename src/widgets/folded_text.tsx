import { type ComponentType, type CSSProperties, useLayoutEffect, useRef, useState } from "react";

interface FoldedTextProps {
  text: string;
  lines?: number;
  /** Draws what is shown of it. */
  Text?: ComponentType<{ text: string }>;
}

const Plain = ({ text }: { text: string }) => text;

/** The first lines of a text, and the rest when it is asked for. */
export const FoldedText = (props: FoldedTextProps) => <Folded key={props.text} {...props} />;

/** It is measured before it has its link, which would reach beyond any text: another one begins anew. */
function Folded({ text, lines = 3, Text = Plain }: FoldedTextProps) {
  const paragraph = useRef<HTMLParagraphElement>(null);
  const [isLong, setLong] = useState(false);
  const [isOpen, setOpen] = useState(false);
  useLayoutEffect(() => {
    const folded = paragraph.current; // none where it stands open as its page is seen again
    if (folded) setLong(folded.scrollHeight > folded.clientHeight + 1);
  }, []);

  const link = (
    <button
      type="button"
      className="relative ml-6 text-[#B5B7C0] print:hidden before:absolute before:-inset-10"
      onClick={() => setOpen(!isOpen)}
    >
      {isOpen ? "收起" : "查看更多"}
    </button>
  );
  if (isOpen) {
    return (
      <p className="leading-22 whitespace-pre-line">
        <Text text={text} />
        {link}
      </p>
    );
  }
  // An invisible post keeps the link on the last line, and the text flows around both: `line-clamp` would do less, as WebKit
  // lets nothing float in it. Empty lines would leave little to be read.
  const post = "before:float-right before:h-[calc((var(--lines)-0.98)*1lh)] before:content-[''] print:before:hidden";
  return (
    <p
      ref={paragraph}
      className={`flow-root max-h-[calc(var(--lines)*1lh)] overflow-clip leading-22 text-wrap whitespace-pre-line print:max-h-none ${isLong ? post : ""}`}
      style={{ "--lines": lines } as CSSProperties}
    >
      {isLong && (
        <span className="float-right clear-both print:hidden">
          <span aria-hidden="true">…</span>
          {link}
        </span>
      )}
      <Text text={text.replace(/\n\s+/g, "\n")} />
    </p>
  );
}
