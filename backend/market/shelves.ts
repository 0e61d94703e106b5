import { inOneWord } from "../../src/utils/kind_search.ts";
import { DAY } from "../clock.ts";
import { industryGroup } from "../reference/industries.ts";
import { Shelves } from "../store/shelves.ts";
import type { Key } from "../store/table.ts";
import type { World } from "../world.ts";
import { comparedName } from "./company_names.ts";
import { worksFor } from "./membership.ts";
import { highestEducation, plansShown } from "./plans.ts";
import { resumeScore } from "./score.ts";
import { wordsOfPost, wordsOfResume } from "./words.ts";
import type { Company, Expectation, Post, WorkAddress } from "./world.ts";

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

/** What somebody looks for, as far as lists ask. */
type Wish = Pick<Expectation, "postId" | "lowestMoney" | "maximumMoney">;

/** A job seeker whom searches may find: what lists ask of all of them. A screen fetches the few whom it shows. */
export interface Seeker {
  id: number;
  lastSeen: number | undefined;
  hidesActivity: boolean;
  /** When the resume has last changed. */
  renewed: number;
  /** How much of it is filled in. */
  score: number;
  /** All that they look for, and what recruiters may know of it. */
  wishes: readonly Wish[];
  shown: readonly Wish[];
  /** Codes of the posts that they have had, and of the trades in which that was. */
  had: readonly (number | null)[];
  trades: readonly (number | null)[];
  jobWantedStatus: number;
  background: number;
  startWorkDate: string | null;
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
  /** Those whom nobody finds, who look for such work all the same. */
  hidden: (category: number) => `hidden ${Math.floor(category / 10000)}`,
  industry: (code: number) => `industry ${code}`,
  company: (id: Key) => `company ${id}`,
  owner: (id: Key) => `owner ${id}`,
  talent: (id: number) => `talent ${id}`,
  post: (id: number) => `post ${id}`,
  marked: (id: number) => `marked ${id}`,
  /** Of companies whose name people write so. */
  called: (name: string) => `called ${comparedName(name)}`,
  /** One for each letter of a text. */
  letters: (text: string) => text.split(""),
};

/** No figure reaches further back. */
const PAST = 400 * DAY;

/** Companies' ids, as accounts name them. */
export const ANY_COMPANY = ["0", ":"] as const;

/** When a post closes, for job seekers: 0 unless it is published, and by somebody who still recruits there. */
export function openUntil({ account }: World, { status, endTime, belonger, companyId }: Readonly<Post>): number {
  const owner = account.accounts.peek(belonger);
  if (status !== 1 || !owner || !worksFor(owner, companyId)) return 0;
  return endTime ? Date.parse(`${endTime}T24:00`) : Number.POSITIVE_INFINITY;
}

