import dayjs from "dayjs";
import { day } from "../clock.ts";
import { DAY } from "../market/sample/sampler.ts";
import { Random } from "../random.ts";
import type { World } from "../world.ts";
import { addGone, Ledger } from "./ledger.ts";
import type { Figure } from "./world.ts";

/**
 * The company that the README names has recruited for a year: each look that its posts have had came on some day, and led to more
 * or to nothing. Nobody of then is left, so only the numbers are.
 */
export function seedStatistics(world: World, now: number): void {
  const random = new Random(17);
  const ledger = new Ledger(world);
  const [company] = world.market.companies.look();
  const posts = world.market.posts.look().filter(({ companyId }) => companyId === company?.id);
  const some = (of: number, share: number) => Array.from({ length: of }).filter(() => random.chance(share)).length;

  for (const { id, companyId, belonger, createTime, looks } of posts) {
    const { enteredAt } = world.account.accounts.peek(belonger)!.recruiter!;
    const days = (now - Math.max(createTime, enteredAt ?? 0)) / DAY;
    const looksAgo = new Map<number, number>();
    for (let nth = 0; nth < looks; nth++) {
      const ago = Math.floor(random.next() * days);
      looksAgo.set(ago, (looksAgo.get(ago) ?? 0) + 1);
    }
    for (const [ago, lookToMe] of looksAgo) {
      const date = day(now - ago * DAY);
      const isAtWork = dayjs(date).day() !== 0;
      const lookFromMe = isAtWork ? random.int(0, 3) : 0;
      const dzhFromMe = some(lookFromMe, 0.5);
      const dzhToMe = some(lookToMe, 0.2);
      const gtFromMe = dzhFromMe + (isAtWork ? some(dzhToMe, 0.8) : 0);
      const interviewInvitation = some(gtFromMe, 0.3);
      const counts: Partial<Record<Figure, number>> = {
        lookToMe,
        lookFromMe,
        dzhFromMe,
        dzhToMe,
        gtFromMe,
        getResume: some(gtFromMe, 0.4),
        exchangePhone: some(gtFromMe, 0.3),
        exchangeWechat: some(gtFromMe, 0.25),
        interviewInvitation,
        interviewAgree: some(interviewInvitation, 0.7),
      };
      const record = ledger.day(companyId, belonger, date);
      for (const [figure, count] of Object.entries(counts))
        if (count > 0) addGone(record, figure as Figure, [id], count);
    }
  }
}
