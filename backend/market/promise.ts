import { balanceOf } from "../coins/coins.ts";
import { payersFor, pursesOf } from "../interviews/envelopes.ts";
import type { Backend } from "../kit.ts";
import type { Post } from "./world.ts";

type Promised = Pick<Post, "belonger" | "companyId" | "redPacket" | "packetMoney">;

/** Whether anybody has enough 岚豆 for the red envelope that a post promises. If not, job seekers don't see it. */
export function isPromiseGood(backend: Backend, { belonger, companyId, redPacket, packetMoney }: Promised): boolean {
  if (redPacket !== 1) return false;
  if (balanceOf(backend, belonger) >= packetMoney) return true; // the usual case, and fast
  return purseFor(backend, belonger, companyId) >= packetMoney;
}

/** How much a recruiter can promise, with the administrator's help. */
const purseFor = (backend: Backend, recruiterId: number, companyId: number): number =>
  [...payersFor(backend, { recruiterId, companyId }).values()].reduce((sum, has) => sum + has, 0);

/** The open posts whose red envelope somebody could pay, by their ids. */
export function goodPromises(backend: Backend): number[] {
  const posts = backend.store.select<{ id: number; owner: number; company: number; packet: number }>(
    "SELECT id, owner, company, packet FROM open_posts WHERE red AND until > :now",
    { now: backend.clock.now() },
  );
  const purses = pursesOf(backend, new Map(posts.map(({ owner, company }) => [owner, company])));
  return posts.filter(({ owner, packet }) => purses.get(owner)! >= packet).map(({ id }) => id);
}
