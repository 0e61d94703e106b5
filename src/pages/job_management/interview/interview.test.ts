/*
 * Runs the recruiter's side of interviews against a test backend: writing invitations, keeping
 * contacts, following one interview through its states, and the lists and schedule over all of
 * them. Most tests pick an interview or chat from the backend, alter it there, open the page and
 * compare both sides. Pages load on their own, so a test has to wait for them before it acts;
 * tasks that stop at a dialog are started without waiting and awaited after it was answered. Some
 * tests also move the backend's clock or the app's idea of server time.
 */
import dayjs from "dayjs";
import { beforeEach, describe, expect, onTestFinished, test } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { hearServerTime } from "@/core/server_time";
import { TownTime } from "@/core/town_time";
import type { RecruitInterviewContactModel } from "@/model/interview/interview_record_model";
import { HomeLogic } from "@/pages/home/home_logic";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { PostStatus, ChatInterviewResultType as Result, InterviewStatus as Status } from "@/shared/codes";
import {
  answerOnce,
  choose,
  goOnline,
  loseAnswer,
  openLogic,
  reach,
  settled,
  signIn,
  startApp,
  type TestBackend,
} from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { cancelAccount } from "../../../../backend/account/cancel_account.ts";
import type { Interview } from "../../../../backend/interviews/world.ts";
import { accountOf } from "../../../../backend/testing.ts";
import { RecruitInterviewAddContactController } from "./contacts/recruit_interview_add_contact_controller";
import { RecruitInterviewDetailController } from "./invitation/recruit_interview_detail_controller";
import { NavMeInterviewManageLogic } from "./management/nav_me_interview_manage_logic";
import { RecruitInterviewAddressController } from "./place/recruit_interview_address_controller";
import { InterviewWaitingLogic } from "./schedule/interview_waiting_logic";
import { RecruitInterviewStatusController } from "./status/recruit_interview_status_controller";

/**
 * An invitation is sent through this path, so spoiling its answer hits just the sending.
 */
const SAY = "/message/messageChatDetail";
/**
 * The record of a chat's interview is fetched from here.
 */
const RECORD = "/getBySessionId/";
const RECRUITER = "13803160001";

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend, RECRUITER, RoleType.Recruitment);
  // Gives every test the same page at the bottom, on which the others are opened.
  void navigator.reset("/enterprise");
});

const me = () => accountOf(backend, RECRUITER);
/**
 * Filtered anew at each call, so it includes interviews that were made since.
 */
const mine = () => backend.world.interviews.interviews.where("recruiterId", me().id);
const interviewOf = ({ interview }: RecruitInterviewStatusController) =>
  backend.world.interviews.interviews.get(interview.interviewRecordId!)!;

/** The page of one that the recruiter has, or of a chat without any. */
async function open(wanted?: (interview: Interview) => boolean) {
  const { chats } = backend.world.chat;
  // With a condition it takes the chat of the first interview that meets it, otherwise a chat of
  // this recruiter for which no interview exists.
  const chat = wanted
    ? chats.get(mine().find(wanted)!.chatId)!
    : chats.where("recruiterId", me().id).find(({ id }) => !mine().some(({ chatId }) => chatId === id))!;
  const { id: targetUserId, hxUname, jobSeeker } = backend.world.account.accounts.get(chat.jobSeekerId)!;
  void RecruiterNavigator.toRecruiterInterviewStatusPage({
    chatSessionId: chat.id,
    postId: 0,
    targetUserId,
    resumeId: jobSeeker?.resumeId ?? 0,
    targetUserName: "小王",
    targetHxId: hxUname,
  });
  // The logic is there at this point, but its requests may still be under way; callers wait for
  // what they need.
  return reach(RecruitInterviewStatusController);
}

/**
 * The record and the session load separately, and actions may need both.
 */
const ready = (page: RecruitInterviewStatusController) =>
  eventually(() => expect([page.record.state, page.session.state]).toEqual(["ready", "ready"]));
/**
 * Ahead, accepted, not called off and without a red packet, so no question about money comes
 * between.
 */
const awaited = ({ from, answer, cancelled, packet }: Interview) =>
  from > backend.clock.now() && !!answer?.isYes && !cancelled && packet === 0;
