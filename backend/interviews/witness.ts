import { isBooked } from "../coins/coins.ts";
import type { Backend } from "../kit.ts";
import { worksFor } from "../market/membership.ts";
import type { DeepReadonly } from "../store/table.ts";
import type { Interview } from "./world.ts";

/** Who says whether somebody has come to it: its recruiter; once they don't work there, whoever has paid most or, if nobody has, still they. */
export function witnessOf(
  { clock, world }: Pick<Backend, "clock" | "world">,
  interview: DeepReadonly<Interview>,
): number | undefined {
  const { id, recruiterId, companyId } = interview;
  const recruiter = world.account.accounts.peek(recruiterId);
  if (recruiter && worksFor(recruiter, companyId)) return recruiterId;
  const paid = new Map<number, number>();
  for (const one of world.coins.movements.peekWhere("of", id))
    if (world.account.accounts.peek(one.userId)?.recruiter && isBooked({ clock }, one))
      paid.set(one.userId, (paid.get(one.userId) ?? 0) - one.amount);
  const [payer] = [...paid].filter(([, sum]) => sum > 0).sort((a, b) => b[1] - a[1]);
  return payer?.[0] ?? (recruiter?.recruiter ? recruiterId : undefined);
}
