/*
 * Takes complaints about other users, lists them to whoever made them, and publishes the day's
 * penalties. The form is checked and turned into a complete record first; after that the route
 * counts it against the limit, stores it, trims older ones and passes it to the no-show handling.
 * Lists and details are built from the stored records, with the respondent's details looked up at
 * the time of reading. The count of upheld no-shows uses the same records, but goes by the person
 * and so includes linked earlier accounts.
 */
import dayjs from "dayjs";
import { Category, Dignity, ReviewStatus } from "../../src/shared/codes.ts";
import { isKnownTo } from "../chat/chats.ts";
import { Api, type Sent } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { isNoShow, NoShows } from "../interviews/no_shows.ts";
import { type Backend, type Caller, caller, mine, ok, ownOnly, refuse } from "../kit.ts";
import { postInWords } from "../market/desk.ts";
import { Market } from "../market/market.ts";
import { readPage, recordsPage } from "../paging.ts";
import { countedAs } from "../rate_limits.ts";
import { knows } from "../reference/dictionaries.ts";
import { claimFile } from "../storage/addresses.ts";
import { newestOnly } from "../store/newest.ts";
import type { DeepReadonly } from "../store/table.ts";
import { complaintsAbout } from "./past_accounts.ts";
import { reasonNames, respondentOf, respondentOut, typeName } from "./wording.ts";
import { type Complaint, MOST_RECORDS, REMEMBERED } from "./world.ts";

const MOST_FILES = 6;

/** How many recent complaints about a no-show were upheld against somebody. */
export function noShows(backend: Backend, userId: number): number {
  // An unknown account yields an empty list and so a count of 0.
  const account = backend.world.account.accounts.peek(userId);
  const isRecent = ({ at }: Pick<Complaint, "at">) => backend.clock.age(at) < REMEMBERED;
  const all = account ? complaintsAbout(backend, account) : [];
  // Age runs from when the complaint was made, not from when it was answered.
  return all.filter((one) => one.status === ReviewStatus.passed && isNoShow(one) && isRecent(one)).length;
}

/** "[a, b]", as the app writes a list. */
const filesIn = (input: Input<"imgUrls">) =>
  input
    .text("imgUrls", "", 5000)
    .replace(/^\[|\]$/g, "")
    .split(",")
    .map((address) => address.trim())
    .filter(Boolean);

