/*
 * Sends what people type through the backend's own endpoints, as a seeker and as a recruiter, and
 * checks which posts, companies and people come first, how many are counted and which words are
 * reported as not found. Tests that only read mostly share the one town in `ready`, while those
 * that write call `searches()` for a town of their own, so that a changed title or status can't
 * reach another test. Writing happens inside `store.transaction` on rows fetched there by `get` or
 * `where`; reading goes through `peek`, `look` and the like. Pay, kinds of work and the cutting
 * into words are also checked directly, without a request.
 */
import { expect, test } from "vitest";
import type { Company, Post } from "../market/world.ts";
import { areaAbove } from "../reference/areas.ts";
import { kinds, postOf } from "../reference/occupations.ts";
import { deskEntries, type Envelope, oneTown } from "../testing.ts";
import { payIn } from "./pay.ts";
import { offeredFor, wordsApart } from "./typed.ts";

type Row = Envelope["data"];

/**
 * Builds a new town on each call, with a phone for either role. Both finders return bare rows, so
 * a test that needs `total` or `notFound` has to call the endpoint itself, through `phoneOf`.
 */
async function searches() {
  const backend = oneTown();
  const seeker = await backend.phoneOf("13903160001", 1);
  const recruiter = await backend.phoneOf("13803160001", 2);
  const posts = async (key: string): Promise<Row[]> =>
    (await seeker.call("POST", "/post/publishPost/getListByHome", { key, search: true })).data.list;
  const talents = async (key: string): Promise<Row[]> =>
    (await recruiter.call("POST", "/resume/resumeNotes/getListByScore", { key, search: true, pageSize: 10 })).data.list;
  return { ...backend, posts, talents };
}
/**
 * The promise is kept, not its result: tests that await it get the same town. Whoever uses it must
 * not write.
 */
const ready = searches();

/** What stands before the line: whoever bears the name that was typed. */
const named = (rows: readonly Row[]) => {
  // A row with `otherWork` opens the part below the line. At index 3 the first three rows bear the
  // name, at index 0 none does. Without such a row the whole list counts, so rows that don't
  // belong there aren't hidden by a missing line.
  const line = rows.findIndex(({ otherWork }) => otherWork);
  return line < 0 ? rows : rows.slice(0, line);
};
/**
 * Four rows shrink to their distinct names, so comparing with `[kind]` demands that none of the
 * four is of another kind. An empty list gives `[]` and fails.
 */
const first = (rows: readonly Row[]) => [...new Set(rows.slice(0, 4).map(({ postName }) => postName))];

// The pairs cover chatter around a word, full-width letters, emoji, pinyin and characters that
// sound alike: 点工 and 电工 are both read dian gong. Remarks beside a pair name the wrong kind that
// lies close, so a change to the matching has to keep both apart.
test.for<[typed: string, kind: string]>([
  ["看大门", "保安"],
  ["保洁阿姨", "保洁"],
  ["急聘：电焊工！", "焊工"],
  ["🔥急聘🔥收银员", "收银员"],
  ["我想找一份修车的工作", "汽修工"],
  ["ＪＡＶＡ", "Java"],
  ["打扫办公室，50岁以上能干的", "保洁"],
  ["收银圆", "收银员"],
  ["幼师 双休", "幼儿园教师"],
  ["电工", "电工"], // not 弱电工程师
  ["招聘会计", "会计"],
  ["学会计的能干什么工作", "会计"],
  ["算账的工作", "会计"],
  ["缺个操作工", "操作工"],
  ["有没有包吃包住的厂子", "普工"],
  ["库房找人吗", "仓库管理员"],
  ["保洁，不要销售", "保洁"],
  ["卖保险的就算了，有保洁吗", "保洁"],
  ["以前开出租，现在想开公交", "公交司机"],
  ["食品厂包装工", "包装工"], // and not 食品操作工
  ["婚庆公司摄像", "摄像师"],
  ["会打篮球能当教练不", "篮球教练"],
  ["招电工", "电工"], // and not 早点
  ["修工厂机器的", "设备维护"],
  ["教小孩打篮球", "篮球教练"],
  ["星巴克附近教小孩打篮球的兼职", "篮球教练"],
  ["打电话的客服，不要销售", "客服专员"],
  ["厨司", "厨师"],
  ["女护士", "护士"],
  ["会记", "会计"],
  ["招个出那", "出纳"],
  ["点工", "电工"],
  ["点心师", "面点师"],
  ["公管经理", "公关经理"],
  ["服员", "服务员"],
  ["计会", "会计"],
  ["chushi", "厨师"],
  ["付士", "护士"],
  ["受医", "兽医"], // and not 手艺
  ["搜银", "收银员"], // and not 收音, a 录音师
  ["行阵", "行政专员"],
  ["剪头", "发型师"], // and not 剪线头
  ["燕教保安", "保安"],
  ["招聘保洁阿姨", "保洁"],
  ["会计工作", "会计"],
  ["保结员", "保洁"],
  ["fuwuyaun", "服务员"], // two letters have changed places
  ["chu shi", "厨师"], // as a keyboard shows it
  ["🚗保安𠮷", "保安"],
  ["大模型", "大模型工程师"], // and no 沙盘模型工
])("%s finds %s first, among posts and talents", async ([typed, kind]) => {
  const { posts, talents } = await ready;
  expect(first(await posts(typed))).toEqual([kind]);
  // For talents the first row alone is compared, while posts have to agree in their first four.
  expect((await talents(typed))[0].postName).toBe(kind);
});

