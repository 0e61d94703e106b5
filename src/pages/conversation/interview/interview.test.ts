/*
 * Follows interviews from invitation to result through InterviewLogic, against a test backend
 * whose clock the tests can move. Each test signs in afresh, picks an interview from the backend's
 * data by a predicate and opens its logic. It then acts through the logic's tasks, or as the
 * recruiter, and compares what the logic shows with what the backend has stored.
 */
import dayjs from "dayjs";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { AMapService, LocationRefused } from "@/controller/amap_service";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { AMapLocationModel } from "@/model/amap_location_model";
import { imClient } from "@/platform/im/im_client";
import { MessagesReceived } from "@/platform/im/im_events";
import { InterviewStatus as Status } from "@/shared/codes";
import { anotherPhone, goOnline, loseAnswer, openLogic, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import type { Interview } from "../../../../backend/interviews/world.ts";
import { InterviewLogic } from "./interview_logic";

/**
 * vi.mock is hoisted above the imports, so the flag that its factory reads has to be hoisted as
 * well.
 */
const town = vi.hoisted(() => ({ canBindWechat: true }));
vi.mock(import("@/platform/wechat/wechat"), async (original) => ({
  ...(await original()),
  // A getter reads the flag at each use, so a test can still change it after the module has been
  // loaded.
  get canBindWechat() {
    return town.canBindWechat;
  },
}));

let backend: TestBackend;
beforeEach(async () => {
  // The flag outlives a test, so the one that sets it to false must not pass that on.
  town.canBindWechat = true;
  backend = startApp();
  await signIn(backend, "13903160001");
});

/**
 * Opens the user's first interview that isn't cancelled and passes the predicate; the ! makes a
 * missing one fail at once. interview() looks the record up at each call, so it shows the
 * backend's state after an action.
 */
async function open(wanted: (interview: Interview) => boolean) {
  const { interviews } = backend.world.interviews;
  const mine = interviews.where("jobSeekerId", find(ProfileController).userInfo!.userId!);
  const { id } = mine.find((one) => !one.cancelled && wanted(one))!;
  const logic = openLogic(InterviewLogic, { interviewRecordId: id });
  await logic.record.load();
  return { interview: () => interviews.get(id)!, logic };
}
/**
 * Compared with the backend's clock, since that is the one the tests move.
 */
const invited = ({ from, answer, packet }: Interview) => from > backend.clock.now() && !answer && packet > 0;
const agreed = ({ from, answer }: Interview) => from > backend.clock.now() && !!answer?.isYes;

/** Answers the dialog that a tap opens. */
async function answer(tap: () => Promise<void>, choice: boolean | null) {
  // Awaiting the task here would hang, as it ends only after its dialog has been closed.
  const done = tap();
  await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
  navigator.top?.close(choice);
  await done;
}

test.each([{ binds: true }, { binds: false }])(
  "a red packet asks for a WeChat account first, and with it or without it a yes is one: $binds",
  async ({ binds }) => {
    const { logic, interview } = await open(invited);
    expect([logic.status, logic.currentStep]).toEqual([Status.WAIT_RECEIVE, null]);
    const profile = find(ProfileController);
    profile.unBindingWechat();
    // null closes the dialog without a choice, which must leave the invitation unanswered.
    await answer(logic.acceptInterview.run, null);
    // A yes to the dialog leads to the account page. The task goes on when that page closes: it
    // accepts if there is a unionId by then, and otherwise stores no answer.
    const toBind = async (unionId: string | null) => {
      const accepted = answer(logic.acceptInterview.run, true);
      await eventually(() => expect(navigator.top?.name).toBe("/jobhunter/me/setting/account_safe"));
      profile.userInfo = profile.userInfo!.with({ unionId });
      navigator.top?.close();
      await accepted;
    };
    await toBind(null);
    expect(interview().answer).toBeNull();
    // false declines the binding, not the interview, so both rows end in a yes.
    await (binds ? toBind("bound") : answer(logic.acceptInterview.run, false));
    expect([interview().answer?.isYes, logic.status, logic.currentStep]).toEqual([true, Status.WAITE_INTERVIEW, 1]);
  },
);

test("where nobody can bind WeChat a yes asks for none, and the operator pays", async () => {
  town.canBindWechat = false;
  const { logic, interview } = await open(invited);
  // Run without the answer helper: a dialog would leave this waiting until the test times out.
  await logic.acceptInterview.run();
  expect(interview().answer?.isYes).toBe(true);
  expect(logic.signInNote).toMatch(/按时签到并由企业确认后，红包将由平台支付给您$/);
});

test("a yes whose answer got lost can be said again, and is no refusal then", async () => {
  const { logic, interview } = await open(invited);
  // The backend stores the yes and only its answer is lost, so the next yes meets an interview
  // already accepted.
  loseAnswer("/message/messageChatDetail");
  await answer(logic.acceptInterview.run, false);
  expect([interview().answer?.isYes, VelmoraToast.text]).toEqual([true, "网络连接失败，请检查网络"]);
  VelmoraToast.show("");
  await answer(logic.acceptInterview.run, false);
  expect(VelmoraToast.text).toBe("已接受面试邀请");
});

const HOUR = 3_600_000;
/**
 * The fix is moved along latitude only, because a degree of longitude shrinks towards the poles.
 * 499 metres are about 0.0045 degrees.
 */
const METRE = 1 / 111_195; // in degrees of latitude

// The two rows lie close on either side of the limit, so a small shift of it fails one of them.
test.each([
  { metres: 499, isThere: true },
  { metres: 502, isThere: false },
])("signing in $metres metres away: $isThere", async ({ metres, isThere }) => {
  const { logic, interview } = await open(agreed);
  expect([logic.signIn, logic.signInNote]).toEqual([null, expect.stringMatching(/^(\d+月\d+日 )?\d\d:\d\d起可以签到/)]);
  // Moves to ten minutes (600,000 ms) before the start, when signing in is possible; the check
  // above shows that it wasn't yet.
  backend.clock.advance(interview().from - backend.clock.now() - 600_000);
  await logic.record.load();
  const { latitude, longitude } = logic.place;
  const fix = new AMapLocationModel({ latitude: latitude! + metres * METRE, longitude });
  find(AMapService).requestLocation = async () => fix;
  // From too far away the task opens a dialog, and a yes there stores an attempt instead of a
  // sign-in.
  if (isThere) await logic.sendSignInInterview.run();
  else await answer(logic.sendSignInInterview.run, true);
  expect([interview().signedInAt !== null, logic.interview.signInType]).toEqual([isThere, isThere ? 1 : 0]);
  expect(VelmoraToast.text === "签到成功").toBe(isThere);
  expect(interview().triedFrom?.length ?? 0).toBe(isThere ? 0 : 1);
});

test("who is at the door when the recruiter calls it off signs in all the same", async () => {
  const { logic, interview } = await open((one) => agreed(one) && one.packet > 0);
  backend.clock.advance(interview().from - backend.clock.now() - 600_000);
  const recruiter = anotherPhone(backend, interview().recruiterId, 2);
  const customExts = { interviewRecordId: interview().id, interviewCancelReason: "临时有事" };
  const to = [find(ProfileController).userInfo!.hxUname];
  await recruiter("POST", "/message/messageChatDetail", {
    type: "custom",
    body: { customEvent: "interview_cancel", customExts },
    to,
  });
  await logic.record.load();
  // The interview counts as cancelled, yet signing in stays open until the time in the note, with
  // the red packet still to be had.
  expect([logic.status, logic.signIn, logic.signInNote]).toEqual([
    Status.CANCEL,
    "面试签到",
    expect.stringMatching(/^如您已到达面试地点，\d\d:\d\d前仍可签到，获得\d+元红包$/),
  ]);
  const { latitude, longitude } = logic.place;
  find(AMapService).requestLocation = async () => new AMapLocationModel({ latitude, longitude });
  await logic.sendSignInInterview.run();
  expect([interview().signedInAt !== null, logic.signIn, VelmoraToast.text]).toEqual([true, "已签到", "签到成功"]);
});

test("who does not come reads that it is too late, and a day later can ask for the result all the same", async () => {
  const { logic, interview } = await open(agreed);
  // Takes an offset from the start, not a step from now, so -HOUR is an hour before it whatever
  // the clock said.
  const after = async (time: number) => {
    backend.clock.advance(interview().from + time - backend.clock.now());
    await logic.record.load();
    return [logic.signIn, logic.currentStep];
  };
  expect(await after(-HOUR)).toEqual(["面试签到", 1]);
  expect(await after(HOUR)).toEqual(["签到已超时", 2]);
  // A day after the start signing in is no longer offered, and the step of the result has been
  // reached.
  expect(await after(24 * HOUR)).toEqual([null, 3]);
  await logic.sendRequestResultInterview.run();
  expect(logic.result).toBe("正在询问结果，请耐心等待…");
});

test("an interview that is left open tells when its hour has come", async () => {
  while (navigator.top) navigator.top.close(); // those of other tests go by the real clock
  // shouldAdvanceTime lets the fake clock run along with the real one, so that eventually can
  // still wait.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  // Restores the real timers even if a check fails, so that later tests don't inherit the fake
  // ones.
  onTestFinished(() => void vi.useRealTimers());
  const { logic, interview } = await open((one) => agreed(one) && one.packet === 0);
  backend.clock.advance(interview().from - backend.clock.now() - 60_000);
  await logic.record.load();
  expect(logic.status).toBe(Status.WAITE_INTERVIEW);
  // The backend's clock and the timers are separate, so both move by three minutes. The start was
  // one minute off and is now two minutes past; no load() follows, as the logic has to notice by
  // itself.
  backend.clock.advance(180_000);
  vi.advanceTimersByTime(180_000);
  await eventually(() => expect(logic.status).toBe(Status.TIME_COME));
});

test.each([
  { known: "nothing", tried: {} },
  { known: "2 km", tried: { lat: expect.any(Number), lon: expect.any(Number), accuracy: 2000 } },
])("who is at the door of a phone that knows its place by $known has tried to sign in", async ({ known, tried }) => {
  const { logic, interview } = await open(agreed);
  backend.clock.advance(interview().from - backend.clock.now() - 600_000);
  const { latitude, longitude } = logic.place;
  // The fix is 900 metres off but only accurate to 2000, so it can't rule out that the user is
  // there.
  const fix = new AMapLocationModel({ latitude: latitude! + 900 * METRE, longitude, accuracy: 2000 });
  find(AMapService).requestLocation = () =>
    known === "nothing" ? Promise.reject(new LocationRefused()) : Promise.resolve(fix);
  await answer(logic.sendSignInInterview.run, true);
  // Without a fix the attempt is stored all the same, with nothing but its time.
  expect([interview().signedInAt, interview().triedFrom]).toEqual([null, [{ ...tried, at: expect.any(Number) }]]);
});

test("the result is asked for once, and comes while the page is open", async () => {
  // result is compared with null because 0 is a result too, the one that is set below.
  const { logic, interview } = await open(({ endedAt, askedAt, result }) => !!endedAt && !askedAt && result === null);
  expect([logic.currentStep, logic.result]).toEqual([3, "完成面试后30天内您可向BOSS获取面试结果"]);
  await logic.sendRequestResultInterview.run();
  expect(logic.result).toBe("正在询问结果，请耐心等待…");
  // Changed directly in the backend, so the logic learns of it only through the message that
  // follows.
  interview().result = 0;
  const message = { id: "1", from: "", to: "", time: 0, type: "custom", ext: {} };
  // The message names the event but carries no result, so the new text has to come from a fresh
  // load.
  imClient.events.fire(new MessagesReceived([{ ...message, body: { customEvent: "interview_send_result" } }]));
  await eventually(() => expect(logic.result).toBe("还在考虑中…"));
});

test.each(["acceptInterview", "cancelInterview"] as const)(
  "other terms show at once, and %s that began with the old ones doesn't answer them",
  async (tapped) => {
    const { logic, interview } = await open(invited);
    // The choice that carries each task on: true confirms a cancellation, while false accepts
    // without binding WeChat.
    const isSure = tapped === "cancelInterview";
    const done = logic[tapped].run();
    await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
    // Moves the interview by a day (86,400,000 ms) and renews the invitation while the dialog is
    // still open.
    Object.assign(interview(), { from: interview().from + 86_400_000, invitedAt: backend.clock.now() });
    const message = { id: "1", from: "", to: "", time: 0, type: "custom", ext: {} };
    imClient.events.fire(new MessagesReceived([{ ...message, body: { customEvent: "interview_initiator" } }]));
    // The new terms have to be on show before the dialog is closed, or the test wouldn't prove
    // which ones the answer is held to.
    await eventually(() => expect(dayjs(logic.interview.interviewTime).valueOf()).toBe(interview().from));
    navigator.top?.close(isSure);
    await done;
    expect([interview().answer, VelmoraToast.text]).toEqual([null, "面试信息已变更，请重新确认"]);
    // A task begun after the change answers the new terms, so the same choice now counts.
    await answer(logic[tapped].run, isSure);
    expect(interview().answer?.isYes).toBe(!isSure);
  },
);

test("an interview that the recruiter ends is over at once for who has it open", async () => {
  const { logic, interview } = await open(agreed);
  backend.clock.advance(interview().from - backend.clock.now() + 2 * HOUR);
  // Goes online before the recruiter acts, so that the ending reaches the open interview without a
  // load() here.
  await goOnline();
  await anotherPhone(
    backend,
    interview().recruiterId,
    2,
  )("PUT", `/interview/interviewRecord/endInterview/${interview().id}`);
  await eventually(() => expect(logic.status).toBe(Status.INTERVIEW_DONE));
});
