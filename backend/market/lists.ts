import { createHash } from "node:crypto";
import dayjs from "dayjs";
import { Dignity } from "../../src/shared/codes.ts";
import { AccountStatus } from "../account/world.ts";
import { educationRank } from "../reference/dictionaries.ts";
import { industryGroup } from "../reference/industries.ts";
import { vocabulary } from "../search/typed.ts";
import type { Store, Values } from "../store/store.ts";
import type { Key } from "../store/table.ts";
import type { World } from "../world.ts";
import { comparedName, townIn } from "./company_names.ts";
import { monthlyPay, othersIn } from "./market.ts";
import { closesAt } from "./open_until.ts";
import { highestEducation, plansShown } from "./plans.ts";
import { resumeScore } from "./score.ts";
import { namesOf, wordsOfPost, wordsOfResume } from "./words.ts";
import { noViews } from "./world.ts";

/*
 * What lists ask of posts and people, in columns. A kind of work has a code such as 10101: its trade is 101, its field 1.
 *
 * The letters of a text stand in a full-text table, each with the one behind it, so that a phrase finds whatever stands anywhere in it:
 * see `phrase`.
 */
const POSTS = `
  CREATE TABLE openings (
    id INTEGER PRIMARY KEY, company INT, owner INT, kind INT, trade INT, type INT, created INT,
    until INT, -- when it closes by itself; 0 where it is closed
    recruits INT, -- whether its recruiter still does so for that company
    pay_from REAL, pay_to REAL, -- thousands a month, null where that is open
    experience INT, education INT, settlement INT, red INT, urgent INT, looks INT,
    scale INT, finance INT, nature INT, industry INT, industry_group INT,
    area INT, lat REAL, lon REAL,
    title TEXT, words TEXT -- a mark of all of them
  );
  CREATE INDEX openings_by_trade ON openings (trade, until);
  CREATE INDEX openings_by_until ON openings (until);
  CREATE INDEX openings_by_company ON openings (company);
  CREATE INDEX openings_by_owner ON openings (owner);
  CREATE INDEX openings_by_industry ON openings (industry);
  CREATE INDEX openings_by_industry_group ON openings (industry_group);
  CREATE INDEX openings_by_title ON openings (title);
  CREATE VIRTUAL TABLE opening_words USING fts5 (
    title, tags, text, duty, content = '', contentless_delete = 1, tokenize = "unicode61 remove_diacritics 0 tokenchars '|+#.'"
  );

  -- Whoever asks adds "until > :now".
  CREATE VIEW open_posts AS SELECT * FROM openings WHERE recruits;
`;

const PEOPLE = `
  CREATE TABLE recruiters (id INTEGER PRIMARY KEY, company INT, mail TEXT);
  CREATE INDEX recruiters_by_company ON recruiters (company);

  CREATE TABLE seekers (
    id INTEGER PRIMARY KEY, last_seen INT, hides_activity INT, is_hidden INT,
    renewed INT, -- when the resume has last changed
    score INT, status INT, education INT, started INT, words TEXT
  );
  CREATE TABLE wishes (
    seeker INT, kind INT, trade INT, field INT, pay_from REAL, pay_to REAL, nth INT,
    is_shown INT -- whether recruiters may read it, and find its seeker
  );
  CREATE INDEX wishes_by_seeker ON wishes (seeker);
  CREATE INDEX wishes_by_field ON wishes (field, is_shown, seeker, trade, kind);
  CREATE INDEX wishes_by_trade ON wishes (trade, kind, is_shown, seeker);
  CREATE TABLE jobs (seeker INT, kind INT, industry INT);
  CREATE INDEX jobs_by_seeker ON jobs (seeker, industry);
  CREATE INDEX jobs_by_kind ON jobs (kind, seeker);
  CREATE INDEX jobs_by_industry ON jobs (industry, seeker);
  -- Which company must not find them, by its id or as its name is compared, and which others of that name may.
  CREATE TABLE shields (seeker INT, company INT, name TEXT, town TEXT, others TEXT);
  CREATE INDEX shields_by_seeker ON shields (seeker);
  CREATE INDEX shields_by_company ON shields (company);
  CREATE INDEX shields_by_name ON shields (name);
  CREATE VIRTUAL TABLE seeker_words USING fts5 (
    text, content = '', contentless_delete = 1, tokenize = "unicode61 remove_diacritics 0 tokenchars '|+#.'"
  );

  -- What somebody has collected, such as "post/1234" or "talent/1234" for one of their own posts, and "unfit/1234", who doesn't suit them.
  CREATE TABLE marks (owner INT, what TEXT, at INT, post INT);
  CREATE UNIQUE INDEX marks_by_owner ON marks (owner, what);
  CREATE INDEX marks_by_what ON marks (what, at, owner, post);

  -- All that a company is called, and both its names as they are compared with what people write.
  CREATE TABLE company_names (id INTEGER PRIMARY KEY, text TEXT, name TEXT, short TEXT);
  CREATE INDEX company_names_by_name ON company_names (name);
  CREATE INDEX company_names_by_short ON company_names (short);

  -- Chats that somebody has pinned, or where they let nothing through: in their list, however old they are.
  CREATE TABLE kept_chats (owner INT, dignity INT, chat INT);
  CREATE INDEX kept_chats_by_owner ON kept_chats (owner, dignity);
  CREATE INDEX kept_chats_by_chat ON kept_chats (chat);
`;

