/*
 * Runs searches against a town made by `oneTown` before and after one new text is written into it,
 * and compares what the lists of posts, resumes and companies answer. Tables pair each text with
 * its searches; `read` splits them, and `lacking` asks, writes, asks again and undoes the write
 * before the next line. It gathers every loss as a sentence, so a test that expects an empty array
 * shows all of them at once. `town` hands out the writers and their undoing, which both tests
 * share.
 */
import { expect, test } from "vitest";
import type { Company, Post, Resume } from "../market/world.ts";
import { accountOf, oneTown } from "../testing.ts";

/*
 * What stands somewhere just as it was typed comes first, and nobody leaves a list because of what somebody else has written: each of these
 * is written by somebody new in town, and none of the searches behind it then finds fewer or misses more than before.
 */

const COMPANIES = `
建设路小学: 建设路、建设路 保安
祥和大厦物业: 祥和大厦、祥和大厦 会计
写字楼保洁: 写字楼、写字楼 保洁
退伍军人安保: 退伍军人、退伍军人 保安
卡车之家: 卡车、卡车 司机
东北饭店: 东北、东北 厨师
新开街酒店: 新开街、新开街 服务员
开发区普惠金融: 开发区、开发区 普工
电子厂: 电子厂、电子厂 普工
便民超市: 便民、超市 收银员
小满印刷: 小满印刷、小满 印刷工
冬青家居设计: 冬青家居 设计`;

/**
 * Each `write` changes the resume it is given in place, so that resume needs at least one entry in
 * `works` and one in `educations`.
 */
const RESUMES: [entry: string, write: (resume: Resume, text: string) => void, lines: string][] = [
  [
    "an employer",
    ({ works }, text) => Object.assign(works[0]!, { corporationName: text }),
    `
保安公司: 保安公司、保安公司 保安
建筑公司: 建筑公司、建筑公司 会计
个体: 个体 司机
学校食堂: 食堂、学校食堂 厨师
物流园: 物流园、物流园 司机
驾校: 驾校、驾校 教练`,
  ],
  [
    "a school",
    ({ educations }, text) => Object.assign(educations[0]!, { schoolName: text }),
    `
三河二中: 三河二中、三河二中 会计
职业中专: 职业中专、中专 会计
护士学校: 护士学校、护士`,
  ],
  [
    "a certificate",
    (resume, text) => Object.assign(resume, { certificate: text }),
    `
电工证: 电工证、电工
侗语: 沟通 侗语、侗语 本科`,
  ],
];

const NICKNAMES = `
认真负责: 认真负责、认真负责 会计
李师傅: 李师傅、李师傅 电工
小满: 小满、小满 印刷工
会计小王: 会计小王、会计
全职妈妈: 全职妈妈、全职`;

/**
 * The entry is the very property of the post that the text is written to.
 */
const POSTS: [entry: "title" | "tag", lines: string][] = [
  [
    "title",
    `
电工（常驻北京项目）: 北京 双休、北京 电工
招夫妻工: 夫妻工、夫妻工 保洁
工业园长期工: 工业园、长期工
海鲜城服务员: 海鲜 包吃住、服务员`,
  ],
  [
    "tag",
    `
北京: 北京 双休
侗语: 沟通 侗语、侗语 双休
急用钱: 急用钱的活
搬货: 搬货、搬货 双休
离家近: 离家近、离家近 保安`,
  ],
];

/**
 * 电子厂: 电子厂、电子厂 普工 gives 电子厂 as written and two searches, which `lacking` splits at 、. So no
 * written text may contain a colon with a space behind it.
 */
const read = (lines: string) =>
  lines
    .trim()
    .split("\n")
    .map((line) => line.split(": ") as [written: string, searches: string]);

