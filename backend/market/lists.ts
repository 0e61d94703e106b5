import dayjs from "dayjs";
import { asTyped } from "../../src/shared/as_seen.ts";
import { PostStatus } from "../../src/shared/codes.ts";
import { AccountStatus } from "../account/world.ts";
import { educationRank } from "../reference/dictionaries.ts";
import { industryGroup } from "../reference/industries.ts";
import { vocabulary } from "../search/typed.ts";
import type { Store, Values } from "../store/store.ts";
import type { Key } from "../store/table.ts";
import type { World } from "../world.ts";
import { comparedName, meantBy, PLACES } from "./company_names.ts";
import { othersIn } from "./hiding.ts";
import { monthlyPay } from "./market.ts";
import { closesAt } from "./open_until.ts";
import { highestEducation, plansShown } from "./plans.ts";
import { resumeScore } from "./score.ts";
import { namesOf, wordsOfPost, wordsOfResume } from "./words.ts";
import { noMarks } from "./world.ts";

/*
 * What lists ask of posts and people, in columns. A kind of work has a code such as 10101: its trade is 101, its field 1.
 *
 * The letters of a text stand in a full-text table, each with the one behind it, so that a phrase finds whatever stands anywhere in it:
 * see `phrase`.
 */
const OPENINGS = `
  CREATE TABLE openings (
    id INTEGER PRIMARY KEY, company INT, owner INT, kind INT, trade INT, type INT, created INT,
    until INT, -- when it closes by itself; 0 where it is closed
    recruits INT, -- whether its recruiter still does so for that company
    pay_from REAL, pay_to REAL, -- thousands a month, null where that is open
    experience INT, education INT, settlement INT, red INT, packet INT, urgent INT, looks INT,
    scale INT, finance INT, nature INT, industry INT, industry_group INT,
    area INT, lat REAL, lon REAL, title TEXT
  );
  CREATE INDEX openings_by_trade ON openings (trade, until);
  CREATE INDEX openings_by_until ON openings (until);
  CREATE INDEX openings_by_company ON openings (company);
  CREATE INDEX openings_by_owner ON openings (owner);
  CREATE INDEX openings_by_industry ON openings (industry);
  CREATE INDEX openings_by_industry_group ON openings (industry_group);
  CREATE INDEX openings_by_title ON openings (title);

  -- Whoever asks adds "until > :now".
  CREATE VIEW open_posts AS SELECT * FROM openings WHERE recruits;
`;

/** A full-text table, whose words `pairs` has cut, and marks that tell whether somebody's texts have changed. */
const wordsTable = (name: string, columns: string) => `
  CREATE VIRTUAL TABLE ${name} USING fts5 (
    ${columns}, content = '', contentless_delete = 1, tokenize = "unicode61 remove_diacritics 0 tokenchars '|+#.'"
  );
  CREATE TABLE ${name}_marks (id INTEGER PRIMARY KEY, mark TEXT);
`;
const OPENING_WORDS = wordsTable("opening_words", "title, tags, text, duty");
const SEEKER_WORDS = `${wordsTable("seeker_words", "text")} -- two marks stand before each name`;

const RECRUITERS = `
  CREATE TABLE recruiters (id INTEGER PRIMARY KEY, company INT, mail TEXT, last_seen INT);
  CREATE INDEX recruiters_by_company ON recruiters (company);
`;

const SEEKERS = `
  CREATE TABLE seekers (
    id INTEGER PRIMARY KEY, last_seen INT, hides_activity INT, is_hidden INT,
    renewed INT, -- when the resume has last changed
    score INT, status INT, education INT,
    started INT -- since when they work: null where they haven't said, '' for a fresh graduate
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
`;

const SHIELDS = `
  -- From which company job seekers hide, by its id or by all that its name may mean, and which others of that name may find them.
  CREATE TABLE shields (seeker INT, company INT, name TEXT, town TEXT, others TEXT);
  CREATE INDEX shields_by_seeker ON shields (seeker);
  CREATE INDEX shields_by_company ON shields (company);
  CREATE INDEX shields_by_name ON shields (name);
`;

/**
 * What somebody has collected, such as "post/1234" or "talent/1234" for one of their own posts, and "unfit/1234", who doesn't suit them.
 * Without posts whose recruiters they hid from: these don't hear of it later, either.
 */
