import { day } from "../../clock.ts";
import { Random } from "../../random.ts";
import type { World } from "../../world.ts";
import { type SampleCompany, sampleCompanies } from "./companies.ts";
import { sampleFirmPosts, sampleFirms } from "./firms.ts";
import { sampleInvited, sampleJobSeeker, sampleRecruiters } from "./people.ts";
import { samplePosts } from "./posts.ts";
import { sampleResume } from "./resumes.ts";
import { DAY, type Sampler } from "./sampler.ts";

const JOB_SEEKERS = 420;

/** Companies with their posts, and the people on both sides, who get accounts like everybody. */
export function seedMarket({ account, market }: World, now: number): void {
  const random = new Random();
  let lastId = 1000;
  const sampler: Sampler = {
    random,
    now,
    today: day(now),
    id: () => ++lastId,
    // Never later than now, and to the minute: what shows a time shows a believable one.
    daysAgo: (days) => Math.floor((now - days * DAY - random.int(5, 600) * 60_000) / 60_000) * 60_000,
  };

  let phone = 1;
  const open = ({ company, trades }: SampleCompany) => {
    const recruiters = sampleRecruiters(sampler, company, phone);
    phone += recruiters.length;
    for (const recruiter of recruiters) account.accounts.set(recruiter.id, recruiter);
    for (const senior of company.seniors) senior.createBy = recruiters[0]!.nickName ?? "";
    market.companies.set(company.id, company);
    return { company, trades, recruiters };
  };
  const employers = sampleCompanies(sampler).map(open);
  for (const post of samplePosts(sampler, employers)) market.posts.set(post.id, post);

  const companies = market.companies.look();
  const inviting = companies[0]!;
  const inviter = account.accounts.where("recruiter.corporationId", String(inviting.id))[0]!;
  const code = String(sampler.id());
  const invited = sampleInvited(sampler, code);
  account.accounts.set(invited.id, invited);
  market.invitations.set(code, {
    companyId: inviting.id,
    inviterId: inviter.id,
    innerPost: "招聘专员",
    state: "pending",
  });

  for (let nth = 1; nth <= JOB_SEEKERS; nth++) {
    const seeker = sampleJobSeeker(sampler, nth);
    const resume = sampleResume(sampler, seeker, companies);
    seeker.jobSeeker!.resumeId = resume.id;
    account.accounts.set(seeker.id, seeker);
    market.resumes.set(seeker.id, resume);
  }
  for (const firm of sampleFirms(sampler, companies).map(open)) {
    for (const post of sampleFirmPosts(sampler, firm)) market.posts.set(post.id, post);
  }
}
