import dayjs from "dayjs";
import type { Account, Dignity } from "../../account/world.ts";
import { own } from "../../kit.ts";
import { nameOfPost } from "../../market/posts.ts";
import { DAY } from "../../market/sample/sampler.ts";
import type { Post } from "../../market/world.ts";
import { Random } from "../../random.ts";
import { Category, nameOf } from "../../reference/dictionaries.ts";
import { kinship } from "../../reference/occupations.ts";
import type { Chats, Said } from "../chats.ts";
import { paper } from "./paper.ts";
import { type Line, SCENES } from "./scenes.ts";

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

/** How far people have come, from a greeting that waits for its answer to weeks of talk. */
const PLANS = [
  "hello pay place hours resume team call wechat later ready bye",
  "invite pay phone later",
  "alone",
  "hello duties hours askphone",
  "hello pay far",
  "invite hours no",
  "called",
  "invite place resume food phone bye",
  "hello pay send",
  "invite duties nophone noresume",
  "hello team pay other wechat",
  "hello place missed",
  "invite pay hours askwechat",
  "hello resume pay call ready bye",
  "invite food where",
  "hello hours sent later",
];
const EVERYTHING =
  "hello pay place hours duties team food phone resume pay call wechat later hours place other sent pay ready missed later bye";

const PHRASES: Record<Dignity, string[]> = {
  1: ["您好，请问这个职位还在招人吗？", "我可以在一个月内到岗", "好的，谢谢您，保持联系"],
  2: ["您好，方便发一份简历吗？", "面试请带身份证和纸质简历", "有消息第一时间通知您"],
};

const MOST_TALKS = { jobSeeker: 14, recruiter: 18 };
/** Job seekers after the first who have a few chats too. */
const OTHERS = 7;

/** Lets the sample people of the README talk, and take an interest in each other, as everybody does. */
export function letPeopleTalk(chats: Chats): void {
  const { backend, market } = chats;
  const random = new Random();
  const accounts = Object.values(backend.world.account.accounts);
  const phones = new Map(accounts.map((account) => [account.phone, account]));
  const jobSeekers = Array.from({ length: 60 }, (_, nth) => phones.get(String(13903160001 + nth))).filter(
    (one) => one !== undefined,
  );
  const [first] = jobSeekers;
  const recruiter = phones.get("13803160001");
  if (!first || !recruiter) return;

  const posts = Object.values(market.data.posts).filter((post) => market.isOpen(post));
  /** Those that suit somebody best come first. */
  const suited = (jobSeeker: Account, among: readonly Post[]) => {
    const wishes = market.resume(jobSeeker.id)?.expectations ?? [];
    const fit = ({ category }: Post) => Math.max(0, ...wishes.map(({ postId }) => kinship(category, postId)));
    return among.map((post) => ({ jobSeeker, post, fit: fit(post) })).sort((a, b) => b.fit - a.fit);
  };
  /** With another recruiter each. */
  const talksOf = (jobSeeker: Account, count: number) => {
    const owners = new Set([recruiter.id]);
    return suited(jobSeeker, posts)
      .filter(({ post }) => !owners.has(post.belonger) && owners.add(post.belonger))
      .slice(0, count);
  };
  const ownPosts = posts.filter(({ belonger }) => belonger === recruiter.id);
  const matches = jobSeekers.flatMap((jobSeeker) => suited(jobSeeker, ownPosts).slice(0, 1));
  const talks = [
    ...talksOf(first, MOST_TALKS.jobSeeker),
    ...matches.slice(0, 1),
    ...matches
      .slice(1)
      .sort((a, b) => b.fit - a.fit)
      .slice(0, MOST_TALKS.recruiter - 1),
    ...jobSeekers.slice(1, 1 + OTHERS).flatMap((jobSeeker) => talksOf(jobSeeker, 2)),
  ];

  talks.forEach(({ jobSeeker, post }, nth) => {
    const owner = own(backend.world.account.accounts, post.belonger);
    if (!owner) return;
    const plan = jobSeeker === first && owner === recruiter ? EVERYTHING : (PLANS[nth % PLANS.length] ?? "");
    new Talk(chats, random, { 1: jobSeeker, 2: owner }, post).run(plan.split(" "), nth % MOST_TALKS.jobSeeker);
  });
  for (const [{ id }, dignity] of [[first, 1] as const, [recruiter, 2] as const]) {
    const at = market.now - 30 * DAY;
    const phrase = (content: string) => ({ id: backend.nextId(), content, createTime: at, updateTime: at });
    chats.data.phrases[id] = PHRASES[dignity].map(phrase);
  }
  takeInterest(chats, random, first, recruiter);
}

/** One chat, told from its first day to its last. */
export class Talk {
  private readonly company;

  constructor(
    private readonly chats: Chats,
    private readonly random: Random,
    private readonly people: Record<Dignity, Account>,
    private readonly post: Post,
  ) {
    this.company = chats.market.company(post.companyId);
  }