const MARKS = `
  CREATE TABLE marks (owner INT, what TEXT, at INT, post INT);
  CREATE UNIQUE INDEX marks_by_owner ON marks (owner, what);
  CREATE INDEX marks_by_what ON marks (what, at, owner, post);
`;

const NAMES = `
  -- All that a company is called, and both its names as they are compared with what people write.
  CREATE TABLE company_names (id INTEGER PRIMARY KEY, text TEXT, name TEXT, short TEXT);
  CREATE INDEX company_names_by_name ON company_names (name);
  CREATE INDEX company_names_by_short ON company_names (short);
`;

/** By which people still hide from a company. No search finds it by them: another one may be called so by now. */
const FORMER_NAMES = `
  CREATE TABLE former_names (id INT, name TEXT);
  CREATE INDEX former_names_by_id ON former_names (id);
  CREATE INDEX former_names_by_name ON former_names (name);
`;

/** Chats that somebody has pinned, or where they let nothing through: in their list, however old they are. */
const KEPT_CHATS = `
  CREATE TABLE kept_chats (owner INT, dignity INT, chat INT);
  CREATE INDEX kept_chats_by_owner ON kept_chats (owner, dignity);
  CREATE INDEX kept_chats_by_chat ON kept_chats (chat);
`;

/** To be raised when the same record is to be written in another way. */
export const WRITTEN = 13;

