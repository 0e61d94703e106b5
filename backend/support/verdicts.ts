import { shownName } from "../chat/chats.ts";
import { NoShows } from "../interviews/no_shows.ts";
import type { Backend } from "../kit.ts";
import { Market } from "../market/market.ts";
import { GONE } from "../market/membership.ts";
import { tell } from "./notices.ts";
import { penaltiesFor, punish } from "./penalties.ts";
import { reasonNames, respondentOf, respondentOut, typeName } from "./wording.ts";
import type { Complaint } from "./world.ts";

const UNPUNISHED = "不处罚";
const VERDICTS = { 1: "经核实，举报属实，感谢您的反馈。", 2: "经核实，暂未发现对方有违规行为。" };

/** What the operator decides about complaints, at the desk. */
export function addComplaintDesk(backend: Backend): void {
  const { clock } = backend;
  const { complaints } = backend.world.support;
  const market = new Market(backend);
  const noShows = new NoShows(backend);

  const decide = (id: number, status: 1 | 2, words: string, result = UNPUNISHED) => {
    const complaint = complaints.get(id)!;
    const isPunished = result !== UNPUNISHED;
    const verdict = `${words || VERDICTS[status]}${isPunished ? `（处理结果：${result}）` : ""}`;
    Object.assign(complaint, { status, verdict, answeredAt: clock.now() });
    noShows.settle(complaint);
    const content = `您对${respondentOut(market, complaint).respondentName ?? ""}的举报已有结果：${verdict}`;
    tell(backend, complaint.userId, { type: 2, title: "举报处理结果", content });
    if (isPunished) punish(backend, complaint, reasonNames(complaint), result);
  };

  const partiesOf = (complaint: Complaint) => {
    const by = market.account(complaint.userId)!;
    const { status, phone } = respondentOf(market, complaint);
    const about = `${respondentOut(market, complaint).respondentName}（${phone}${status === 1 ? "" : "，已注销"}）`;
    return `${by.status === 1 ? shownName(by, complaint.dignity) : GONE} 举报 ${about}`;
  };

  const postOf = ({ dignity, positionId }: Complaint) => {
    const post = dignity === 1 && market.data.posts.peek(positionId ?? 0);
    return post ? `，职位“${post.title}”` : "";
  };

  backend.desk.push({
    id: "complaints",
    title: "等待处理的举报",
    empty: "没有等待处理的举报",
    entries: () =>
      complaints.peekWhere("status", 0).map((complaint) => ({
        id: String(complaint.id),
        by: complaint.userId,
        at: complaint.at,
        title: `${typeName(complaint)} · ${reasonNames(complaint)}`,
        text: `${partiesOf(complaint)}${postOf(complaint)}：${complaint.text}${noShows.inWords(complaint)}`,
        files: complaint.files,
        actions: [
          {
            label: "属实",
            choices: [UNPUNISHED, ...penaltiesFor(backend, complaint).keys()],
            hint: VERDICTS[1],
            isFinal: true,
            run: (words, result) => decide(complaint.id, 1, words, result),
          },
          { label: "不成立", hint: VERDICTS[2], isFinal: true, run: (words) => decide(complaint.id, 2, words) },
        ],
      })),
  });
}
