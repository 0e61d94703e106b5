/**
 * What is said in a chat beside plain messages, by the names on the wire. A new kind has a row in the chat's `cells/cell_for.tsx`
 * and one in the back end's `chat/words.ts`; what it does stands in `backend.said`. Any page says it by
 * `ChatApi.sendCustomMessage(event, data, addressTo(person, about))`, and an open chat shows the copy that comes back.
 */
export enum ChatCustomEventType {
  greetJobInfo = "greet_job_info",
  greetResumeInfo = "greet_resume_info",
  exchangePhoneInitiator = "exchange_phone_initiator",
  exchangePhoneAgree = "exchange_phone_agree",
  exchangePhoneRefuse = "exchange_phone_refuse",
  exchangeWechatInitiator = "exchange_wechat_initiator",
  exchangeWechatAgree = "exchange_wechat_agree",
  exchangeWechatRefuse = "exchange_wechat_refuse",
  requestResumeInitiator = "request_resume_initiator",
  requestResumeAgree = "request_resume_agree",
  requestResumeRefuse = "request_resume_refuse",
  sendResumeInitiator = "send_resume_initiator",
  sendResumeAgree = "send_resume_agree",
  sendResumeRefuse = "send_resume_refuse",
  interviewInitiator = "interview_initiator",
  interviewAgree = "interview_agree",
  interviewRefuse = "interview_refuse",
  interviewCancel = "interview_cancel",
  interviewSignIn = "interview_sign_in",
  interviewRequestResult = "interview_request_result",
  interviewSendResult = "interview_send_result",
  offerInitiator = "offer_initiator",
  offerAgree = "offer_agree",
  offerRefuse = "offer_refuse",
  cardExchangePhone = "card_exchange_phone",
  cardExchangeWechat = "card_exchange_wechat",
  cardResume = "card_resume",
  cardWorkAddress = "card_work_address",
  changeJob = "change_job",
  sendCallInitiator = "send_call_initiator",
  sendCallAccept = "send_call_accept",
  sendCallRefuse = "send_call_refuse",
  sendCallCancel = "send_call_cancel",
  sendCallUnaccept = "send_call_unaccept",
  sendCallOver = "send_call_over",
}

/** Signals of a call that no chat shows. */
export const hiddenEvents: readonly string[] = [
  ChatCustomEventType.sendCallInitiator,
  ChatCustomEventType.sendCallAccept,
];
