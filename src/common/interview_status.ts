/** In the order of the numbers on the wire. */
export enum InterviewStatus {
  NULL,
  WAIT_RECEIVE,
  TIMEOUT_UN_RECEIVE,
  REFUSE,
  WAITE_INTERVIEW,
  CANCEL,
  TIME_COME,
  INTERVIEW_DONE,
}

/** What comes of an interview, by the numbers on the wire. */
export enum ChatInterviewResultType {
  passing,
  passed,
  unpass,
}
