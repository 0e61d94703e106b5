/*
 * Pins down how records turn server JSON into typed fields and back, together with the search and
 * filter helpers built on them. Most cases pass a small object through `fromJson` and check the
 * fields, the written JSON or the error thrown. The defaults of `fromJson` and those of a
 * constructor are tested apart, because they differ. Two tests list their subjects at run time,
 * the model modules and the filter's fields, so a new one is covered without an edit here.
 */
import { describe, expect, test } from "vitest";
import { PostStatus } from "@/shared/codes";
import { BusinessModel } from "./business_model";
import { ChartDataModel } from "./chart_data_model";
import { ChatFirstModel } from "./chat_first_model";
import { CompanyDetailModel } from "./company_detail_model";
import { DefaultModel } from "./default_model";
import { MapAroundDatum, MapAroundModel } from "./map_around_model";
import { MapSearchModel, MapSearchModelList } from "./map_search_model_list";
import { PostFilterSelectModel } from "./post_filter_select_model";
import { PostInfoModel } from "./post_info_model";
import { PostListModel } from "./post_list_model";
import { ListByScoreModel } from "./recruit_talent/list_by_score_model";
import { SearchResultModel } from "./search_result_model";
import { UserInfo } from "./user_info";

/**
 * The trip through JSON text drops keys that hold undefined, so `not.toHaveProperty` tests what
 * would really be sent.
 */
const written = (record: { toJson(): unknown }) => JSON.parse(JSON.stringify(record.toJson()));

describe("a post", () => {
  // Fractions are cut, 5.9 to 5, but a numeric string is refused for a number, while a number is
  // accepted for a text. The post's state comes under the key `sattus`; without it the post counts
  // as open.
  test.each<[object, Partial<PostInfoModel> | "fails"]>([
    [{ lowestMoney: 5.9 }, { lowestMoney: 5 }],
    [{ lowestMoney: "5" }, "fails"],
    [{ corporationName: 123 }, { corporationName: "123" }],
    [{ online: 1 }, "fails"],
    [{}, { online: null, latest: null, workTimes: null, status: PostStatus.OPEN }],
    [{ sattus: 0 }, { status: PostStatus.CLOSED }],
    [{ sattus: 2.0 }, { status: PostStatus.REVIE_FAILD }],
    [{ sattus: 3 }, "fails"],
  ])("reads %j", (json, expected) => {
    if (expected === "fails") expect(() => PostInfoModel.fromJson(json)).toThrow(/^PostInfoModel\./);
    else expect(PostInfoModel.fromJson(json)).toMatchObject(expected);
  });

  test("that a screen builds is neither open nor closed, and stays so in a copy", () => {
    // A constructor has defaults of its own: `online` is false and `latest` true here, where
    // `fromJson({})` gives null for both. `with` must not bring in the open status that reading
    // JSON would.
    const post = new PostInfoModel({ id: 7 }).with({ collected: 1 });
    expect(post).toMatchObject({ id: 7, collected: 1, status: null, online: false, latest: true });
  });
});

test("a list that is missing stays missing, an empty one stays empty", () => {
  expect(written(PostListModel.fromJson({ total: 0, list: null }))).not.toHaveProperty("list");
  expect(written(PostListModel.fromJson({ list: [], navigatepageNums: [1, 2.0] }))).toMatchObject({
    list: [],
    navigatepageNums: [1, 2],
  });
});

test("nested records are read with their own kinds", () => {
  const page = ListByScoreModel.fromJson({
    list: [{ jobExpectation: { postName: "厨师" }, workExperienceList: [{ endThisDay: 1, postId: 12.0 }] }],
  });
  expect(page.list?.[0]?.jobExpectation?.postName).toBe("厨师");
  // `endThisDay` is a text in this record, so 1 becomes "1"; `WorkExperienceModel` keeps it as a
  // number.
  expect(page.list?.[0]?.workExperienceList?.[0]).toMatchObject({ endThisDay: "1", postId: 12 });
});

test("a company's own record does not say who collected it", () => {
  const company = CompanyDetailModel.fromJson({ trade: 12.7, album: [], collectStatus: 1 });
  expect(company.collectStatus).toBe(1);
  expect(written(company)).toMatchObject({ trade: 12, album: [], business: null });
  expect(written(company)).not.toHaveProperty("collectStatus");
});

