/*
 * Puts two lists on the operator's desk: complaints that wait, and those decided. A decision
 * stores status and verdict, settles the no-show, tells the one who complained and, if a penalty
 * was chosen, punishes the accused; reconsidering undoes this and sends the complaint back to the
 * first list. Both lists describe a complaint through the same details, with more to weigh while
 * it is open. Entries are built in two steps: a short listing, then `read` for the one that is
 * opened.
 */
import { Dignity, NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import { AccountStatus } from "../account/world.ts";
import { shownName } from "../chat/chats.ts";
import { goesBy, peopleNamed, whoIs } from "../desk/named.ts";
import { NoShows } from "../interviews/no_shows.ts";
import { promisesOf } from "../interviews/promises.ts";
import type { Backend } from "../kit.ts";
import { postInWords } from "../market/desk.ts";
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
/**
 * Both the first choice offered to the operator and the value that `decide` compares with to tell
 * whether anybody is to be punished.
 */
const UNPUNISHED = say`不处罚`;
/**
 * Used when the operator writes nothing, and shown as the hint for that field.
 */
const VERDICTS = {
  [ReviewStatus.passed]: say`经核实，举报属实，感谢您的反馈。`,
  [ReviewStatus.refused]: say`经核实，暂未发现对方有违规行为。`,
};

/** Complaints in the admin panel: the operator decides, and can decide anew. */
export function addComplaintDesk(backend: Backend): void {
  const { clock } = backend;
  const { complaints } = backend.world.support;
  const market = new Market(backend);
  const noShows = new NoShows(backend);

  // Worded by `respondentOut`, as it goes to the one who complained: a job seeker who is hidden
  // from them mustn't be named here.
  const accusedIn = (complaint: Complaint) => quote(respondentOut(market, complaint).respondentName ?? "");

  const decide = async (id: number, status: keyof typeof VERDICTS, words: Sentence, result = UNPUNISHED) => {
    // The only step that is awaited, and it comes before anything is changed: if it fails, the
    // complaint stays as it was. The complaint is fetched after it, and from there on no other
    // request can come in between.
    await preparePunishment(backend, id, result);
    const complaint = complaints.get(id)!;
    const isPunished = result !== UNPUNISHED;
    // With no words, status 1 and a penalty, this gives the standard sentence for an upheld
    // complaint, followed by the result in brackets.
    const verdict = joined([words || VERDICTS[status], isPunished && say`（处理结果：${result}）`]);
    Object.assign(complaint, { status, verdict, answeredAt: clock.now() });
    // Comes after the assignment, so that the complaint is handed over with its new status.
    noShows.settle(complaint);
    const content = say`您对${accusedIn(complaint)}的举报已有结果：${verdict}`;
    notify(backend, complaint.userId, { type: NoticeType.system, title: say`举报处理结果`, content, about: null });
    if (isPunished) punish(backend, complaint, reasonNames(complaint), result);
  };

  /** Reopens a complaint and takes its penalty back. */
  const reconsider = (id: number) => {
    const complaint = complaints.get(id)!;
    // The same values as in a complaint that was never answered; the waiting list selects by this
    // status.
    Object.assign(complaint, { status: ReviewStatus.waits, verdict: "", answeredAt: 0 });
    noShows.settle(complaint);
    pardon(backend, complaint);
    const content = say`您对${accusedIn(complaint)}的举报正在重新核实。`;
    notify(backend, complaint.userId, { type: NoticeType.system, title: say`举报重新处理`, content, about: null });
  };

  const nameOf = (id: number, dignity: Dignity) => {
    // Relies on the account still being found after it is cancelled; then `GONE` stands in for the
    // name.
    const account = market.account(id)!;
    return account.status === AccountStatus.cancelled ? GONE : whoIs(account, shownName(account, dignity));
  };

  /** The post in a complaint: whose it is, who has written it, and what it said then and says now. */
  const postIn = ({ dignity, positionId, respondentId, post: then }: DeepReadonly<Complaint>) => {
    // Only a job seeker's complaint is about a recruiter's post. Without a post there is null, and
    // `detailsOf` leaves out both the fact and the quotes.
    const post = dignity === Dignity.jobSeeker && market.data.posts.peek(positionId ?? 0);
    if (!post) return null;
    // The post may belong to somebody other than the accused, who is then named.
    const whose = post.belonger === respondentId ? say`对方` : nameOf(post.belonger, Dignity.recruiter);
    const now = { title: post.title, text: postInWords(market, post), others: market.writersBeside(post) };
    // A complaint that holds no copy of the post is shown with today's text; both sides are then
    // equal, so it doesn't count as changed.
    const { title, text, others = [] } = then ?? now;
    const writers = joined(
      others.map((id) => nameOf(id, Dignity.recruiter)),
      "、",
    );
    // Either the title or the text is enough. If neither differs, the second quote below gets
    // empty words.
    const isChanged = title !== now.title || text !== now.text;
    return {
      fact: joined([
        say`职位：${whose}发布的${quote(title)}`,
        !!writers && say`，部分内容由同事${writers}填写`,
        !!complaintOver(backend, post) && say`，已下架`,
      ]),
      quotes: [
        { whose: say`举报时的职位`, words: text },
        { whose: say`举报后改为`, words: isChanged ? `${now.title}\n${now.text}` : "" },
      ],
    };
  };

  /** How often somebody has complained without a reason: whoever says of each visitor that they stayed away, say. */
  const inVainBy = (userId: number) =>
    complaints.pickWhere(["status"], "userId", userId).filter(({ status }) => status === ReviewStatus.refused).length;

  /** Whoever promises red envelopes and cancels after each yes collects phone numbers. */
  const promisesIn = ({ dignity, respondentId }: DeepReadonly<Complaint>) => {
    // Only recruiters make such promises, so a complaint made by a recruiter asks for user 0
    // instead of the accused.
    const { agreed, broken } = promisesOf(backend, dignity === Dignity.jobSeeker ? respondentId : 0);
    return broken > 0 && say`对方近30天的红包面试：${agreed}人已接受，其中${broken}人随后被其取消`;
  };

  /** For an open complaint with all that helps to decide, such as how often one about the same person was `upheld`. */
  const detailsOf = (complaint: DeepReadonly<Complaint>, upheld?: number) => {
    const { at, text, files, userId, dignity } = complaint;
    const post = postIn(complaint);
    const visit = noShows.partsOf(complaint);
    // Tested against undefined, not for truth: an open complaint about somebody with no upheld
    // ones passes 0 and must still show the history. Decided complaints pass nothing, and so go
    // without the history, the promises and the quotes of the post.
    const isOpen = upheld !== undefined;
    const accused = whoIs(respondentOf(market, complaint), nameOfRespondent(market, complaint));
    return {
      at,
      title: say`${typeName(complaint)} · ${reasonNames(complaint)}`,
      facts: [
        noShows.contradictionIn(complaint),
        say`${nameOf(userId, dignity)} 举报 ${accused}`,
        post?.fact,
        ...visit.facts,
        isOpen && say`对方此前被举报属实：${upheld}次，举报人此前举报不成立：${inVainBy(userId)}次`,
        isOpen && promisesIn(complaint),
      ],
      quotes: [{ whose: say`举报人`, words: text, files }, ...visit.quotes, ...(isOpen && post ? post.quotes : [])],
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
    // Either side may match; the accused is looked up with the details kept from a deleted
    // account.
    const isMeant = (one: Complaint) =>
      [market.account(one.userId)!, respondentOf(market, one)].some((side) => goesBy(side, sought));
    // Not limited to `some`: whatever is about or by the people found comes along whatever its
    // status, so both callers filter by status afterwards.
    const theirs = peopleNamed(backend, sought).flatMap((one) => [
      ...complaintsAbout(backend, one),
      ...complaints.peekNewest("userId", one.id),
    ]);
    // Brings both sides of all these complaints at once, before `isMeant` looks at them one by
    // one.
    accounts.bring(some.flatMap(({ userId, respondentId }) => [userId, respondentId]));
    return [...new Set([...theirs, ...some.filter(isMeant)])];
  };

  backend.desk.push({
    id: "complaints",
    title: "等待处理的举报",
    empty: "没有等待处理的举报",
    seeks: "手机号或姓名",
    entries: (sought = "") => {
      const upheld = new Map<number, number>(); // hundreds may complain about one person: it is counted once
      // A search can also turn up decided complaints, which are dropped here. Without one, the id
      // and the user are all that the listing needs.
      const waiting = sought
        ? find(sought, complaints.peekWhere("status", ReviewStatus.waits)).filter(
            ({ status }) => status === ReviewStatus.waits,
          )
        : complaints.pickWhere(["id", "userId"], "status", ReviewStatus.waits);
      return waiting.map(({ id, userId }) => ({
        id: String(id),
        by: userId,
        waits: true,
        read: () => {
          const complaint = complaints.peek(id)!;
          const { respondentId } = complaint;
          // Counted when the first complaint about this person is opened, then reused for the
          // others of the same listing.
          if (!upheld.has(respondentId)) upheld.set(respondentId, upheldAbout(respondentId));
          const restsOn = noShows.partsOf(complaint).facts;
          return {
            ...detailsOf(complaint, upheld.get(respondentId)),
            actions: [
              {
                label: "属实",
                choices: [UNPUNISHED, ...penaltiesFor(backend, complaint).keys()],
                hint: VERDICTS[1],
                isWeighty: true,
                restsOn,
                preview: (words, result = "") =>
                  joined([ours(result), ours(words), heirsInWords(backend, complaint, result)], "\n"),
                // Without a choice the result is `UNPUNISHED`, so upholding a complaint alone
                // punishes nobody.
                run: (words, result) => decide(id, 1, ours(words), ours(result ?? UNPUNISHED)),
              },
              {
                label: "不成立",
                hint: VERDICTS[2],
                isWeighty: true,
                restsOn,
                // Passes no result, so the default applies and `punish` isn't called.
                run: (words) => decide(id, 2, ours(words)),
              },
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
    // `latest` takes up to ten of each status, since all of the ten newest may be of one kind; the
    // up to twenty are then sorted together and cut to ten. Equal moments are ordered by the
    // higher id. A search isn't cut, as `slice` with undefined runs to the end.
    entries: (sought = "") =>
      (sought ? find(sought, latest(MOST_SOUGHT)) : latest(SHOWN))
        .filter(({ status }) => status !== ReviewStatus.waits)
        .sort((a, b) => b.answeredAt - a.answeredAt || b.id - a.id)
        .slice(0, sought ? undefined : SHOWN)
        .map((complaint) => ({
          id: String(complaint.id),
          by: complaint.userId,
          waits: false,
          read: () => {
            // Called without `upheld`, which marks the complaint as decided. Its `at` is replaced
            // below by the moment of the decision, and the verdict goes before the other facts.
            const { facts, ...details } = detailsOf(complaint);
            const verdict = complaint.status === ReviewStatus.passed ? say`属实` : say`不成立`;
            return {
              ...details,
              at: complaint.answeredAt,
              facts: [say`${verdict}：${ours(complaint.verdict)}`, ...facts],
              actions: [
                {
                  label: "重新处理",
                  isWeighty: true,
                  restsOn: complaint.answeredAt,
                  run: () => reconsider(complaint.id),
                },
              ],
            };
          },
        })),
  });
}
