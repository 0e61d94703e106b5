/** A message as the service brings it. */
export interface ImMessage {
  id: string;
  /** The sender and the receiver, by their names at the service. */
  from: string;
  to: string;
  /** When the service took it, in milliseconds. */
  time: number;
  /** "txt", "img", "audio" or "custom": what the body holds. */
  type: string;
  body: Record<string, unknown>;
  ext: Record<string, unknown>;
}

/** Something new among the system's notices. */
export const isNotice = ({ body }: ImMessage): boolean => body.customEvent === "system_notification";

/** Messages have arrived, each once and in the order in which they were sent; what a break held up comes together. */
export class MessagesReceived {
  constructor(readonly messages: ImMessage[]) {}
}

/** The other side has read these messages. */
export class MessagesRead {
  constructor(readonly ids: string[]) {}
}

/** A chat is no longer there: the user has deleted it, here or on another phone, or the other side has gone. */
export class ChatGone {
  constructor(readonly sessionId: number) {}
}

/**
 * The user has read the chat with this person, here or on another phone. Without a name any chat may have changed: it was
 * pinned, deleted or put aside, or the other side has another name or picture now. `changed` is a person about whom something
 * is no longer what it was: their resume, their posts, or what the user has done about them on another phone. It may be the
 * user, too.
 */
export class ConversationsUpdated {
  constructor(
    readonly read: string | null,
    readonly changed: string | null = null,
    /** After a break anybody may have changed. */
    private readonly isAnybody = false,
  ) {}

  isAbout(name: string | null | undefined): boolean {
    return this.isAnybody || (this.changed !== null && this.changed === name);
  }
}

/** The line is back after a break. What it missed follows, and a `ConversationsUpdated` about everybody. */
export class Reconnected {}

/** There is no line, but the server answers. */
export class ServerReached {}

/** A word from the other end of a call. */
export class Signalled {
  constructor(
    readonly channel: string,
    readonly data: object,
  ) {}
}