const tomorrow = () => dayjs().add(1, "day").format("YYYY-MM-DD");

describe("an invitation", () => {
  /** To somebody who has never been invited, all but sent. */
  async function write() {
    const { page } = await open();
    // Before the record has been looked up `isNew` isn't true yet, and the form for a first
    // invitation doesn't apply.
    await eventually(() => expect(page.use(RecruitInterviewStatusController).isNew).toBe(true));
    const form = page.use(RecruitInterviewDetailController);
    // The form fills in post, contact and address by itself. Writing earlier would let those late
    // proposals replace what the test sets.
    await eventually(() => expect(form.post.id && form.contact.contactsId && form.address.lat).toBeTruthy());
    Object.assign(form, {
      date: tomorrow(),
      time: "09:00-10:00",
      post: form.post.with({ redPacket: 0, packetMoney: 0 }),
    });
    // The form's post has to be one without a red packet on the server as well, not just on the
    // page.
    const plain = backend.world.market.posts.where("belonger", me().id).find(({ redPacket }) => redPacket !== 1)!;
    form.post = form.post.with({ id: plain.id });
    return form;
  }
  // Counts by chat, so an interview with somebody else doesn't disturb the check.
  const sent = (form: RecruitInterviewDetailController) =>
    mine().filter(({ chatId }) => chatId === form.page.args.chatSessionId);

  test("says what is missing, and takes no time that has passed", async () => {
    const form = await write();
    const complaint = async (change: object) => {
      // The form is put back after each try, so every complaint is about one single gap.
      const before = { ...form };
      Object.assign(form, change);
      await form.sendInterviewInvite.run();
      Object.assign(form, before);
      return VelmoraToast.text;
    };
    expect(await complaint({ post: form.post.with({ id: null }) })).toBe("请选择面试职位");
    expect(await complaint({ contact: form.contact.with({ contactsId: null }) })).toBe("请选择联系人");
    expect(await complaint({ address: form.address.with({ lon: null }) })).toBe("请选择面试地址");
    expect(await complaint({ time: "" })).toBe("请选择面试时间");
    // The day alone would do; it is the hour that has already gone by.
    expect(await complaint({ date: dayjs().format("YYYY-MM-DD"), time: "00:00" })).toBe("该时间段不可选");
    // None of the five tries has reached the server.
    expect(sent(form)).toEqual([]);
  });

  test("isn't proposed for a post that was refused, though the chat is about it", async () => {
    const { chats } = backend.world.chat;
    const { posts } = backend.world.market;
    const { page } = await open();
    const chat = chats.get(page.args.chatSessionId)!;
    const [refused] = posts.where("belonger", me().id);
    // The chat keeps pointing at this post, so the form has to notice the refusal by itself.
    Object.assign(refused!, { status: PostStatus.REVIE_FAILD, awaitsReview: false });
    chat.positionId = refused!.id;
    backend.store.commit();
    const form = openLogic(RecruitInterviewDetailController, {
      chatSessionId: chat.id,
      targetUserId: chat.jobSeekerId,
      targetUserName: "小王",
      targetHxId: "",
      resumeId: 0,
    });
    await eventually(() => expect(VelmoraToast.text).toBe("沟通的职位未通过审核，请修改职位，或选择其他职位"));
    expect(form.post.id).toBeNull(); // nobody is invited for another one by mistake
  });

  test("goes out once, also when its answer got lost", async () => {
    const form = await write();
    loseAnswer(SAY);
    await form.sendInterviewInvite.run();
    // The server has the invitation, but the page stays open because it didn't hear so.
    expect([sent(form).length, form.page.isOpen]).toEqual([1, true]);
    const { invitedAt } = sent(form)[0]!;
    // Not awaited, since the task stops at a dialog that the test has to answer first.
    void form.sendInterviewInvite.run();
    await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
    navigator.top?.close(true);
    await eventually(() => expect(form.page.isOpen).toBe(false));
    // One entry with the same `invitedAt` shows that the second try made nothing new. The start is
    // the first half of "09:00-10:00" on the chosen day.
    expect(sent(form)).toMatchObject([{ invitedAt, from: dayjs(`${tomorrow()} 09:00`).valueOf() }]);
  });

  test("goes out again when its terms have changed since its answer got lost", async () => {
    const form = await write();
    loseAnswer(SAY);
    await form.sendInterviewInvite.run();
    // With another address the request is no longer the same, so it must not be taken for a mere
    // repetition.
    form.address = form.address.with({ details: "3号楼501" });
    void form.sendInterviewInvite.run();
    await eventually(() => expect(navigator.top?.kind).toBe("dialog"));
    // Already while the dialog is open, the one invitation of this chat has the new address.
    expect(sent(form)).toMatchObject([{ place: { address: "3号楼501" } }]);
  });

  // The recharge needs both: the code 402 and a post with a red packet. The other two rows each
  // lack one of them.
  test.each([
    { code: 402, redPacket: 1, offers: true },
    { code: 500, redPacket: 1, offers: false },
    { code: 402, redPacket: 0, offers: false },
  ])(
    "refused with $code, red packet $redPacket: the recharge is offered: $offers",
    async ({ code, redPacket, offers }) => {
      const form = await write();
      form.post = form.post.with({ redPacket, packetMoney: 20 });
      // The number in `data` is the price that the recharge page is expected to open with.
      answerOnce(SAY, () => Response.json({ code, msg: "发送失败", data: 14 }));
      const sending = form.sendInterviewInvite.run();
      // Gives the question about the red packet time to open, as it comes before the request.
      await settled();
      if (redPacket === 1) navigator.top?.close(true); // the money may be locked
      // Waits for either outcome, so a wrong one fails at the next line and not by running out of
      // time.
      await eventually(() => expect(VelmoraToast.text === "发送失败" || navigator.top?.kind === "dialog").toBe(true));
      expect(navigator.top?.kind === "dialog").toBe(offers);
      if (offers) navigator.top?.close(true);
      await sending;
      if (offers) expect(navigator.top!.args).toEqual({ price: 14 });
    },
  );

  test("is to where the post is, also after another post was chosen, unless the recruiter has chosen a place", async () => {
    const [first, second] = backend.world.market.posts.where("belonger", me().id).filter(({ status }) => status === 1);
    const company = backend.world.market.companies.get(first!.companyId)!;
    const [seat] = company.addresses;
    const workshop = { ...seat!, id: 1, beDefault: 0 as const, details: "2号车间" };
    // Two addresses with one post at each, so the form's address tells which post it followed.
    company.addresses = [seat!, workshop];
    Object.assign(first!, { addressId: seat!.id });
    Object.assign(second!, { addressId: workshop.id });
    backend.store.commit();
    const form = await write();
    // Chooses a post as the recruiter would and returns the address that the form then has.
    const at = async (post: typeof first) => {
      await choose(form.choosePosition.run, { id: post!.id, postName: post!.title });
      return form.address.details;
    };
    // An equal copy comes back from the address page, so the address must still follow the post.
    await choose(form.chooseInterViewAddress.run, form.address.with({})); // who has looked at it has chosen nothing
    expect([await at(second), await at(first)]).toEqual(["2号车间", seat!.details]);
    // Other details make it the recruiter's own choice, which the next post no longer replaces.
    await choose(form.chooseInterViewAddress.run, form.address.with({ details: "北门" }));
    expect(await at(second)).toBe("北门");
  });

  /** One of the recruiter's posts is closed; it has a red packet, and is elsewhere than the others. */
  function closePost(isMeant: (id: number) => boolean) {
    const post = backend.world.market.posts.where("belonger", me().id).find(({ id }) => isMeant(id))!;
    const company = backend.world.market.companies.get(post.companyId)!;
    // The new address has the id that the post is given below, and details that no other has.
    company.addresses = [...company.addresses, { ...company.addresses[0]!, id: 1, beDefault: 0, details: "2号车间" }];
    return Object.assign(post, { status: PostStatus.CLOSED, redPacket: 1, packetMoney: 33, addressId: 1 });
  }

  test("is for the post that the chat is about, though that is closed by now", async () => {
    const { page } = await open();
    // Any post will do here; the amount of 33 and the workshop's address make it recognisable in
    // the form.
    const closed = closePost(() => true);
    backend.world.chat.chats.get(page.args.chatSessionId)!.positionId = closed.id;
    backend.store.commit();
    await eventually(() => expect(page.use(RecruitInterviewStatusController).isNew).toBe(true));
    const form = page.use(RecruitInterviewDetailController);
    // A closed post has to come with its title and amount, not only with its id.
    await eventually(() => expect(form.post).toMatchObject({ id: closed.id, title: closed.title, packetMoney: 33 }));
    expect(form.address.details).toBe("2号车间");
  });

  test("is for another post where both have turned to that one since the interview before", async () => {
    const old = mine().find(({ cancelled }) => cancelled)!;
    // Has to differ from the post of the old interview, or the test couldn't tell which of the two
    // was used.
    const other = closePost((id) => id !== old.positionId);
    backend.world.chat.chats.get(old.chatId)!.positionId = other.id;
    backend.store.commit();
    const status = await open(({ id }) => id === old.id);
    await ready(status);
    status.reinviteInterview();
    const form = await reach(RecruitInterviewDetailController);
    await eventually(() => expect(form.post).toMatchObject({ id: other.id, packetMoney: 33 }));
    // Post and address follow the chat, while the contact is kept from the interview before.
    expect([form.address.details, form.contact.name]).toEqual(["2号车间", old.contact.name]);
  });

  test("is for the post's red packet of today where somebody is invited once more", async () => {
    const old = mine().find(({ cancelled }) => cancelled)!;
    // Changed after the old interview was made, so 20 can only come from the post as it is now.
    Object.assign(backend.world.market.posts.get(old.positionId)!, { redPacket: 1, packetMoney: 20 });
    backend.store.commit();
    const status = await open(({ id }) => id === old.id);
    await ready(status);
    status.reinviteInterview();
    const form = await reach(RecruitInterviewDetailController);
    await eventually(() => expect(form.post.packetMoney).toBe(20));
  });

  test("is to the company's new address where the old one was: at once if somebody is invited once more, else with a tap", async () => {
    // One was called off and can be invited anew, the other still lies ahead and can only be
    // changed.
    const [old, ahead] = [mine().find(({ cancelled }) => cancelled)!, mine().find(awaited)!];
    const company = backend.world.market.companies.get(old.companyId)!;
    const { review: _, ...seat } = company.addresses[0]!;
    const { mapDetails: name, details: address } = seat;
    // An interview keeps its place as texts, so the company's numbers are turned into strings to
    // describe the same spot.
    for (const one of [old, ahead]) one.place = { name, address, lat: String(seat.lat), lon: String(seat.lon) };
    company.formerAddresses = [seat];
    // Same spot, other details: this is how the former address is recognised as the one that was
    // replaced.
    company.addresses = [{ ...seat, details: "新楼2层" }];
    backend.store.commit();

    const invite = async ({ id }: Interview, how: "editInterview" | "reinviteInterview") => {
      const status = await open((one) => one.id === id);
      await ready(status);
      // Both ways lead to the same form, which is then reached in the same manner.
      status[how]();
      const form = await reach(RecruitInterviewDetailController);
      await eventually(() => expect(form.post.id && form.address.lat).toBeTruthy());
      return form;
    };
    expect((await invite(old, "reinviteInterview")).address.details).toBe("新楼2层");
    const form = await invite(ahead, "editInterview");
    // Changing an interview must not move it unasked, so the old address stays at first.
    expect(form.address.details).toBe(address);
    const choosing = form.chooseInterViewAddress.run();
    // Saving the address page without touching it is enough to take over the new address.
    (await reach(RecruitInterviewAddressController)).onSave();
    await choosing;
    expect(form.address.details).toBe("新楼2层");
  });

  test("begins with the terms that it changes, and the job seeker is asked about the new ones", async () => {
    mine().find(awaited)!.from += 2 * 86_400_000; // on its last day it is called off for a new one
    backend.store.commit();
    const status = await open(awaited);
    await ready(status);
    // Remembered before the change, as the interview itself is altered by the sending.
    const { from } = interviewOf(status);
    status.editInterview();
    const form = await reach(RecruitInterviewDetailController);
    // The form takes the place of the status page and starts from the day that was agreed.
    expect([status.page.isOpen, form.date]).toEqual([false, dayjs(from).format("YYYY-MM-DD")]);
    form.time = "08:05";
    await form.sendInterviewInvite.run();
    const { from: changed, answer } = interviewOf(status);
    // The acceptance was for the old terms, so the answer is null again.
    expect([dayjs(changed).format("HH:mm"), answer, VelmoraToast.text]).toEqual(["08:05", null, "修改成功"]);
  });
});