// `notFound` has three outcomes here: empty where the words ask for nothing in particular, a text
// where that part was dropped and the rest searched, and null where nothing was dropped.
test("what isn't understood is set aside, and a name that nobody has is told", async () => {
  const { call } = await (await searches()).phoneOf("13903160001", 1);
  const find = async (key: string) =>
    (await call("POST", "/post/publishPost/getListByHome", { key, search: true })).data;
  // The empty key counts every post that can be listed. A sentence that asks for nothing in
  // particular has to reach the same total, so none of its words may narrow the search.
  const all = (await find("")).total;
  for (const key of [
    "我想找一个离家近一点的工作",
    "随便找个工作先干着",
    "钱多事少离家近",
    "家里有俩娃，在家附近找个活",
    "不用动脑子的活",
    "轻活",
    "急用钱",
  ])
    expect(await find(key), key).toMatchObject({ total: all, notFound: "" });
  // Walks the string sign by sign, so each is a search of its own. Several are wildcards or
  // operators in query languages; here they have to count as nothing typed.
  for (const key of `"|(_*-%\\`) expect(await find(key), key).toMatchObject({ total: all, notFound: null });
  expect(await find("🚗司机❤️")).toMatchObject({ total: (await find("司机")).total, notFound: null });
  // The total must equal that of the remaining words alone: 月薪30万的叉车工 counts as many as 叉车工, and
  // 月薪30万 is told. In the last row nothing remains, so it is compared with the empty search.
  for (const [key, rest, notFound] of [
    ["星巴克 兼职", "兼职", "星巴克"],
    ["海底捞招服务员吗", "服务员", "海底捞"],
    ["望京附近的前台", "前台", "望京"],
    ["月薪九万的叉车工", "叉车工", "月薪九万"],
    ["月薪30万的叉车工", "叉车工", "月薪30万"],
    ["叽里呱啦的保安", "保安", "叽里呱啦"],
    ["在家办公的会计", "会计", "在家办公"],
    ["在家办公", "", "在家办公"],
  ])
    expect(await find(key!), key).toMatchObject({ total: (await find(rest!)).total, notFound });
  // With no other word to fall back on, an unknown name finds nothing instead of everything. 的 and
  // 工作 are no such word, so 通州的工作 stands like a bare name.
  for (const key of ["星巴克", "通州的工作", "嘎嘣脆叽里呱啦"])
    expect(await find(key), key).toMatchObject({ total: 0, notFound: null });
});

