import { Fragment } from "react";

let segmenter: Intl.Segmenter | undefined;

/** No line ends with an opening mark, nor with the first character of a phrase. */
const NEVER_LAST = /([《（“‘「"'(]|[，。；：！？,] ?.)$/;

/** A short text in lines of one length, which end between words. */
export function Words({ children }: { children: string }) {
  segmenter ??= new Intl.Segmenter("zh", { granularity: "word" });
  return (
    <span className="block text-balance break-keep">
      {[...segmenter.segment(children)].map(({ segment, index, isWordLike }) => (
        <Fragment key={index}>
          {isWordLike && !NEVER_LAST.test(children.slice(0, index)) && <wbr />}
          {segment}
        </Fragment>
      ))}
    </span>
  );
}
