import { own } from "../kit.ts";

/** Messages for people who are not connected, by IM name. */
export interface ImSlice {
  waiting: Record<string, unknown[]>;
}

export const seedIm = (): ImSlice => ({ waiting: {} });

interface Line {
  name: string | null;
  send: (text: string) => void;
  end: () => void;
}

/**
 * The message service. A client says {type: "login", name, password} and hears {type: "ready"} or
 * {type: "refused", msg}; from then on each pushed message arrives as {type: "message", message}.
 */
export class ImHub {
  private readonly lines = new Set<Line>();

  constructor(
    private readonly slice: ImSlice,
    private readonly isPassword: (name: string, password: string) => boolean,
  ) {}

  /** One connected client; the result takes what it says and its end. */
  connect(send: (text: string) => void, end: () => void = () => {}) {
    const line: Line = { name: null, send, end };
    this.lines.add(line);
    return {
      receive: (text: string) => this.login(line, text),
      close: () => void this.lines.delete(line),
    };
  }

  /** Delivers to every phone on which this name is logged in, or keeps the message for the next login. */
  push(imName: string, message: unknown): void {
    const open = [...this.lines].filter((line) => line.name === imName);
    for (const line of open) line.send(JSON.stringify({ type: "message", message }));
    if (open.length > 0) return;
    this.slice.waiting[imName] = [...(own(this.slice.waiting, imName) ?? []), message].slice(-500);
  }

  /** Ends every connection of a name that is gone, and forgets what waited for it. */
  drop(imName: string): void {
    for (const line of this.lines) if (line.name === imName) line.end();
    delete this.slice.waiting[imName];
  }

  private login(line: Line, text: string): void {
    let said: { type?: unknown; name?: unknown; password?: unknown } | null = null;
    try {
      said = JSON.parse(text);
    } catch {
      // Answered as any other message that is no login.
    }
    const { type, name, password } = said ?? {};
    if (
      type !== "login" ||
      typeof name !== "string" ||
      typeof password !== "string" ||
      !this.isPassword(name, password)
    ) {
      line.send(JSON.stringify({ type: "refused", msg: "消息服务登录失败" }));
      return;
    }
    line.name = name;
    line.send(JSON.stringify({ type: "ready" }));
    const waiting = own(this.slice.waiting, name) ?? [];
    delete this.slice.waiting[name];
    for (const message of waiting) line.send(JSON.stringify({ type: "message", message }));
  }
}