test("all posts of a company come first by its name, whatever is said around it, and there the work that is named", async () => {
  const { posts, world } = await ready;
  // A set of companies, since one company may have several posts above the line.
  const idsOf = async (key: string) => new Set(named(await posts(key)).map(({ corporationId }) => corporationId));
  for (const { id, name, abbreviation } of world.market.companies.look().slice(0, 40)) {
    // A company without a post of status 1 has no row to be found by.
    if (!world.market.posts.peekWhere("companyId", id).some(({ status }) => status === 1)) continue;
    // 招聘, 待遇 and 怎么样 are words said around a search, so adding them must leave the same company
    // above the line.
    for (const key of [abbreviation, `${abbreviation}招聘`, `${name}待遇怎么样`])
      expect(await idsOf(key), key).toEqual(new Set([id]));
    const brand = abbreviation.slice(0, 2); // another company's may begin so, too
    expect((await posts(brand))[0].corporationName, brand).toMatch(new RegExp(`^${brand}`));
  }
  const own = await posts("和美机械招聘电工");
  expect([...(await idsOf("和美机械招聘电工"))]).toHaveLength(1);
  expect(own.length).toBeGreaterThan(named(own).length); // who else looks for one
  // The four rows may reach past the line, so the order by work has to hold for the company's own
  // posts and for those that follow.
  expect(first(own)).toEqual(["电工"]);
});

test("no company takes a search by a name that is a piece of it, with posts or without", async () => {
  const { posts, world, store } = await searches();
  // This one company bears each of the made-up short names below in turn.
  const [{ corporationId: id }] = await posts("和美机械");
  const change = (write: () => void) =>
    store.transaction(async () => {
      write();
      return true;
    }, "a company");
  // The order matters: the second round sets the company's posts to status 0 and nothing sets them
  // back.
  for (const hasPosts of [true, false]) {
    if (!hasPosts)
      await change(() => {
        for (const post of world.market.posts.where("companyId", id)) post.status = 0;
      });
    // The short names are cut across the words of what is typed: 河保 lies in 三河 + 保安, and 营员 in the
    // misspelt 收营员. In the last row the name is the kind of work itself, and the work still has to
    // win.
    for (const [key, name, kind] of [
      ["三河保安", "河保", "保安"],
      ["燕郊保洁", "郊保", "保洁"],
      ["收营员", "营员", "收银员"],
      ["美工设计", "工设", "美工"],
      ["会计", "会计", "会计"],
    ] as const) {
      await change(() => {
        world.market.companies.get(id)!.abbreviation = name;
      });
      expect(first(await posts(key)), `${key} and ${name}`).toEqual([kind]);
    }
  }
});

// Bounds are in thousands a month, and the pay is cut out of the text with 、 left in its place.
// 年薪24万 is 240 / 12 = 20. A day's pay counts 22 times, so 200 gives 4.4, and an hour's 8 × 22
// times, so 20 gives 3.52; both add 兼职. A lone figure is a lower bound. Ages, headcounts, 4k视频 and
// iso9000 are no pay: the bounds stay open and the text stays whole.
test.for<[typed: string, lowest: number, highest: number, rest: string]>([
  ["工资五千以上的工作", 5, Number.POSITIVE_INFINITY, "、工作"],
  ["3000到5000的文员", 3, 5, "、文员"],
  ["五到八千", 5, 8, "、"],
  ["月薪一万二 司机", 12, Number.POSITIVE_INFINITY, "、 司机"],
  ["年薪24万的经理", 20, Number.POSITIVE_INFINITY, "、经理"],
  ["会c1 8k以下", 0, 8, "会c1 、"],
  ["年薪300万", 250, Number.POSITIVE_INFINITY, "、"],
  ["100万以上的公司", 0, Number.POSITIVE_INFINITY, "100万以上的公司"],
  ["五六千的文员", 5, 6, "、文员"],
  ["七八千人的厂", 0, Number.POSITIVE_INFINITY, "七八千人的厂"],
  ["工资不超过1万2", 0, 12, "、"],
  ["java，15k往上", 15, Number.POSITIVE_INFINITY, "java,、"],
  ["50岁以上，三年以上经验", 0, Number.POSITIVE_INFINITY, "50岁以上，三年以上经验"],
  ["2000人以上的公司", 0, Number.POSITIVE_INFINITY, "2000人以上的公司"],
  ["6k", 6, Number.POSITIVE_INFINITY, "、"],
  ["文员5000", 5, Number.POSITIVE_INFINITY, "文员、"],
  ["内审员 iso9000", 0, Number.POSITIVE_INFINITY, "内审员 iso9000"],
  ["4k视频", 0, Number.POSITIVE_INFINITY, "4k视频"],
  ["一天200", 4.4, Number.POSITIVE_INFINITY, "、兼职、"],
  ["300一天 焊工", 6.6, Number.POSITIVE_INFINITY, "、兼职、 焊工"],
  ["时薪20到25", 3.52, 4.4, "、兼职、"],
  ["22元/小时", 3.872, Number.POSITIVE_INFINITY, "、兼职、"],
  ["一天8小时", 0, Number.POSITIVE_INFINITY, "一天8小时"],
])("%s is about pay, or isn't", ([typed, lowest, highest, rest]) => {
  // Numbers are compared without tolerance, so reordering the multiplications in `payIn` can fail
  // a row by a rounding in the last digit.
  expect(payIn(typed)).toMatchObject({ lowest, highest, rest });
});

