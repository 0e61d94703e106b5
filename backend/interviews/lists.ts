/*
 * Answers the requests for interview lists: the recruiter's lists and calendar, and the job
 * seeker's schedule, red envelopes and records. A handler reads the input, checks the caller's
 * role through asked, takes interviews from the shared Interviews object, then filters and orders
 * them before rows are made by the serializers. What is due, over or signed in is asked of
 * Interviews and the state helpers at the time of the request, so the same interview moves between
 * lists as the clock goes on.
 */
import dayjs from "dayjs";
import { InterviewStatus, SignIn } from "../../src/shared/codes.ts";
import { Chats } from "../chat/chats.ts";
import { talkedAbout } from "../chat/records.ts";
import { HOUR, stamp } from "../clock.ts";
import { Payouts } from "../coins/payouts.ts";
import { Api } from "../contract.ts";
import { type Input, read } from "../input.ts";
import { type Backend, type Caller, caller, ok, ownOnly, refuse } from "../kit.ts";
import { postOut } from "../market/serializers.ts";
import { readPage, recordsPage } from "../paging.ts";
import type { DeepReadonly } from "../store/table.ts";
import { Interviews } from "./interviews.ts";
import { whoOf } from "./namesakes.ts";
import { calendarRow, type Envelope, jobSeekerRow, recruiterRow, redEnvelopeRow, whyEnded } from "./serializers.ts";
import { isOff, overAt } from "./state.ts";
import { witnessOf } from "./witness.ts";
import type { Interview } from "./world.ts";

/** The recruiter's lists, as the app numbers them. */
const LISTS = { toJudge: 0, judged: 1, all: 5, redEnvelopes: 10 } as const;

/** The job seeker's records, by the app's numbers; between these two stand the posts of their chats. */
const VIEWED = 0;
const INTERVIEWS = 5;

/** Splits an array by a condition. */
const parted = <T>(all: readonly T[], isMeant: (one: T) => boolean) =>
  [all.filter(isMeant), all.filter((one) => !isMeant(one))] as const;

/**
 * An hour that was called off and put back, maybe for another post, is paid once: the larger red envelope stands for both, unless each
 * has a door of its own.
 */
function standsFor(one: DeepReadonly<Interview>, other: DeepReadonly<Interview>): boolean {
  // The hour must match to the millisecond and the chat must be the same; an interview never
  // stands for itself.
  if (one.id === other.id || one.chatId !== other.chatId || one.from !== other.from) return false;
  // Whoever has signed in keeps that envelope, and an interview that is off can't replace another.
  // So two that are both off stay side by side.
  if (other.signedInAt !== null || isOff(one)) return false;
  const isOneDoor = one.place.lat === other.place.lat && one.place.lon === other.place.lon;
  // The larger packet wins, and with equal packets the higher id: 30 against 20 gives 10, which
  // decides, while 20 against 20 gives 0 and leaves it to the ids. Two interviews thus never stand
  // for one another, which would drop both from the list.
  const isBetter = (one.packet - other.packet || one.id - other.id) > 0;
  return isOff(other) || (one.signedInAt === null && isOneDoor && isBetter);
}

