import type { EventBus } from "@/core/event_bus";
import { SocketClient } from "./socket_client";

/** What the app asks of the hosted message service: one login at a time, and what arrives for it. */
export interface ImClient {
  /** False when the service refuses the name or cannot be reached; in the latter case it goes on trying. */
  login(name: string, password: string): Promise<boolean>;
  logout(): Promise<void>;
  /** To the other end of a call, while it lasts; it hears a `Signalled`. */
  signal(channel: string, data: object): void;
  /** Without it nobody can call: what comes is then asked for now and then. */
  readonly isIn: boolean;
  /** Somebody waits for an answer: without a line this asks for it at once. */
  look(): void;
  /** Tells everybody who listens: `page.whileOpen(imClient.events.on(MessagesReceived, …))`. */
  readonly events: EventBus;
}

export const imClient: ImClient = new SocketClient();
