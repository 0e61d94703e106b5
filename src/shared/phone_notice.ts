/** What a phone shows of some news while the app is out of sight, also when it is closed. */
export interface PhoneNotice {
  /** What it is about, which a tap opens: "chat-123" or "notice-123". The next one about the same takes its place. */
  about: string;
  /** Of the message: who has been told of it by one way isn't alerted by the other. */
  id?: string;
  title: string;
  body: string;
  /** Unread chat messages, for the app's icon. */
  unread?: number;
}
