import type { Chat, Saying } from "../chat/world.ts";
import { type Backend, Input, own, refuse } from "../kit.ts";
import { Interviews } from "./interviews.ts";
import { interviewDetails } from "./out.ts";
import type { Interview, Offer } from "./world.ts";

/** What is said in a chat moves its interview and its offer, each event by the side whose it is. */
export function followSayings(backend: Backend): void {
  const interviews = new Interviews(backend);
  const { offers } = interviews.data;

  const on = (event: string, dignity: Saying["dignity"], act: (saying: Saying, input: Input) => void) => {
    backend.said[event] = (saying) => {
      if (saying.dignity !== dignity) refuse("当前身份不能进行该操作", 403);
      act(saying, new Input(saying.data));
    };
  };

  const asked = (chat: Chat, input: Input): Interview => {
    const interview = own(interviews.data.interviews, input.int("interviewRecordId"));
    return interview?.chatId === chat.id ? interview : refuse("面试不存在");
  };

  on("interview_initiator", 2, (saying, input) => {
    const { id, packet } = interviews.invite(saying.chat, saying.from, input);
    Object.assign(saying.data, {
      interviewRecordId: id,
      redEnvelopeType: packet > 0 ? 1 : 0,
      redEnvelopeCount: packet,
    });
  });
  on("interview_cancel", 2, ({ chat }, input) =>
    interviews.cancel(asked(chat, input), input.text("interviewCancelReason", "", 50)),
  );
  on("interview_send_result", 2, ({ chat }, input) =>
    interviews.judge(asked(chat, input), input.int("interviewResult")),
  );
  on("interview_agree", 1, ({ chat }, input) => interviews.answer(asked(chat, input), true));
  on("interview_refuse", 1, ({ chat }, input) => interviews.answer(asked(chat, input), false));
  on("interview_sign_in", 1, ({ chat }, input) => interviews.arrive(asked(chat, input)));
  on("interview_request_result", 1, ({ chat }, input) => interviews.askResult(asked(chat, input)));

  on("offer_initiator", 2, (saying) => {
    saying.data.offerRecordId = interviews.offer(saying.chat).id;
  });

  const answerOffer = (status: Offer["status"]) => (saying: Saying, input: Input) => {
    const offer = own(offers, input.int("offerRecordId"));
    if (offer?.chatId !== saying.chat.id) refuse("录用邀约不存在");
    if (offer.status !== 0) refuse("您已回复过该录用邀约");
    offer.status = status;
  };
  on("offer_agree", 1, answerOffer(1));
  on("offer_refuse", 1, answerOffer(2));

  backend.chatStatus.push((chat) => {
    const interview = interviews.latestIn(chat.id);
    const offer = interview && interviews.offerFor(interview);
    return {
      interviewRecordId: interview?.id ?? null,
      interviewStatus: interview ? interviews.status(interview) : 0,
      interviewResult: interview?.result ?? null,
      interviewDetails: interview ? interviewDetails(interviews, interview) : null,
      offerRecordId: offer?.id ?? null,
      // Nothing sent yet is 0 here, so that an offer's own states follow it.
      offerStatus: offer ? offer.status + 1 : 0,
    };
  });
}
