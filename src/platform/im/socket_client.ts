import { EventBus } from "@/core/event_bus";
import { Latest } from "@/core/latest";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import type { PhoneNotice } from "@/shared/phone_notice";
import { device } from "../device/device";
import { protectedStorage } from "../storage/protected_storage";
import type { ImClient } from "./im_client";
import {
  ChatGone,
  ConversationsUpdated,
  type ImMessage,
  MessagesRead,
  MessagesReceived,
  NoticeOffered,
  Reconnected,
  ServerReached,
  Signalled,
} from "./im_events";

interface Socket {
  send(text: string): void;
  close(): void;
}

interface SocketEvents {
  opened: () => void;
  heard: (text: string) => void;
  closed: () => void;
}

/** Opens the WebSocket; tests put the in-process back end here. */
export const imSocket = {
  open({ opened, heard, closed }: SocketEvents): Socket {
    const socket = new WebSocket(EnvConfig.current.imHost);
    socket.onopen = opened;
    socket.onmessage = ({ data }) => heard(String(data));
    socket.onclose = closed;
    return socket;
  },
  /** Polling, for networks that block WebSockets: what has come since number `heard`. */
  newsSince: async (_heard: number | null): Promise<Record<string, unknown>> => ({}),
};

interface News {
  /** Its number, counted up by the server. */
  n: number;
  message?: ImMessage;
  read?: string[];
  gone?: number;
  notice?: PhoneNotice;
  dignity?: number | null;
}

type ServerMessage =
  | { type: "signal"; channel: string; data: object }
  | { type: "refused" | "pong" }
  | { type: "ready"; n: number }
  | { type: "news"; news: News[] }
  | { type: "chats"; read: string | null; changed: string | null };

/**
 * Heartbeat, in milliseconds: after this long without a message the socket is pinged. More often would wake the phone's radio
 * for nothing; less often, and the server closes the socket, so that no call rings while the app is in the background.
 */
const PING_AFTER = 60_000;
/** The same when the user touches the screen, and the radio is awake anyway. */
const PING_AFTER_IN_USE = 15_000;
/** A socket that does not answer in this time is closed, whatever the phone says of it. */
const TIMEOUT = 10_000;
/** Backoff: the pauses before the first and further attempts to reconnect. */
const RETRY_AFTER = [500, 1_000, 2_000, 5_000];
/** Without a socket. Thousands of phones may be in such a network. */
const POLL_AFTER = 15_000;