export function listRoutes(backend: Backend): Api {
  // One Interviews object serves all the routes below, whereas Chats and Payouts are made anew by
  // the requests that need them.
  const interviews = new Interviews(backend);
  const { market } = interviews;
  const { accounts } = backend.world.account;
  const api = new Api();

  /** The caller, who must have this role; a user id in the request must be their own. */
  const asked = (me: Caller, dignity: Caller["dignity"], input?: Input<"userId">) => {
    if (input?.has("userId")) ownOnly(me, input.text("userId"));
    if (me.dignity !== dignity) refuse("当前身份不能查看", 403);
    return me;
  };

  api.get("/interview/interviewRecord/recruiterInterviewManage", async (c) => {
    const input = await read(c);
    const me = asked(caller(backend, c), 2, input);
    const all = interviews.of(me);
    const bringPeople = (some: readonly Interview[]) => accounts.bring(some.map(({ jobSeekerId }) => jobSeekerId));
    // Who hasn't answered may have come all the same: that is asked on the day.
    const mayBeThere = (one: DeepReadonly<Interview>) =>
      one.from <= interviews.now && interviews.now < overAt(one) && interviews.mayAdmit(me, one);
    // The comparison with TIME_COME relies on the numeric order of the status codes: a new code
    // below it would keep its interviews out of this list. The start counts as there already, the
    // end given by overAt no longer does.
    const unjudged = all.filter(
      (one) =>
        one.result === null &&
        (interviews.status(one) >= InterviewStatus.TIME_COME || mayBeThere(one)) &&
        interviews.isRecruitersOwn(one),
    );
    bringPeople(unjudged);
    // Interviews for which whyEnded finds a reason are over without a judgement, so they count
    // neither here nor as judged.
    const toJudge = unjudged.filter((one) => whyEnded(interviews, 2, one) === null);
    const judged = all.filter(({ result }) => result !== null);
    // Whoever pays is asked whether somebody has come, also to a colleague's.
    const isAsked = (one: DeepReadonly<Interview>) =>
      interviews.signIn(one) !== SignIn.done || witnessOf(backend, one) === me.account.id;
    // A visit that is done is shown only to its witness; before that, whoever has the interview in
    // their lists is asked. Those without a packet or with a void sign-in drop out.
    const redEnvelopes = [...interviews.leftTo(me), ...all]
      .filter(isAsked)
      .filter((one) => one.packet > 0 && interviews.signIn(one) !== SignIn.void);
    // Job seekers who have arrived come first: they wait to be confirmed.
    const [toConfirm, others] = parted(
      redEnvelopes,
      (one) => interviews.signIn(one) === SignIn.done && one.absence !== "claimed",
    );
    // All lists are built whichever one is asked for, because the answer carries the counts of
    // three of them. An absence already claimed leaves its interview among the others, behind
    // those to confirm.
    const lists: Record<number, Interview[]> = {
      [LISTS.toJudge]: toJudge,
      [LISTS.judged]: judged,
      [LISTS.redEnvelopes]: [...toConfirm, ...others],
      [LISTS.all]: all,
    };
    const shown = lists[input.int("type")] ?? refuse("列表不存在");
    bringPeople(shown);
    const who = whoOf(interviews, me);
    return ok({
      toFeedbackCount: toJudge.length,
      feedbackCount: judged.length,
      signInRedEnvelopeCount: redEnvelopes.length,
      dataList: shown.map((one) => recruiterRow(interviews, me, one, who(one))),
    });
  });

  // A month as "yyyy-M", a day without leading zero.
  api.get("/interview/interviewRecord/recruiterInterviewSchedulePc", async (c) => {
    const input = await read(c);
    const me = asked(caller(backend, c), 2);
    // Compared as text, so 2024-3 and 5 make "2024-3-5" and match the format below, while a month
    // sent as 2024-03 would find nothing.
    const day = `${input.text("month")}-${input.text("day")}`;
    const found = interviews.of(me).filter(({ from }) => dayjs(from).format("YYYY-M-D") === day);
    // Of today, only from the current hour on.
    const [past, ahead] = parted(found.reverse(), ({ from }) => from + HOUR <= interviews.now);
    // An interview counts as past a full hour after its start: at 14:15 one from 13:30 is still
    // ahead, one from 09:00 goes to the end. On other days one of the two halves is empty, so the
    // order stays as it was.
    return ok(recordsPage([...ahead, ...past], readPage(input), (one) => calendarRow(interviews, me, one)));
  });

  api.get("/interview/interviewRecord/recruiterInterviewMonthCount", async (c) => {
    const input = await read(c);
    const month = input.text("month");
    const days = interviews
      .of(asked(caller(backend, c), 2))
      .map(({ from }) => dayjs(from))
      .filter((from) => from.format("YYYY-M") === month)
      .map((from) => from.date());
    const [year, number] = month.split("-").map(Number);
    // Several interviews on one day give one entry. The comparison by number is needed, since the
    // default sort goes by text and would put 10 before 9.
    return ok([...new Set(days)].sort((a, b) => a - b).map((day) => ({ year, month: number, day })));
  });

  api.get("/interview/interviewRecord/jobSeekerInterviewSchedule", async (c) => {
    const input = await read(c);
    const ahead = interviews.awaited(asked(caller(backend, c), 1, input));
    return ok(recordsPage(ahead, readPage(input), (one) => jobSeekerRow(interviews, one)));
  });

  api.get("/interview/interviewRecord/jobRedEnvelopeInfo/:userId", async (c) => {
    const input = await read(c);
    const me = asked(caller(backend, c), 1);
    ownOnly(me, c.req.param("userId"));
    const { arrived, coming } = new Payouts(backend).sumsFor(me.account.id);
    // Somebody who came without ever having agreed is kept as well, because signing in counts as
    // much as a yes.
    const theirs = interviews
      .withRemnants(me)
      .filter(({ packet, answer, signedInAt }) => packet > 0 && (answer?.isYes || signedInAt !== null));
    // Compared with the whole of theirs, not with what is left so far: of 10, 20 and 30 for the
    // same hour, chat and door, none signed in, only 30 stays, in whatever order they come.
    const all = theirs
      .filter((one) => !theirs.some((other) => standsFor(other, one)))
      .map((one): Envelope => ({ ...one, signIn: interviews.signIn(one) }));
    // Payouts join after that sifting, so no interview can displace them. Their own id and amount
    // must come after the spread to replace those of the interview, and payouts that belong to no
    // interview are left out.
    for (const { id, amount: packet, for: interview } of backend.world.coins.payouts.peekWhere("userId", me.account.id))
      if (interview) all.push({ ...interview, id, packet, signIn: SignIn.confirmed });
    // Latest hour first, then the higher id.
    all.sort((a, b) => b.from - a.from || b.id - a.id);
    const tab = input.int("redEnvelopeStatus", 0);
    // The tabs are shifted by one against the SignIn codes, as 0 means all: tab 1 shows code 0,
    // tab 3 code 2. The two sums in the answer don't depend on the tab.
    const shown = tab === 0 ? all : all.filter(({ signIn }) => signIn === tab - 1);
    return ok({
      totalWithdrawalAmount: arrived,
      comingAmount: coming,
      postInfoList: recordsPage(shown, readPage(input), (one) => redEnvelopeRow(interviews.market, me, one)),
    });
  });

  api.get("/interview/interviewRecord/jobSeekerJobRecord", async (c) => {
    const input = await read(c);
    const me = asked(caller(backend, c), 1, input);
    const page = readPage(input);
    const kind = input.int("type", 0);
    if (kind === INTERVIEWS) {
      const row = (one: DeepReadonly<Interview>) => {
        // Noted before the row is made, so that whatever this changes is already in place when the
        // row is built.
        interviews.noteSeen(me, one);
        return jobSeekerRow(interviews, one);
      };
      return ok({ interviewRecords: recordsPage(interviews.of(me), page, row) });
    }
    // Without a type the viewed posts are listed; numbers other than these two are handed on to
    // talkedAbout as they are.
    const posts = kind === VIEWED ? market.visited(me.account.id, "post") : talkedAbout(new Chats(backend), me, kind);
    return ok({
      // The day under which a post is listed is that of the record.
      postInfos: recordsPage(posts, page, ({ id, at }) => ({
        ...postOut(market, market.post(id), me),
        createTime: stamp(at),
      })),
    });
  });

  return api;
}