test("who is added as a contact is chosen; one that changes stays chosen, or not", async () => {
  const page = await open();
  await eventually(() => expect(page.isNew).toBe(true));
  const form = page.page.use(RecruitInterviewDetailController);
  await eventually(() => expect(form.contact.contactsId).toBeTruthy());
  const own = form.contact;
  const write = async (old: RecruitInterviewContactModel | undefined, name: string) => {
    // Left running: the sheet is closed with a wish to write, and the task goes on only after the
    // contact page was saved.
    const chosen = choose(form.chooseContactView.run, { old });
    const contact = await reach(RecruitInterviewAddContactController);
    Object.assign(contact, { name, phone: "13800000001" });
    await contact.onSave.run();
    await chosen;
    return form.contact.name;
  };
  // A new contact is chosen at once. Changing the recruiter's first one leaves the new one chosen,
  // and changing the chosen one brings its new name into the form.
  expect(await write(undefined, "陈静")).toBe("陈静");
  expect(await write(own, "别人")).toBe("陈静");
  expect(await write(form.contact, "陈静静")).toBe("陈静静");
});

test("a contact is added once, as it was written last, though the answer got lost", async () => {
  const contacts = () => backend.world.interviews.contacts.get(me().id) ?? [];
  const before = contacts().length;
  const form = openLogic(RecruitInterviewAddContactController, {});
  await settled();
  Object.assign(form, { name: "陈静", phone: "13800000001" });
  // The list is asked for before the contact is added. Arming the loss only when that request
  // arrives keeps it from hitting the list, whose path begins the same.
  answerOnce("/user/contact/list", (pass) => {
    loseAnswer("/user/contact"); // of the next request, which adds it
    return pass();
  });
  await form.onSave.run();
  // Edited between the two tries, so the second has to change the contact that is already stored.
  form.phone = "13800000002";
  await form.onSave.run();
  expect(contacts().slice(before)).toMatchObject([{ name: "陈静", phone: "13800000002" }]);
});

