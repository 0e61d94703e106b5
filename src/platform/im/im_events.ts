import type { PhoneNotice } from "@/shared/phone_notice";

/** A chat message, as the service sends it. */
export interface ImMessage {
  id: string;
  /** Sender and receiver: their names at the service (`hxUname`), not user ids. */
  from: string;
  to: string;
  /** When the service took it, in milliseconds. */
  time: number;
  /** "txt", "img", "audio" or "custom": what the body holds. */
  type: string;
  body: Record<string, unknown>;
  ext: Record<string, unknown>;
}

/** A notice from the system, not from a person. */
export const isNotice = ({ body }: ImMessage): boolean => body.customEvent === "system_notification";

/** New messages: each comes once, and in order. After a break there may be many. */
export class MessagesReceived {
  constructor(readonly messages: ImMessage[]) {}
}

/** The other side has read these messages. */
export class MessagesRead {
  constructor(readonly ids: string[]) {}
}

/** A chat has been deleted: by the user, perhaps on another phone, or with the other side's account. */
export class ChatGone {
  constructor(readonly sessionId: number) {}
}

/**
 * Something has changed on the server: reload what shows it.
 * - `read`: the user has read the chat with this person. Null: any chat may have changed (pinned, deleted, a new name)
 * - `changed`: the person whose resume, posts or marks have changed, maybe the user's own, on another phone
 */
export class ConversationsUpdated {
  constructor(
    readonly read: string | null,
    readonly changed: string | null = null,
    /** After a reconnect: anybody may have changed. */
    private readonly isAnybody = false,
  ) {}

  isAbout(name: string | null | undefined): boolean {
    return this.isAnybody || (this.changed !== null && this.changed === name);
  }
}

/** The socket is open again. Missed messages follow, and a `ConversationsUpdated` about everybody. */
export class Reconnected {}

/** There is no socket, but polling works. */
export class ServerReached {}

/** What to show of an event while the app isn't in sight, in this role or in both (null). Whoever takes it tells `imClient.takeNotice`. */
export class NoticeOffered {
  constructor(
    readonly n: number,
    readonly dignity: number | null,
    readonly notice: PhoneNotice,
  ) {}
}

/** WebRTC signalling from the other end of a call. */
export class Signalled {
  constructor(
    readonly channel: string,
    readonly data: object,
  ) {}
}
