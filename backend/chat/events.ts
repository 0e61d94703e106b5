import { Dignity } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import { Input } from "../input.ts";
import { refuse } from "../kit.ts";
import { knownAs } from "../market/known_places.ts";
import { siteOf } from "../market/serializers.ts";
import { pinFor } from "../reference/places.ts";
import { type Chats, hasAnswered, otherSide, shownName } from "./chats.ts";
import { tellContact } from "./contacts.ts";
import { jobCard } from "./job_card.ts";
import { type ChatKind, chatKinds } from "./message_kinds.ts";
import type { Call, Contact, Saying, Told } from "./world.ts";

type Handler = (saying: Saying) => Told;

type Rows = typeof chatKinds;
/** What events answer. */
type Request = { [Name in ChatKind]: Rows[Name] extends { asks: { agree: ChatKind } } ? Name : never }[ChatKind];

interface Ask {
  /** Who may ask; without it both. */
  by?: Dignity;
  /** Who asks and who agrees must have this to give. */
  needs?: (account: Account) => string | null;
  /** Who hands over an attachment, with the request or with the answer. */
  brings?: "asker" | "answerer";
  /** What each of them tells the other. */
  tells?: keyof Contact;
}

/** Nobody has as many at the same time. */
const MOST_RESUMES = 20;

/** The one request that an answer is for. */
const named = ({ data: { requestId } }: Saying): Told => (requestId ? { requestId } : {});

const check = (problem: string | null | undefined) => {
  if (problem) refuse(problem);
};

