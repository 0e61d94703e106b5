import { EventBus } from "@/core/event_bus";
import { Latest } from "@/core/latest";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { device } from "../device/device";
import type { ImClient } from "./im_client";
import {
  ChatGone,
  ConversationsUpdated,
  type ImMessage,
  MessagesRead,
  MessagesReceived,
  Reconnected,
  ServerReached,
  Signalled,
} from "./im_events";

interface Line {
  send(text: string): void;
  close(): void;
}

interface LineEnds {
  opened: () => void;
  heard: (text: string) => void;
  closed: () => void;
}

/** Who opens a line to the message service; tests put the in-process back end here. */
export const imSocket = {
  open({ opened, heard, closed }: LineEnds): Line {
    const socket = new WebSocket(EnvConfig.current.imHost);
    socket.onopen = opened;
    socket.onmessage = ({ data }) => heard(String(data));
    socket.onclose = closed;
    return socket;
  },
  /** The server's answer about what has come since, where no line gets through. */
  newsSince: async (_heard: number | null): Promise<Record<string, unknown>> => ({}),
};

interface News {
  n: number;
  message?: ImMessage;
  read?: string[];
  gone?: number;
}

type Said =
  | { type: "signal"; channel: string; data: object }
  | { type: "refused" | "pong" }
  | { type: "ready"; n: number }
  | { type: "news"; news: News[] }
  | { type: "chats"; read: string | null; changed: string | null };

/**
 * A line on which nothing was heard for this long is asked whether it still holds. Each time wakes the phone's radio, but a line
 * that says nothing for much longer is ended by the server, and no call would ring while the app is behind another one.
 */
const ASK_AFTER = 60_000;
/** The same when the screen is touched: the radio is awake, and somebody waits for what comes. */
const ASK_IN_USE_AFTER = 15_000;
/** One that does not answer in this time is taken for dead, whatever the phone believes. */
const PATIENCE = 10_000;
const RETRY_AFTER = [500, 1_000, 2_000, 5_000];
/** In a network that lets no line through there may be thousands of phones: what has come is then asked for so often. */
const LOOK_AFTER = 15_000;

/** Stands in for the hosted service's client, on a line to the local back end. */
export class SocketClient implements ImClient {
  readonly events = new EventBus();
  private user: { name: string; password: string } | null = null;
  /** How far this run of the app has heard the news, and of which name: after a break the service goes on from there. */
  private last: number | null = null;
  private listener = "";
  private line: Line | null = null;
  isIn = false;
  private isAsked = false;
  /** When the service was last heard, or asked without a line. */
  private heardAt = 0;
  private failures = 0;
  /** Who waits for the outcome of a login. */
  private asker: ((isIn: boolean) => void) | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    if (typeof window === "undefined") return;
    // Out of the tunnel, on another network, or back from another app: now, not when it is next due.
    window.addEventListener("online", this.hurry);
    (window.navigator as { connection?: EventTarget }).connection?.addEventListener("change", this.hurry);
    document.addEventListener("visibilitychange", () => document.hidden || this.hurry());
    const touch = () => Date.now() - this.heardAt > ASK_IN_USE_AFTER && this.hurry();
    window.addEventListener("pointerdown", touch, { capture: true, passive: true });
  }

  login(name: string, password: string): Promise<boolean> {
    this.hangUp();
    if (name !== this.listener) this.last = null;
    this.listener = name;
    this.user = { name, password };
    return new Promise((resolve) => {
      this.asker = resolve;
      this.open();
    });
  }

  async logout() {
    this.hangUp();
    this.user = null;
  }

  signal(channel: string, data: object) {
    this.say({ type: "signal", channel, data });
  }

  async look() {
    const { user, last } = this;
    if (!user || this.isIn) return;
    this.heardAt = Date.now();
    const asked = Latest.once(() => imSocket.newsSince(last));
    const answer = (await asked.catch(() => null))?.data as { n: number; news: News[] } | null | undefined;
    if (!answer || this.isIn || user !== this.user || last !== this.last) return;
    this.events.fire(new ServerReached());
    this.last = answer.n;
    this.take(answer.news);
    if (this.line) this.retry(); // it would tell the same once more
  }

  private readonly open = () => {
    const line = imSocket.open({
      opened: () => line === this.line && this.say({ ...this.user, type: "login", heard: this.last }),
      heard: (text) => line === this.line && this.hear(JSON.parse(text)),
      closed: () => line === this.line && this.retry(),
    });
    this.line = line;
    this.unlessHeard(this.retry, PATIENCE);
  };

  private readonly ask = () => {
    if (this.isAsked) return;
    this.isAsked = true;
    this.unlessHeard(this.retry, PATIENCE);
    this.say({ type: "ping" });
  };

  private readonly retry = () => {
    this.hangUp();
    if (device.isInSight() && Date.now() - this.heardAt >= LOOK_AFTER) void this.look();
    this.unlessHeard(this.open, RETRY_AFTER[Math.min(this.failures++, RETRY_AFTER.length - 1)]);
  };

  private readonly hurry = () => {
    if (this.isIn) this.ask();
    else if (this.user && !this.line) this.open();
  };

  private hear(said: Said) {
    this.isAsked = false;
    this.heardAt = Date.now();
    this.unlessHeard(this.ask, ASK_AFTER);
    if (said.type === "ready") {
      this.isIn = true;
      this.last = said.n;
      this.failures = 0;
      if (this.asker) this.settle(true);
      else {
        this.events.fire(new Reconnected());
        this.events.fire(new ConversationsUpdated(null, null, true));
      }
    } else if (said.type === "refused") {
      this.hangUp();
      this.user = null; // the same name would be refused again
    } else if (said.type === "news") this.take(said.news);
    else if (said.type === "signal") this.events.fire(new Signalled(said.channel, said.data));
    else if (said.type === "chats") this.events.fire(new ConversationsUpdated(said.read, said.changed));
  }

  private take(news: News[]) {
    const messages = news.flatMap(({ message }) => message ?? []);
    const read = news.flatMap((one) => one.read ?? []);
    if (messages.length > 0) this.events.fire(new MessagesReceived(messages));
    if (read.length > 0) this.events.fire(new MessagesRead(read));
    for (const { gone } of news) if (gone !== undefined) this.events.fire(new ChatGone(gone));
    this.last = news.at(-1)?.n ?? this.last;
  }

  private say(said: object) {
    this.line?.send(JSON.stringify(said));
  }

  private unlessHeard(step: () => void, ms: number | undefined) {
    clearTimeout(this.timer);
    this.timer = setTimeout(step, ms);
  }

  private settle(isIn: boolean) {
    this.asker?.(isIn);
    this.asker = null;
  }

  private hangUp() {
    clearTimeout(this.timer);
    const { line } = this;
    this.line = null;
    this.isIn = false;
    this.isAsked = false;
    line?.close();
    this.settle(false);
  }
}
