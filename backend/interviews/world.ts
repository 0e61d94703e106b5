import type { ChatInterviewResultType, OfferStatus } from "../../src/shared/codes.ts";
import type { Store } from "../store/store.ts";

export const interviewTables = (store: Store) => ({
  interviews: store.table<Interview>("interviews", [
    ...["chatId", "jobSeekerId", "recruiterId", "companyId"],
    ...["jobSeekerId+from", "recruiterId+from"],
  ]),
  offers: store.table<Offer>("offers", ["interviewId"]),
  /** Whom job seekers may ask for, by recruiter; the first is the one proposed. */
  contacts: store.table<Contact[]>("contacts"),
});

/** What was agreed on and done. Everything that follows from the time is worked out in `state.ts`. */
export interface Interview extends Terms {
  id: number;
  chatId: number;
  jobSeekerId: number;
  recruiterId: number;
  companyId: number;
  invitedAt: number;
  /** The job seeker has opened the invitation's reminder. */
  reminded: boolean;
  answer: { at: number; isYes: boolean } | null;
  cancelled: { at: number; reason: string } | null;
  signedInAt: number | null;
  /** When the recruiter confirmed the sign-in. */
  confirmedAt: number | null;
  endedAt: number | null;
  askedAt: number | null;
  result: ChatInterviewResultType | null;
  /**
   * Somebody has complained that the other one did not come: that is looked into, it was found true of the job seeker, or the red
   * envelope goes on without regard to it.
   */
  absence?: "claimed" | "found" | "settled";
  /** One of the two is gone: it is there for what may still come of its red envelope, and in no other list. */
  isRemnant?: true;
}

/** What the recruiter proposes. */
export interface Terms {
  positionId: number;
  from: number;
  to: number | null;
  contact: { id: number; name: string; phone: string };
  place: { name: string; address: string; lat: string; lon: string };
  /** Yuan for whoever comes and signs in. */
  packet: number;
}

export interface Offer {
  id: number;
  chatId: number;
  interviewId: number;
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
