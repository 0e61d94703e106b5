import type { ReactNode } from "react";
import type { ColleagueModel } from "@/model/colleague_model";
import { ColleagueApi } from "@/net/apis/colleague_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";

interface Decision {
  title: string;
  /** Around the colleague's name. */
  question: (name: ReactNode) => ReactNode;
  look: string;
  send: typeof ColleagueApi.block;
}

/** What the administrator decides about a colleague, and is asked about first. */
export const decisions = {
  block: {
    title: "禁用账号",
    question: (name) => <>确定将 {name} 禁用吗?</>,
    look: "text-brand",
    send: ColleagueApi.block,
  },
  kit: {
    title: "请离企业",
    question: (name) => <>确定将 {name} 请离企业吗?</>,
    look: "text-[#037AFF]",
    send: ColleagueApi.kit,
  },
  unblock: {
    title: "撤销封禁",
    question: (name) => <>确定撤销封禁 {name} 吗?</>,
    look: "text-[#037AFF]",
    send: ColleagueApi.unblock,
  },
} satisfies Record<string, Decision>;

export const isMeant = ({ title, question, look }: Decision, { realName }: ColleagueModel) =>
  VelmoraDialog.showNormalAlert({
    title,
    contentWidget: question(<span className={`font-medium ${look}`}>{realName}</span>),
  });
