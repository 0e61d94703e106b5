import { isBooked } from "../coins/coins.ts";
import type { Backend } from "../kit.ts";
import { worksFor } from "../market/membership.ts";
import type { DeepReadonly } from "../store/table.ts";
import { promisedIn } from "./state.ts";
import type { Interview } from "./world.ts";

type Seen = DeepReadonly<Interview>;

/** Who says whether somebody has come to it: its recruiter; once they don't work there, whoever has paid most; nobody if that one is gone. */
export function witnessOf({ clock, world }: Pick<Backend, "clock" | "world">, interview: Seen): number | undefined {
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

/** The interview for which the red envelope was promised that is earned here: this one, or a colleague's of the same visit. */
export function promiseBehind({ world }: Pick<Backend, "world">, interview: Seen): Seen {
  const { gathered } = interview;
  return (gathered?.isBack === false && world.interviews.interviews.peek(gathered.from)) || interview;
}

/** The other way: where the red envelope is earned that was promised for this one. */
export function earnedFor({ world }: Pick<Backend, "world">, interview: Seen): Seen {
  const other = world.interviews.interviews.peek(interview.givenTo ?? 0);
  return other?.gathered?.from === interview.id && !other.gathered.isBack ? other : interview;
}

/** The sum that its recruiter has promised, whichever interview has that red envelope now. */
export function promisedBy(backend: Pick<Backend, "world">, interview: Seen): number {
  const behind = promiseBehind(backend, interview);
  return promisedIn(behind === interview ? earnedFor(backend, interview) : behind);
}

/** As its two have it before them: who has signed in at a colleague's for its red envelope has come. */
export function withArrival(backend: Pick<Backend, "world">, interview: Seen): Seen {
  const { packet, covered, signedInAt, confirmedAt } = earnedFor(backend, interview);
  return { ...interview, packet, covered, signedInAt, confirmedAt };
}