async function town() {
  const { phoneOf, world, store, ...backend } = oneTown();
  const [seeker, recruiter] = [await phoneOf("13903160001", 1), await phoneOf("13803160001", 2)];
  const { companies, posts, resumes } = world.market;
  const { accounts } = world.account;

  const ask = async (key: string) => {
    const list = await seeker.call("POST", "/post/publishPost/getListByHome", { key, search: true });
    const talents = await recruiter.call("POST", "/resume/resumeNotes/getListByScore", {
      key,
      search: true,
      pageSize: 1,
    });
    const named = await seeker.call("GET", `/company/simplelist?name=${key}`);
    // Companies come as bare rows, so these are counted to give the shape of the other two lists;
    // with `notFound` null, only a smaller count can be a fault there.
    return { posts: list.data, talents: talents.data, companies: { total: Object(named).rows.length, notFound: null } };
  };
  const change = (write: () => void) =>
    store.transaction(() => {
      write();
      return true;
    });

  /** What each search lacks while that is written. */
  async function lacking(lines: string, write: (text: string) => void, undo: () => void): Promise<string[]> {
    const faults: string[] = [];
    for (const [written, searches] of read(lines)) {
      const keys = searches.split("、");
      const before = new Map<string, Awaited<ReturnType<typeof ask>>>();
      // All searches of a line are asked before the write, since it stays in place until the last
      // of them is asked again.
      for (const key of keys) before.set(key, await ask(key));
      await change(() => write(written));
      for (const key of keys) {
        const [old, now] = [before.get(key)!, await ask(key)];
        for (const list of ["posts", "talents", "companies"] as const) {
          const [{ total, notFound }, { total: left, notFound: missed }] = [old[list], now[list]];
          // A list that had 5 and now has 4 is a fault, and so is one that found something and now
          // names a word as not found. An empty `notFound` doesn't count.
          if (left < total || (total > 0 && missed && !notFound))
            faults.push(`${written}: ${list} for ${key}, ${total} and then ${left} ${missed ?? ""}`);
        }
      }
      // Without this the texts would pile up, and a later line would be compared with a town that
      // earlier ones had changed.
      await change(undo);
    }
    return faults;
  }

  const [company] = companies.look() as [Company];
  const post = posts.look().find(({ status, companyId }) => status === 1 && companyId === company.id) as Post;
  const [newCompany, newPost, newcomer] = [900_001, 900_002, 900_003];
  // The text stands bare in the abbreviation and within the full name: 电子厂 also gives 三河市电子厂有限公司.
  const found = (name: string) =>
    companies.set(newCompany, {
      ...structuredClone(company),
      id: newCompany,
      name: `三河市${name}有限公司`,
      abbreviation: name,
    });
  const publish = (changes: Partial<Post>) => posts.set(newPost, { ...structuredClone(post), id: newPost, ...changes });
  const hire = () => {
    const owner = structuredClone(accountOf({ world }, "13803160001"));
    const recruiter = { ...owner.recruiter!, corporationId: String(newCompany) };
    accounts.set(newcomer, { ...owner, id: newcomer, phone: "13800009999", hxUname: "newcomer", recruiter });
  };
  // Undoes `found`, `hire` and `publish` alike, whichever of them ran, because they write under
  // these fixed ids.
  const leave = () => {
    companies.delete(newCompany);
    posts.delete(newPost);
    accounts.delete(newcomer);
  };
  return { ...backend, accounts, resumes, lacking, found, publish, hire, leave, newCompany, newcomer };
}

test("nobody leaves a list because of a new company, with a post or without", async () => {
  const { lacking, found, publish, hire, leave, newCompany, newcomer } = await town();
  expect(await lacking(COMPANIES, found, leave)).toEqual([]);
  const open = (name: string) => {
    found(name);
    hire();
    // These two ids tie the post to the new company and to its recruiter; none of the searches
    // asks for the title.
    publish({ companyId: newCompany, belonger: newcomer, title: "行政专员" });
  };
  expect(await lacking(COMPANIES, open, leave)).toEqual([]);
});

test("nobody leaves a list because of what stands in a resume or a post", async () => {
  const { lacking, accounts, resumes, publish, leave } = await town();
  const [id, resume] = resumes.entries().at(-1)!;
  const [before, nickName] = [structuredClone(resume), accounts.peek(id)!.nickName];
  for (const [, write, lines] of RESUMES) {
    // Puts back a fresh copy each time, so that the next write, which changes a resume in place,
    // can't reach the snapshot.
    const undo = () => void resumes.set(id, structuredClone(before) as Resume);
    expect(await lacking(lines, (text) => write(resumes.get(id)!, text), undo)).toEqual([]);
  }
  // The nickname belongs to the account, which has the same id as the resume, so it needs an undo
  // of its own.
  const rename = (name: string | null) => void Object.assign(accounts.get(id)!, { nickName: name });
  expect(await lacking(NICKNAMES, rename, () => rename(nickName))).toEqual([]);
  for (const [field, lines] of POSTS)
    expect(await lacking(lines, (text) => void publish({ [field]: text }), leave)).toEqual([]);
});