test("what stands in a post is found: place, terms and benefits; all of it first, nothing that only shares a common word", async () => {
  const { posts, world } = await ready;
  const near = await posts("燕郊");
  // A post holds only ids: its address is in the company's list, and the quarter is found upward
  // from that address's area. An address without a quarter gives undefined, which fails the
  // comparison.
  const quarterOf = ({ id }: Row) => {
    const { companyId, addressId } = world.market.posts.peek(id)!;
    const address = world.market.companies.peek(companyId)!.addresses.find((one) => one.id === addressId)!;
    return areaAbove(address.areaId, "QUARTER")?.name;
  };
  expect(new Set(near.map(quarterOf))).toEqual(new Set(["燕郊"]));
  const paid = await posts("日接"); // 日结
  // `every` is true of an empty list, hence the length beside it.
  expect([paid.length > 0, paid.every(({ settlementMethod }) => settlementMethod === 1)]).toEqual([true, true]);
  const companiesOf = async (key: string) =>
    (await posts(key)).map(({ corporationId }) => world.market.companies.peek(corporationId)!);
  expect(new Set((await companiesOf("0-20人")).map(({ scale }) => scale))).toEqual(new Set([1]));
  // 上市公司 is one of the ways to say 已上市, the word that the companies' terms use.
  expect(new Set((await companiesOf("上市公司")).map(({ financeStage }) => financeStage))).toEqual(new Set([7]));
  const waiters = (await posts("兼职服务员")).map(({ type }) => type);
  // Posts that aren't part-time must still be listed, or the order checked next would prove
  // nothing. Type 1 is part-time, so sorting downward puts those first.
  expect(waiters).toContain(0);
  expect(waiters).toEqual(waiters.toSorted((a, b) => b - a));
  for (const name of first(await posts("操作工 包吃住"))) expect(name).toContain("操作工");
  // Two kinds in one search are alternatives: rows of either are wanted, and further kinds among
  // them are allowed.
  const either = new Set(
    (await posts("会计、焊工")).map(({ id }) => postOf(world.market.posts.peek(id)!.category)!.name),
  );
  expect([...either]).toEqual(expect.arrayContaining(["会计", "焊工"]));
  expect(await posts("查无此岗xyz")).toEqual([]);
});

// `isSo` gets the post and its company, because hours may be told by either. 白班 stands for 长白班,
// which is also the opposite of 夜班, so the first two rows ask for the same. 临时 is a way to say 兼职,
// hence type 1. Times compare as text, which works while hours have two digits.
test.for<[typed: string, kind: RegExp, isSo: (post: Post, company: Company) => boolean]>([
  ["不上夜班的保安", /保安/, (_, { breakStatus }) => breakStatus !== 4],
  ["白班 保洁", /保洁/, (_, { breakStatus }) => breakStatus !== 4],
  ["晚班收银员", /收银/, ({ workTimes, tag }) => workTimes.some(({ endTime }) => endTime > "20:00") || /班/.test(tag)],
  ["兼职老师", /教师|老师/, ({ type }) => type === 1],
  ["临时司机", /司机/, ({ type }) => type === 1],
])("%s: first come those who work so", async ([typed, kind, isSo]) => {
  const { posts, world } = await ready;
  const [first] = await posts(typed);
  const post = world.market.posts.peek(first.id)!;
  expect(first.postName).toMatch(kind);
  expect(isSo(post, world.market.companies.peek(post.companyId)!)).toBe(true);
});