export function complaintRoutes(backend: Backend): Api {
  const { clock, nextId } = backend;
  const { complaints } = backend.world.support;
  // A record matters while it carries a penalty, or while a no-show waits for its answer. `pardon`
  // deletes the penalty, so from then on an answered complaint no longer matters.
  const matters = (one: DeepReadonly<Complaint>) =>
    one.penalty !== undefined || (one.status === ReviewStatus.waits && isNoShow(one));
  const dropOld = newestOnly(complaints, "userId", MOST_RECORDS, matters);
  const market = new Market(backend);
  const absences = new NoShows(backend);
  const api = new Api();

  // Builds the record or refuses. Nothing is written to `complaints` here, and each check may rely
  // on those above it, as `refuse` doesn't return.
  const readComplaint = (me: Caller, input: Input<Sent<"/system/complaintRecord">>): Complaint => {
    const { account, dignity } = me;
    const respondentId = input.int("respondent");
    const respondent = market.account(respondentId);
    // The respondent must have the opposite role: job seekers complain about recruiters, and
    // recruiters about job seekers. Oneself, an unknown number and the wrong role all get the same
    // answer.
    if (respondentId === account.id || !(dignity === Dignity.jobSeeker ? respondent?.recruiter : respondent?.jobSeeker))
      refuse("被举报的用户不存在");
    // A missing number and 0 both become null, so the `??` chain below can pass over them.
    const about = (key: "interviewRecordId" | "positionId") => input.int(key, 0) || null;
    const isKnown = () =>
      isKnownTo(market, account.id, respondentId) || absences.isWitness(me, respondentId, about("interviewRecordId"));
    // Only recruiters have to show a connection with the respondent: either they are known to each
    // other, or the caller is a witness to the interview.
    if (dignity === Dignity.recruiter && !isKnown()) refuse("被举报的用户不存在");
    const typeId = input.int("typeId");
    // Empty parts go before the conversion, as `Number("")` would be 0: "3,,5" becomes [3, 5].
    const reasonIds = input.text("reasonIds", "").split(",").filter(Boolean).map(Number);
    if (typeName({ typeId, dignity }) === "" || (typeId === Category.noShow && dignity === Dignity.jobSeeker))
      refuse("请选择举报原因");
    // One reason that doesn't belong to the chosen type is enough to refuse the whole form.
    if (reasonIds.length === 0 || reasonIds.some((id) => !knows(typeId, id))) refuse("请选择具体情况");
    const text = input.lines("reasonContent", "");
    if (text === "") refuse("请填写补充说明");
    const files = filesIn(input).map((address) => claimFile(backend, me, address));
    if (files.length > MOST_FILES) refuse(`最多只能上传${MOST_FILES}张图片`);
    if (typeId === Category.noShow && files.length === 0) refuse("请上传图片证明");
    const interview = isNoShow({ typeId }) ? absences.missed(me, respondentId, about("interviewRecordId")) : null;
    const isByJobSeeker = dignity === Dignity.jobSeeker;
    // The interview's post wins over the one that was sent; without either, 0 is looked up.
    const named = market.data.posts.peek(interview?.positionId ?? about("positionId") ?? 0);
    // Without an interview, the post has to belong to the recruiter's side: the respondent if a
    // job seeker complains, otherwise the caller. Somebody else's post is refused for a job
    // seeker, but silently left out for a recruiter.
    const isTheirs = interview !== null || named?.belonger === (isByJobSeeker ? respondentId : account.id); // or a colleague's
    const post = isTheirs ? named : undefined;
    if (isByJobSeeker && named && !post) refuse("该职位不是对方发布的");
    // Title and text of the post are copied, so the complaint keeps them as they were when it was
    // made.
    return {
      id: nextId(),
      userId: account.id,
      dignity,
      respondentId,
      typeId,
      reasonIds,
      text,
      files,
      resumeId: isByJobSeeker ? null : (market.resume(respondentId)?.id ?? null),
      positionId: post?.id ?? null,
      post: post && { title: post.title, text: postInWords(market, post), others: market.writersBeside(post) },
      interviewId: interview?.id ?? null,
      at: clock.now(),
      status: ReviewStatus.waits,
      verdict: "",
      answeredAt: 0,
    };
  };

  api.post("/system/complaintRecord", async (c) => {
    const me = caller(backend, c);
    const complaint = readComplaint(me, await read(c));
    // Counted only after the form has passed its checks, so refused forms use up nothing.
    backend.limits.records.take(`complaints ${countedAs(me.account)}`);
    complaints.set(complaint.id, complaint);
    dropOld(complaint.userId);
    absences.begin(complaint);
    return ok();
  });

  // Labels are picked by the number of the status, so their order has to follow `ReviewStatus`.
  const auditOut = ({ status, verdict }: Complaint) => ({
    status,
    auditResultName: ["等待受理", "举报属实", "举报不成立"][status],
    auditResultDesc: verdict,
  });

  api.get("/system/complaintRecord/list/:userId", async (c) => {
    const me = caller(backend, c);
    ownOnly(me, c.req.param("userId"));
    // This local list hides the imported helper `mine` within the handler.
    const mine = complaints.peekNewest("userId", me.account.id).reverse();
    return ok(
      recordsPage(mine, readPage(await read(c), "sizeNum"), (complaint) => ({
        id: complaint.id,
        ...respondentOut(market, complaint),
        respondentId: complaint.respondentId,
        typeName: typeName(complaint),
        details: reasonNames(complaint),
        remark: complaint.text,
        createTime: clock.stamp(complaint.at),
        ...auditOut(complaint),
      })),
    );
  });

  api.get("/system/complaintRecord/:id", (c) => {
    const complaint = mine(caller(backend, c), complaints, c.req.param("id"), "举报记录不存在");
    const { respondentName, respondentAvatar } = respondentOut(market, complaint);
    // `imgUrls` goes out in the bracketed form that `filesIn` reads. An unanswered complaint has
    // `answeredAt` 0 and shows the time of its making as its update.
    return ok({
      id: complaint.id,
      respondentName,
      respondentAvatar,
      typeName: typeName(complaint),
      reasonNames: reasonNames(complaint),
      reasonContent: complaint.text,
      imgUrls: `[${complaint.files.join(", ")}]`,
      createTime: clock.stamp(complaint.at),
      updateTime: clock.stamp(complaint.answeredAt || complaint.at),
      ...auditOut(complaint),
    });
  });

  /** Today's penalties, in public: only the end of each phone number. */
  api.get("/system/violation/notice", () => {
    // Open complaints have `answeredAt` 0 and so fall outside the range.
    const today = complaints.peekWhere("answeredAt", dayjs(clock.now()).startOf("day").valueOf(), clock.now());
    // A pardoned complaint has lost its penalty and drops out of the notice.
    const punished = today.filter(({ penalty }) => penalty).sort((a, b) => b.answeredAt - a.answeredAt);
    return ok(
      punished.map((complaint) => {
        // The filter above guarantees a penalty here.
        const { reason, result } = complaint.penalty!;
        return { phone: respondentOf(market, complaint).phone.slice(-4), reason, result };
      }),
    );
  });

  return api;
}