/** What the chat's own events do. */
export function chatEvents(chats: Chats): Record<ChatKind, Handler> {
  const { market } = chats;
  const { resumeFiles } = chats.data;

  const only = (by: Dignity | undefined, { dignity }: Saying) => {
    if (by && by !== dignity) refuse("当前身份无法进行此操作");
  };

  /** The sender's own attachment, as it is kept here. */
  const attached = ({ from, data }: Saying): Told => {
    const file =
      resumeFiles.get(from.id)?.find(({ id }) => id === Number(data.resumeFileId)) ?? refuse("附件简历不存在");
    return { resumeFileId: file.id, resumeFileName: file.fileName, resumeFileUrl: file.url };
  };

  /** What one side asks the other for, and what that one says to it. */
  const request = <Name extends Request>(asked: Name, { by, needs, brings, tells }: Ask) => {
    const answerer = by && otherSide(by);

    const ask: Handler = (saying) => {
      only(by, saying);
      check(needs?.(saying.from));
      return brings === "asker" ? attached(saying) : {};
    };

    /** To all that wait for it, or to the one that is named. */
    const answer = ({ chat, dignity, data: { requestId } }: Saying, status: 1 | 2) =>
      chats.answer(
        chat,
        ({ id, event, by: asker }) => event === asked && asker !== dignity && (!requestId || id === requestId),
        status,
      ) ?? refuse("该请求已处理");

    const agree: Handler = (saying) => {
      only(answerer, saying);
      check(needs?.(saying.from));
      if (tells) tellContact(saying, tells);
      const brought = brings === "answerer" && attached(saying);
      const request = answer(saying, 1);
      // Both may have asked: then both have their answer.
      if (!by) chats.answer(saying.chat, ({ event }) => event === asked, 1);
      const told = { ...(brings === "asker" ? request : brought), ...named(saying) };
      const url = String(told.resumeFileUrl);
      if (brings) saying.chat.resumes = [...saying.chat.resumes.filter((one) => one !== url), url].slice(-MOST_RESUMES);
      return told;
    };

    const refuseIt: Handler = (saying) => {
      only(answerer, saying);
      answer(saying, 2);
      return named(saying);
    };

    const { asks } = chatKinds[asked];
    return { [asked]: ask, [asks.agree]: agree, [asks.refuse]: refuseIt } as Record<
      Name | Rows[Name]["asks"]["agree" | "refuse"],
      Handler
    >;
  };

  const placeOfCall = ({ chat, data: { callId } }: Saying, isMeant = (_: Call) => true) =>
    (["call", "earlierCall"] as const).find((place) => {
      const call = chat[place];
      return call && (call.id === callId || !call.id || !callId) && isMeant(call);
    }) ?? refuse("通话已结束");

  const ofCall = ({ data: { callId = null } }: Saying): Told => ({ callId });

  /** A call has one end, whoever tells of it first. */
  const hangUp = (saying: Saying): Told => {
    saying.chat[placeOfCall(saying)] = null;
    return ofCall(saying);
  };

  return {
    ...request("exchange_phone_initiator", { tells: "phone", needs: ({ phone }) => (phone ? null : "请先绑定手机号") }),
    ...request("exchange_wechat_initiator", {
      tells: "wechat",
      needs: ({ wechat }) => (wechat ? null : "请先绑定微信"),
    }),
    ...request("request_resume_initiator", { by: 2, brings: "answerer" }),
    ...request("send_resume_initiator", { by: 1, brings: "asker" }),
    greet_job_info: ({ chat, data: { jobId } }) => jobCard(market, chat, chat.positionId ?? Number(jobId)),
    change_job: ({ chat, data: { jobId } }) => {
      chat.positionId = market.postToOffer(chat.recruiterId, Number(jobId)) ?? refuse("该职位不属于当前招聘者");
      return jobCard(market, chat, chat.positionId);
    },
    card_work_address: (saying) => {
      only(2, saying);
      const input = new Input(saying.data);
      const [lat, lon] = [input.number("latitude"), input.number("longitude")];
      if (Math.abs(lat) > 90 || Math.abs(lon) > 180) refuse("位置不正确");
      const address = input.text("address", undefined, 200);
      const company = market.companyOf({ account: saying.from, dignity: saying.dignity });
      const door = company.addresses.find((one) => siteOf(one) + one.details === address);
      const known = knownAs(door ? siteOf(door) : address, company);
      const pin = pinFor(address, { lat, lon }, door ? [door] : known);
      return { address, latitude: String(pin.lat), longitude: String(pin.lon) };
    },
    send_call_initiator: (saying) => {
      const { chat, from, dignity, data } = saying;
      const other = chat.sides[otherSide(dignity)];
      if (!hasAnswered(other) && !other.hasRung) refuse("对方回复您后，才能拨打语音电话");
      chats.market.backend.limits.calls.take(`${chat.id}/${dignity}`);
      chat.sides[dignity].hasRung = true;
      chat.earlierCall = chat.call ?? chat.earlierCall;
      chat.call = { id: String(data.callId ?? ""), by: dignity, since: null };
      const { avatar } = (dignity === Dignity.jobSeeker ? from.jobSeeker : from.recruiter)!;
      return { ...ofCall(saying), channelId: chat.id, contactId: from.id, name: shownName(from, dignity), avatar };
    },
    // Nobody takes their own call.
    send_call_accept: (saying) => {
      saying.chat[placeOfCall(saying, ({ by }) => by !== saying.dignity)]!.since ??= saying.at;
      return ofCall(saying);
    },
    send_call_refuse: hangUp,
    send_call_cancel: hangUp,
    send_call_unaccept: hangUp,
    send_call_failed: hangUp,
    // The phones know how long the two have heard each other; the word may come late, when a line is back.
    send_call_over: (saying) => {
      const { since } = saying.chat[placeOfCall(saying)]!;
      if (since === null) return refuse("通话已结束"); // nobody has taken it
      hangUp(saying);
      const most = Math.round((saying.at - since) / 1000);
      const { voiceTime = most } = saying.data;
      const seconds = Math.min(most, Math.floor(Number(voiceTime)) || 0);
      return { ...ofCall(saying), voiceTime: seconds > 0 ? seconds : null };
    },
  };
}