/** What the lists of the market look through. */
export function marketShelves(world: World, now = Date.now) {
  const { posts, companies, resumes, views } = world.market;
  const { accounts } = world.account;
  const { resumeFiles } = world.chat;

  const bringOpenings = (ids: readonly string[]) => {
    const found = ids.flatMap((id) => posts.peek(id) ?? []);
    companies.bring(found.map(({ companyId }) => companyId));
    accounts.bring(found.map(({ belonger }) => belonger));
  };
  /** Open ones, which are read first, and what figures may count. */
  const postsToRead = () => {
    const open = new Set(posts.keysWhere("status", 1, 1));
    const closed = posts.keysWhere("createTime", now() - PAST, Number.MAX_SAFE_INTEGER).filter((id) => !open.has(id));
    return [...closed, ...open];
  };
  const openings = new Shelves(posts, { keys: postsToRead, bring: bringOpenings }, (id) => {
    const post = posts.peek(id);
    const company = companies.peek(post?.companyId ?? 0);
    if (!post || !company) return undefined;
    const address = company.addresses.find(({ id }) => id === post.addressId);
    const until = openUntil(world, post);
    const industries = [company.trade, industryGroup(company.trade)].map(shelf.industry);
    const shelves = [
      ...[shelf.trade(post.category), shelf.company(company.id), shelf.owner(post.belonger)],
      ...industries,
    ];
    if (until < now()) {
      if (post.status !== 1 && post.createTime < now() - PAST) return undefined;
      // Over the years most are closed: figures count them, and nobody reads them any more.
      const past = { ...post, duty: "" };
      return { one: { post: past, company, address, until, title: "", text: "", terms: "" }, shelves, isApart: true };
    }
    const words = wordsOfPost(post, company, address);
    const one: Opening = { post, company, address, until, ...words };
    return { one, shelves: [...shelves, ...shelf.letters(words.title + words.text + words.terms)] };
  });
  const idOf = ({ post }: Opening) => post.id;
  companies.follow((id) => openings.renewOn(shelf.company(id), idOf));
  accounts.follow((id) => openings.renewOn(shelf.owner(id), idOf));

  const bringSeekers = (ids: readonly string[]) => {
    accounts.bring(ids);
    views.bring(ids);
    resumeFiles.bring(ids);
  };
  const seekers = new Shelves(resumes, { bring: bringSeekers }, (id) => {
    const [account, resume] = [accounts.peek(id), resumes.peek(id)];
    if (!resume || account?.status !== 1 || account.jobSeeker?.step !== 0) return undefined;
    const { hideResumeFromBoss, homepageHideResume, hideActivityFromBoss } = account.jobSeeker.privacy;
    const isHidden = hideResumeFromBoss === 1 || homepageHideResume !== 0;
    const { works } = resume;
    const wishes = resume.expectations.map(
      ({ postId, lowestMoney, maximumMoney }): Wish => ({ postId, lowestMoney, maximumMoney }),
    );
    const isShielding =
      !!account.recruiter?.corporationId ||
      works.some(({ shieldCorporation }) => shieldCorporation === 1) ||
      Object.keys(views.peek(id)?.shielded ?? {}).length > 0;
    const one: Seeker = {
      id: account.id,
      lastSeen: account.lastSeen,
      hidesActivity: hideActivityFromBoss === 1,
      renewed: resume.updateTime,
      score: resumeScore(world, account).score,
      wishes,
      shown: plansShown(account, resume).expectations.length > 0 ? wishes : [],
      had: works.map(({ postId }) => postId),
      trades: works.map(({ businessId }) => businessId),
      jobWantedStatus: account.jobSeeker.jobWantedStatus ?? 0,
      background: highestEducation(resume) ?? 0,
      startWorkDate: account.startWorkDate,
      text: wordsOfResume(account, resume),
      isShielding,
    };
    if (isHidden) return { one, shelves: wishes.map(({ postId }) => shelf.hidden(postId)), isApart: true };
    const done = [...one.shown.map(({ postId }) => postId), ...one.had].map((code) => shelf.worker(code ?? 0));
    return { one, shelves: [...wishes.map(({ postId }) => shelf.field(postId)), ...done] };
  });
  for (const table of [accounts, views, resumeFiles]) table.follow((id) => seekers.renew(id));

  const named = new Shelves(companies, {}, (id) => {
    const company = companies.peek(id);
    if (!company) return undefined;
    const text = `${inOneWord(company.name)} ${inOneWord(company.abbreviation)}`;
    const called = [company.name, company.abbreviation].map(shelf.called);
    return { one: { company, text }, shelves: [...shelf.letters(text), ...called] };
  });

  /** The mail addresses of recruiters, whose endings tell their company. */
  const recruiters = () => accounts.keysWhere("recruiter.corporationId", ...ANY_COMPANY);
  const mails = new Shelves(accounts, { keys: recruiters }, (id) => {
    const { email, recruiter } = accounts.peek(id) ?? {};
    if (!email || !recruiter?.corporationId) return undefined;
    const one = { userId: Number(id), companyId: recruiter.corporationId, mail: email.toLowerCase() };
    return { one, shelves: [] };
  });

  /** Who has collected somebody, or a post, or has somebody marked in whatever way. */
  const collectors = new Shelves(views, {}, (id) => {
    const view = views.peek(id);
    if (!view) return undefined;
    const { collected, unsuitable } = view;
    const idsOf = (...marks: object[]) => marks.flatMap((some) => Object.keys(some).map(Number));
    const marked = idsOf(collected.talents, unsuitable.talents, unsuitable.recruiters).map(shelf.marked);
    const liked = idsOf(collected.posts).map(shelf.post);
    return {
      one: { userId: Number(id) },
      shelves: [...idsOf(collected.talents).map(shelf.talent), ...liked, ...marked],
    };
  });

  // In the order in which they are filled: the last takes longest.
  return { openings, companies: named, mails, collectors, seekers };
}