  /** The later its place in the list, the longer ago it ended. */
  run(names: readonly string[], place: number): void {
    const { random, chats, people } = this;
    const { now } = chats.market;
    // A scene that comes again goes another way.
    const scenes = names.map((name, nth) => {
      const ways = SCENES[name] ?? [];
      return ways[(place + names.slice(0, nth).filter((one) => one === name).length) % ways.length] ?? [];
    });
    const today = dayjs(now).startOf("day").valueOf();
    const dayOf = (at: number) => today + Math.floor((at - today) / DAY) * DAY;
    const evening = (at: number) => dayOf(at) + random.int(14 * 60, 20 * 60) * MINUTE;
    // Nobody has been talking before the day has begun.
    const isEarly = now - today < 10 * HOUR;
    let start =
      place < 4 && !isEarly
        ? now - (place * 47 + random.int(2, 20)) * MINUTE
        : evening(now - Math.max(1, place - 3) * DAY);
    const starts: number[] = [];
    for (const lines of [...scenes].reverse()) {
      start -= lines.length * 2.5 * MINUTE;
      starts.unshift(start);
      start = random.chance(0.3) ? start - random.int(20, 90) * MINUTE : evening(start - random.int(1, 3) * DAY);
    }
    for (const [nth, lines] of scenes.entries()) this.play(lines, starts[nth] ?? now);
    const chat = chats.with({ account: people[1], dignity: 1 }, people[2].id);
    if (chat && place % 3 !== 1) for (const dignity of [1, 2] as const) chats.see(chat, dignity);
  }

  /** Says the lines of a scene, one soon after the other. */
  play(lines: readonly Line[], start: number): void {
    let at = start;
    for (const line of lines) at = this.speak(line, at + this.random.int(15, 120) * 1000);
  }

  /** Says one line; returns when that was over. */
  private speak({ by, kind, text }: Line, at: number): number {
    const { chats, people, post, random } = this;
    const [me, to] = [{ account: people[by], dignity: by }, people[by === 1 ? 2 : 1]];
    const chat = chats.with(me, to.id);
    if (chat) chats.see(chat, by);
    const ext = { resumeId: people[1].jobSeeker?.resumeId ?? null, publishPostId: post.id };
    const say = (said: Omit<Said, "ext">, later = 0) => chats.keep(me, to, { ...said, ext }, at + later).time;
    const event = (customEvent: string, customExts = {}, later = 0) =>
      say({ type: "custom", body: { customEvent, customExts } }, later);

    if (kind !== "!") {
      if (kind && chat) chats.answer(chat, ({ event }) => event === "card_work_address", kind === "+" ? 1 : 2);
      return say({ type: "txt", body: { msg: this.fill(text) } });
    }
    if (text === "picture") {
      const { url } = random.pick(this.company.album);
      return say({ type: "img", body: { filename: "公司环境.svg", size: { width: 600, height: 400 }, url } });
    }
    if (text !== "call" && text !== "missed") return event(text, this.dataOf(text));
    event("send_call_initiator");
    if (text === "missed") return event("send_call_unaccept", {}, MINUTE);
    event("send_call_accept", {}, 5_000);
    return event("send_call_over", {}, random.int(40, 120) * 1000);
  }

  private dataOf(event: string): Record<string, unknown> {
    const [jobSeeker, { addresses }] = [this.people[1], this.company];
    if (event === "greet_job_info") return this.card(this.post);
    if (event === "change_job") return this.card(this.otherPost());
    if (event === "card_work_address") {
      const address = addresses.find(({ id }) => id === this.post.addressId) ?? addresses[0];
      return { address: address?.mapDetails, latitude: address?.lat, longitude: address?.lon };
    }
    return /^request_resume_agree|^send_resume_initiator/.test(event)
      ? { resumeFileId: fileOf(this.chats, jobSeeker) }
      : {};
  }

  private otherPost(): Post {
    const { belonger, id, category } = this.post;
    const others = Object.values(this.chats.market.data.posts).filter(
      (post) => post.belonger === belonger && post.id !== id,
    );
    return others.sort((a, b) => kinship(b.category, category) - kinship(a.category, category))[0] ?? this.post;
  }

  /** As the app puts it together. */
  private card(post: Post): Record<string, unknown> {
    const { company, people } = this;
    const { jobSeeker, nickName, sex, startWorkDate } = people[1];
    return {
      jobCompanyFinancing: company.financeStage,
      jobCompanyName: company.abbreviation,
      jobId: post.id,
      jobRecruiterAvatar: company.logo,
      jobRecruiterJob: people[2].recruiter?.outPost,
      jobRecruiterName: people[2].recruiter?.outName,
      jobRedEnvelope: post.redPacket,
      jobSalary: payOf(post),
      jobTag: post.tag,
      jobTitle: post.title,
      jobTitleTag: post.type,
      resumeAvatar: jobSeeker?.avatar,
      resumeEducation: null,
      resumeGender: sex,
      resumeId: jobSeeker?.resumeId,
      resumeName: nickName,
      resumeSalary: "0-0K",
      resumeWorkExperience: null,
      resumeWorkStatus: jobSeeker?.jobWantedStatus,
      resumeWorkYear: startWorkDate,
    };
  }

