/*
 * Registers two review queues at the admin desk: one for what companies submit about themselves,
 * one for recruiters' names and posts. Requested changes, uploads and written words are all turned
 * into `Reviewed` entries, which carry their own `pass` and `refuse` closures. Listing yields only
 * ids and waiting flags; opening an entry builds the reviews again from the stored company or
 * account and picks one by id, so ids must come out the same each time. The buttons then run the
 * closure and notify whoever submitted the text, or the administrator.
 */
import { AlbumType, NoticeType, ReviewStatus } from "../../src/shared/codes.ts";
import { joined, ours, quote, type Sentence, say } from "../../src/shared/sentence.ts";
import type { Account } from "../account/world.ts";
import { companiesNamed, peopleNamed } from "../desk/named.ts";
import type { DeskDetails, Quote } from "../desk/sections.ts";
import type { Backend } from "../kit.ts";
import { UNFIT } from "../market/desk.ts";
import { doorOf } from "../market/serializers.ts";
import { decide, reviewsIn, standing, type Told, takeBack, turnDown, withLastWords } from "../market/text_review.ts";
import { COMPANY_TEXTS } from "../market/texts.ts";
import type { AskedChange, Company, CompanyWords, Place, Portrait, ReviewedChange, Senior } from "../market/world.ts";
import { industryName } from "../reference/industries.ts";
import { releaseFile } from "../storage/addresses.ts";
import type { DeepReadonly } from "../store/table.ts";
import { notify } from "../support/notices.ts";
import { Members } from "../team/members.ts";
import { move } from "./moves.ts";

/**
 * The keys also drive `changesOf`, which goes through them to find the requests of a company.
 */
const TITLES: Record<ReviewedChange, Sentence> = {
  logo: say`更换公司标志`,
  trade: say`变更所属行业`,
  abbreviation: say`变更公司简称`,
};

/**
 * A waiting review has no label of its own, so its title ends with whose it is.
 */
const STATES = {
  [ReviewStatus.waits]: null,
  [ReviewStatus.passed]: say`已通过`,
  [ReviewStatus.refused]: say`未通过`,
};

/** What is to change, and into what. */
const partsOf = (what: ReviewedChange, from: string, to: string, files: readonly string[]): Shown => {
  // Trade and short name show the supporting paper; a logo is judged by comparing the two
  // pictures.
  const proof = { whose: say`证明材料`, files };
  switch (what) {
    case "logo":
      return {
        quotes: [
          { whose: say`原标志`, files: from ? [from] : [] },
          { whose: say`新标志`, files: [to] },
        ],
      };
    case "trade":
      // Both values are industry codes kept as text, so they are turned into numbers before their
      // names are looked up.
      return { fact: say`${industryName(Number(from))} → ${industryName(Number(to))}`, quotes: [proof] };
    case "abbreviation":
      return { quotes: [{ whose: say`原简称`, words: from }, { whose: say`新简称`, words: to }, proof] };
  }
};

interface Shown {
  fact?: Sentence;
  quotes: readonly Quote[];
}

interface Reviewed extends Shown {
  id: string;
  /**
   * Decides which buttons `detailsOf` offers: both while waiting, only refusal once passed, only
   * passing once refused.
   */
  status: ReviewStatus;
  reason?: string | null;
  at: number;
  title: Sentence;
  /** The reason, if the operator writes none. */
  usual: string;
  /** Who reads what was decided, if not the company's administrator. */
  by?: number;
  /** Of words that others may read before they are reviewed: see `DeskAction`. */
  restsOn?: unknown;
  /** Of such words: others read them only once they have passed. */
  isUnseen?: boolean;
  pass(): void;
  /**
   * `seenAt` is the time of the version the operator was looking at, which may be older than the
   * newest one.
   */
  refuse(cause: string, seenAt: number): void;
}

