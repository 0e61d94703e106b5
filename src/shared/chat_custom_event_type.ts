/**
 * What is said in a chat beside texts, pictures and recordings, by the names on the wire. A new kind is a name here and a row in two
 * tables, which the compiler asks for: `model/chat/message_kinds.ts` says how the app shows and answers it, and the back end's
 * `chat/message_kinds.ts` whom it reaches and what does its work. Any page says it by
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
  interviewVouch = "interview_vouch",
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
  sendCallFailed = "send_call_failed",
}

/** Nobody says the others: no chat would show them, and they would count as unread. */
export type SaidEvent = Exclude<
  ChatCustomEventType,
  | ChatCustomEventType.greetResumeInfo
  | ChatCustomEventType.cardExchangePhone
  | ChatCustomEventType.cardExchangeWechat
  | ChatCustomEventType.cardResume
>;