test("the desk finds a company's post by both names", async () => {
  const { posts, world, ...backend } = await ready;
  const [{ id }] = await posts("服务员");
  const { title, companyId } = world.market.posts.peek(id)!;
  const { abbreviation } = world.market.companies.peek(companyId)!;
  // The desk's entries carry their ids as text, the rows of a search as numbers.
  expect(deskEntries(backend, "posts", `${abbreviation} ${title}`).map((one) => one.id)).toContain(String(id));
});

test("a company that also looks for a recruiter shows all of its posts to whoever adds 招聘 to its name", async () => {
  const { posts, world, store } = await searches();
  const all = await posts("和美机械");
  await store.transaction(async () => {
    // 招聘 is now both a word said around a search and the work of one of the company's posts. Read
    // as work it would put that post before the others or show it alone.
    world.market.posts.get(all[0].id)!.category = kinds.find("招聘")[0]!.code;
    return true;
  }, "a recruiter");
  // With a single post the comparison below would hold even if only the recruiter's were shown.
  expect(all.length).toBeGreaterThan(1);
  expect(await posts("和美机械招聘")).toHaveLength(all.length);
});

test("where somebody may work at home is found, however that is said", async () => {
  const { posts, world, store } = await searches();
  // Any post that can be listed will do. Its key is turned into a number below, as rows have it.
  const [id] = world.market.posts.entries().find(([, { status }]) => status === 1)!;
  await store.transaction(async () => {
    world.market.posts.get(id)!.duty = "整理资料，可以在家完成";
    return true;
  }, "a recruiter");
  // No other post of the town offers this, so the list must hold exactly the changed one.
  for (const key of ["居家办公", "远程的工作", "在家能做的"])
    expect(
      (await posts(key)).map((post) => post.id),
      key,
    ).toEqual([Number(id)]);
});

test("food and a bed are found where only a post's text offers them, and not where it says that there are none", async () => {
  const { phoneOf, world, store } = await searches();
  const { call } = await phoneOf("13903160001", 1);
  const [id] = world.market.posts.entries().find(([, { status }]) => status === 1)!;
  const keys = ["宿舍", "包住", "包吃住"];
  // Rewrites the same post and then counts for each key. Title, tag and the company's welfares are
  // emptied so that only `duty` can offer anything.
  const totals = async (duty: string) => {
    await store.transaction(() => {
      const post = world.market.posts.get(id)!;
      Object.assign(post, { title: "看果园", tag: "", duty });
      world.market.companies.get(post.companyId)!.welfares = [];
      return true;
    });
    const find = async (key: string) =>
      (await call("POST", "/post/publishPost/getListByHome", { key, search: true })).data;
    return Promise.all(keys.map(async (key) => (await find(key)).total));
  };
  // The first call gives the base: other posts offer lodging too, and emptying the welfares may
  // touch the company's other posts, so the base has to be counted after that.
  const [bed, lodging, both] = (await totals("看园子")) as [number, number, number];
  expect(await totals("看园子，管饭，有宿舍")).toEqual([bed + 1, lodging + 1, both + 1]);
  // A bed without food raises 宿舍 and 包住 but not 包吃住, which needs both.
  expect(await totals("看园子，提供宿舍")).toEqual([bed + 1, lodging + 1, both]);
  // 不提供食宿 is taken out before food and beds are looked for, so the 食宿 in it can't count as an
  // offer.
  expect(await totals("看园子，不提供食宿")).toEqual([bed, lodging, both]);
});

