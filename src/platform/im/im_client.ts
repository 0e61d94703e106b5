import type { EventBus } from "@/core/event_bus";
import { SocketClient } from "./socket_client";

/** The hosted message service (chat, push, call signalling): one login at a time. */
export interface ImClient {
  /** False when the service refuses, or can't be reached yet: then the client keeps trying. */
  login(name: string, password: string): Promise<boolean>;
  logout(): Promise<void>;
  /** Sends WebRTC signalling to the other end of a call, which gets a `Signalled`. */
  signal(channel: string, data: object): void;
  /** This phone knows, or shows by itself, what was offered by a `NoticeOffered`: no push service need tell it. */
  takeNotice(n: number): void;
  /** False where WebSockets are blocked: messages then come by polling, and calls don't come at all. */
  readonly isConnected: boolean;
  /** Asks for new messages at once, if there is no connection to bring them. */
  poll(): void;
  /** `page.whileOpen(imClient.events.on(MessagesReceived, …))`. */
  readonly events: EventBus;
}

export const imClient: ImClient = new SocketClient();