/** The message service's client: a WebSocket to the local back end, which reconnects and loses nothing. */
export class SocketClient implements ImClient {
  readonly events = new EventBus();
  private user: { name: string; password: string } | null = null;
  /** The number of the last news that `lastName` has received: after a break the server sends what came later. */
  private last: number | null = null;
  private lastName = "";
  private socket: Socket | null = null;
  isConnected = false;
  private isPinged = false;
  /** When the last message came, or the last poll was made. */
  private heardAt = 0;
  private failures = 0;
  private resolveLogin: ((isConnected: boolean) => void) | null = null;
  /** One for all: ping, timeout and retry follow each other. */
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    if (typeof window === "undefined") return;
    // After a tunnel, in another network, or back in the app: at once, not when the timer is due.
    window.addEventListener("online", this.check);
    (window.navigator as { connection?: EventTarget }).connection?.addEventListener("change", this.check);
    document.addEventListener("visibilitychange", () => document.hidden || this.check());
    const onTouch = () => Date.now() - this.heardAt > PING_AFTER_IN_USE && this.check();
    window.addEventListener("pointerdown", onTouch, { capture: true, passive: true });
  }

  login(name: string, password: string): Promise<boolean> {
    this.disconnect();
    if (name !== this.lastName) this.last = null;
    this.lastName = name;
    this.user = { name, password };
    return new Promise((resolve) => {
      this.resolveLogin = resolve;
      this.connect();
    });
  }

  async logout() {
    this.disconnect();
    this.user = null;
  }

  signal(channel: string, data: object) {
    this.send({ type: "signal", channel, data });
  }

  takeNotice(n: number) {
    this.send({ type: "taken", n });
  }

  async poll() {
    const { user, last } = this;
    if (!user || this.isConnected) return;
    this.heardAt = Date.now();
    const request = Latest.once(() => imSocket.newsSince(last));
    const answer = (await request.catch(() => null))?.data as { n: number; news: News[] } | null | undefined;
    if (!answer || this.isConnected || user !== this.user || last !== this.last) return;
    this.events.fire(new ServerReached());
    this.last = answer.n;
    this.take(answer.news);
    if (this.socket) this.reconnect(); // it was opened with the old number, and would bring the same news again
  }

  private readonly connect = () => {
    const socket = imSocket.open({
      opened: () => socket === this.socket && this.signIn(),
      heard: (text) => socket === this.socket && this.receive(JSON.parse(text)),
      closed: () => socket === this.socket && this.reconnect(),
    });
    this.socket = socket;
    this.after(TIMEOUT, this.reconnect);
  };

  private readonly signIn = () =>
    this.send({ ...this.user, type: "login", token: protectedStorage.get("tokenKey"), heard: this.last });

  private readonly ping = () => {
    if (this.isPinged) return;
    this.isPinged = true;
    this.after(TIMEOUT, this.reconnect);
    this.send({ type: "ping" });
  };

  private readonly reconnect = () => {
    this.disconnect();
    if (device.isInSight() && Date.now() - this.heardAt >= POLL_AFTER) void this.poll();
    this.after(RETRY_AFTER[Math.min(this.failures++, RETRY_AFTER.length - 1)], this.connect);
  };

  private readonly check = () => {
    if (this.isConnected) this.ping();
    else if (this.user && !this.socket) this.connect();
  };

  private receive(message: ServerMessage) {
    this.isPinged = false;
    this.heardAt = Date.now();
    this.after(PING_AFTER, this.ping);
    if (message.type === "ready") {
      this.isConnected = true;
      this.last = message.n;
      this.failures = 0;
      if (this.resolveLogin) this.endLogin(true);
      else {
        this.events.fire(new Reconnected());
        this.events.fire(new ConversationsUpdated(null, null, true));
      }
    } else if (message.type === "refused") {
      this.disconnect();
      this.user = null; // no retry: the same login would be refused again
    } else if (message.type === "news") this.take(message.news);
    else if (message.type === "signal") this.events.fire(new Signalled(message.channel, message.data));
    else if (message.type === "chats") this.events.fire(new ConversationsUpdated(message.read, message.changed));
  }

  private take(news: News[]) {
    const messages = news.flatMap(({ message }) => message ?? []);
    const read = news.flatMap((one) => one.read ?? []);
    if (messages.length > 0) this.events.fire(new MessagesReceived(messages));
    if (read.length > 0) this.events.fire(new MessagesRead(read));
    for (const { gone } of news) if (gone !== undefined) this.events.fire(new ChatGone(gone));
    for (const { n, notice, dignity = null } of news)
      if (notice) this.events.fire(new NoticeOffered(n, dignity, notice));
    this.last = Math.max(news.at(-1)?.n ?? 0, this.last ?? 0); // what goes to everybody may come late
  }

  private send(message: object) {
    this.socket?.send(JSON.stringify(message));
  }

  private after(ms: number | undefined, step: () => void) {
    clearTimeout(this.timer);
    this.timer = setTimeout(step, ms);
  }

  private endLogin(isConnected: boolean) {
    this.resolveLogin?.(isConnected);
    this.resolveLogin = null;
  }

  private disconnect() {
    clearTimeout(this.timer);
    const { socket } = this;
    this.socket = null;
    this.isConnected = false;
    this.isPinged = false;
    socket?.close();
    this.endLogin(false);
  }
}