/** What the full-text tables take for a letter, and java in one. */
const LETTERS = /[a-z]+|[\p{L}\p{N}|+#.]/gu;

/** How a text stands in the full-text tables: 会计师 as "会计 计师 师", as many texts have one of its letters, and few have two. */
const pairs = (text: string): string => pairsIn(text).join(" ");

function pairsIn(text: string): string[] {
  const letters = asTyped(text).toLowerCase().match(LETTERS) ?? [];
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

/** A kind of work, and where it belongs. */
export const ofKind = (kind: number) => ({
  kind,
  trade: Math.floor(kind / 100),
  field: Math.floor(kind / 10_000),
});

/** Of thousands of marks only those are written that have changed. */
const UNMARKED = `DELETE FROM marks WHERE owner = :id AND what > :kind AND what < :kind || ':'
  AND what NOT IN (SELECT :kind || key FROM json_each(:marks))`;
const MARKED = `INSERT INTO marks SELECT :id, :kind || key, value ->> 'at', value ->> 'positionId' FROM json_each(:marks) WHERE true
  ON CONFLICT DO UPDATE SET at = excluded.at, post = excluded.post WHERE at <> excluded.at`;

/** Keeps the market's lists up to date from now on. */
export function keepMarketLists(world: World, store: Store): void {
  const { posts, companies, resumes, marks } = world.market;
  const { accounts } = world.account;
  const { lists } = store;

  const recruitsFor = (id: Key): number => {
    const { recruiter, status } = accounts.peek(id) ?? {};
    return status === AccountStatus.active && !recruiter?.disabledAt ? Number(recruiter?.corporationId ?? 0) : 0;
  };

  const writeOpening = (id: string) => {
    const post = posts.peek(id);
    const company = companies.peek(post?.companyId ?? 0);
    if (!post || !company) return void lists.replace("openings", "id", Number(id), []);
    const address = company.addresses.find((one) => one.id === post.addressId);
    const pay = monthlyPay(post);
    const { kind, trade } = ofKind(post.category);
    lists.replace("openings", "id", post.id, [
      {
        id: post.id,
        company: company.id,
        owner: post.belonger,
        kind,
        trade,
        type: post.type,
        created: post.createTime,
        until: closesAt(post),
        recruits: Number(recruitsFor(post.belonger) === company.id),
        pay_from: pay?.from ?? null,
        pay_to: pay?.to ?? null,
        experience: post.experience,
        education: educationRank(post.background),
        settlement: post.settlementMethod,
        red: post.redPacket,
        packet: post.packetMoney,
        urgent: post.urgent,
        looks: post.looks,
        scale: company.scale,
        finance: company.financeStage,
        nature: company.nature,
        industry: company.trade,
        industry_group: industryGroup(company.trade),
        area: address?.areaId ?? null,
        lat: address?.lat ?? null,
        lon: address?.lon ?? null,
        title: post.title,
      },
    ]);
  };

  const writeOpeningWords = (id: string) => {
    const post = posts.peek(id);
    const company = companies.peek(post?.companyId ?? 0);
    if (!company || post?.status !== PostStatus.OPEN) return lists.replaceTexts("opening_words", Number(id), undefined);
    const address = company.addresses.find((one) => one.id === post.addressId);
    const { title, tags, text } = wordsOfPost(post, company, address);
    lists.replaceTexts("opening_words", post.id, {
      title: pairs(`|${title.replaceAll(" ", "|")}|`),
      tags: pairs(`|${tags}|`),
      text: pairs(text),
      duty: pairs(post.duty),
    });
  };

  const writePostsOf = (company: string) => {
    const theirs = posts.pickWhere(["id"], "companyId", Number(company));
    lists.outdate(
      posts,
      theirs.map(({ id }) => id),
    );
  };
  const writeWhetherRecruits = (id: string) =>
    store.run(
      "UPDATE openings SET recruits = (company = :company) WHERE owner = :id AND recruits <> (company = :company)",
      { id, company: recruitsFor(id) },
    );

  const writeName = (id: string) => {
    const company = companies.peek(id);
    const [name = "", short = ""] = company ? [company.name, company.abbreviation].map(comparedName) : [];
    const rows = company ? [{ id: company.id, text: namesOf(company), name, short }] : [];
    lists.replace("company_names", "id", Number(id), rows);
  };

  const writeFormerNames = (key: string) => {
    const id = Number(key);
    const names = companies.peek(key)?.formerNames ?? [];
    const rows = names.map((one) => ({ id, name: comparedName(one) }));
    lists.replace("former_names", "id", id, rows);
  };

  const writeRecruiter = (id: string) => {
    const { email, recruiter, lastSeen = null } = accounts.peek(id) ?? {};
    const company = Number(recruiter?.corporationId ?? 0);
    const row = { id: Number(id), company, mail: email?.toLowerCase() ?? null, last_seen: lastSeen };
    const rows = company ? [row] : [];
    lists.replace("recruiters", "id", Number(id), rows);
  };

  /** Job seekers with a resume. */
  const seekerOf = (id: string) => {
    const [account, resume] = [accounts.peek(id), resumes.peek(id)];
    if (!resume || account?.status !== AccountStatus.active || account.jobSeeker?.step !== 0) return;
    const { privacy } = account.jobSeeker;
    return { account, resume, isHidden: privacy.hideResumeFromBoss === 1 || privacy.homepageHideResume !== 0 };
  };

  const writeSeekerWords = (id: string) => {
    const { account, resume, isHidden = true } = seekerOf(id) ?? {};
    const texts = isHidden ? undefined : { text: pairs(wordsOfResume(account!, resume!)) }; // no search tells that they are here
    lists.replaceTexts("seeker_words", Number(id), texts);
  };

  const writeSeeker = (key: string) => {
    const id = Number(key);
    const found = seekerOf(key);
    if (!found) {
      lists.replace("seekers", "id", id, []);
      for (const table of ["wishes", "jobs"]) lists.replace(table, "seeker", id, []);
      return;
    }
    const { account, resume, isHidden } = found;
    const { privacy, jobWantedStatus } = account.jobSeeker!;
    // Who hasn't said since when they work has done so since their first job.
    const firstJob = resume.works.map(({ thenStartTime }) => thenStartTime).sort()[0];
    const started = account.startWorkDate ?? firstJob ?? null;
    lists.replace("seekers", "id", id, [
      {
        id,
        last_seen: account.lastSeen ?? null,
        hides_activity: privacy.hideActivityFromBoss,
        is_hidden: Number(isHidden),
        renewed: resume.updateTime,
        score: resumeScore(world, account).score,
        status: jobWantedStatus ?? 0,
        education: educationRank(highestEducation(resume) ?? 0),
        started: started && dayjs(started).valueOf(),
      },
    ]);

    const wish = (
      kind: number,
      nth: number,
      isShown: boolean,
      from: number | null = null,
      to: number | null = null,
    ) => ({
      seeker: id,
      ...ofKind(kind),
      pay_from: from,
      pay_to: to,
      nth,
      is_shown: Number(isShown && !isHidden),
    });
    const isTold = plansShown(account, resume).expectations.length === resume.expectations.length;
    const works = isHidden ? [] : resume.works;
    lists.replace("wishes", "seeker", id, [
      ...resume.expectations.map((one, nth) => wish(one.postId, nth, isTold, one.lowestMoney, one.maximumMoney)),
      ...works.flatMap(({ postId }, nth) => (!isTold && postId ? wish(postId, nth, true) : [])), // a post finds them by what they have done
    ]);
    const jobs = works.map(({ postId: kind, businessId: industry }) => ({ seeker: id, kind, industry }));
    lists.replace("jobs", "seeker", id, jobs);
  };

  const writeShields = (key: string) => {
    const id = Number(key);
    const found = seekerOf(key);
    if (!found) return void lists.replace("shields", "seeker", id, []);
    const { account, resume } = found;
    const shield = (company: number | null, { name, town } = { name: "", town: "" }, others = "[]") => ({
      seeker: id,
      company,
      name,
      town,
      others,
    });
    const shunned = resume.works.filter(({ shieldCorporation }) => shieldCorporation === 1);
    const ids = [
      ...Object.keys(marks.peek(id)?.shielded ?? {}),
      account.recruiter?.corporationId, // who recruits and looks for work isn't shown to their own company
      ...shunned.map(({ shieldCorporationId }) => shieldCorporationId),
    ];
    lists.replace("shields", "seeker", id, [
      ...ids.filter(Boolean).map((company) => shield(Number(company))),
      ...shunned.flatMap((work) =>
        meantBy(work.corporationName).map((one) => shield(work.corporationId, one, JSON.stringify(othersIn(work)))),
      ),
    ]);
  };

  const writeMarks = (id: string) => {
    const { collected, unsuitable } = marks.peek(id) ?? noMarks();
    const known = Object.entries(collected.posts).filter(([, { isSecret }]) => !isSecret);
    const all = [
      ["post", Object.fromEntries(known)],
      ["talent", collected.talents],
      ["unfit", { ...unsuitable.talents, ...unsuitable.recruiters }],
    ] as const;
    for (const [kind, marks] of all) {
      const values = { id, kind: `${kind}/`, marks: JSON.stringify(marks) };
      store.run(UNMARKED, values);
      store.run(MARKED, values);
    }
  };

  const writeChat = (key: string) => {
    const id = Number(key);
    const { sides, jobSeekerId = 0, recruiterId = 0 } = world.chat.chats.peek(key) ?? {};
    const isKept = (dignity: 1 | 2) => sides?.[dignity].isPinned || sides?.[dignity].isBlocking;
    const owners = { 1: jobSeekerId, 2: recruiterId };
    const rows = ([1, 2] as const).filter(isKept).map((dignity) => ({ owner: owners[dignity], dignity, chat: id }));
    lists.replace("kept_chats", "chat", id, rows);
  };

  const written = String(WRITTEN);
  const withNames = written + PLACES; // without which companies' names are compared
  const ofSeeker = [accounts, marks, world.chat.resumeFiles].map((table) => [table, writeSeeker] as const);
  const ofShields = [accounts, marks].map((table) => [table, writeShields] as const);
  lists.keep("people", [
    { schema: RECRUITERS, written, source: [accounts, writeRecruiter] },
    { schema: NAMES, written: withNames, source: [companies, writeName], isExact: true },
    { schema: FORMER_NAMES, written: withNames, source: [companies, writeFormerNames], isExact: true },
    { schema: SHIELDS, written: withNames, source: [resumes, writeShields], also: ofShields, isExact: true },
    { schema: SEEKERS, written, source: [resumes, writeSeeker], also: ofSeeker },
    { schema: SEEKER_WORDS, written, source: [resumes, writeSeekerWords], also: [[accounts, writeSeekerWords]] },
    { schema: MARKS, written, source: [marks, writeMarks], isExact: true },
    { schema: KEPT_CHATS, written, source: [world.chat.chats, writeChat] },
  ]);
  lists.keep("posts", [
    {
      schema: OPENINGS,
      written,
      source: [posts, writeOpening],
      also: [
        [companies, writePostsOf],
        [accounts, writeWhetherRecruits],
      ],
    },
    {
      schema: OPENING_WORDS,
      written: written + vocabulary(), // by which titles are cut into words
      source: [posts, writeOpeningWords],
    },
  ]);
}
