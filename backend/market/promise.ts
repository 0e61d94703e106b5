import { balanceOf } from "../coins/coins.ts";
import { payersFor } from "../interviews/envelopes.ts";
import type { Backend } from "../kit.ts";
import type { Post } from "./world.ts";

type Promised = Pick<Post, "belonger" | "companyId" | "redPacket" | "packetMoney">;

/** Whether the red envelope that a post promises could be paid by now: job seekers read of no other. */
export function isPromiseGood(backend: Backend, { belonger, companyId, redPacket, packetMoney }: Promised): boolean {
  if (redPacket !== 1) return false;
  if (balanceOf(backend, belonger) >= packetMoney) return true; // mostly, and known at once
  const purses = payersFor(backend, { recruiterId: belonger, companyId }).values();
  return [...purses].reduce((sum, has) => sum + has, 0) >= packetMoney;
}
