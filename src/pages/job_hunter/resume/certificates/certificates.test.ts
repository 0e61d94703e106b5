/*
 * Tests how a resume's certificates are chosen and saved. A stored string of names, split by
 * commas, is matched with a dictionary tree of sorts, certificates and levels; taps, sheets and
 * searches then change the list, and saving joins it again. Each test calls open, which starts the
 * list page with a stored string and a dictionary reply and returns short helpers. Search pages
 * are opened apart on the same dictionary, and their hits are passed to choose as the answer to
 * onTapSearch.
 */
import { beforeEach, expect, test } from "vitest";
import { ResumeController } from "@/controller/resume_controller";
import { find } from "@/core/navigator";
import type { DefaultModel } from "@/model/default_model";
import { answerOnce, choose, openLogic, signIn, startApp, type TestBackend } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { CertificationListLogic } from "./certification_list_logic";
import { CertificationSearchLogic } from "./certification_search_logic";

let code = 0;
/**
 * ++code runs before code is read, so both get the same number. Arguments are built first: 四级 is
 * 1, 六级 is 2 and then 英语 is 3. A node without children has null, not an empty list.
 */
const node = (name: string, ...subList: object[]) => ({
  id: ++code,
  code,
  name,
  subList: subList.length ? subList : null,
});
/**
 * 一级 and 二级 stand under both 日语 and 焊工, so a name alone doesn't tell whose level it is. The twenty
 * plain ones are enough to reach the limit.
 */
const TREE = [
  node("语言", node("英语", node("四级"), node("六级")), node("日语", node("一级"), node("二级")), node("雅思")),
  node("技能", node("焊工", node("一级"), node("二级")), node("厨师证")),
  node("其他", ...Array.from({ length: 20 }, (_, at) => node(`证书${at}`))),
];

let backend: TestBackend;
beforeEach(async () => {
  backend = startApp();
  await signIn(backend);
  await find(ResumeController).getMyResumeNote();
});

async function open(lastSelect: string | null, reply: object = { code: 200, data: TREE }) {
  const logic = openLogic(CertificationListLogic, { lastSelect });
  answerOnce("/dictionary/certification", () => Response.json(reply));
  await logic.list.load();
  // Certificates are the second level of the tree. After a failed load value is null and this is
  // empty, so open still returns.
  const certificates = (logic.list.value ?? []).flatMap(({ subList }) => subList ?? []);
  return {
    logic,
    // Joined by commas, the form in which the names are stored. A function, so that each call
    // reads the list as it is then.
    names: () => logic.selectList.map(({ name }) => name).join(),
    tap: (name: string) => logic.onTapSecondSort(certificates.find((one) => one.name === name)!),
    levels: (name: string, ...places: number[]) =>
      places.map((at) => certificates.find((one) => one.name === name)!.subList![at]!),
    // In the dictionary's order, not in the order of choice.
    chosen: () => certificates.filter(logic.isChosen).map(({ name }) => name),
  };
}

const stored = () => backend.world.market.resumes.look().at(-1)!.certificate;

// A shared level goes to the first certificate that has it and is still free: 二级 marks 日语, and of
// 一级 twice the second marks 焊工. 英语 has levels, so its own name marks nothing, yet it is saved
// again like the unknown 潜水证.
test.each([
  ["a level's name that several certificates share", "二级,厨师证,四级", ["英语", "日语", "厨师证"]],
  ["a name stored twice", "一级,一级", ["日语", "焊工"]],
  ["names that the dictionary lacks", "潜水证,雅思,英语", ["雅思"]],
])("saved unchanged, the resume's certificates stay: %s", async (_, lastSelect, chosen) => {
  const page = await open(lastSelect);
  expect(page.chosen()).toEqual(chosen);
  await page.logic.save.run();
  expect([stored(), find(ResumeController).resumeNoteModel?.certificate]).toEqual([lastSelect, lastSelect]);
  expect(page.logic.page.isOpen).toBe(false);
});

test("without the dictionary nothing stored is lost, and another try finds it", async () => {
  const { logic, names } = await open("雅思,厨师证", { code: 500, msg: "系统繁忙" });
  expect([logic.list.message, names()]).toEqual(["系统繁忙", "雅思,厨师证"]);
  answerOnce("/dictionary/certification", () => Response.json({ code: 200, data: TREE }));
  // Nothing here calls load again: the tap on search fetches the missing dictionary by itself.
  await logic.onTapSearch();
  expect(logic.isChosen(logic.list.value![0]!.subList![2]!)).toBe(true);
});

