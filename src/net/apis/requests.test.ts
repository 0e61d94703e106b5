import { beforeEach, expect, test } from "vitest";
import { StorageManager } from "@/common/storage";
import { readJson, writeJson } from "@/core/json";
import { JMCompanyAlbumModel } from "@/model/company_profile_model";
import { ListByScoreRequest } from "@/model/request_model/list_by_score_request";
import { UserInfo } from "@/model/user_info";
import { transport } from "@/platform/network/transport";
import { CollectType } from "@/shared/codes";
import { CompanyApi } from "./company_api";
import { CorrelationApi } from "./correlation_api";
import { LoginApi, LoginType, loginType } from "./login_api";
import { PostApi } from "./post_api";
import { ResumeApi } from "./resume_api";
import { SystemDictApi } from "./system_dict_api";
import { UserApi } from "./user_api";

/** What went out, each as "METHOD path" and its body. */
let sent: [request: string, body?: string][];
let answer: (path: string) => unknown;

beforeEach(() => {
  sent = [];
  answer = () => ({ code: 200, data: {} });
  StorageManager.saveUserInfo(new UserInfo({ userId: 7 }));
  transport.fetch = async (request) => {
    const { pathname, search } = new URL(request.url);
    const path = pathname.replace("/vl-api", "") + search;
    const body = await request.text();
    sent.push(body ? [`${request.method} ${path}`, body] : [`${request.method} ${path}`]);
    return new Response(writeJson(answer(path)));
  };
});

test.each<[string, () => Promise<unknown>, string, object?]>([
  [
    "no value as a bare key, an empty text with its equals sign",
    () => PostApi.getPublistPostManagerList(null, 1),
    "GET /post/publishPost/pc/manager/list?status&pageNum=1&pageSize=20&filterName=&code",
  ],
  [
    "a company's posts of all categories",
    () => PostApi.getCompanyPostList({ corporationId: 3, pageNum: 1, category: 0, title: null }),
    "GET /post/publishPost/getPostCorporationList?corporationId=3&pageNum=1&pageSize=20&status=1&title",
  ],
  [
    "a company's posts of one category",
    () => PostApi.getCompanyPostList({ corporationId: 3, pageNum: 1, category: 5, title: "厨师" }),
    "GET /post/publishPost/getPostCorporationList?corporationId=3&pageNum=1&pageSize=20&status=1&title=%E5%8E%A8%E5%B8%88&category=5",
  ],
  [
    "typed text that means something in an address",
    () => SystemDictApi.getSchoolOrSpecialty(true, "A&B=1#?"),
    "GET /system/dictionary/school?key=A%26B%3D1%23%3F",
  ],
  ["a typed code", () => UserApi.logoff("1&2"), "GET /user/set/logoff/?code=1%262"],
  [
    "an invitation that is no plain path segment",
    () => CompanyApi.inviteJoinCompanyInfo("../a/b?c"),
    "GET /company/colleague/invite/view/..%2Fa%2Fb%3Fc",
  ],
  [
    "the signed-in user in path and query",
    () => CorrelationApi.getShieldCorporationList(""),
    "GET /system/shieldCorporation/7?userId=7",
  ],
  [
    "what a collection is not about, as null",
    () => CorrelationApi.saveCollected(1, CollectType.post, { positionId: 9 }),
    "POST /alternately/collect/doCollect",
    { type: 2, status: 1, jobUserId: null, corporationId: null, positionId: 9 },
  ],
  [
    "only the working hours that are given",
    () => CompanyApi.updateCompanyWelfare({ workEnd: "18:00", breakStatus: 0 }),
    "POST /company/welfare",
    { breakStatus: 0, workEnd: "18:00" },
  ],
  [
    "a logo without a statement",
    () => CompanyApi.postCompanyApprove("a.png", 1),
    "POST /company/approve",
    { newObject: "a.png", type: 1 },
  ],
])("sends %s", async (_, call, request, body) => {
  await call().catch(() => {}); // the reply is not the point
  expect(sent).toEqual([body ? [request, JSON.stringify(body)] : [request]]);
});

test("an id too long for a number goes back as it came", async () => {
  const long = "1234567890123456789";
  answer = () => readJson(`{"code":200,"data":{"publishPostParam":{"id":${long},"corporationId":${long}}}}`);
  const { id, corporationId } = (await PostApi.getPublishPost("1", "2")).responseData?.publishPostParam ?? {};
  await PostApi.getPublishPost("1", String(id));
  await PostApi.openPost(1, id ?? null);
  await CompanyApi.getCompanyInfo(corporationId ?? 0);
  expect(sent.slice(1)).toEqual([
    ["POST /post/publishPost/getPublishPost", `{"bossUserId":"1","postId":"${long}"}`],
    ["POST /post/publishPost/up", `{"bossUserId":1,"postId":${long}}`],
    [`GET /company/view/${long}?corporationId=${long}`],
  ]);
});

test("a sign-in is remembered by its kind only once it has succeeded", async () => {
  await LoginApi.wxLogin("c");
  expect(loginType.get()).toBe(LoginType.weChat);
  answer = () => ({ code: 500, msg: "授权失败" });
  await LoginApi.appleLogin("t");
  expect(loginType.get()).toBe(LoginType.weChat);
});

test("album items are deleted one by one, up to one that is refused", async () => {
  answer = () => (sent.length === 2 ? { code: 500, msg: "无权删除" } : { code: 200 });
  const reply = await CompanyApi.deleteCompanyPhotos(
    [1, 2, 3].map((albumId) => new JMCompanyAlbumModel({ albumId })),
    1,
  );
  expect([reply.isSuccess, reply.msg]).toEqual([false, "无权删除"]);
  expect(sent.map(([, body]) => JSON.parse(body ?? "").albumId)).toEqual([1, 2]);
});

test("a talent is listed for the post that was asked for, unless the reply names another", async () => {
  answer = () => ({ code: 200, data: { total: 2, list: [{ id: 1 }, { id: 2, positionId: 4 }] } });
  const reply = await ResumeApi.getListByScore(new ListByScoreRequest({ postId: 9 }));
  expect(reply.responseData?.list?.map((row) => row.positionId)).toEqual([9, 4]);
  expect(sent[0]?.[1]).toContain('"pageNum":1,"pageSize":20,"postId":9,"schoolWanted":null');
});

test("the recruiting trend pairs months and figures as far as both go", async () => {
  answer = () => ({ code: 200, data: { xdata: [1, "2月", "3月"], ydata: [4, 5.5] } });
  const trend = (await CompanyApi.getCompanyPostChartCount(1)).responseData;
  expect(trend?.map(({ name, value }) => [name, value])).toEqual([
    ["1", 4],
    ["2月", 5.5],
  ]);
  answer = () => ({ code: 200, data: null });
  expect((await CompanyApi.getCompanyPostChartCount(1)).responseData).toEqual([]);
});

test("a collected company shows the trade that its row names", async () => {
  answer = () => ({
    code: 200,
    data: { list: [{ name: "甲", tradeName: "餐饮", tradeInfo: { tid: 1, cname: "旧" } }] },
  });
  const [company] = (await CorrelationApi.getCollectedCorporationList(1)).responseData ?? [];
  expect(company?.tradeInfo?.toJson()).toEqual({ tid: null, cname: "餐饮", pname: "餐饮" });
});
