let segmenter: Intl.Segmenter | undefined;

/** No line ends with an opening mark, nor with the first character of a phrase. */
const NEVER_LAST = /([《（“‘「"'(]|[，。；：！？,] ?.)$/;

/** A person's name, which no dictionary has, stays in one. */
const NAMES = /“[^”]{1,6}”/g;

/** A line may end here. With an element for that, a screen reader would say the text word by word. */
const BREAK = "\u200B";

/** A short text in lines of one length, which end between words. */
export function Words({ children }: { children: string }) {
  segmenter ??= new Intl.Segmenter("zh", { granularity: "word" });
  const names = [...children.matchAll(NAMES)];
  const words = [...segmenter.segment(children)].map(({ segment, index, isWordLike }) => {
    const name = names.find((one) => one.index <= index && index < one.index + one[0].length);
    const isWhole = name ? name.index === index : isWordLike;
    return isWhole && !NEVER_LAST.test(children.slice(0, index)) ? BREAK + segment : segment;
  });
  return <span className="block text-balance break-keep">{words.join("")}</span>;
}