test("levels are chosen in their sheet, and stand beside their like", async () => {
  const { logic, names, tap, levels, chosen } = await open("雅思,厨师证");
  // The levels are given as 六级, 四级 and stay in that order. They land behind 雅思, which is of the
  // same sort, and 一级 lands behind 厨师证.
  await choose(() => tap("英语"), levels("英语", 1, 0));
  await choose(() => tap("焊工"), levels("焊工", 0));
  expect(names()).toBe("雅思,六级,四级,厨师证,一级");
  await choose(() => tap("英语"), null);
  // A new choice replaces the certificate's earlier levels: 六级 goes and 四级 stays. The empty choice
  // after it removes 焊工's level, and tapping 雅思 a second time takes it out.
  await choose(() => tap("英语"), levels("英语", 0));
  await choose(() => tap("焊工"), []);
  await tap("雅思");
  expect([names(), chosen()]).toEqual(["四级,厨师证", ["英语", "厨师证"]]);
  logic.selectList.map(logic.onDeleteSelectedSort);
  await logic.save.run();
  expect(stored()).toBe("");
});

test("twenty are the most, of which one can always be taken back", async () => {
  const { logic, tap } = await open(null);
  for (let at = 0; at < 20; at++) await tap(`证书${at}`);
  // The twenty-first is refused with a message and the list stays as it was.
  await tap("雅思");
  expect([logic.selectList.length, VelmoraToast.text]).toEqual([20, "最多选择20个资格证书"]);
  // A tap on a chosen one removes it, so the limit mustn't stand in its way.
  await tap("证书3");
  expect(logic.selectList).toHaveLength(19);
});

test("a search finds what can be chosen, and picks into the list", async () => {
  const { logic, names } = await open("四级");
  const search = (currentSelNum: number) =>
    openLogic(CertificationSearchLogic, { sourceList: logic.list.value, currentSelNum });
  const found = search(1);
  found.search("级");
  const hits = () => found.searchCerList.map(({ item }) => item.name);
  // Two levels each from 英语, 日语 and 焊工, and last the typed text itself, offered as a new entry.
  expect(hits()).toEqual(["四级", "六级", "一级", "二级", "一级", "二级", "级"]);
  const late = search(20);
  // With twenty chosen already, the search page refuses the tap and stays open.
  late.onTap(found.searchCerList[0]!);
  expect([late.page.isOpen, VelmoraToast.text]).toEqual([true, "最多选择20个资格证书"]);

  // The first two hits are 四级, which the list already holds, and 六级.
  const [known, other] = found.searchCerList.map(({ item }) => item) as [DefaultModel, DefaultModel];
  await choose(logic.onTapSearch, known);
  expect(VelmoraToast.text).toBe("当前资格证书已经存在");
  await choose(logic.onTapSearch, other);
  expect(names()).toBe("四级,六级");
  // The space is ignored in matching, and 英语 is found as its two levels, since those are what can
  // be chosen. The entry to add keeps the text as typed.
  found.search("英 语");
  expect(hits()).toEqual(["四级", "六级", "英 语"]);
  expect(found.searchCerList.at(-1)).toMatchObject({ before: "添加“", matched: "英 语", after: "”" });
  // Full-width digits match plain ones. The name is then an exact hit, so no entry to add follows.
  found.search("证书１９");
  expect(hits()).toEqual(["证书19"]);
});

test("one that the list lacks is entered as it was typed, once, and is there again next time", async () => {
  const { logic } = await open("厨师证");
  const enter = (name: string) => {
    const search = openLogic(CertificationSearchLogic, { sourceList: logic.list.value, currentSelNum: 1 });
    search.search(name);
    // The last hit is the entry to add.
    return choose(logic.onTapSearch, search.searchCerList.at(-1)!.item);
  };
  // The outer spaces go and the comma becomes a full-width one, because a plain comma separates
  // the stored names. The second try therefore gives the same name and is refused.
  await enter(" 厨师,面点 ");
  await enter("厨师，面点");
  expect(VelmoraToast.text).toBe("当前资格证书已经存在");
  await logic.save.run();
  expect(stored()).toBe("厨师证,厨师，面点");
  const again = await open(stored());
  // Read back as two names, not three, so the typed one can be deleted whole.
  expect(again.names()).toBe("厨师证,厨师，面点");
  again.logic.onDeleteSelectedSort(again.logic.selectList[1]!);
  expect(again.names()).toBe("厨师证");
});