describe("how an interview stands", () => {
  test("a load that fails is no reason to invite anew", async () => {
    answerOnce(RECORD, () => Promise.reject(new TypeError("offline")));
    const status = await open(awaited);
    await eventually(() => expect(status.record.state).toBe("failed"));
    // With no answer at all nothing is known, so it is neither new nor not new.
    expect(status.isNew).toBeNull();
    await status.record.load();
    expect(status.status).toBe(Status.WAITE_INTERVIEW);
    answerOnce(RECORD, () => Response.json({ code: 500, msg: "系统繁忙" }));
    await status.record.load();
    // After one good load a refused one leaves `isNew` false, and the server's words are kept as
    // the message.
    expect([status.isNew, status.record.message]).toEqual([false, "系统繁忙"]);
  });

  test("nor is one that the server refuses for another reason", async () => {
    answerOnce(RECORD, () => Response.json({ code: 500, msg: "系统繁忙" }));
    const status = await open(awaited);
    await eventually(() => expect(status.record.state).toBe("failed"));
    // Unlike a broken connection, a refusal on the very first load already gives false.
    expect([status.isNew, status.record.message]).toEqual([false, "系统繁忙"]);
  });

  test("it goes with the account of the job seeker", async () => {
    await reach(HomeLogic);
    // The page has to be online to learn of the closed account without loading again.
    await goOnline();
    const page = await open(({ cancelled }) => !!cancelled); // of which no notice tells
    await ready(page);
    // Emptied so that the last check proves that nothing was said to the recruiter.
    VelmoraToast.show("");
    await cancelAccount(backend, backend.world.account.accounts.get(page.seeker.jobSeekerId!)!);
    backend.store.commit();
    await eventually(() => expect([page.record.state, page.session.state]).toEqual(["failed", "failed"]));
    // Loading once more by hand must stay as quiet, with the record gone and no new invitation
    // offered.
    await page.record.load();
    expect([page.record.value, page.isNew, VelmoraToast.text]).toEqual([null, false, ""]);
  });

  test("who has agreed is told why it is cancelled; what the server refuses shows where things stand", async () => {
    const status = await open(awaited);
    await ready(status);
    // Cancelling takes two steps, a question and then a sheet for the reason; closing the sheet
    // with null gives up.
    const cancel = async (reason: string | null) => {
      const done = status.cancelInterview.run();
      await settled();
      navigator.top?.close(true);
      await eventually(() => expect(navigator.top?.kind).toBe("sheet"));
      navigator.top?.close(reason);
      await done;
    };
    await cancel(null);
    expect(interviewOf(status).cancelled).toBeNull();
    await cancel("时间需要调整");
    expect([interviewOf(status).cancelled?.reason, status.status]).toEqual(["时间需要调整", Status.CANCEL]);

    // Undone in the backend and loaded, so the page believes again that the interview stands.
    interviewOf(status).cancelled = null;
    await status.record.load();
    // Called off behind the page's back, which still offers to cancel.
    interviewOf(status).cancelled = { at: 0, reason: "" }; // from another phone
    await cancel("面试官临时有事");
    // The server refuses the second cancelling, and the page shows the true state all the same.
    expect([VelmoraToast.text, status.status]).toEqual(["当前面试不能取消", Status.CANCEL]);
  });

  test("who stayed away can be reported, and after it was called off only who had signed in", async () => {
    const status = await open(({ endedAt }) => endedAt !== null);
    await ready(status);
    // The first answer is for an interview that simply ended; the two others follow after it was
    // called off, once with a sign-in and once without.
    const isOffered = [status.canReport];
    for (const signedInAt of [1, null]) {
      Object.assign(interviewOf(status), { cancelled: { at: 0, reason: "" }, signedInAt });
      await status.record.load();
      isOffered.push(status.canReport);
    }
    expect(isOffered).toEqual([true, true, false]);
  });

  test("who is there without having answered is let in, and not blamed", async () => {
    const status = await open(awaited);
    await ready(status);
    // Began a minute ago with no answer to the invitation, which is the case in which somebody may
    // be let in.
    Object.assign(interviewOf(status), { answer: null, from: backend.clock.now() - 60_000 });
    await status.record.load();
    expect([status.status, status.canAdmit]).toEqual([Status.TIMEOUT_UN_RECEIVE, true]);
    // Stops at a question, which is answered before the task can end.
    const done = status.admit.run();
    await settled();
    navigator.top?.close(true);
    await done;
    expect([status.status, status.canAdmit]).toEqual([Status.TIME_COME, false]);
    // Two days on the results can be given, but whoever was let in can't be reported as absent.
    Object.assign(interviewOf(status), { from: backend.clock.now() - 2 * 86_400_000 });
    await status.record.load();
    expect([status.results.length, status.canReport]).toEqual([3, false]);
  });

  test.for([0, 20])("with %i yuan for who comes it is ended from a page that stood open", async (packet) => {
    // Changes the interview in place and keeps its id, so the page opens the very one with this
    // packet.
    const { id } = Object.assign(mine().find(awaited)!, { packet });
    backend.store.commit();
    const status = await open((one) => one.id === id);
    await ready(status);
    // Moves the clock to one minute after the start: the start plus 60,000 ms, less the present
    // time.
    backend.clock.advance(interviewOf(status).from + 60_000 - backend.clock.now());
    // The page isn't loaded again, so the app has to hear the new time to know that the interview
    // has begun.
    hearServerTime(new Date(backend.clock.now()).toISOString());
    // Server time is shared beyond this test, so it is set back even if the test fails.
    onTestFinished(() => hearServerTime(new Date().toISOString()));
    const done = status.finishInterview.run();
    await settled();
    // Only a red packet calls for a question first; without one the page stays on top.
    expect(navigator.top?.kind).toBe(packet > 0 ? "dialog" : "page");
    if (packet > 0) navigator.top?.close(true);
    await done;
    expect(status.status).toBe(Status.INTERVIEW_DONE);
  });

  test("a tap sends what came of it, also after that it is still considered, and the choice is gone", async () => {
    const status = await open(({ endedAt, result }) => endedAt !== null && result === null);
    await ready(status);
    expect(status.results).toEqual([Result.unpass, Result.passing, Result.passed]);
    await status.sendInterviewResult.run(Result.passing);
    // What was just sent is no longer on offer, but the two final results are.
    expect(status.results).toEqual([Result.unpass, Result.passed]);
    await status.sendInterviewResult.run(Result.passed);
    // A final result leaves nothing more to choose.
    expect([interviewOf(status).result, status.results]).toEqual([Result.passed, []]);
  });
});