test("who types a wage also finds what ends exactly there", async () => {
  const { posts, store, world } = await searches();
  const [{ id }] = await posts("保安");
  await store.transaction(() => {
    // The post pays 4 to 5 thousand. 5000 asks for 5 and more and meets its upper end, 4000以下 asks
    // for up to 4 and meets its lower end, and 5100 lies just outside.
    Object.assign(world.market.posts.get(id)!, { type: 0, lowestMoney: 4, maximumMoney: 5 });
    return true;
  });
  const isFound = async (key: string) => (await posts(key)).some((post) => post.id === id);
  expect(await Promise.all(["保安 5000", "保安 4000以下", "保安 5100"].map(isFound))).toEqual([true, true, false]);
});

test("a name is found by each of the dots that keyboards have for it, and without its accents", async () => {
  const { posts, store, talents, world } = await searches();
  const { accounts } = world.account;
  const [id] = world.market.posts.entries().find(([, { status }]) => status === 1)!;
  const four = (await talents("会计")).slice(0, 4).map(({ userId }) => userId);
  // Four names that differ only in the dot, one for each account. Any of the spellings has to find
  // all four.
  const names = Array.from("·•．・", (dot) => `尼玛${dot}扎西`);
  await store.transaction(() => {
    for (const [nth, name] of names.entries()) accounts.get(four[nth])!.nickName = name;
    world.market.posts.get(id)!.title = "Café店员";
    return true;
  });
  for (const name of names)
    expect(new Set(named(await talents(name)).map(({ userId }) => userId)), name).toEqual(new Set(four));
  // The last key writes the accent as a sign of its own after the e, while the title has é as one
  // letter.
  for (const key of ["cafe", "CAFÉ", "cafe\u0301"])
    expect(
      (await posts(key)).map((post) => post.id),
      key,
    ).toEqual([Number(id)]);
});

test("whoever types the name of a person, a school or a company finds first who bears it or was there", async () => {
  const { talents, world } = await ready;
  const resumes = world.market.resumes.look();
  const nameOf = (userId: number) => world.account.accounts.peek(userId)!.nickName!;
  // Every hundredth résumé is enough of a sample. Names are compared rather than ids, since
  // several people may share one.
  for (const { userId } of resumes.filter((_, nth) => nth % 100 === 0))
    expect(new Set(named(await talents(nameOf(userId))).map((one) => one.nickName))).toEqual(new Set([nameOf(userId)]));
  const [{ name, abbreviation }] = world.market.companies.look() as [Company];
  for (const [key, place] of [
    ["河北大学", "河北大学"],
    ["三河市第三中学", "三河市第三中学"],
    ["潞河中学", "潞河中学"], // of 北京市通州区
    ["燕京理工", "燕京理工学院"],
    ["北京大学 会计", "北京大学"],
    ["河北科技", "河北科技"], // 河北 alone is a place, and 河北梆子 work
    [abbreviation, name],
  ]) {
    const found = named(await talents(key!));
    expect(found.length, key).toBeGreaterThan(0);
    // The whole résumé is searched as text, so it doesn't matter whether the place is a school or
    // an employer, or what stands before its name.
    for (const { userId } of found) expect(JSON.stringify(world.market.resumes.peek(userId))).toContain(place);
  }
  const found = await talents("北京大学 会计"); // none who was there is one
  // The number of rows above the line is also the index of the first row below it, where the work
  // that was typed takes over.
  expect(found[named(found).length].postName).toBe("会计");
});

test("an employer is found by its full name, and by a word that is its short one", async () => {
  const { phoneOf, posts, store, world } = await searches();
  const { call } = await phoneOf("13903160001", 1);
  const [{ id }] = world.market.companies.look() as [Company];
  // One company takes these names in turn. Their short forms contain or are ordinary words, such
  // as 会计 in 诚达会计, and must still be read as a name.
  for (const [name, abbreviation] of [
    ["北京市诚达会计师事务所", "诚达会计"],
    ["清河县金羊绒制品厂", "金羊绒"],
    ["深圳市福满楼餐饮有限公司", "福满楼"],
    ["三河市知音文化有限公司", "知音"],
  ] as const) {
    await store.transaction(() => {
      Object.assign(world.market.companies.get(id)!, { name, abbreviation });
      return true;
    });
    expect(Object(await call("GET", `/company/simplelist?name=${name}`)).rows[0], name).toMatchObject({ cid: id });
    for (const key of [name, abbreviation])
      expect(new Set(named(await posts(key)).map(({ corporationId }) => corporationId)), key).toEqual(new Set([id]));
  }
});

