import type { Consumed, HeaderType } from "../../src/shared/codes.ts";
import type { PayType } from "../../src/shared/pay_type.ts";
import type { Account } from "../account/world.ts";
import type { Interview } from "../interviews/world.ts";
import type { Store } from "../store/store.ts";

/** An entry of the ledger: 岚豆 that an account gets or, below 0, spends. */
export interface Movement {
  id: number;
  userId: number;
  amount: number;
  cause: Cause;
  /** The order, the bought cards or the interview that it is about. */
  of?: number;
  at: number;
  /** The `userId` again, while the movement is scheduled for later: an index finds these. */
  ahead?: number;
  /** If an administrator pays for a colleague's red envelope: their `appointed`, when they were handed the role. */
  helps?: number;
}

export type Cause = keyof typeof Consumed;

/** Stands in the books for everybody who has cancelled their account. */
export const NOBODY = 0;

/** A recharge: 岚豆 for money. */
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
  /** A secret: who knows it may confirm the payment (webhook). */
  ticket: string;
  /** When it expires, unless it is paid. */
  ends: number | null;
  /** May lie in the future: some payments take a while. */
  paidAt: number | null;
  /** The payment was refused. */
  refusedAt: number | null;
  refundedAt: number | null;
  /** No money had come for what was credited: it was taken back, and nothing sent. */
  neverCame?: boolean;
  /** Only the operator has said that it is paid; the payment service hasn't yet, or there is none: `PayType.service`. */
  isPaidByHand?: boolean;
  /** The account is gone, and what is still paid for this order has to be refunded. */
  isLate?: boolean;
}

/** An invoice that was applied for. */
export interface Invoice extends InvoiceWishes {
  id: number;
  /** Or `NOBODY`. */
  userId: number;
  at: number;
  orderIds: readonly number[];
  /** How many yuan of each order it is over; of those that aren't named here, all. */
  fees?: Record<number, number>;
  /** How many yuan earlier invoices were over; of those that aren't named here, none. */
  billed?: Record<number, number>;
  amount: number;
  issued: { number: string; code: string } | null;
  isVoid: boolean;
  /** Why the operator couldn't issue it: it is void then. */
  refusedFor?: string;
  /** It became void by itself, and the operator has still to cancel it at the tax office. */
  isToCancel?: boolean;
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

/** The payment of a red envelope, earned by coming to an interview. */
export interface Payout {
  /** The interview's. */
  id: number;
  /** Or `NOBODY`. */
  userId: number;
  amount: number;
  /** The number for the payment service, which makes retries safe. */
  number: string;
  /** What it is paid for, where the interview's record is gone: older ones of deleted recruiters. */
  for?: Pick<Interview, "positionId" | "invitedAt" | "from" | "to">;
  /** Whom to pay, where they have cancelled their account before it had arrived. */
  to?: Payee;
  /** After it is confirmed, the payment service pays it, or the operator does by hand. */
  state: "earned" | "byHand" | "failed" | "paid";
  /** Since when. */
  at: number;
  /** The service was asked to pay it, and may have: nothing holds it back any more. */
  isAsked?: true;
  /** When the recruiter is asked to confirm it, unless they have by then. */
  remindAt?: number;
  /** The operator has noted that it was paid. */
  isNoted?: true;
  /** Its person has been told that it waits for their WeChat. */
  isWechatAsked?: true;
  /** The WeChat number that they had when the operator couldn't pay it. */
  failedBy?: string | null;
}

export const coinTables = (store: Store) => ({
  movements: store.table<Movement>("movements", ["userId+amount", "of", "ahead+amount", "helps+amount"]),
  orders: store.table<Order>("orders", ["userId", "number", "ticket", "ends", "paidAt", "isLate"]),
  invoices: store.table<Invoice>("invoices", ["userId", "issued.number", "isToCancel"]),
  payouts: store.table<Payout>("payouts", ["userId", "state", "remindAt"]),
});
