/** 1 looks for work, 2 recruits. */
export type Dignity = 1 | 2;

export interface Account {
  id: number;
  phone: string;
}

export interface Session {
  accountId: number;
  dignity: Dignity;
  since: number;
}

export interface AccountSlice {
  accounts: Record<string, Account>;
  /** By token. */
  sessions: Record<string, Session>;
}

export const seedAccount = (): AccountSlice => ({ accounts: {}, sessions: {} });