test("who does what is typed is worth as much as who has it for a keyword, and a word in a title finds it", async () => {
  const { posts, store, world } = await searches();
  for (const [key, kind] of [
    ["PPT", "PPT设计师"],
    ["CAD", "CAD绘图员"],
    ["CNC", "数控操作"],
    ["贴膜", "手机维修"], // and not only 汽车贴膜工
    ["移机", "空调安装工"], // and not 医技
  ])
    expect((await posts(key!)).slice(0, 10).map(({ postName }) => postName)).toContain(kind);
  const [id] = world.market.posts.entries().find(([, { status }]) => status === 1)!;
  await store.transaction(() => {
    world.market.posts.get(id)!.title = "婚车司机带车";
    return true;
  });
  expect((await posts("婚车")).map((post) => post.id)).toEqual([Number(id)]);
});

test("what stands somewhere just as it was typed comes first: a specialty, a certificate, a keyword", async () => {
  const { phoneOf, posts, talents, world } = await ready;
  const resumes = world.market.resumes.look();
  // Certificates stand in one text, separated by commas; the first of a pharmacist's serves as a
  // key.
  const { certificate } = resumes.find(({ educations }) => educations[0]?.specialty === "药学")!;
  const resumeOf = async (key: string) => JSON.stringify(world.market.resumes.peek((await talents(key))[0].userId));
  for (const key of ["药学", "会计学", "竞品分析", certificate!.split(",")[0]!])
    expect(await resumeOf(key), key).toContain(key);
  const { call } = await phoneOf("13803160001", 2);
  const drivers = async (key: string) => (await call("POST", "/resume/resumeNotes/getListByScore", { key })).data;
  // Two words for one licence have to give the same answer in full, order and total included.
  expect(await drivers("驾驶证")).toEqual(await drivers("驾照"));
  expect(world.market.posts.peek((await posts("当月发薪"))[0].id)!.tag).toContain("当月发薪");
});

test("a title that holds what was typed comes first, also where its words say little; a name with a mark is one", async () => {
  const { posts, store, talents, world } = await searches();
  const { accounts } = world.account;
  const [id] = world.market.posts.entries().find(([, { status }]) => status === 1)!;
  const [one, other] = (await talents("会计")) as [Row, Row];
  await store.transaction(() => {
    // 招 and 夫妻 are both words said around a search, so little but the title itself can bring this
    // post up.
    world.market.posts.get(id)!.title = "招夫妻工";
    accounts.get(one.userId)!.nickName = "李伟";
    // One name begins the other. The longer one, typed in full, must not bring its shorter
    // namesake above the line.
    accounts.get(other.userId)!.nickName = "李伟·阿约";
    return true;
  });
  expect((await posts("夫妻工"))[0].id).toBe(Number(id));
  const buildings = await posts("荣锦孵化园"); // though 孵化 is work
  expect(buildings[0].postAddress).toContain("荣锦孵化园");
  expect(named(await talents("李伟·阿约")).map(({ userId }) => userId)).toEqual([other.userId]);
});

// A word that suddenly stands literally in one tag or certificate must not narrow the search to
// that one row and lose those found by meaning.
test("a word that one more post or person has is found no fewer times", async () => {
  const { phoneOf, store, world } = await searches();
  const { posts, resumes } = world.market;
  const [seeker, recruiter] = [await phoneOf("13903160001", 1), await phoneOf("13803160001", 2)];
  const totals = async (key: string) => [
    (await seeker.call("POST", "/post/publishPost/getListByHome", { key, search: true })).data.total,
    (await recruiter.call("POST", "/resume/resumeNotes/getListByScore", { key, search: true })).data.total,
  ];
  const [post] = posts.entries().find(([, { status }]) => status === 1)!;
  const [resume] = resumes.entries().at(-1)!;
  for (const word of [
    "美术",
    "汽车",
    "英语",
    "周末兼职",
    "厨师证",
    "低压电工证",
    "市场营销",
    "燕京理工学院",
    "铲车",
    "电工",
    "轻松",
    "离家近",
  ]) {
    // Counted while the previous word still stands in the tag and the certificate, since each
    // round overwrites the one before.
    const before = await totals(word);
    await store.transaction(() => {
      posts.get(post)!.tag = `${word},耐心`;
      resumes.get(resume)!.certificate = `驾照,${word}`;
      return true;
    });
    const now = await totals(word);
    expect(
      now.map((total, nth) => total > 0 && total >= before[nth]),
      `${word}: ${before} and ${now}`,
    ).toEqual([true, true]);
  }
});