/** Reviews of company profiles in the admin panel. */
export function addCompanyDesk(backend: Backend): void {
  const members = new Members(backend);
  const { companies } = backend.world.market;

  const change = (company: Company, what: ReviewedChange, value: string) => {
    // Requests hold every value as text, but the company keeps its trade as a number.
    if (what === "trade") company.trade = Number(value);
    else company[what] = value;
    const administrator = members.administrator(company.id);
    if (administrator) members.noteChange(administrator);
    // The logo, trade and short name have just changed for the whole company, so the record of
    // each member is pushed, not only the administrator's.
    for (const one of members.of(company.id)) members.pushRecord(one);
  };

  /** What changes have replaced is kept, so that each review can be taken back. */
  const pass = (company: Company, what: ReviewedChange, { value, annex, at }: AskedChange) => {
    // Read before `change` overwrites it. Replaced values form a chain through `earlier`: after
    // trade went from 3 to 7 and then to 9, the head holds "7" and its `earlier` holds "3".
    const before = String(company[what]);
    releaseFile(backend, annex);
    delete company.pending[what];
    company.replaced = { ...company.replaced, [what]: { value: before, at, earlier: company.replaced?.[what] } };
    change(company, what, value);
  };
  const refuse = (company: Company, what: ReviewedChange, cause: string) => {
    // The request stays in `pending` with its cause, so that the company can read why and the desk
    // can still pass it.
    company.pending[what] = { ...company.pending[what]!, refused: cause };
  };
  /** It was passed by mistake; the company may have asked for the next one since. */
  const undo = (company: Company, what: ReviewedChange, cause: string) => {
    // Takes the head off the chain: with 9 in force and "7" before "3", the trade becomes 7 again
    // and "3" is the new head.
    const before = company.replaced![what]!;
    const value = String(company[what]);
    company.replaced = { ...company.replaced, [what]: before.earlier };
    // There is one slot per kind. If a newer request fills it, the withdrawn value is dropped;
    // otherwise it goes there as refused, without an annex, because `pass` has already released
    // that.
    if (company.pending[what]) releaseFile(backend, value);
    else company.pending[what] = { value, annex: null, at: before.at, refused: cause };
    change(company, what, before.value);
  };

  // Each kind gives up to two entries: the request that is pending and the change that was passed
  // last. Older links of the chain appear only after the newer one is undone.
  const changesOf = (company: Company): Reviewed[] =>
    (Object.keys(TITLES) as ReviewedChange[]).flatMap((what) => {
      const asked = company.pending[what];
      const before = company.replaced?.[what];
      const now = String(company[what]);
      const shown = (from: string, to: string, annex?: string | null) => ({
        title: TITLES[what],
        ...partsOf(what, from, to, annex ? [annex] : []),
        usual: UNFIT,
        // The assertion holds because only a pending request is ever offered for passing; the
        // entry of a passed change has just the refusal.
        pass: () => pass(company, what, asked!),
      });
      const next = asked && {
        ...shown(now, asked.value, asked.annex),
        id: `${company.id}-${what}`,
        status: asked.refused === undefined ? ReviewStatus.waits : ReviewStatus.refused,
        reason: asked.refused,
        at: asked.at,
        refuse: (cause: string) => refuse(company, what, cause),
      };
      // Its new value is the one in force now, so the quotes compare what was replaced with what
      // others read.
      const last = before && {
        ...shown(before.value, now),
        id: `${company.id}-${what}-passed`,
        status: ReviewStatus.passed,
        at: before.at,
        refuse: (cause: string) => undo(company, what, cause),
      };
      return [next, last].filter((one) => one !== undefined);
    });

  /** What others read while something newer waits or was refused: it can be refused, too. */
  const besides = (last: Reviewed, shown: Pick<Reviewed, "quotes" | "refuse"> | false | undefined): Reviewed[] =>
    shown ? [last, { ...last, id: `${last.id}-shown`, status: ReviewStatus.passed, reason: null, ...shown }] : [last];

  const portraitOf = ({ name, avatar, post, introduction }: Portrait): Quote[] => [
    { whose: say`姓名`, words: name, files: [avatar] },
    { whose: say`职务`, words: post },
    { whose: say`介绍`, words: introduction },
  ];
  // Gives something only if a passed version still stands behind a newer one that waits or was
  // refused. Refusing it removes that older version and leaves the newer one as it is.
  const shownOf = (senior: Senior) =>
    senior.status !== ReviewStatus.passed &&
    senior.passed && {
      quotes: portraitOf(senior.passed),
      refuse() {
        releaseFile(backend, senior.passed?.avatar);
        delete senior.passed;
      },
    };

  const handedIn = (company: Company): Reviewed[] =>
    [
      ...company.album.map((item) => ({
        item,
        title: item.type === AlbumType.picture ? say`公司照片` : say`公司视频`,
        quotes: [{ whose: say`公司上传`, files: [item.url] }],
        shown: undefined,
      })),
      ...company.seniors.map((item) => ({
        item,
        title: say`高管介绍`,
        quotes: portraitOf(item),
        shown: shownOf(item),
      })),
    ].flatMap(({ item, title, quotes, shown }) => {
      const { id, status, reason, at } = item;
      // Clears the reason too, or an item that was refused earlier would keep showing it after
      // passing.
      const pass = () => void Object.assign(item, { status: ReviewStatus.passed, reason: null });
      const refuse = (reason: string) => void Object.assign(item, { status: ReviewStatus.refused, reason });
      return besides({ id: String(id), status, reason, at, title, quotes, usual: "内容不清晰", pass, refuse }, shown);
    });

  /** What its recruiters have written: others may read that already. */
  const wordsOf = <T extends object>(
    one: Told<T>,
    id: string,
    title: Sentence,
    read: (one: T) => Quote[],
  ): Reviewed[] => {
    const { review } = one;
    if (!review) return [];
    const { status, reason, at, by } = review;
    const refuse = (cause: string, seenAt: number) => turnDown(one, review, cause, seenAt);
    const pass = () => decide(one, review, ReviewStatus.passed, null);
    // The operator judges the newest words, while the entry for what others still read quotes
    // `one` as it stands.
    const quotes = read(withLastWords(one));
    const isUnseen = !review.isShown;
    // `by` is the author, who is notified in place of the administrator.
    const last = { id, status, reason, at, title, quotes, usual: UNFIT, by, restsOn: status, isUnseen, pass, refuse };
    const shown = standing(review);
    return besides(last, shown && { ...shown, quotes: read(one), refuse: () => takeBack(one, review) });
  };

  const reviewsOf = (company: Company) => [
    ...changesOf(company),
    ...handedIn(company),
    ...wordsOf<CompanyWords>(company, `${company.id}-introduction`, say`公司介绍`, (words) =>
      Object.entries(COMPANY_TEXTS).map(([key, whose]) => ({ whose, words: words[key as keyof CompanyWords] })),
    ),
    ...company.addresses.flatMap((one) =>
      wordsOf<Place>(one, String(one.id), say`工作地址`, (place) => [{ whose: say`地址`, words: doorOf(place) }]).map(
        (review) => ({
          ...review,
          // Deciding on an address can alter which door others read, so both answers run inside
          // `move`, which compares the address before and after and tells recruiters with
          // interviews there.
          pass: () => move(backend, company, one, review.pass),
          refuse: (cause: string, seenAt: number) => move(backend, company, one, () => review.refuse(cause, seenAt)),
        }),
      ),
    ),
  ];
  const waits = ({ status }: Pick<Reviewed, "status">) => status === ReviewStatus.waits;
  // Looks at the statuses alone, so that the list of companies can be narrowed before any entries
  // are built for them.
  const isWaiting = (company: DeepReadonly<Company>) =>
    [...company.album, ...company.seniors, ...reviewsIn(company)].some(waits) ||
    Object.values(company.pending).some(({ refused }) => refused === undefined);

  const detailsOf = (reviews: readonly Reviewed[], wanted: string, whose: Sentence, chief?: number): DeskDetails => {
    const review = reviews.find(({ id }) => id === wanted)!;
    // Taken out before a button is pressed: `yes` must know whether the review had been refused,
    // and passing overwrites that status. `chief` steps in only if the review names no author.
    const { at, title, fact, quotes, status, reason, usual, restsOn, isUnseen, by = chief } = review;
    const tell = (result: Sentence, content: Sentence) => {
      if (by) notify(backend, by, { type: NoticeType.system, title: say`${title}审核${result}`, content });
    };
    const yes = {
      label: "通过",
      run() {
        review.pass();
        // Words that others could read all along pass without a notice, since nothing changes for
        // their author.
        if (status === ReviewStatus.refused) tell(say`通过`, say`您提交的${quote(title)}经重新审核，已通过。`);
        else if (isUnseen) tell(say`通过`, say`您提交的${quote(title)}已通过审核，现已展示。`);
      },
    };
    const no = {
      label: "驳回",
      hint: usual,
      restsOn,
      run(typed: string, _?: string, seenAt = at) {
        const cause = typed || usual;
        review.refuse(cause, seenAt);
        // If the author has written again since the operator looked, the refusal concerns the
        // older text, and the notice says that the later one is still to be reviewed.
        const next = at === seenAt ? say`请修改后重新提交。` : say`此后修改的内容将在审核通过后展示。`;
        tell(say`未通过`, say`您提交的${quote(title)}未通过审核：${ours(cause)}。${next}`);
      },
    };
    return {
      at,
      title: joined([title, whose, STATES[status]], " · "),
      facts: [fact, !!reason && say`未通过的原因：${ours(reason)}`],
      quotes,
      actions: { [ReviewStatus.waits]: [yes, no], [ReviewStatus.passed]: [no], [ReviewStatus.refused]: [yes] }[status],
    };
  };

  /** Search, also for what was decided: the other answer takes that back. */
  const find = (sought: string) => {
    // Somebody without a company looks up 0, and a company that isn't found becomes an empty list,
    // which `flatMap` drops.
    const theirs = peopleNamed(backend, sought).flatMap(
      ({ recruiter }) => companies.peek(recruiter?.corporationId ?? 0) ?? [],
    );
    // A company found both by its name and through its people is listed once.
    return [...new Set([...companiesNamed(backend, sought), ...theirs])];
  };

  backend.desk.push({
    id: "companies",
    title: "公司资料审核",
    empty: "没有等待审核的公司资料",
    seeks: "公司、手机号或姓名",
    // Without a search only waiting reviews are listed; with one, decided reviews follow the
    // waiting ones, newest first. Decided at 5 and at 9 plus one waiting gives: waiting, 9, 5.
    entries: (sought = "") =>
      (sought ? find(sought) : companies.look().filter(isWaiting)).flatMap((company) =>
        reviewsOf(company)
          .filter((one) => sought || waits(one))
          .sort((a, b) => Number(waits(b)) - Number(waits(a)) || (waits(a) ? 0 : b.at - a.at))
          .map(({ id, ...review }) => ({
            id,
            by: company.id,
            waits: waits(review),
            // Fetches the company again, as it may have changed between listing and opening.
            read: () =>
              detailsOf(
                reviewsOf(companies.get(company.id)!),
                id,
                quote(company.name),
                members.administrator(company.id)?.id,
              ),
          })),
      ),
  });

  const { accounts } = backend.world.account;
  // Expects an account with a recruiter's side; the search below skips people who have none.
  const namesOf = ({ id, recruiter }: Account) =>
    wordsOf(recruiter!, String(id), say`姓名和职务`, ({ outName, outPost }) => [
      { whose: say`姓名`, words: outName ?? "" },
      { whose: say`职务`, words: outPost ?? "" },
    ]);
  backend.desk.push({
    id: "recruiters",
    title: "招聘者姓名和职务审核",
    empty: "没有等待审核的姓名和职务",
    seeks: "手机号或姓名",
    // The plain list picks ids by review status without building reviews. Its ids must equal those
    // of `namesOf`, by which `read` finds the review.
    entries: (sought = "") =>
      (sought
        ? peopleNamed(backend, sought).flatMap((one) =>
            one.recruiter ? namesOf(one).map((review) => ({ id: review.id, by: one.id, waits: waits(review) })) : [],
          )
        : accounts
            .pickWhere(["id"], "recruiter.review.status", ReviewStatus.waits)
            .map(({ id }) => ({ id: String(id), by: id, waits: true }))
      ).map(({ id, by, waits }) => ({
        id,
        by,
        waits,
        read: () => {
          const account = accounts.get(by)!;
          return detailsOf(namesOf(account), id, ours(account.phone));
        },
      })),
  });
}
