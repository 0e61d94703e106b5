/*
 * Fills an empty market with companies, recruiters, posts, job seekers and one pending invitation.
 * Everything draws on one sampler, so ids and random choices depend on the order of the calls.
 * Companies are stored first, because later steps read them from the table; then come posts, and
 * then people, whose lives are built from the openings at those companies. The later kinds are
 * added last, with posts and seekers of their own.
 */
import { DAY, day, MINUTE } from "../../clock.ts";
import { Random } from "../../random.ts";
import type { Occupation } from "../../reference/occupations.ts";
import type { World } from "../../world.ts";
import type { Company } from "../world.ts";
import { sampleLeaders } from "./companies.ts";
import { isEveryday } from "./demands.ts";
import { sampleFirms } from "./firms.ts";
import { drawnKinds, laterKinds } from "./kinds.ts";
import { lineOf } from "./lines.ts";
import { openingsAt, sampleLife } from "./lives.ts";
import { sampleInvited, sampleJobSeeker, sampleRecruiters } from "./people.ts";
import { type Employer, sampleFirmPosts, samplePost, samplePosts } from "./posts.ts";
import { sampleResume } from "./resumes.ts";
import type { Sampler } from "./sampler.ts";

const JOB_SEEKERS = 1600;

/** Companies with their posts, and the people on both sides, who get accounts like everybody. */
export function seedMarket({ account, market, team }: World, now: number): void {
  const random = new Random();
  let lastId = 1000;
  const sampler: Sampler = {
    random,
    now,
    today: day(now),
    // Counts up before it returns, so the first id is 1001.
    id: () => ++lastId,
    // Never later than now, and to the minute: what shows a time shows a believable one.
    daysAgo: (days) => Math.floor((now - days * DAY - random.int(5, 600) * MINUTE) / MINUTE) * MINUTE,
  };

  // The number for the next recruiter's phone. It moves on by as many as a company has: after two
  // recruiters from 1 on, the next company starts at 3.
  let phone = 1;
  const open = (company: Company): Employer => {
    const recruiters = sampleRecruiters(sampler, company, phone);
    phone += recruiters.length;
    for (const recruiter of recruiters) account.accounts.set(recruiter.id, recruiter);
    for (const senior of company.seniors) senior.createBy = recruiters[0]!.nickName ?? "";
    market.companies.set(company.id, company);
    return { company, line: lineOf(company.trade), recruiters };
  };
  const leaders = sampleLeaders(sampler).map(open);
  // The leaders have to be opened by now, since the firms are sampled with a view of the companies
  // already stored.
  const firms = sampleFirms(sampler, market.companies.look()).map(open);
  const { company: inviting, line, recruiters } = leaders[0]!;
  const inviter = recruiters[0]!;
  const posts = [
    // The recruiter whom the README names has posts of both types.
    ...line.own
      .slice(0, 6)
      .map(([post], nth) =>
        samplePost(sampler, { company: inviting, line, recruiters: [inviter] }, post!, true, nth === 2),
      ),
    ...samplePosts(sampler, drawnKinds, leaders, firms),
    ...firms.flatMap((firm) => sampleFirmPosts(sampler, firm)),
  ];
  for (const post of posts) market.posts.set(post.id, post);

  const code = String(sampler.id());
  const invited = sampleInvited(sampler);
  account.accounts.set(invited.id, invited);
  team.invitations.set(code, {
    companyId: inviting.id,
    inviterId: inviter.id,
    phone: invited.phone,
    duty: 4,
    state: "pending",
  });

  const openings = openingsAt(market.companies.look());
  // Every post finds somebody who looks for its like, and the two whom the README names have the most to choose from.
  const [own, everyday] = [line.own.flat(), drawnKinds.filter(isEveryday)];
  const more = Array.from({ length: JOB_SEEKERS - drawnKinds.length }, () =>
    random.pick(random.chance(0.2) ? own : everyday),
  );
  // The pool holds 1600 aims, of which 1599 are drawn; with the fixed first one that makes
  // JOB_SEEKERS again.
  const aims = [line.own[0]![0]!, ...random.sample([...drawnKinds, ...more], JOB_SEEKERS - 1)];
  const settle = (aim: Occupation, nth: number) => {
    const life = sampleLife(sampler, aim, openings, nth === 0 ? 5 : 0);
    const seeker = sampleJobSeeker(sampler, nth + 1, life);
    const resume = sampleResume(sampler, seeker, life);
    seeker.jobSeeker!.resumeId = resume.id;
    account.accounts.set(seeker.id, seeker);
    // Resumes are stored under the account's id, not their own, which the seeker keeps as
    // resumeId.
    market.resumes.set(seeker.id, resume);
  };
  aims.forEach(settle);

  for (const post of samplePosts(sampler, laterKinds, leaders, firms)) market.posts.set(post.id, post);
  // Goes on counting where the others stopped: the first of these is seeker number 1601, so no
  // number is given twice.
  for (const [nth, aim] of laterKinds.entries()) settle(aim, JOB_SEEKERS + nth);
}
