/*
 * Draws one question with its answer from the parameters of its layer, so it needs neither a logic
 * nor a request.
 */
import { binding, useLayer } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";

/**
 * Stands in for an empty title or content as well as for a missing one.
 */
const MISSING = "暂无数据";

/** A question and its answer, handed over as the parameters "title" and "content". */
export const HelpDetailPage = () => {
  const { type, title, content } = useLayer().parameters;
  return (
    <Page title={type || "帮助与客服"} appBar={{ bgColor: "white" }} isGrey className="p-12">
      <article className="rounded-8 bg-white px-16 pt-16 pb-24 whitespace-pre-line select-text">
        <h2 className="text-16 font-bold">{title || MISSING}</h2>
        <p className="mt-12 text-14 leading-24 text-ink-soft">{content || MISSING}</p>
      </article>
    </Page>
  );
};

export const HelpDetailBinding = binding(HelpDetailPage);
