import { createElement, type ReactNode, useMemo } from "react";

/** What a recruiter may shape a text with. Of other tags only the text stays; nothing has attributes. */
const SHAPES = new Set(["b", "strong", "i", "em", "u", "p", "div", "br", "ul", "ol", "li"]);

/** A post's duties as typed, with line breaks and simple formatting. */
export const DutyText = ({ text }: { text: string }) => {
  const content = useMemo(() => read(text), [text]);
  return (
    <div className="border-l-2 border-line pl-10 leading-[1.5] whitespace-pre-line [&_ol]:list-decimal [&_ol]:pl-20 [&_ul]:list-disc [&_ul]:pl-20">
      {content}
    </div>
  );
};

/** What an editor may leave in a text; any other "<" is the writer's own: "List<String>", "a<b". */
const TAG =
  /<\/?(?:a|b|big|br|div|em|font|h[1-6]|hr|i|img|li|ol|p|s|script|section|small|span|strong|style|su[bp]|t(?:able|body|d|h|r)|u|ul)(?:\s+[\w-]+(?:=(?:"[^"]*"|'[^']*'|[^\s"'>]+))?)*\s*\/?>/i;
const OWN_SIGN = new RegExp(`<(?!${TAG.source.slice(1)})`, "gi");

/** The browser reads the tags in a document apart, where nothing runs or loads. */
function read(text: string): ReactNode {
  const { body } = new DOMParser().parseFromString(text.replace(OWN_SIGN, "&lt;"), "text/html");
  for (const element of body.querySelectorAll("script, style")) element.remove();
  return shape(body);
}

function shape(parent: Node): ReactNode[] {
  return Array.from(parent.childNodes, (node, key) => {
    if (node instanceof Text) return node.data;
    const name = node.nodeName.toLowerCase();
    const content = shape(node);
    if (name === "br") return <br key={key} />;
    return SHAPES.has(name) ? createElement(name, { key }, ...content) : content;
  });
}
