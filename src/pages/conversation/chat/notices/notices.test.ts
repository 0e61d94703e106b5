/*
 * Runs the app against a test backend and follows what a chat shows about interviews and offers.
 * Each test picks a fitting interview from the sample data, signs in as one of its two people,
 * opens their chat and then works with controllers and layers rather than with rendered elements.
 * As most steps finish later, expectations on them are wrapped in `eventually`.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { ChatArgModel } from "@/model/chat_arg_model";
import { AppNavigator } from "@/routes/app_navigator";
import { BEGINS_WITHIN } from "@/shared/offer_time";
import { goOnline, reach, signIn, startApp, type TestBackend } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { cancelAccount } from "../../../../../backend/account/cancel_account.ts";
import type { Interview } from "../../../../../backend/interviews/world.ts";
import { ChatController } from "../chat_controller";
import { ChatOfferDetailController, OfferStatus } from "./chat_offer_detail_controller";

let backend: TestBackend;
beforeEach(() => {
  // Started anew for each test, because the tests change its data: one backdates an offer and
  // cancels an account, another adds an interview.
  backend = startApp();
});

/** One of those that the sample people have. */
const interviewWith = (wanted: (interview: Interview) => boolean) =>
  backend.world.interviews.interviews.look().find(wanted) ?? expect.fail("nobody has such an interview");

/** One of the two opens their chat. */
async function openChat({ jobSeekerId, recruiterId, positionId }: Interview, role: RoleType, post = positionId) {
  const { accounts } = backend.world.account;
  const [seeker, recruiter] = [accounts.get(jobSeekerId)!, accounts.get(recruiterId)!];
  // Whoever signs in is `own`, and the other becomes the target of the chat, so one interview can
  // be opened from either side.
  const [own, other] = role === RoleType.Jobhunter ? [seeker, recruiter] : [recruiter, seeker];
  await signIn(backend, own.phone!, role);
  // The offer test opens the chat twice, first as recruiter, then as job seeker; going to the home
  // page first gives the second chat a fresh start.
  void navigator.reset("/jobhunter/home");
  const { id: targetUserId, hxUname: targetHxId } = other;
  AppNavigator.toChatDetailPage(new ChatArgModel({ targetUserId, targetHxId, publishPostId: post }));
  const chat = await reach(ChatController);
  // Callers use the chat at once, so it is handed out only when its sending part is ready.
  await eventually(() => expect(chat.send.status.state).toBe("ready"));
  return chat;
}

const dialogs = () => navigator.layers.filter(({ kind }) => kind === "dialog");
/**
 * Asks for exactly one dialog: two at the same time fail just as none does, which is how the tests
 * see that notices do not pile up.
 */
const oneDialog = () => eventually(() => (dialogs().length === 1 ? dialogs()[0]! : expect.fail("no dialog")));

test("what waits for a job seeker comes one after the other", async () => {
  const now = backend.clock.now();
  // Still to come, unanswered and not cancelled, so that the invitation is waiting when the job
  // seeker enters.
  const open = interviewWith(({ from, answer, cancelled }) => from > now && !answer && !cancelled);
  const posts = backend.world.market.posts.where("belonger", open.recruiterId);
  // Another post of the same recruiter. Opening the chat from it makes the question about
  // switching posts follow the invitation.
  const other = posts.find(({ id }) => id !== open.positionId)!;
  const { send } = await openChat(open, RoleType.Jobhunter, other.id);

  const invitation = await oneDialog();
  // Closed without a value, which counts as no: the interview page stays shut and the chat remains
  // in front, as the next notice requires.
  invitation.close();
  const question = await oneDialog();
  // Makes sure that this is a second dialog and not the invitation found again.
  expect(question).not.toBe(invitation);
  question.close(true);
  await eventually(() => expect(send.history.list.rows.at(-1)?.customEvent).toBe("change_job"));
  expect(dialogs()).toEqual([]);
});

test("an offer goes from the recruiter's letter to the job seeker's answer, and with the recruiter's account", async () => {
  const { offers } = backend.world.interviews;
  // Ended and without an offer so far, so the recruiter's letter starts as a draft, with the
  // status null.
  const over = interviewWith(({ id, endedAt }) => endedAt !== null && offers.where("interviewId", id).length === 0);
  (await openChat(over, RoleType.Recruitment)).sendOfferNotice();
  const letter = await reach(ChatOfferDetailController);
  await eventually(() => expect(letter.offer.value?.status).toBeNull());
  // The date is left out of the comparison; the other fields of the draft must come through
  // sending unchanged, apart from the status.
  const { date: _, ...draft } = letter.offer.value!;
  await letter.sendOffer.run();
  expect(letter.offer.value).toMatchObject({ ...draft, status: OfferStatus.PENDING });

  // Makes the offer older instead of moving the clock. The letter on the page knows nothing of
  // this until it is loaded again, hence the commit and the load before the expectations.
  offers.get(letter.offerRecordId)!.at -= BEGINS_WITHIN;
  backend.store.commit();
  await letter.offer.load();
  expect([letter.offer.value?.status, letter.hasEnd, letter.canSend]).toEqual([OfferStatus.ENDED, true, true]);
  // An offer that has ended may be sent again: it goes back to PENDING, and `canSend` turns false.
  await letter.sendOffer.run();
  expect([letter.offer.value?.status, letter.canSend]).toEqual([OfferStatus.PENDING, false]);

  await openChat(over, RoleType.Jobhunter);
  (await oneDialog()).close(true);
  const received = await reach(ChatOfferDetailController);
  await eventually(() => expect(received.offer.value?.status).toBe(OfferStatus.PENDING));
  await received.sendOfferAgree();
  expect(received.offer.value?.status).toBe(OfferStatus.ACCEPTED);

  // Comes before the cancellation, because the test loads nothing afterwards: the open letter has
  // to close, and the toast has to show, through what reaches the app by itself.
  await goOnline();
  await cancelAccount(backend, backend.world.account.accounts.get(over.recruiterId)!);
  await eventually(() =>
    expect([received.page.isOpen, VelmoraToast.text]).toEqual([false, "对方账号已不存在，会话已删除"]),
  );
});

test("a message shows the result of its own interview, also when another one has followed", async () => {
  const { interviews } = backend.world.interviews;
  const judged = interviewWith(({ result }) => result === 1);
  // A copy under its own id, without end, result or answer, plays the later interview of the same
  // two people. The chat must still find the result by `judged.id`.
  interviews.set(9_000_001, { ...judged, id: 9_000_001, endedAt: null, result: null, answer: null });
  const chat = await openChat(judged, RoleType.Recruitment);
  void chat.showInterviewResult.run(judged.id);
  const sheet = await eventually(
    () => navigator.layers.find(({ kind }) => kind === "sheet") ?? expect.fail("no sheet"),
  );
  sheet.close();
});
