import { DAY, day } from "../clock.ts";
import { Random } from "../random.ts";
import { secret } from "../secret.ts";
import type { World } from "../world.ts";
import { Ledger } from "./ledger.ts";
import type { Figure } from "./world.ts";

/** Days since when the sample people themselves have done something. */
const LATELY = 32;

/**
 * The companies have recruited for as long as their posts are there, and the first of them, which does most, for years, with
 * posts that are gone. Nobody of before is left, so only the numbers are.
 */
export function seedStatistics(world: World, now: number): void {
  const random = new Random(17);
  const ledger = new Ledger(world);
  const { accounts, sessions } = world.account;
  const first = world.market.companies.look()[0]!.id;
  const some = (of: number, share: number) => Array.from({ length: of }).filter(() => random.chance(share)).length;

  for (const { id, companyId, belonger, createTime } of world.market.posts.look()) {
    const since = Math.max(companyId === first ? 0 : createTime, accounts.peek(belonger)!.recruiter!.enteredAt!);
    for (let at = now - LATELY * DAY; at > since; at -= DAY) {
      if (!random.chance(companyId === first ? 0.2 : 0.01)) continue;
      const lookToMe = random.int(0, 3);
      const lookFromMe = random.int(0, 1);
      const dzhToMe = some(lookToMe, 0.4);
      const dzhFromMe = some(lookFromMe, 0.5);
      const gtFromMe = dzhFromMe + some(dzhToMe, 0.8);
      const interviewInvitation = some(gtFromMe, 0.3);
      const counts: Partial<Record<Figure, number>> = {
        lookToMe,
        lookFromMe,
        dzhToMe,
        dzhFromMe,
        gtFromMe,
        getResume: some(gtFromMe, 0.3),
        exchangePhone: some(gtFromMe, 0.4),
        exchangeWechat: some(gtFromMe, 0.2),
        interviewInvitation,
        interviewAgree: some(interviewInvitation, 0.7),
      };
      const scope = { companyId, recruiterId: belonger, positionId: at > createTime ? id : 0 };
      for (const [figure, count] of Object.entries(counts))
        if (count > 0) ledger.addPast(scope, day(at), figure as Figure, count);
    }
  }

  // One of the first company's recruiters has stayed away since.
  const away = accounts.where("recruiter.corporationId", String(first))[1]!;
  const login = { accountId: away.id, dignity: 2, lastUsed: now - LATELY * DAY, used: true, replaces: null } as const;
  sessions.set(secret(), login);
}
