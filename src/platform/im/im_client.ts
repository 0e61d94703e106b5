import { EnvConfig } from "@/globalconfig/environments/env_config";

export type ImMessage = Record<string, unknown>;

/** What the app asks of the hosted message service: one login at a time, and the messages that arrive for it. */
export interface ImClient {
  /** False when the service refuses the name or cannot be reached. */
  login(name: string, password: string): Promise<boolean>;
  logout(): Promise<void>;
  onMessage: (message: ImMessage) => void;
}

const TIMEOUT = 10_000;
const RETRY_AFTER = [1_000, 3_000, 10_000, 30_000];

/** Speaks to the local back end's message service; a line that breaks is opened again. */
class SocketImClient implements ImClient {
  onMessage = (_message: ImMessage) => {};
  private socket: WebSocket | null = null;
  private retry: ReturnType<typeof setTimeout> | undefined;

  login(name: string, password: string): Promise<boolean> {
    this.close();
    return this.open(name, password, 0);
  }

  async logout() {
    this.close();
  }

  private open(name: string, password: string, attempt: number): Promise<boolean> {
    return new Promise((resolve) => {
      const socket = new WebSocket(EnvConfig.current.imHost);
      this.socket = socket;
      const patience = setTimeout(() => socket.close(), TIMEOUT);
      let isReady = false;
      socket.onopen = () => socket.send(JSON.stringify({ type: "login", name, password }));
      socket.onmessage = ({ data }) => {
        const said = JSON.parse(String(data)) as { type: string; message?: ImMessage };
        if (said.type === "message" && said.message) return this.onMessage(said.message);
        clearTimeout(patience);
        isReady = said.type === "ready";
        if (!isReady) this.close(); // the same name would be refused again
        resolve(isReady);
      };
      socket.onclose = () => {
        clearTimeout(patience);
        resolve(false);
        if (this.socket !== socket) return;
        const next = isReady ? 0 : attempt;
        const wait = RETRY_AFTER[Math.min(next, RETRY_AFTER.length - 1)];
        this.retry = setTimeout(() => void this.open(name, password, next + 1), wait);
      };
    });
  }

  private close() {
    clearTimeout(this.retry);
    const socket = this.socket;
    this.socket = null;
    socket?.close();
  }
}

/** Where there are no sockets (in a test) nobody is ever logged in. */
const silentClient: ImClient = { login: async () => false, logout: async () => {}, onMessage: () => {} };

export const imClient: ImClient = typeof WebSocket === "undefined" ? silentClient : new SocketImClient();