test("a result moves an interview on to the next list, and a sign-in is confirmed once", async () => {
  const logic = openLogic(NavMeInterviewManageLogic, { type: 2 });
  // All three lists are loaded first, as the titles count their rows and the moves start from
  // them.
  await Promise.all([logic.toFeedback.refresh(), logic.feedback.refresh(), logic.signIn.refresh()]);
  const [open, judged] = [logic.toFeedback.rows.length, logic.feedback.rows.length];
  const [interview] = logic.toFeedback.rows;
  await logic.sendInterviewResult.run(interview!, 0);
  // With 3 waiting and 5 judged the titles would go to 2 and 6.
  expect(logic.tabTitles.slice(0, 2)).toEqual([`待反馈(${open - 1})`, `已反馈(${judged + 1})`]);
  expect(logic.feedback.rows).toHaveLength(judged + 1);

  // Picks a sign-in that is still to be confirmed.
  const waits = logic.signIn.rows.find((row) => row.signInStatus === 1 && row.signInConfirmStatus === 0)!;
  await logic.onConfirmSignIn.run(waits);
  const paid = logic.signIn.rows.find(({ redId }) => redId === waits.redId);
  expect([VelmoraToast.text, paid?.signInConfirmStatus]).toEqual(["签到成功", 1]);
  // The old row is used on purpose: it still looks unconfirmed, so the refusal must come for what
  // has happened since.
  await logic.onConfirmSignIn.run(waits);
  expect(VelmoraToast.text).toBe("该签到已确认");
});

