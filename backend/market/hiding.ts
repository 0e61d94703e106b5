import { type Account, AccountStatus } from "../account/world.ts";
import { own } from "../kit.ts";
import type { DeepReadonly } from "../store/table.ts";
import { goesBy, isCalledSo, meantBy } from "./company_names.ts";
import type { Market } from "./market.ts";
import type { Company, WorkEntry } from "./world.ts";

/* From whom job seekers hide: for these recruiters it is as if they weren't there. */

/** For who hides from a recruiter's company and for who isn't there alike: else colleagues learn who looks for work. */
export const NO_SUCH_SEEKER = "该求职者不存在或已隐藏简历";

/** The part of a work experience that names the company. */
type Employer = Pick<
  WorkEntry,
  "corporationName" | "corporationId" | "shieldCorporation" | "shieldCorporationId" | "otherCorporationIds"
>;

/** Companies of the same name from which it doesn't hide. */
export const othersIn = ({ otherCorporationIds }: Pick<WorkEntry, "otherCorporationIds">): number[] =>
  (otherCorporationIds ?? "").split(",").map(Number).filter(Number.isSafeInteger);

/** By name too, as a branch may join later. What the owner has chosen wins. */
function hidesFrom(work: DeepReadonly<Employer>, company: DeepReadonly<Company>): boolean {
  if (work.shieldCorporation !== 1) return false;
  if (work.shieldCorporationId === company.id) return true;
  if (othersIn(work).includes(company.id)) return false;
  return work.corporationId === company.id || isCalledSo(work.corporationName, company);
}

/** The companies whose name, former name or short name begins with one of these. */
export function companiesBeginning({ data, backend }: Market, names: readonly string[]): DeepReadonly<Company>[] {
  const begins = (column: string) => `(${column} >= value AND ${column} < value || char(0x10FFFF))`;
  // CROSS JOIN has the names come first: then the indexes serve.
  const sql = `SELECT company_names.id FROM json_each(:names) CROSS JOIN company_names ON ${begins("name")} OR ${begins("short")}
    UNION SELECT former_names.id FROM json_each(:names) CROSS JOIN former_names ON ${begins("name")} ORDER BY 1`;
  const found = backend.store.select<{ id: number }>(sql, { names: JSON.stringify(names.filter(Boolean)) });
  return found.flatMap(({ id }) => data.companies.peek(id) ?? []);
}

/** The companies from which an entry of work experience hides its owner. */
export function hiddenFrom(market: Market, work: Employer): DeepReadonly<Company>[] {
  const { companies } = market.data;
  const chosen = [work.shieldCorporationId, work.corporationId].flatMap((id) => companies.peek(id ?? 0) ?? []);
  const names = meantBy(work.corporationName).map(({ name }) => name);
  const found = new Map([...chosen, ...companiesBeginning(market, names)].map((company) => [company.id, company]));
  return [...found.values()].filter((company) => hidesFrom(work, company));
}

/** Whether a job seeker hides from a company: they have blocked it, hide a job there, or recruit for it. */
export function isShielded(market: Market, userId: number, company: DeepReadonly<Company>): boolean {
  if (own(market.marks(userId).shielded, company.id)) return true;
  if (market.account(userId)?.recruiter?.corporationId === String(company.id)) return true;
  return market.resume(userId)?.works.some((work) => hidesFrom(work, company)) === true;
}

const isShown = (account: DeepReadonly<Account> | undefined) =>
  account?.status === AccountStatus.active && account.jobSeeker?.privacy.homepageHideResume === 0;

/** Whether a job seeker looks round a company's posts unseen: what they have opened meanwhile stays their own. */
export const isUnseenBy = (market: Market, userId: number, company: DeepReadonly<Company>): boolean =>
  !isShown(market.account(userId)) || isShielded(market, userId, company);

/** Only those to whom they have turned still see them. */
const isUnlisted = (account: DeepReadonly<Account> | undefined) => account?.jobSeeker?.privacy.hideResumeFromBoss === 1;

/** Of these, whoever has turned to a recruiter: in a chat, or by a look at one of their posts or a bookmark, of which they know. */
function turnedTo({ backend }: Market, recruiterId: number, userIds: readonly number[]): ReadonlySet<number> {
  const sql = `SELECT value AS id FROM json_each(:userIds)
    WHERE EXISTS (SELECT 1 FROM pairs WHERE key = value || :reader)
      OR EXISTS (SELECT 1 FROM openings WHERE owner = :recruiterId AND (
        EXISTS (SELECT 1 FROM marks WHERE marks.owner = value AND what = 'post/' || openings.id)
        OR EXISTS (SELECT 1 FROM visits WHERE key = value || '/post/' || openings.id AND body ->> '$.isSecret' IS NULL)))`;
  const values = { userIds: JSON.stringify(userIds), recruiterId, reader: `/${recruiterId}` };
  const found = backend.store.select<{ id: number }>(sql, values);
  return new Set(found.map(({ id }) => id));
}

/** A company's recruiter who wants to see job seekers. */
export interface Reader {
  company: DeepReadonly<Company>;
  recruiterId: number;
}

/** Permission: whether a recruiter may see a job seeker. All lists of talents and every opened resume check it. */
export function mayKnow(
  market: Market,
  { company, recruiterId }: Reader,
  userId: number,
  hasTurned = () => turnedTo(market, recruiterId, [userId]).has(userId),
): boolean {
  const account = market.account(userId);
  return isShown(account) && !isShielded(market, userId, company) && (!isUnlisted(account) || hasTurned());
}

/** Whom of very many they may see. The lists tell who hides from nobody, which takes a hundredth of reading their records. */
export function knownTo(market: Market, reader: Reader, userIds: readonly number[]): ReadonlySet<number> {
  const { backend, data } = market;
  const { company, recruiterId } = reader;
  const sql = `SELECT value AS id FROM json_each(:userIds) LEFT JOIN seekers ON seekers.id = value
    WHERE is_hidden IS NOT 0
      OR value IN (SELECT seeker FROM shields WHERE company = :company OR name IN (SELECT value FROM json_each(:names)))`;
  const names = JSON.stringify(goesBy(company).flatMap(({ names }) => names));
  const values = { userIds: JSON.stringify(userIds), company: company.id, names };
  const others = backend.store.select<{ id: number }>(sql, values).map(({ id }) => id);
  for (const table of [backend.world.account.accounts, data.resumes, data.marks]) table.bring(others);
  const unlisted = others.filter((id) => isUnlisted(market.account(id)));
  const turned = turnedTo(market, recruiterId, unlisted);
  const isKnown = (id: number) => market.resume(id) && mayKnow(market, reader, id, () => turned.has(id));
  const hidden = new Set(others.filter((id) => !isKnown(id)));
  return new Set(userIds.filter((id) => !hidden.has(id)));
}

/** To which recruiters a job seeker's resume is shown as things are now: `mayKnow` for all of them. */
export function shownTo(market: Market, userId: number): (companyId: number, recruiterId: number) => boolean {
  const [account, resume] = [market.account(userId), market.resume(userId)];
  if (!resume || !isShown(account)) return () => false;
  const hidden = new Set([
    ...Object.keys(market.marks(userId).shielded).map(Number),
    Number(account?.recruiter?.corporationId),
    ...resume.works.flatMap((work) => hiddenFrom(market, work)).map(({ id }) => id),
  ]);
  const isListed = !isUnlisted(account);
  return (companyId, recruiterId) =>
    companyId > 0 && // 0 is nobody's
    !hidden.has(companyId) &&
    (isListed || turnedTo(market, recruiterId, [userId]).has(userId));
}
