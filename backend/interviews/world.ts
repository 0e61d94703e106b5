import type { ChatInterviewResultType, OfferStatus } from "../../src/shared/codes.ts";
import type { Point } from "../reference/places.ts";
import type { Store } from "../store/store.ts";

export const interviewTables = (store: Store) => ({
  interviews: store.table<Interview>("interviews", ["chatId", "jobSeekerId+from", "recruiterId+from"]),
  offers: store.table<Offer>("offers", ["interviewId"]),
  /** Contact persons, by recruiter; the first is the default. */
  contacts: store.table<Contact[]>("contacts"),
});

/** Only facts; the status is derived from them and the time, in `state.ts`. */
export interface Interview extends Terms {
  id: number;
  chatId: number;
  /** Or `NOBODY`, if their account is deleted, as the recruiter's. */
  jobSeekerId: number;
  recruiterId: number;
  companyId: number;
  invitedAt: number;
  /** The job seeker has opened the reminder. */
  reminded: boolean;
  answer: { at: number; isYes: boolean } | null;
  /**
   * What they had agreed to before the terms were changed: until they answer they read what is different. If it is to be so after all, their
   * yes counts again `until` then, and only while they have read no further than the chat's first so many messages.
   */
  agreed?: Omit<Terms, "contact"> & { at: number; until?: number; read?: number };
  /** The first hour, if it was moved on its last day: that interview was called off for this one, or for one between them. */
  insteadOf?: number;
  /** They had said yes to a red envelope before the terms were changed. Older records say to how many yuan. */
  hadYes?: number | true;
  cancelled: { at: number; reason: string } | null;
  signedInAt: number | null;
  /** Whoever pays has said that the job seeker is there, who couldn't sign in. */
  isVouched?: true;
  /** Where the job seeker's phone was when it could not sign in. */
  triedFrom?: readonly SignInTry[];
  /** When the recruiter confirmed the sign-in. */
  confirmedAt: number | null;
  endedAt: number | null;
  askedAt: number | null;
  result: ChatInterviewResultType | null;
  /** A complaint about a no-show: it is open, it was upheld against the job seeker, or it no longer affects the red envelope. */
  absence?: "claimed" | "found" | "settled";
  /** One of the two accounts is deleted: it stands in no list but that of red envelopes. */
  isRemnant?: true;
}

/** Without a point the phone didn't know its place; one that has it only roughly says how far it may be off, in metres. */
export type SignInTry = Partial<Point> & { at: number; accuracy?: number };

/** The terms of an interview. */
export interface Terms {
  positionId: number;
  from: number;
  to: number | null;
  contact: { id: number; name: string; phone: string };
  place: { name: string; address: string; lat: string; lon: string };
  /** The red envelope in yuan: paid for coming and signing in. 0 is none. */
  packet: number;
}

export interface Offer {
  id: number;
  chatId: number;
  interviewId: number;
  /** Of the post, as it was called when the letter went out. */
  title?: string;
  at: number;
  status: (typeof OfferStatus)[keyof typeof OfferStatus];
}

export interface Contact {
  id: number;
  name: string;
  phone: string;
  createTime: number;
  updateTime: number;
}