test("who can't sign in is let in with a tap, once, also when its answer gets lost", async () => {
  const logic = openLogic(NavMeInterviewManageLogic, { type: 2 });
  await logic.signIn.refresh();
  const { redId, interviewTime } = logic.signIn.rows.find(({ mayVouch }) => mayVouch)!;
  // Looked up at each use, since the row may be replaced when the list changes.
  const row = () => logic.signIn.rows.find((one) => one.redId === redId)!;
  // The backend's clock is set to the interview's own time, when somebody can be let in.
  backend.clock.advance(new TownTime(interviewTime).at - backend.clock.now());
  loseAnswer("/recruiterSure");
  await logic.onConfirmSignIn.run(row());
  // The toast speaks of the lost connection, yet the row already shows the confirmation, so a
  // second tap has nothing left to do.
  expect([VelmoraToast.text, row().signInConfirmStatus, row().mayVouch]).toEqual([
    "网络连接失败，请检查网络",
    1,
    false,
  ]);
  await logic.onConfirmSignIn.run(row());
  expect(VelmoraToast.text).toBe("该签到已确认");
});

// Both days lead past February: 30 days after the first is 2027-03-02, and 30 days before the
// second is 2027-01-30.
test.each(["2027-01-31", "2027-03-01"])(
  "every day of the schedule has its mark, on %s beyond February",
  async (today) => {
    const ends = [-30, 30].map((away) => new TownTime(`${today} 09:00`).add(away, "day"));
    // The interviews are dealt out in turn to the two outermost days, so each of them has at least
    // one to be marked for.
    for (const [at, interview] of mine().entries()) interview.from = ends[at % 2]!.at;
    // The schedule is built around the server's day, which therefore has to be set before the
    // logic opens.
    hearServerTime(`${today}T12:00`);
    onTestFinished(() => hearServerTime(new Date().toISOString()));
    const { hasScheduled } = openLogic(InterviewWaitingLogic);
    await eventually(() => expect(ends.map(hasScheduled)).toEqual([true, true]));
  },
);
