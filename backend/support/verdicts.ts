import { Dignity, NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { type Account, AccountStatus } from "../account/world.ts";
import { shownName } from "../chat/chats.ts";
import { peopleNamed } from "../desk/named.ts";
import { NoShows } from "../interviews/no_shows.ts";
import type { Backend } from "../kit.ts";
import { inWords } from "../market/desk.ts";
import { Market } from "../market/market.ts";
import { GONE } from "../market/membership.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "./notices.ts";
import { complaintsAbout } from "./past_accounts.ts";
import { complaintOver, heirsInWords, pardon, penaltiesFor, preparePunishment, punish } from "./penalties.ts";
import { nameOfRespondent, reasonNames, respondentOf, respondentOut, typeName } from "./wording.ts";
import type { Complaint } from "./world.ts";

/** Decisions: how many are listed, and searched by name. */
const [SHOWN, MOST_SOUGHT] = [10, 1_000];
const UNPUNISHED = "不处罚";
const VERDICTS = {
  [ReviewStatus.passed]: "经核实，举报属实，感谢您的反馈。",
  [ReviewStatus.refused]: "经核实，暂未发现对方有违规行为。",
};

/** Complaints in the admin panel: the operator decides, and can decide anew. */
export function addComplaintDesk(backend: Backend): void {
  const { clock } = backend;
  const { complaints } = backend.world.support;
  const market = new Market(backend);
  const noShows = new NoShows(backend);

  const decide = async (id: number, status: keyof typeof VERDICTS, words: string, result = UNPUNISHED) => {
    await preparePunishment(backend, id, result);
    const complaint = complaints.get(id)!;
    const isPunished = result !== UNPUNISHED;
    const verdict = `${words || VERDICTS[status]}${isPunished ? `（处理结果：${result}）` : ""}`;
    Object.assign(complaint, { status, verdict, answeredAt: clock.now() });
    noShows.settle(complaint);
    const content = `您对${respondentOut(market, complaint).respondentName ?? ""}的举报已有结果：${verdict}`;
    notify(backend, complaint.userId, { type: NoticeType.system, title: "举报处理结果", content });
    if (isPunished) punish(backend, complaint, reasonNames(complaint), result);
  };

  /** Reopens a complaint and takes its penalty back. */
  const reconsider = (id: number) => {
    const complaint = complaints.get(id)!;
    Object.assign(complaint, { status: ReviewStatus.waits, verdict: "", answeredAt: 0 });
    noShows.settle(complaint);
    pardon(backend, complaint);
    const content = `您对${respondentOut(market, complaint).respondentName ?? ""}的举报正在重新核实。`;
    notify(backend, complaint.userId, { type: NoticeType.system, title: "举报重新处理", content });
  };

  const numberOf = ({ phone, status }: Pick<Account, "phone" | "status">) =>
    `${phone}${{ [AccountStatus.cancelled]: "，已注销", [AccountStatus.active]: "", [AccountStatus.banned]: "，已封禁" }[status]}`;

  const nameOf = (id: number, dignity: Dignity) => {
    const account = market.account(id)!;
    return account.status === AccountStatus.cancelled ? GONE : `${shownName(account, dignity)}（${numberOf(account)}）`;
  };

  const partiesOf = (complaint: Complaint) => {
    const about = `${nameOfRespondent(market, complaint)}（${numberOf(respondentOf(market, complaint))}）`;
    return `${nameOf(complaint.userId, complaint.dignity)} 举报 ${about}`;
  };

  /** The post in a complaint: whose it is, who has written it, and what it said then and says now. */
  const postIn = ({ dignity, positionId, respondentId, post: then }: DeepReadonly<Complaint>) => {
    const post = dignity === Dignity.jobSeeker && market.data.posts.peek(positionId ?? 0);
    if (!post) return null;
    const whose = post.belonger === respondentId ? "对方" : nameOf(post.belonger, Dignity.recruiter);
    const now = { title: post.title, text: inWords(market, post), others: market.writersBeside(post) };
    const { title, text, others = [] } = then ?? now;
    const writers = others.map((id) => nameOf(id, Dignity.recruiter)).join("、");
    const by = writers && `（部分内容由同事${writers}填写）`;
    const isChanged = title !== now.title || text !== now.text;
    return {
      name: `，${whose}发布的职位“${title}”${by}${complaintOver(backend, post) ? "（已下架）" : ""}`,
      text: `职位：${text}${isChanged ? `\n举报后已改为：“${now.title}”，${now.text}` : ""}`,
    };
  };

  /** How often somebody has complained without a reason: whoever says of each visitor that they stayed away, say. */
  const inVainBy = (userId: number) =>
    complaints.pickWhere(["status"], "userId", userId).filter(({ status }) => status === ReviewStatus.refused).length;

  /** For an open complaint with all that helps to decide, such as how often one about the same person was `upheld`. */
  const detailsOf = (complaint: DeepReadonly<Complaint>, upheld?: number) => {
    const { at, text, files } = complaint;
    const post = postIn(complaint);
    const said = `${partiesOf(complaint)}${post?.name ?? ""}：${text}${noShows.inWords(complaint)}`;
    const before = () => `对方此前被举报属实：${upheld}次，举报人此前举报不成立：${inVainBy(complaint.userId)}次`;
    const background = upheld === undefined ? [] : [post?.text, before()];
    return {
      at,
      title: `${typeName(complaint)} · ${reasonNames(complaint)}`,
      text: [noShows.contradictionIn(complaint), said, ...background].filter(Boolean).join("\n"),
      files,
    };
  };

  const upheldAbout = (userId: number) =>
    complaintsAbout(backend, market.account(userId)!).filter(({ status }) => status === ReviewStatus.passed).length;

  /** The latest decisions. */
  const latest = (most: number) =>
    [ReviewStatus.passed, ReviewStatus.refused].flatMap((status) =>
      complaints.peekLatest("status", status, "answeredAt", most),
    );

  /** Search by either side, and among some also by a part of a name. */
  const find = (sought: string, some: DeepReadonly<Complaint>[]): DeepReadonly<Complaint>[] => {
    const { accounts } = backend.world.account;
    const theirs = peopleNamed(backend, sought).flatMap((one) => [
      ...complaintsAbout(backend, one),
      ...complaints.peekNewest("userId", one.id),
    ]);
    accounts.bring(some.flatMap(({ userId, respondentId }) => [userId, respondentId]));
    return [...new Set([...theirs, ...some.filter((one) => partiesOf(one).includes(sought))])];
  };

  backend.desk.push({
    id: "complaints",
    title: "等待处理的举报",
    empty: "没有等待处理的举报",
    seeks: "手机号或姓名",
    entries: (sought = "") => {
      const upheld = new Map<number, number>(); // hundreds may complain about one person: it is counted once
      const waiting = sought
        ? find(sought, complaints.peekWhere("status", ReviewStatus.waits)).filter(
            ({ status }) => status === ReviewStatus.waits,
          )
        : complaints.pickWhere(["id", "userId"], "status", ReviewStatus.waits);
      return waiting.map(({ id, userId }) => ({
        id: String(id),
        by: userId,
        read: () => {
          const complaint = complaints.peek(id)!;
          const { respondentId } = complaint;
          if (!upheld.has(respondentId)) upheld.set(respondentId, upheldAbout(respondentId));
          return {
            ...detailsOf(complaint, upheld.get(respondentId)),
            actions: [
              {
                label: "属实",
                choices: [UNPUNISHED, ...penaltiesFor(backend, complaint).keys()],
                hint: VERDICTS[1],
                isWeighty: true,
                preview: (words, result) =>
                  [result, words, heirsInWords(backend, complaint, result)].filter(Boolean).join("\n"),
                run: (words, result) => decide(id, 1, words, result),
              },
              { label: "不成立", hint: VERDICTS[2], isWeighty: true, run: (words) => decide(id, 2, words) },
            ],
          };
        },
      }));
    },
  });

  backend.desk.push({
    id: "verdicts",
    title: "已处理的举报",
    empty: "没有已处理的举报",
    seeks: "手机号或姓名",
    entries: (sought = "") =>
      (sought ? find(sought, latest(MOST_SOUGHT)) : latest(SHOWN))
        .filter(({ status }) => status !== ReviewStatus.waits)
        .sort((a, b) => b.answeredAt - a.answeredAt || b.id - a.id)
        .slice(0, sought ? undefined : SHOWN)
        .map((complaint) => ({
          id: String(complaint.id),
          by: complaint.userId,
          read: () => {
            const { text, ...details } = detailsOf(complaint);
            const verdict = `${complaint.status === ReviewStatus.passed ? "属实" : "不成立"}：${complaint.verdict}`;
            return {
              ...details,
              at: complaint.answeredAt,
              text: `${text}\n${verdict}`,
              actions: [{ label: "重新处理", isWeighty: true, run: () => reconsider(complaint.id) }],
            };
          },
        })),
  });
}
