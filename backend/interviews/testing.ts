/*
 * Puts one job seeker and one recruiter into a shared chat on a trial backend and hands back
 * functions that act for either of them. Their actions run two ways: `say` calls the handler of a
 * chat event directly with both accounts, while whatever goes through `call` makes a request with
 * one side's token. All of them work on the same world and clock, so each step finds what the last
 * one left. An interview has to be invited before its id can be used to go there, confirm or
 * complain.
 */
import dayjs from "dayjs";
import { Dignity, PostType } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import { chatBetween } from "../chat/chats.ts";
import { HOUR } from "../clock.ts";
import { balanceOf, moveCoins } from "../coins/coins.ts";
import type { Post } from "../market/world.ts";
import { places } from "../reference/places.ts";
import type { Complaint } from "../support/world.ts";
import { accountOf, tryOut } from "../testing.ts";
import { NoShows } from "./no_shows.ts";

const door = places.at(-1)!;

/** A recruiter and a job seeker in their chat, and what either can say and see of the interview. */
export async function twoPeople(back = tryOut()) {
  const [seeker, recruiter] = [await back.signIn("13903160001", 1), await back.signIn("13803160001", 2)];
  const [from, to] = [accountOf(back, "13903160001"), accountOf(back, "13803160001")];
  const companyId = Number(to.recruiter!.corporationId);
  const { posts } = back.world.market;
  const plain = posts.where("companyId", companyId).find(({ type }) => type === PostType.fullTime)!;
  Object.assign(plain, { redPacket: 0, packetMoney: 0 });
  // Copied after the red envelope was taken off the plain post, so the two posts differ only in
  // their id and in the 20 yuan.
  const red = posts.set(9_000_001, { ...plain, id: 9_000_001, redPacket: 1, packetMoney: 20 });
  const chat = () => back.world.chat.chats.get(chatBetween(back, from.id, to.id)!.id)!;
  Object.assign(chat(), { positionId: plain.id, events: {}, resumes: [] }); // they have talked before
  const { interviews, contacts } = back.world.interviews;
  for (const [id] of interviews.entries()) interviews.delete(id);
  back.world.coins.payouts.deleteWhere("userId", from.id);
  contacts.set(to.id, [{ id: 7, name: "王经理", phone: "13800001111", createTime: 0, updateTime: 0 }]);
  back.world.coins.movements.deleteWhere("userId", to.id);
  // With the earlier movements gone this makes the balance exactly 50, which tests count from: one
  // visit at 20 yuan leaves 30.
  moveCoins(back, to.id, 50, "deposit");

  const say = (dignity: Dignity, event: string, data: Record<string, unknown> = {}) => {
    // Looked up anew for each event. Inside `say` these names are accounts; outside they are the
    // tokens that `call` passes on.
    const [seeker, recruiter] = [from, to].map(({ phone }) => accountOf(back, phone)) as [Account, Account];
    const sides = dignity === Dignity.jobSeeker ? { from: seeker, to: recruiter } : { from: recruiter, to: seeker };
    return back.said[event]!({ chat: chat(), ...sides, dignity, at: back.clock.now(), data });
  };
  // The interview is at 14:00 on the day that is 34 hours ahead: asked at 09:00 that is tomorrow,
  // at 15:00 the day after. So it lies more than 24 and at most 48 hours away.
  const terms = (post = plain) => ({
    jobId: post.id,
    contactId: 7,
    interviewTime: dayjs(back.clock.now()).add(34, "hour").startOf("day").add(14, "hour").valueOf(), // in one or two days
    interviewEndTime: null,
    redEnvelopeType: post.redPacket,
    redEnvelopeCount: post.packetMoney,
    workPlaceName: door.address,
    workPlaceAddress: "3层",
    workPlaceLat: String(door.lat),
    workPlaceLng: String(door.lon),
  });
  const invite = (post?: Post) => Number(say(2, "interview_initiator", terms(post)).interviewRecordId);
  /** Ten minutes before the interview. */
  const goThere = (id: number) => back.clock.advance(interviews.get(id)!.from - HOUR / 6 - back.clock.now());
  const call = (dignity: Dignity, method: string, path: string, body?: unknown) =>
    back.call(method, path, body, dignity === Dignity.jobSeeker ? seeker : recruiter);
  /** As the app does: it is kept, and goes to the other side. */
  const send = (dignity: Dignity, customEvent: string, customExts: object = {}) =>
    call(dignity, "POST", "/message/messageChatDetail", {
      type: "custom",
      body: { customEvent, customExts },
      to: [dignity === Dignity.jobSeeker ? to.hxUname : from.hxUname],
    });
  /** The recruiter says that somebody has come, as soon as they can. */
  const confirm = (id: number) => {
    const { from, signedInAt } = interviews.get(id)!;
    // Somebody who has signed in is confirmed at the start of the interview or later: at 13:50 for
    // 14:00 the clock moves ten minutes, at 15:00 not at all, since `Math.max` keeps it from
    // running back. Without a sign-in the request goes out at once.
    if (signedInAt !== null) back.clock.advance(Math.max(0, from - back.clock.now()));
    return call(Dignity.recruiter, "POST", "/coins/redEnvelopeLog/recruiterSure", { id });
  };
  const see = async (dignity: Dignity, id: number) =>
    (await call(dignity, "GET", `/interview/interviewRecord/${id}`)).data.interviewRecordResult;
  const inChat = (): Record<string, unknown> =>
    Object.assign(
      {},
      ...back.chatStatus.map((part) => part(chat(), { account: from, dignity: Dignity.jobSeeker, token: "" })),
    );
  const manage = async (type: number) =>
    (await call(2, "GET", `/interview/interviewRecord/recruiterInterviewManage?type=${type}`)).data;
  const envelopes = async (tab: number) =>
    (await call(1, "GET", `/interview/interviewRecord/jobRedEnvelopeInfo/${from.id}?redEnvelopeStatus=${tab}`)).data;
  const balance = () => balanceOf(back, to.id);
  const proof = `license/${to.id}/a.png`;
  back.world.storage.objects.set(proof, { owner: to.id });
  /** The recruiter says that nobody has come. */
  const complainAbout = (interviewRecordId: number, changes = {}) =>
    call(Dignity.recruiter, "POST", "/system/complaintRecord", {
      respondent: from.id,
      interviewRecordId,
      typeId: 12,
      reasonIds: 1,
      reasonContent: "没有来",
      imgUrls: `[/storage/${proof}]`,
      ...changes,
    });
  const complaint = () => back.world.support.complaints.where("userId", to.id).at(-1)!;
  /** As the desk does: 0 takes back what was decided. */
  const decide = (status: Complaint["status"]) => {
    // `settle` is handed this same row, so the new status must be on it first. Without a complaint
    // this throws.
    const one = complaint();
    one.status = status;
    new NoShows(back).settle(one);
    back.store.commit();
  };
  // `back` is spread first so that `call`, which picks the token by side, replaces the backend's
  // own; that one stays within reach as `callAs`, for a token of one's choice.
  return {
    ...back,
    callAs: back.call,
    tokens: [seeker, recruiter],
    seekerId: from.id,
    to,
    red,
    balance,
    complainAbout,
    complaint,
    decide,
    say,
    terms,
    invite,
    goThere,
    call,
    send,
    confirm,
    see,
    inChat,
    manage,
    envelopes,
  };
}
