import { balanceOf } from "../coins/coins.ts";
import { payersFor } from "../interviews/envelopes.ts";
import type { Backend } from "../kit.ts";
import type { Post } from "./world.ts";

type Promised = Pick<Post, "belonger" | "companyId" | "redPacket" | "packetMoney">;

/** Whether anybody has enough 岚豆 for the red envelope that a post promises. If not, job seekers don't see it. */
export function isPromiseGood(backend: Backend, { belonger, companyId, redPacket, packetMoney }: Promised): boolean {
  if (redPacket !== 1) return false;
  if (balanceOf(backend, belonger) >= packetMoney) return true; // the usual case, and fast
  const purses = payersFor(backend, { recruiterId: belonger, companyId }).values();
  return [...purses].reduce((sum, has) => sum + has, 0) >= packetMoney;
}
