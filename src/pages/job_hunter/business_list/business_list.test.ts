import { beforeEach, expect, test } from "vitest";
import { transport } from "@/net/http_utils";
import { BusinessListType } from "@/routes/page_modes";
import { openLogic, settled, signIn, startApp } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { BusinessListLogic } from "./business_list_logic";

const trade = (code: number) => ({ id: String(code), code, name: `行业${code}` });
const TREE = [
  { name: "甲", subList: [trade(1), trade(2), trade(3)] },
  { name: "乙", subList: [trade(4), trade(2)] },
  { name: "丙" },
];
let answer: unknown;

beforeEach(async () => {
  await signIn(startApp());
  const { fetch } = transport;
  answer = { code: 200, data: TREE };
  transport.fetch = async (request) =>
    request.url.endsWith("/system/dictionary/industry") ? Response.json(answer) : fetch(request);
});

async function open(args?: unknown) {
  const logic = openLogic(BusinessListLogic, args);
  await settled();
  await settled();
  return logic;
}
const codes = ({ selBusinessList }: Pick<BusinessListLogic, "selBusinessList">) =>
  selBusinessList?.map(({ code }) => code) ?? null;

test.each([
  { title: "codes in tree order", args: { lastSelectBusiness: ",4,2" }, chosen: [2, 4], toast: "" },
  { title: "more than fit", args: { lastSelectBusiness: "4,3,2,1" }, chosen: [1, 2, 3], toast: "最多3个行业" },
  { title: "one code as a number", args: { lastSelectBusiness: 3, maxSelectNum: 1 }, chosen: [3], toast: "" },
  { title: "no codes", args: { lastSelectBusiness: "null,," }, chosen: null, toast: "" },
  { title: "no arguments", args: undefined, chosen: null, toast: "" },
])("opened with $title", async ({ args, chosen, toast }) => {
  const logic = await open(args);
  expect([codes(logic), VelmoraToast.text]).toEqual([chosen, toast]);
});

test("the limit holds, and each category counts its own", async () => {
  const logic = await open({ maxSelectNum: 1, type: BusinessListType.Normal });
  expect(logic.title).toBe("行业");
  const [first, second] = logic.businessList.rows[0]!.subList!;
  logic.selectBusiness(first!);
  logic.selectBusiness(second!);
  expect([codes(logic), VelmoraToast.text]).toEqual([[1], "最多1个行业"]);
  logic.selectBusiness(first!);
  logic.selectBusiness(second!);
  expect(logic.businessList.rows.map(logic.chosenCount)).toEqual([1, 1, 0]);
});

const clear = (logic: BusinessListLogic) => logic.clearAllSelBusiness();
const remove = (logic: BusinessListLogic) => logic.chosen.forEach(logic.removeSelBusiness);
test.each([
  { title: "what was chosen before", act: () => {}, result: [1, 2] },
  { title: "an empty choice after 清除", act: clear, result: [] },
  { title: "an empty choice when all were taken out", act: remove, result: [] },
])("确定 hands back $title; going back hands back nothing", async ({ act, result }) => {
  const args = { lastSelectBusiness: "1,2" };
  const confirmed = await open(args);
  act(confirmed);
  confirmed.submit();
  expect(codes({ selBusinessList: (await confirmed.page.result) as never })).toEqual(result);
  const left = await open(args);
  act(left);
  left.page.close();
  expect(await left.page.result).toBeNull();
});

test("a failed load can be tried again; confirmed as it is, it leaves the opener's choice alone", async () => {
  answer = { code: 500, msg: "系统繁忙" };
  const logic = await open({ lastSelectBusiness: "1" });
  expect([logic.businessList.message, codes(logic)]).toEqual(["系统繁忙", null]);
  answer = { code: 200, data: TREE };
  await logic.getBusinessList();
  expect(codes(logic)).toEqual([1]);
});
