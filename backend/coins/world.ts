import type { HeaderType } from "../../src/shared/codes.ts";
import type { PayType } from "../../src/shared/pay_type.ts";
import type { Account } from "../account/world.ts";
import type { Interview } from "../interviews/world.ts";
import type { Store } from "../store/store.ts";

/** 岚豆 that come into an account's purse, or go out of it when the amount is below 0. */
export interface Movement {
  id: number;
  userId: number;
  amount: number;
  cause: Cause;
  /** The order, the bought cards or the interview that it is about. */
  of?: number;
  at: number;
  /** Whose it is, where it was made ahead of its time and counts from then on. */
  ahead?: number;
  /** For a colleague's red envelope, by an administrator who was handed the role: the id of that. */
  helps?: number;
}

/** 岚豆 are bought, given back for money, spent on cards, and kept for red envelopes, which come back where nobody earns them. */
export type Cause = "deposit" | "withdrawal" | "purchase" | "envelope" | "envelopeBack";

/** In a person's place in the operator's books, once they have cancelled their account. */
export const NOBODY = 0;

/** 岚豆 to be paid for with money. */
export interface Order {
  id: number;
  /** As the payment services know it. */
  number: string;
  /** Or `NOBODY`. */
  userId: number;
  productId: number;
  /** Yuan. */
  price: number;
  dou: number;
  payType: PayType;
  at: number;
  /** Who knows it may say that this order has been paid. */
  ticket: string;
  /** When it is forgotten, unless it is paid. */
  ends: number | null;
  /** May lie ahead: some payments take a while. */
  paidAt: number | null;
  /** The payment was refused. */
  refusedAt: number | null;
  refundedAt: number | null;
  invoiceId: number | null;
  /** Whose person is gone: whether it was unpaid by then. What is paid for it all the same goes back. */
  isLate?: boolean;
}

/** What is asked for, and what comes of it. */
export interface Invoice extends InvoiceWishes {
  id: number;
  /** Or `NOBODY`. */
  userId: number;
  at: number;
  orderIds: readonly number[];
  /** How many yuan of each order it is over; of those that aren't named here, all. */
  fees?: Record<number, number>;
  amount: number;
  issued: { number: string; code: string } | null;
  isVoid: boolean;
}

export interface InvoiceWishes {
  headerType: HeaderType;
  header: string;
  taxNumber: string;
  email: string;
  companyAddress: string;
  companyPhone: string;
  companyBank: string;
  companyBankAccount: string;
  remark: string;
}

/** Who gets money, and by what WeChat knows them. */
export type Payee = Pick<Account, "nickName" | "phone" | "unionId" | "wechat">;

/** Yuan that somebody has earned by coming to an interview. */
export interface Payout {
  /** The interview's. */
  id: number;
  /** Or `NOBODY`. */
  userId: number;
  amount: number;
  /** As the service that pays knows it: whoever asks again by it pays once. */
  number: string;
  /** What it is paid for, where the interview's record is gone. */
  for?: Pick<Interview, "positionId" | "invitedAt" | "from" | "to">;
  /** Whom to pay, where they have cancelled their account before it had arrived. */
  to?: Payee;
  /** Once it is confirmed the service pays it, or else the operator by hand, who may fail too. */
  state: "earned" | "byHand" | "failed" | "paid";
  /** Since when. */
  at: number;
  /** The service was asked to pay it, and may have: nothing holds it back any more. */
  isAsked?: true;
  /** When the recruiter is asked to confirm it, unless they have by then. */
  remindAt?: number;
  /** Its person has been told that it waits for their WeChat. */
  isWechatAsked?: true;
}

export const coinTables = (store: Store) => ({
  movements: store.table<Movement>("movements", ["userId+amount", "of", "ahead", "helps+amount"]),
  orders: store.table<Order>("orders", ["userId", "number", "ticket", "ends", "paidAt", "isLate"]),
  invoices: store.table<Invoice>("invoices", ["userId", "issued.number"]),
  payouts: store.table<Payout>("payouts", ["userId", "state", "remindAt"]),
});
