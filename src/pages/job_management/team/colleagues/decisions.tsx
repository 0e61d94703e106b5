/*
 * Describes the three decisions about a colleague as data and builds the question that precedes
 * them. The logic picks one by its key, fetches the open work if posts is set, shows the dialog
 * through isMeant and calls send if the answer is yes. A new decision therefore needs an entry in
 * the table and a button that names its key.
 */
import type { ReactNode } from "react";
import type { ColleagueModel, OpenWorkModel } from "@/model/colleague_model";
import type { ApiResponse } from "@/net/api_response";
import { ColleagueApi } from "@/net/apis/colleague_api";
import { quote } from "@/shared/sentence";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

export interface Decision {
  title: string;
  /** Around the colleague's name. */
  question: (name: ReactNode) => ReactNode;
  /**
   * Classes that colour the colleague's name within the question.
   */
  look: string;
  /** What becomes of their posts, where their work ends with it. */
  posts?: string;
  send: (relationId: number) => Promise<ApiResponse>;
}

/** What the administrator decides about a colleague, and is asked about first. */
export const decisions = {
  block: {
    title: "禁用账号",
    question: (name) => <>确定将 {name} 禁用吗?</>,
    look: "text-brand",
    posts: "暂停展示",
    send: ColleagueApi.block,
  },
  kit: {
    title: "请离企业",
    question: (name) => <>确定将 {name} 请离企业吗?</>,
    look: "text-[#037AFF]",
    posts: "关闭",
    send: ColleagueApi.kit,
  },
  unblock: {
    title: "撤销封禁",
    question: (name) => <>确定撤销封禁 {name} 吗?</>,
    look: "text-[#037AFF]",
    send: ColleagueApi.unblock,
  },
} satisfies Record<string, Decision>;

export const isMeant = (
  { title, question, look, posts }: Decision,
  { realName }: ColleagueModel,
  work?: OpenWorkModel,
) =>
  VelmoraDialog.showNormalAlert({
    title,
    contentWidget: (
      <>
        {question(<span className={`font-medium ${look}`}>{quote(realName ?? "")}</span>)}
        {work && <Ends work={work} posts={posts} />}
      </>
    ),
  });

/**
 * Builds one line for each count that is neither zero nor missing. With 2 interviews, 0 offers and
 * 3 posts, a ban gives "2场面试将取消" and "3个职位将暂停展示". If no line is left, nothing is drawn.
 */
const Ends = ({ work, posts }: { work: OpenWorkModel; posts?: string }) => {
  const lines = [
    [work.interviews, "场面试将取消"],
    [work.offers, "份录用邀约将取消"],
    [work.posts, `个职位将${posts}`],
    [work.hired, "位人才已接受录用邀约"],
    [work.results, "位人才还在等待面试结果"],
    [work.waiting, "位人才还在等待答复"],
  ].flatMap(([count, what]) => (count ? `${count}${what}` : []));
  return lines.length > 0 && <p className="mt-8 text-13 whitespace-pre-line text-ink-faint">{lines.join("\n")}</p>;
};
