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

/** What happened to a company or one of its people, with the names of then. */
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

/** A recruiter asks to join. */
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
  decidedAt: number | null;
}

/** By its code. */
export interface Invitation {
  companyId: number;
  inviterId: number;
  /** Whom it is for. */
  phone: string;
  /** Code of the duty that they are to have. */
  duty: number;
  /** Whoever has opened it by its link has come for it. One that has been answered is gone. */
  state: "made" | "pending" | "opened";
}

/** By company and a mark of the number that it has invited in vain. */
export interface Refusal {
  companyId: number;
  /** Who has refused, also with another number by now; 0 once they are gone. */
  userId: number;
  until: number;
}

export const teamTables = (store: Store) => ({
  log: store.table<LogEntry>("companyLog", ["companyId", "userId", "by"]),
  requests: store.table<JoinRequest>("joinRequests", ["companyId", "userId"]),
  invitations: store.table<Invitation>("invitations", ["phone", "companyId", "inviterId"]),
  refusals: store.table<Refusal>("refusals", ["userId", "until"]),
  /** By the id of whoever has seen an invitation: until when no other comes to them by itself. */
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