test("what looks like a slip is found where it stands, if nobody has what it would be a slip of", async () => {
  const { posts, world, store } = await searches();
  const [{ id }] = await posts("保洁");
  // As long as posts for 中控 exist, 总控 is taken for a slip of it. They have to be collected before
  // their status changes, because afterwards this search no longer leads to them.
  const meant = new Set((await posts("总控")).map((post) => post.id)); // 中控
  expect(meant.size).toBeGreaterThan(0);
  await store.transaction(async () => {
    for (const one of meant) world.market.posts.get(one)!.status = 0;
    world.market.posts.get(id)!.title = "总控室保洁";
    return true;
  }, "a recruiter");
  expect((await posts("总控")).map((post) => post.id)).toEqual([id]);
});

test("a word that stands only in a post's text finds it where nothing else does", async () => {
  const { posts, world, store } = await searches();
  const [id] = world.market.posts.entries().find(([, { status }]) => status === 1)!;
  await store.transaction(async () => {
    // 侗语 is in no title or tag, so exactly this post is expected.
    world.market.posts.get(id)!.duty = "招退休返聘人员，会说侗语";
    return true;
  }, "a recruiter");
  expect((await posts("侗语")).map((post) => post.id)).toEqual([Number(id)]);
});

test.for<[typed: string, kind: string]>([
  ["电焊工", "焊工"],
  ["程序员 ", "软件工程师"],
  ["带孩子", "育婴师"],
  ["汽车修理工", "汽修工"],
  ["卖珠宝", "珠宝销售"],
  ["采茶工", "采摘工"],
  ["砍甘蔗", "采摘工"],
  ["收谷子", "种植工"],
  ["割稻子", "种植工"],
  ["种香蕉", "种植工"],
  ["烤烟", "种植工"],
  ["养虾", "水产养殖工"],
  ["轮渡", "船员"],
  ["泥头车", "渣土车司机"],
])("where a kind of work is chosen, %s offers %s first", ([typed, name]) => {
  // Asks the catalogue of kinds directly, so neither posts nor their order play a part.
  expect(kinds.find(typed)[0]?.name).toBe(name);
});

test("a long text that names no kind of work offers none, nor does a term", () => {
  expect(kinds.find("../list?category=47")).toEqual([]);
  expect(offeredFor("大专")).toEqual([]); // 打桩 sounds so
});

test("no text that somebody types stops the others: many unknown letters, and signs that stand for many", async () => {
  const { posts, talents, phoneOf } = await ready;
  const { call } = await phoneOf("13903160002", 1);
  const begun = process.cpuUsage(); // whatever else the machine has to do
  // Compatibility normalisation turns this one sign into 18 characters, so a hundred of them
  // become 1800: a short input grows long before it is matched.
  expect(wordsApart("ﷺ".repeat(100)).length).toBeGreaterThan(1_000); // as an old title may have it
  // A refusal is as good as an answer here, hence `allSettled`: only the time spent counts.
  for (const key of ["ﷺ".repeat(100), "ﷲ".repeat(75)])
    await Promise.allSettled([posts(key), talents(key), call("GET", `/company/search?key=${encodeURIComponent(key)}`)]);
  // `cpuUsage` counts microseconds, so the limit is five seconds of computing for all six calls
  // together.
  expect(process.cpuUsage(begun).user / 1e6).toBeLessThan(5); // it took a minute
});