test("the stored user holds no approval", () => {
  const user = UserInfo.fromJson({ userId: 7, approve: { status: 1 } });
  expect(user.approve?.status).toBe(1);
  // Stringified directly, not through `written`: `JSON.stringify` itself has to leave `approve`
  // out.
  expect(JSON.parse(JSON.stringify(user))).not.toHaveProperty("approve");
});

test("the first-chat check needs its answer", () => {
  expect(() => ChatFirstModel.fromJson({ chatSessionId: 1 })).toThrow("isFirstChat");
});

// "1,200" has to fail, as a parser that stopped at the comma would show 1.
test.each([
  ["35.5%", 35.5],
  [12, 12],
  [null, "fails"],
  ["%", "fails"],
  ["1,200", "fails"],
])("the chart figure %j is %j", (value, expected) => {
  if (expected === "fails") expect(() => ChartDataModel.fromJson({ value })).toThrow();
  else expect(ChartDataModel.fromJson({ value }).value).toBe(expected);
});

test("the app can make every record by itself", async () => {
  // The glob gives loaders, so each module is imported here; test files are left out, as importing
  // them would run their tests. Exports without `fromJson`, such as enums, are skipped.
  for (const load of Object.values(import.meta.glob<object>(["./**/*.ts", "!./**/*.test.ts"])))
    for (const Model of Object.values(await load())) if (Model?.fromJson) expect(() => new Model()).not.toThrow();
});

test("places are read all or none, and one found by its name is also one near a point", () => {
  const found = new MapSearchModel({ name: "甲", location: "116.6,39.5", address: "新开街1号" });
  // A good place always comes first, so a throw shows that one odd entry rejects the whole list.
  const countWith = (place: object) => MapSearchModelList.fromJson({ data: [found.toJson(), place] }).data.length;
  expect(countWith(found.toJson())).toBe(2);
  for (const odd of [{ shopinfo: undefined }, { address: [] }])
    expect(() => countWith({ ...found.toJson(), ...odd })).toThrow(/^MapSearchModelList\.data: /);

  expect(MapAroundModel.fromJson({ data: [{ address: null }] }).data[0]?.address).toBeNull();
  expect(() => MapAroundModel.fromJson({ data: [{ address: [] }] })).toThrow("address");
  const { name, location, address, distance } = MapAroundDatum.fromJson(found.toJson());
  expect([name, location, address, distance]).toEqual(["甲", "116.6,39.5", "新开街1号", null]);
});

// For "ab" the match starts at 1 and ends at 3, and the marked part keeps the text's own capitals.
// An empty keyword is found at 0 with no length, which leaves the whole text in `after`.
test.each([
  ["ab", ["x", "AB", "cd"]],
  ["zz", ["xABcd", "", ""]],
  ["", ["", "", "xABcd"]],
])("searching for %j marks %j", (keyword, parts) => {
  const { before, matched, after } = SearchResultModel.from(null, keyword, "xABcd");
  expect([before, matched, after]).toEqual(parts);
});

// An upper limit of 0 stands for an open end, as in [50, 0]. Code 0 gives no limits even though
// its name holds numbers.
test.each([
  [{ code: 1, name: "3K以下" }, [0, 3]],
  [{ code: 5, name: "5-10K" }, [5, 10]],
  [{ code: 9, name: "50K以上" }, [50, 0]],
  [{ code: 0, name: "5-10K" }, [0, 0]],
  [null, [0, 0]],
])("the salary choice %j has the limits %j", (choice, limits) => {
  expect(new PostFilterSelectModel({ salary: choice && new DefaultModel(choice) }).getMoneyLimit()).toEqual(limits);
});

test.each(Object.keys(new PostFilterSelectModel()))("what is chosen of %s is asked for", (field) => {
  const item = { code: 5, name: "5-10K" };
  // `industryList` takes a list of `BusinessModel`; the other fields take a single choice.
  const chosen = field === "industryList" ? [new BusinessModel(item)] : new DefaultModel(item);
  const wishesOf = ({ postWishes, talentWishes }: PostFilterSelectModel) => ({ postWishes, talentWishes });
  const none = new PostFilterSelectModel();
  expect(
    wishesOf(none.with({ [field]: chosen })),
    `Say in PostFilterSelectModel's postWishes or talentWishes how the server is asked for "${field}".`,
  ).not.toEqual(wishesOf(none));
});
