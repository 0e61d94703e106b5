import { inOneWord } from "../../src/utils/kind_search.ts";
import type { Account } from "../account/world.ts";
import { industryGroup } from "../reference/industries.ts";
import { Shelves } from "../store/shelves.ts";
import type { World } from "../world.ts";
import { worksFor } from "./membership.ts";
import { plansShown } from "./plans.ts";
import { wordsOfPost, wordsOfResume } from "./words.ts";
import type { Company, Post, Resume, Views, WorkAddress } from "./world.ts";

/** A post, and what lists ask of each that they go through. */
export interface Opening {
  post: Readonly<Post>;
  company: Readonly<Company>;
  address: WorkAddress | undefined;
  /** When it closes by itself; 0 where it is closed. */
  until: number;
  /** Where typed words are looked for. */
  title: string;
  text: string;
  terms: string;
}

/** A job seeker whom searches may find. What lists ask of all needs no look into their records, which lie far apart. */
export interface Seeker {
  id: number;
  lastSeen: number | undefined;
  hidesActivity: boolean;
  account: Readonly<Account>;
  resume: Readonly<Resume>;
  /** When the resume has last changed. */
  renewed: number;
  /** Codes of the posts that they look for, and of those that they have had. */
  wanted: readonly number[];
  had: readonly (number | null)[];
  /** Where typed words are looked for. */
  text: string;
  /** Whether there is a company that must not find them. */
  isShielding: boolean;
}

/** The names of the shelves on which a list finds what may belong there. */
export const shelf = {
  trade: (category: number) => `trade ${Math.floor(category / 100)}`,
  /** Of those who look for such work or have done it. */
  worker: (category: number) => `worker ${Math.floor(category / 100)}`,
  field: (category: number) => `field ${Math.floor(category / 10000)}`,
  industry: (code: number) => `industry ${code}`,
  talent: (id: number) => `talent ${id}`,
  post: (id: number) => `post ${id}`,
  /** One for each letter of a text. */
  letters: (text: string) => text.split(""),
};

/** When a post closes, for job seekers: 0 unless it is published, and by somebody who still recruits there. */
export function openUntil({ account }: World, { status, endTime, belonger, companyId }: Readonly<Post>): number {
  const owner = account.accounts.peek(belonger);
  if (status !== 1 || !owner || !worksFor(owner, companyId)) return 0;
  return endTime ? Date.parse(`${endTime}T24:00`) : Number.POSITIVE_INFINITY;
}

/** What the lists of the market look through. */
export function marketShelves(world: World) {
  const { posts, companies, resumes, views } = world.market;
  const { accounts } = world.account;

  const openings = new Shelves(posts, [companies, accounts], (id) => {
    const post = posts.peek(id);
    const company = companies.peek(post?.companyId ?? 0);
    if (!post || !company) return undefined;
    const address = company.addresses.find(({ id }) => id === post.addressId);
    const words = wordsOfPost(post, company, address);
    const one: Opening = { post, company, address, until: openUntil(world, post), ...words };
    const industries = [company.trade, industryGroup(company.trade)].map(shelf.industry);
    return {
      one,
      shelves: [shelf.trade(post.category), ...industries, ...shelf.letters(words.title + words.text + words.terms)],
    };
  });
  const renewAll = (found: readonly Readonly<Post>[]) => {
    for (const { id } of found) openings.renew(id);
  };
  companies.follow((id) => renewAll(posts.peekWhere("companyId", Number(id))));
  accounts.follow((id) => renewAll(posts.peekWhere("belonger", Number(id))));

  const seekers = new Shelves(resumes, [accounts, views], (id) => {
    const [account, resume] = [accounts.peek(id), resumes.peek(id)];
    if (!resume || account?.jobSeeker?.step !== 0) return undefined;
    const { hideResumeFromBoss, homepageHideResume, hideActivityFromBoss } = account.jobSeeker.privacy;
    if (hideResumeFromBoss === 1 || homepageHideResume !== 0) return undefined;
    const { works, expectations } = resume;
    const shown = plansShown(account, resume).expectations;
    const isShielding =
      works.some(({ shieldCorporation }) => shieldCorporation === 1) ||
      Object.keys(views.peek(id)?.shielded ?? {}).length > 0;
    const one: Seeker = {
      id: account.id,
      lastSeen: account.lastSeen,
      hidesActivity: hideActivityFromBoss === 1,
      account,
      resume,
      renewed: resume.updateTime,
      wanted: shown.map(({ postId }) => postId),
      had: works.map(({ postId }) => postId),
      text: wordsOfResume(account, resume),
      isShielding,
    };
    const done = [...one.wanted, ...one.had].map((code) => shelf.worker(code ?? 0));
    return { one, shelves: [...expectations.map(({ postId }) => shelf.field(postId)), ...done] };
  });
  accounts.follow((id) => seekers.renew(id));
  views.follow((id) => seekers.renew(id));

  const named = new Shelves(companies, [], (id) => {
    const company = companies.peek(id);
    if (!company) return undefined;
    const text = `${inOneWord(company.name)} ${inOneWord(company.abbreviation)}`;
    return { one: { company, text }, shelves: shelf.letters(text) };
  });

  /** The mail addresses of recruiters, whose endings tell their company. */
  const mails = new Shelves(accounts, [], (id) => {
    const { email, recruiter } = accounts.peek(id) ?? {};
    if (!email || !recruiter?.corporationId) return undefined;
    const one = { userId: Number(id), companyId: recruiter.corporationId, mail: email.toLowerCase() };
    return { one, shelves: [] };
  });

  /** Who has collected somebody, or a post. */
  const collectors = new Shelves(views, [], (id) => {
    const collected = views.peek(id)?.collected;
    if (!collected) return undefined;
    const one: { userId: number; collected: Views["collected"] } = { userId: Number(id), collected };
    const [talents, liked] = [collected.talents, collected.posts].map((marks) => Object.keys(marks).map(Number));
    return { one, shelves: [...talents!.map(shelf.talent), ...liked!.map(shelf.post)] };
  });

  return { openings, seekers, companies: named, mails, collectors };
}
