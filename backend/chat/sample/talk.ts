/*
 * Writes one sample chat between a job seeker and a recruiter about one post, with times in the
 * past. Talk.run chooses the lines for each scene of a plan, reckons from the end of the chat back
 * to when each scene began, and then plays them from first to last. Each line passes through
 * speak, which keeps it as a text, a picture, a card or a call, and returns the time from which
 * the next line follows. The attachment that a card may need is made on demand by fileOf and
 * shared by all chats of that job seeker.
 */
import dayjs from "dayjs";
import { Category, Dignity } from "../../../src/shared/codes.ts";
import type { Account } from "../../account/world.ts";
import { DAY, HOUR, MINUTE } from "../../clock.ts";
import type { Post } from "../../market/world.ts";
import type { Random } from "../../random.ts";
import { nameOf } from "../../reference/dictionaries.ts";
import { kinship } from "../../reference/occupations.ts";
import { type Chats, otherSide } from "../chats.ts";
import { payOf } from "../job_card.ts";
import type { Said } from "../world.ts";
import { paper } from "./paper.ts";
import { type Line, SCENES } from "./scenes.ts";

/** What a recruiter says about the company's overtime, by its code, and about its meals, by the welfare. */
const OVERTIME = ["", "不加班，到点就走", "偶尔忙的时候会，可以调休", "时间比较弹性，把事情做完就行"];
const MEALS: [number, string][] = [
  [10, "管饭，有工作餐"],
  [12, "不管饭，每天有餐补"],
];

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
  run(plan: readonly string[], place: number): void {
    const { random, chats, people } = this;
    // Without a second post near this one "other" is dropped, because dataOf takes such a post for
    // granted when it fills change_job.
    const names = plan.filter((name) => name !== "other" || this.otherPost());
    const { now } = chats.market;
    // A scene that comes again goes another way.
    const scenes = names.map((name, nth) => {
      // The way depends on the place and on how often the name came before. At place 3, with two
      // ways, the first "pay" takes way 1 and the second takes way 0. A name without scenes gives
      // no lines.
      const ways = SCENES[name] ?? [];
      return ways[(place + names.slice(0, nth).filter((one) => one === name).length) % ways.length] ?? [];
    });
    const today = dayjs(now).startOf("day").valueOf();
    // Midnight of the day that holds the given time. Math.floor rounds towards the past, so 23:00
    // yesterday leads to yesterday's midnight and not to today's.
    const dayOf = (at: number) => today + Math.floor((at - today) / DAY) * DAY;
    // A random minute between 14:00 and 20:00 of that day.
    const evening = (at: number) => dayOf(at) + random.int(14 * 60, 20 * 60) * MINUTE;
    // Nobody has been talking before the day has begun.
    const isEarly = now - today < 10 * HOUR;
    // At first this is the end of the whole chat. Place 2 ends 94 minutes ago and a little more;
    // from place 4 on it is an afternoon or evening of an earlier day, so place 6 ends three days
    // back. Before ten in the morning the first four places move to yesterday too.
    let start =
      place < 4 && !isEarly
        ? now - (place * 47 + random.int(2, 20)) * MINUTE
        : evening(now - Math.max(1, place - 3) * DAY);
    const starts: number[] = [];
    for (const lines of [...scenes].reverse()) {
      // From the end of the scene back to its start. Lines follow each other within two minutes,
      // and the half minute more for each leaves some room for calls.
      start -= lines.length * 2.5 * MINUTE;
      // The loop goes from the last scene to the first, so putting each start in front keeps
      // starts[nth] in step with scenes[nth].
      starts.unshift(start);
      // Now the end of the scene before: three times in ten shortly before on the same stretch,
      // otherwise one to three days earlier.
      start = random.chance(0.3) ? start - random.int(20, 90) * MINUTE : evening(start - random.int(1, 3) * DAY);
    }
    // Played forwards, though reckoned backwards, because speak looks at what the chat holds so
    // far.
    for (const [nth, lines] of scenes.entries()) this.play(lines, starts[nth] ?? now);
    const chat = chats.with({ account: people[1], dignity: Dignity.jobSeeker }, people[2].id);
    // Places 1, 4, 7 and so on stay as the last speaker left them, so that some chats still have
    // something unseen; in the others both sides have looked.
    if (chat && place % 3 !== 1) for (const dignity of [1, 2] as const) chats.see(chat, dignity);
  }

  /** Says the lines of a scene, one soon after the other. */
  play(lines: readonly Line[], start: number): void {
    // speak returns when its line was over, so whatever follows a call waits until the call has
    // ended.
    let at = start;
    for (const line of lines) at = this.speak(line, at + this.random.int(15, 120) * 1000);
  }

  /** Says one line; returns when that was over. */
  private speak({ by, kind, text }: Line, at: number): number {
    const { chats, people, post, random } = this;
    const [me, to] = [{ account: people[by], dignity: by }, people[by === 1 ? 2 : 1]];
    // Before the first line there may be no chat yet, hence the checks on it below. Where there is
    // one, the speaker sees what was said before answering.
    const chat = chats.with(me, to.id);
    if (chat) chats.see(chat, by);
    // Nobody writes before they have looked.
    if (!chat?.sides[by].hasSpoken) {
      // A job seeker has looked at the post, a recruiter at the job seeker with this post in mind.
      if (by === 1) chats.market.visit(me.account.id, "post", post.id, at);
      else chats.market.visit(me.account.id, "talent", to.id, at, post.id);
    }
    // Each message carries the post's id. The time returned is that of the kept message, and later
    // moves it on from the start of the line.
    const say = (said: Said, later = 0) => chats.keep(me, to, { ...said, postId: post.id }, at + later).time;
    const event = (customEvent: string, customExts = {}, later = 0) =>
      say({ type: "custom", body: { customEvent, customExts } }, later);

    if (kind !== "!") {
      // A line with a kind other than "!" also answers the address card: "+" with 1, anything else
      // with 2. The answer is given before the words are said.
      if (kind && chat) chats.answer(chat, ({ event }) => event === "card_work_address", kind === "+" ? 1 : 2);
      return say({ type: "txt", body: { msg: this.fill(text) } });
    }
    if (text === "picture") {
      const { url } = random.pick(this.company.album.filter(({ type }) => type === 1));
      return say({ type: "img", body: { filename: "公司环境.svg", size: { width: 600, height: 400 }, url } });
    }
    // What is left of the "!" lines is either the name of an event, sent with its data, or one of
    // the two words for a call.
    if (text !== "call" && text !== "missed") return event(text, this.dataOf(text));
    event("send_call_initiator");
    if (text === "missed") return event("send_call_unaccept", {}, MINUTE);
    const taken = { type: "custom", body: { customEvent: "send_call_accept" } } as const;
    // The other side takes the call, so sender and receiver change places here. It does so after 5
    // seconds, and the call ends 40 to 120 seconds after the first ring, so the order of the three
    // events holds.
    chats.keep({ account: to, dignity: otherSide(by) }, me.account, taken, at + 5_000);
    return event("send_call_over", {}, random.int(40, 120) * 1000);
  }

  private dataOf(event: string): Record<string, unknown> {
    const [jobSeeker, { addresses }] = [this.people[1], this.company];
    if (event === "change_job") return { jobId: this.otherPost()!.id };
    if (event === "card_work_address") {
      // The post's own address, or the company's first where the post names none that is known.
      const address = addresses.find(({ id }) => id === this.post.addressId) ?? addresses[0];
      return { address: address?.mapDetails, latitude: address?.lat, longitude: address?.lon };
    }
    return ["request_resume_agree", "send_resume_initiator"].includes(event)
      ? { resumeFileId: fileOf(this.chats, jobSeeker) }
      : {};
  }

  /** The recruiter's open post that comes nearest to this one. */
  private otherPost(): Post | undefined {
    // Open posts of the same recruiter with some kinship to this one, the closest first; undefined
    // when there are none.
    const { market } = this.chats;
    const { belonger, id, category } = this.post;
    const nearness = (post: Post) => kinship(post.category, category);
    return market.data.posts
      .where("belonger", belonger)
      .filter((post) => post.id !== id && nearness(post) > 0 && market.isOpen(post))
      .sort((a, b) => nearness(b) - nearness(a))[0];
  }

  private fill(text: string): string {
    const { company, people, post } = this;
    const address = company.addresses.find(({ id }) => id === post.addressId);
    // The post's title loses what stands in wide brackets: "会计（双休）" is spoken of as "会计".
    const words: Record<string, string> = {
      company: company.abbreviation,
      post: post.title.replace(/（.*）/, ""),
      pay: payOf(post),
      place: address?.mapDetails ?? company.abbreviation,
      start: company.workStart,
      end: company.workEnd,
      seeker: people[1].nickName ?? "",
      job: people[2].recruiter?.outPost ?? "",
      status: people[1].jobSeeker?.jobWantedStatus ? "目前在职，一个月内可以到岗" : "已经离职，随时可以到岗",
      rest: nameOf(Category.restTime, company.breakStatus),
      overtime: OVERTIME[company.overtime] ?? "",
      food: MEALS.find(([id]) => company.welfares.includes(id))?.[1] ?? "可以自己带饭，有微波炉",
    };
    // A name in braces that is not among the words leaves nothing behind.
    return text.replace(/\{(\w+)\}/g, (_, name: string) => words[name] ?? "");
  }
}

/** Somebody's attachment, written when they first hand it over. */
function fileOf({ backend, data, market }: Chats, account: Account): number {
  // An attachment that is there already is used again, so several chats hand over the same file
  // id.
  const known = data.resumeFiles.get(account.id)?.[0];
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
  // The same key is used for the owner's entry, the bytes and the url, and the three must stay
  // alike for the file to be found.
  const key = `resume/${account.id}/sample.pdf`;
  backend.world.storage.objects.set(key, { owner: account.id });
  backend.files.put(key, bytes);
  const id = backend.nextId();
  const at = market.now - 60 * DAY;
  data.resumeFiles.set(account.id, [
    {
      id,
      fileName: `${account.nickName}的简历.pdf`,
      url: `/storage/${key}`,
      size: String(bytes.length),
      createTime: at,
      updateTime: at,
    },
  ]);
  return id;
}