  private fill(text: string): string {
    const { company, people, post } = this;
    const address = company.addresses.find(({ id }) => id === post.addressId);
    const words: Record<string, string> = {
      company: company.abbreviation,
      post: nameOfPost(post),
      pay: payOf(post),
      place: address?.mapDetails ?? company.abbreviation,
      start: company.workStart,
      end: company.workEnd,
      seeker: people[1].nickName ?? "",
      job: people[2].recruiter?.outPost ?? "",
    };
    return text.replace(/\{(\w+)\}/g, (_, name: string) => words[name] ?? "");
  }
}

function payOf({ lowestMoney, maximumMoney, monthMoney, type, settlementUnit }: Post): string {
  if (maximumMoney === 0) return "面议";
  const range = `${lowestMoney}-${maximumMoney}`;
  if (type === 1) return range + nameOf(Category.settlementUnit, settlementUnit);
  return `${range}K${monthMoney > 12 ? `·${monthMoney}薪` : ""}`;
}

/** Somebody's attachment, written when they first hand it over. */
function fileOf({ backend, data, market }: Chats, account: Account): number {
  const known = data.resumeFiles[account.id]?.[0];
  if (known) return known.id;
  const resume = market.resume(account.id);
  const bytes = paper([
    account.nickName ?? "",
    `求职意向：${resume?.expectations.map(({ postName }) => postName).join("、")}`,
    `电话：${account.phone}    微信：${account.wechat}`,
    "工作经历",
    ...(resume?.works ?? []).map(
      (work) => `${work.thenStartTime} - ${work.thenEndTime}  ${work.corporationName}  ${work.postName}`,
    ),
    "教育经历",
    ...(resume?.educations ?? []).map(({ schoolName, specialty }) => `${schoolName}  ${specialty ?? ""}`),
  ]);
  const key = `resume/${account.id}/sample.pdf`;
  backend.world.storage.objects[key] = { owner: account.id };
  void backend.files.write(key, bytes);
  const id = backend.nextId();
  const at = market.now - 60 * DAY;
  data.resumeFiles[account.id] = [
    {
      id,
      fileName: `${account.nickName}的简历.pdf`,
      url: `/storage/${key}`,
      size: String(bytes.length),
      createTime: at,
      updateTime: at,
    },
  ];
  return id;
}

/** Some look at each other, some collect, and a few are waved away, pinned or kept out. */
function takeInterest(chats: Chats, random: Random, first: Account, recruiter: Account): void {
  const { market, backend } = chats;
  const { accounts } = backend.world.account;
  const at = (nth: number) => market.now - (nth * nth * random.int(5, 20) + random.int(1, 90)) * MINUTE;
  const mine = chats.of({ account: first, dignity: 1 });
  const theirs = chats.of({ account: recruiter, dignity: 2 });

  mine.forEach(({ recruiterId, positionId }, nth) => {
    market.visit(recruiterId, "talent", first.id, at(nth));
    if (nth % 2 === 0) market.viewsToChange(recruiterId).collected.talents[first.id] = { at: at(nth), positionId };
  });
  const posts = Object.values(market.data.posts).filter(
    (post) => post.belonger === recruiter.id && market.isOpen(post),
  );
  const visitors = Object.values(accounts).filter(({ jobSeeker }) => jobSeeker);
  visitors.slice(0, 40).forEach(({ id }, nth) => {
    const post = random.pick(posts);
    market.visit(id, "post", post.id, at(nth));
    post.looks += 1;
    if (nth % 3 !== 0) return;
    market.viewsToChange(id).collected.posts[post.id] = { at: at(nth) };
    post.interested += 1;
  });

  const { recruiters } = market.viewsToChange(first.id).unsuitable;
  const { talents } = market.viewsToChange(recruiter.id).unsuitable;
  for (const { recruiterId } of mine.slice(5, 7)) recruiters[recruiterId] = { at: at(9) };
  for (const { jobSeekerId } of theirs.slice(5, 8)) talents[jobSeekerId] = { at: at(9) };
  mine[1]!.sides[1].isPinned = true;
  theirs[2]!.sides[2].isPinned = true;
  theirs[9]!.sides[2].isBlocking = true;
  ["chat_card", "exposure_card", "resume_refresh"].forEach((prop, nth) => {
    mine[nth + 2]!.broughtBy = prop;
    theirs[nth + 3]!.broughtBy = prop;
  });
}
