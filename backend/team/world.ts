import type { ReviewStatus } from "../../src/shared/codes.ts";
import type { Store } from "../store/store.ts";
import type { World } from "../world.ts";

export enum Event {
  companyChanged = 1,
  joined,
  disabled,
  left,
  dutyChanged,
}

/** An entry of a company's audit log, with the names of that time. */
export interface LogEntry {
  id: number;
  companyId: number;
  relationId: number;
  userId: number;
  name: string;
  event: Event;
  by: number;
  byName: string;
  at: number;
}

/** A request to join a company. */
export interface JoinRequest {
  id: number;
  companyId: number;
  userId: number;
  name: string;
  outName: string;
  post: string;
  email: string;
  phone: string;
  at: number;
  status: ReviewStatus;
  /** Since when its administrator has known of it, if that isn't who was there at first. */
  since?: number;
  decidedAt: number | null;
  /** The operator has decided in place of the administrator; by that they may have appointed another one. */
  atDesk?: { replaced?: { id: number; appointed?: number } };
}

/** An invitation to join a company, by its code. */
export interface Invitation {
  companyId: number;
  inviterId: number;
  /** Whom it is for. */
  phone: string;
  /** Code of the duty that they are to have. */
  duty: number;
  /** "opened" if its link was followed. An answered invitation is deleted. */
  state: "made" | "pending" | "opened";
}

/** A refused invitation: blocks further ones for a while, by company and a hash of the phone number. */
export interface Refusal {
  companyId: number;
  /** Who has refused; 0 once their account is deleted. */
  userId: number;
  until: number;
}

export const teamTables = (store: Store) => ({
  log: store.table<LogEntry>("companyLog", ["companyId", "userId", "by"]),
  requests: store.table<JoinRequest>("joinRequests", ["companyId", "userId"]),
  invitations: store.table<Invitation>("invitations", ["phone", "companyId", "inviterId"]),
  refusals: store.table<Refusal>("refusals", ["userId", "until"]),
  /** Until when no other invitation is shown to somebody, by user id. */
  invitedToday: store.table<{ until: number }>("invitedToday", ["until"]),
});

/** The sample people have joined like everybody. */
export function seedTeam({ account, team }: World): void {
  for (const { id: userId, nickName, recruiter } of account.accounts.look()) {
    if (!recruiter?.corporationId) continue;
    const id = recruiter.relationId!;
    const name = nickName ?? "";
    const companyId = Number(recruiter.corporationId);
    const entry = { id, companyId, relationId: id, userId, name, event: Event.joined, by: userId, byName: name };
    team.log.set(id, { ...entry, at: recruiter.enteredAt! });
  }
}