/** To be raised when the same record is to be written in another way. */
export const WRITTEN = 4;

/** What the full-text tables take for a letter, and java in one. */
const LETTERS = /[a-z]+|[\p{L}\p{N}|+#.]/gu;

/** How a text stands in the full-text tables: 会计师 as "会计 计师 师", as many texts have one of its letters, and few have two. */
export const pairs = (text: string): string => pairsIn(text).join(" ");

function pairsIn(text: string): string[] {
  const letters = text.toLowerCase().match(LETTERS) ?? [];
  const hasPair = (letter = "|") => !/^[a-z|]/.test(letter);
  return letters.map((one, at) => (hasPair(one) && hasPair(letters[at + 1]) ? one + letters[at + 1] : one));
}

/** Finds a text wherever it stands; what is typed may go on, as "jav" does in java. */
export function phrase(text: string): string {
  const all = pairsIn(text);
  const [before, last] = [all.at(-2) ?? "", all.at(-1) ?? ""];
  const isInPair = before !== last && before.endsWith(last);
  return isInPair ? `"${all.slice(0, -1).join(" ")}"` : `"${all.join(" ")}"${/[^|]$/.test(last) ? "*" : ""}`;
}

/** Thousands of values arrive three times as fast in one text: the statement makes it by `json_group_array(…) AS rows`. */
export const selectMany = <T>(store: Store, sql: string, values: Values): T[] =>
  JSON.parse(store.select<{ rows: string }>(sql, values)[0]!.rows);

/** The plus has the words looked up once, not for each of these. */
export const AMONG = "AND +rowid IN (SELECT value FROM json_each(:among))";

const markOf = (...texts: string[]): string => createHash("sha1").update(texts.join("\n")).digest("base64url");

/** A kind of work, and where it belongs. */
export const ofKind = (kind: number) => ({
  kind,
  trade: Math.floor(kind / 100),
  field: Math.floor(kind / 10_000),
});

const insertInto = (table: string, columns: string) =>
  `INSERT OR REPLACE INTO ${table} (${columns}) VALUES (${columns.replace(/\w+/g, ":$&")})`;

const OPENING = insertInto(
  "openings",
  "id, company, owner, kind, trade, type, created, until, recruits, pay_from, pay_to, experience, education, settlement, red, urgent, looks, " +
    "scale, finance, nature, industry, industry_group, area, lat, lon, title, words",
);
const OPENING_WORDS =
  "INSERT INTO opening_words (rowid, title, tags, text, duty) VALUES (:id, :title, :tags, :text, :duty)";
const SEEKER = insertInto(
  "seekers",
  "id, last_seen, hides_activity, is_hidden, renewed, score, status, education, started, words",
);

/** Of thousands of marks only those are written that have changed. */
const UNMARKED = `DELETE FROM marks WHERE owner = :id AND what > :kind AND what < :kind || ':'
  AND what NOT IN (SELECT :kind || key FROM json_each(:marks))`;
const MARKED = `INSERT INTO marks SELECT :id, :kind || key, value ->> 'at', value ->> 'positionId' FROM json_each(:marks) WHERE true
  ON CONFLICT DO UPDATE SET at = excluded.at, post = excluded.post WHERE at <> excluded.at`;

/** Keeps the market's lists up to date from now on. */
export function keepMarketLists(world: World, store: Store): number {
  const { posts, companies, resumes, views } = world.market;
  const { accounts } = world.account;
  const wordsKnown = (table: string, id: string) =>
    store.select<{ words: string }>(`SELECT words FROM ${table} WHERE id = :id`, { id })[0]?.words;

  const recruitsFor = (id: Key): number => {
    const { recruiter, status } = accounts.peek(id) ?? {};
    return status === AccountStatus.active && !recruiter?.disabledAt ? Number(recruiter?.corporationId ?? 0) : 0;
  };

  const writeOpening = (id: string) => {
    const known = wordsKnown("openings", id);
    const post = posts.peek(id);
    const company = companies.peek(post?.companyId ?? 0);
    if (known !== undefined) store.run("DELETE FROM openings WHERE id = :id", { id });
    if (!post || !company) {
      if (known !== undefined) store.run("DELETE FROM opening_words WHERE rowid = :id", { id });
      return;
    }
    const address = company.addresses.find((one) => one.id === post.addressId);
    const isOpen = post.status === 1;
    const { title, tags, text } = wordsOfPost(post, company, address);
    const words = isOpen ? markOf(title, tags, text, post.duty) : "";
    const pay = monthlyPay(post);
    store.run(OPENING, {
      ...{ id: post.id, company: company.id, owner: post.belonger, ...ofKind(post.category) },
      ...{ type: post.type, created: post.createTime, title: post.title, words },
      ...{ until: closesAt(post), recruits: Number(recruitsFor(post.belonger) === company.id) },
      ...{ pay_from: pay?.from ?? null, pay_to: pay?.to ?? null },
      ...{ experience: post.experience, education: educationRank(post.background), settlement: post.settlementMethod },
      ...{ red: post.redPacket, urgent: post.urgent, looks: post.looks },
      ...{ scale: company.scale, finance: company.financeStage, nature: company.nature },
      ...{ industry: company.trade, industry_group: industryGroup(company.trade) },
      ...{ area: address?.areaId ?? null, lat: address?.lat ?? null, lon: address?.lon ?? null },
    });
    if (words === known) return;
    if (known !== undefined) store.run("DELETE FROM opening_words WHERE rowid = :id", { id });
    if (isOpen)
      store.run(OPENING_WORDS, {
        id,
        title: pairs(`|${title.replaceAll(" ", "|")}|`),
        tags: pairs(`|${tags}|`),
        text: pairs(text),
        duty: pairs(post.duty),
      });
  };

  const writeOpeningsOf = (company: string) => {
    for (const { id } of posts.peekWhere("companyId", Number(company))) writeOpening(String(id));
  };
  const writeWhetherRecruits = (id: string) =>
    store.run(
      "UPDATE openings SET recruits = (company = :company) WHERE owner = :id AND recruits <> (company = :company)",
      { id, company: recruitsFor(id) },
    );

  const writeName = (id: string) => {
    const company = companies.peek(id);
    store.run("DELETE FROM company_names WHERE id = :id", { id });
    if (!company) return;
    const [name, short] = [company.name, company.abbreviation].map(comparedName);
    store.run("INSERT INTO company_names VALUES (:id, :text, :name, :short)", {
      ...{ id, text: namesOf(company), name: name!, short: short! },
    });
  };

  const writeRecruiter = (id: string) => {
    const { email, recruiter } = accounts.peek(id) ?? {};
    store.run("DELETE FROM recruiters WHERE id = :id", { id });
    if (!recruiter?.corporationId) return;
    const mail = email?.toLowerCase() ?? null;
    store.run("INSERT INTO recruiters VALUES (:id, :company, :mail)", {
      ...{ id, company: Number(recruiter.corporationId), mail },
    });
  };

  const shield = (id: string, company: number | null, called = "", others = "[]") =>
    store.run("INSERT INTO shields VALUES (:id, :company, :name, :town, :others)", {
      ...{ id, company, name: comparedName(called), town: townIn(called), others },
    });
  const writeSeeker = (id: string) => {
    const known = wordsKnown("seekers", id);
    const [account, resume] = [accounts.peek(id), resumes.peek(id)];
    const isThere = resume && account?.status === AccountStatus.active && account.jobSeeker?.step === 0;
    if (known !== undefined) {
      for (const table of ["wishes", "jobs", "shields"]) store.run(`DELETE FROM ${table} WHERE seeker = :id`, { id });
      if (!isThere)
        for (const sql of ["seekers WHERE id", "seeker_words WHERE rowid"])
          store.run(`DELETE FROM ${sql} = :id`, { id });
    }
    if (!isThere) return;
    const { privacy, jobWantedStatus } = account.jobSeeker!;
    const isHidden = Number(privacy.hideResumeFromBoss === 1 || privacy.homepageHideResume !== 0);
    // A recruiter who looks for work isn't shown to their own company.
    const shielded = [...Object.keys(views.peek(id)?.shielded ?? {}), account.recruiter?.corporationId ?? []].flat();
    const text = isHidden ? "" : wordsOfResume(account, resume); // no search tells that they are here
    const words = markOf(text);
    store.run(SEEKER, {
      id,
      last_seen: account.lastSeen ?? null,
      hides_activity: privacy.hideActivityFromBoss,
      score: resumeScore(world, account).score,
      renewed: resume.updateTime,
      is_hidden: isHidden,
      status: jobWantedStatus ?? 0,
      education: educationRank(highestEducation(resume) ?? 0),
      started: account.startWorkDate ? dayjs(account.startWorkDate).valueOf() : null,
      words,
    });
    const writeWish = (kind: number, nth: number, isShown: boolean, from: number | null, to: number | null) =>
      store.run("INSERT INTO wishes VALUES (:id, :kind, :trade, :field, :from, :to, :nth, :shown)", {
        ...{ id, ...ofKind(kind), nth, from, to, shown: Number(isShown && !isHidden) },
      });
    const isTold = plansShown(account, resume).expectations.length === resume.expectations.length;
    for (const [nth, { postId, lowestMoney, maximumMoney }] of resume.expectations.entries())
      writeWish(postId, nth, isTold, lowestMoney, maximumMoney);
    for (const [nth, { postId: kind, businessId: industry }] of isHidden ? [] : resume.works.entries()) {
      store.run("INSERT INTO jobs VALUES (:id, :kind, :industry)", { id, kind, industry });
      if (!isTold && kind) writeWish(kind, nth, true, null, null); // a post finds them by what they have done
    }
    for (const company of shielded) shield(id, Number(company));
    for (const { shieldCorporation, shieldCorporationId, ...work } of resume.works) {
      if (shieldCorporation !== 1) continue;
      if (shieldCorporationId) shield(id, shieldCorporationId);
      shield(id, work.corporationId ?? null, work.corporationName, JSON.stringify(othersIn(work)));
    }
    if (words === known) return;
    if (known !== undefined) store.run("DELETE FROM seeker_words WHERE rowid = :id", { id });
    store.run("INSERT INTO seeker_words (rowid, text) VALUES (:id, :text)", { id, text: pairs(text) });
  };

  const writeMarks = (id: string) => {
    const { collected, unsuitable } = views.peek(id) ?? noViews();
    const all = [
      ["post", collected.posts],
      ["talent", collected.talents],
      ["unfit", { ...unsuitable.talents, ...unsuitable.recruiters }],
    ] as const;
    for (const [kind, marks] of all) {
      const values = { id, kind: `${kind}/`, marks: JSON.stringify(marks) };
      store.run(UNMARKED, values);
      store.run(MARKED, values);
    }
  };

  const writeChat = (id: string) => {
    const chat = world.chat.chats.peek(id);
    store.run("DELETE FROM kept_chats WHERE chat = :id", { id });
    for (const dignity of [1, 2] as const)
      if (chat?.sides?.[dignity].isPinned || chat?.sides?.[dignity].isBlocking)
        store.run("INSERT INTO kept_chats VALUES (:owner, :dignity, :id)", {
          ...{ id, dignity, owner: dignity === Dignity.jobSeeker ? chat.jobSeekerId : chat.recruiterId },
        });
  };

  const ofPeople = store.keepLists({
    name: "people",
    schema: PEOPLE,
    version: markOf(PEOPLE, String(WRITTEN)),
    sources: [
      [accounts, writeRecruiter],
      [companies, writeName],
      [resumes, writeSeeker],
      [views, writeMarks],
      [world.chat.chats, writeChat],
    ],
    also: [accounts, views, world.chat.resumeFiles].map((table) => [table, writeSeeker] as const),
  });
  const ofPosts = store.keepLists({
    name: "posts",
    schema: POSTS,
    version: markOf(POSTS, String(WRITTEN), vocabulary()), // by which their titles are cut into words
    sources: [[posts, writeOpening]],
    also: [
      [companies, writeOpeningsOf],
      [accounts, writeWhetherRecruits],
    ],
  });
  return ofPeople + ofPosts;
}
