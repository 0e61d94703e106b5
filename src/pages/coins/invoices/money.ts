import type { InvoiceOrder } from "@/model/invoice";

/** Yuan as they are read: 1,280, with cents only where there are some. */
export const inYuan = (yuan: number): string =>
  yuan.toLocaleString("en-US", { minimumFractionDigits: Number.isInteger(yuan) ? 0 : 2 });

/** What was paid for all of them, in yuan. */
export const sumOf = (orders: readonly InvoiceOrder[]): number =>
  orders.reduce((fen, { totalFee }) => fen + (totalFee ?? 0), 0) / 100;
