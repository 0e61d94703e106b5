/*
 * Runs the company profile editors against a test backend: changes of the short name and logo, the
 * photo album, and the executives. Each test opens a page through the navigator, reaches its
 * logic, runs its tasks as taps would, and compares the backend's company with what the logic and
 * the toast say. The backend and the company id are set anew before each test. Operators'
 * decisions come from pressing a button of the desk entry, and lost or refused answers are
 * arranged just before the request that is to meet them.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { pickPhoto, pickPhotos } from "@/platform/media/media";
import { transport } from "@/platform/network/transport";
import { JMEditCompanyPicPageType } from "@/routes/page_modes";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { answerOnce, choose, loseAnswer, reach, settled, signIn, startApp, type TestBackend } from "@/testing/app";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { deskEntries } from "../../../../backend/testing";
import { JMEditCompanyPicController } from "./album/album_logic";
import { CompanyChangeLogic } from "./change/company_change_logic";
import { profileItems } from "./overview/profile_items";
import { JMEditCompanySeniorListController } from "./seniors/senior_list_logic";
import { JMEditCompanySeniorController } from "./seniors/senior_logic";

// Vitest hoists this above the imports, so the upload code gets these functions instead of a real
// picker. Until one is given an answer, it returns undefined.
vi.mock("@/platform/media/media", () => ({ pickPhoto: vi.fn(), pickPhotos: vi.fn(), pickVideo: vi.fn() }));

let backend: TestBackend;
let companyId: string;
beforeEach(async () => {
  backend = startApp();
  companyId = (await signIn(backend, "13803160001", RoleType.Recruitment)).userInfo!.corporationId!;
  // A function rather than one fixed value, so that each pick gives a File of its own.
  vi.mocked(pickPhoto).mockImplementation(async () => photo());
});

const photo = () => new File([new Uint8Array([1])], "a.jpg", { type: "image/jpeg" });
/**
 * Looked up again at each call, so an expectation sees the company after the latest request.
 */
const company = () => backend.world.market.companies.get(companyId)!;

/** A row of the company's profile. */
async function itemOf(title: string) {
  // Asked from the server each time, so the row tells what holds now and not what an open page
  // still has.
  const details = await granted(CompanyApi.getCompanyEditDetails());
  // Entries are either groups with items or single items; flattening both lets a title be found at
  // either level.
  const items = profileItems(details).flatMap((entry) => ("items" in entry ? entry.items : [entry]));
  return items.find((item) => item.title === title)!;
}

/** The operator's answer to what was handed in last. */
function review(label: "通过" | "驳回", cause = "") {
  // Sorted by time with the newest first, so an older entry of the same company isn't answered by
  // mistake.
  const [newest] = deskEntries(backend, "companies").sort((a, b) => b.at - a.at);
  newest!.press(label, cause);
  backend.store.commit();
}

test("a short name goes out with its declaration, and a refused one is there to be mended", async () => {
  void RecruiterNavigator.toEditCompanyShortNamePage("");
  const logic = await reach(CompanyChangeLogic);
  const complaints: string[] = [];
  // The empty name fails at the first check; the proper one gets past it and fails for want of the
  // declaration.
  for (const name of ["", "弘远"]) {
    logic.choose(name);
    await logic.save.run();
    complaints.push(VelmoraToast.text);
  }
  expect(complaints).toEqual(["请输入企业简称", "请上传变更声明"]);
  await choose(logic.uploadChangeImage.run, "album");
  await choose(logic.save.run, true);
  // The name is only pending after the page has closed; the operator still has to decide on it.
  expect([company().pending.abbreviation?.value, logic.page.isOpen]).toEqual(["弘远", false]);

  review("驳回", "没有公章");
  const isTold = async () => (await itemOf("企业简称")).isRefused;
  expect(await isTold()).toBe(true);
  void RecruiterNavigator.toEditCompanyShortNamePage("");
  const again = await reach(CompanyChangeLogic);
  await again.details.load();
  // The row was marked before the editor was opened; once the editor has loaded its details, the
  // mark is gone.
  expect(await isTold()).toBe(false); // but still said in the editor
  expect([again.wish.value, again.refused?.cause, again.awaited]).toEqual(["弘远", "没有公章", ""]);
  expect(again.annexUrl).toBe(""); // each request has its own
  again.page.close();
});

test("neither the logo in use nor one that was refused is handed in by mistake", async () => {
  const toLogo = async () => void (await itemOf("企业Logo")).edit!();
  await toLogo();
  const logic = await reach(CompanyChangeLogic);
  await logic.save.run();
  expect([VelmoraToast.text, company().pending.logo]).toEqual(["请选择企业Logo", undefined]);
  // The same complaint is expected again at the end, so the old text must not be left to satisfy
  // that check.
  VelmoraToast.text = "";
  await logic.uploadCompanyLogo.run(photo());
  await logic.save.run();
  review("驳回", "图片模糊");
  await toLogo();
  const again = await reach(CompanyChangeLogic);
  await again.details.load();
  // The refused picture is known to the page, but doesn't count as a new choice.
  await again.save.run();
  expect([again.refused?.cause, VelmoraToast.text]).toEqual(["图片模糊", "请选择企业Logo"]);
  again.page.close();
});

test("what was added and removed stays until the server has taken it, and the last photo stays for good", async () => {
  void RecruiterNavigator.toEditCompanyPicPage(JMEditCompanyPicPageType.pic);
  const logic = await reach(JMEditCompanyPicController);
  await logic.album.load();
  const before = logic.albumList.length;
  vi.mocked(pickPhotos).mockResolvedValue([photo(), photo()]);
  await choose(logic.onAdd.run, "album");
  logic.deleteAlbum(logic.albumList[0]!);
  const shown = logic.albumList.map(({ fileUrl }) => fileUrl);
  // Two photos are added and one is taken away: with 3 before, 3 + 2 - 1 = 4 are shown.
  expect(shown).toHaveLength(before + 1);

  // The server refuses the upload, so the save must break off before it deletes anything.
  answerOnce("/album/addImages", () => Response.json({ code: 500, msg: "图片过大" }));
  await logic.onSave.run();
  // None goes before the new ones are there.
  expect([VelmoraToast.text, company().album.filter(({ type }) => type === 1).length]).toEqual(["图片过大", before]);
  expect(logic.albumList.map(({ fileUrl }) => fileUrl)).toEqual(shown);

  // This time the server takes the photos, but the page never hears of it and has to try again.
  loseAnswer("/album/addImages");
  await logic.onSave.run();
  await logic.onSave.run(); // removes the first
  await logic.onSave.run();
  expect(VelmoraToast.text).toBe("没有要保存的照片"); // as all is there
  // Exactly two photos wait for review, so the repeated save didn't upload them twice; the older
  // ones keep their status.
  expect(logic.albumList.map(({ status }) => status)).toEqual([...Array(before - 1).fill(1), 0, 0]);
  expect(logic.onBack()).toBe(true);

  // Deletes every photo it can; the last one refuses to go.
  for (const item of logic.albumList) logic.deleteAlbum(item);
  expect(logic.albumList).toHaveLength(1);
  logic.page.close();
});

test("a full album takes what replaces one of its photos", async () => {
  const own = company();
  // Only photos of type 1 count towards the 20, while new ids start at the length of the whole
  // album.
  for (let id = own.album.length; own.album.filter(({ type }) => type === 1).length < 20; id++)
    own.album = [...own.album, { id, type: 1, url: `/storage/${id}.png`, status: 1, reason: null, at: 0 }];
  backend.store.commit();
  void RecruiterNavigator.toEditCompanyPicPage(JMEditCompanyPicPageType.pic);
  const logic = await reach(JMEditCompanyPicController);
  await logic.album.load();
  // Makes room for exactly one: 20 - 1 + 2 would be 21, so the second of the two picked photos is
  // left out.
  logic.deleteAlbum(logic.albumList[0]!);
  vi.mocked(pickPhotos).mockResolvedValue([photo(), photo()]); // one too many
  await choose(logic.onAdd.run, "album");
  expect(VelmoraToast.text).toBe("最多上传20张照片，已添加1张");
  await logic.onSave.run();
  expect([VelmoraToast.text, logic.albumList.length]).toEqual(["保存成功", 20]);
  logic.page.close();
});

test("an executive is added once though the answer is lost, waits for the review, and is mended by id", async () => {
  void RecruiterNavigator.toEditCompanySeniorListPage();
  const list = await reach(JMEditCompanySeniorListController);
  const before = company().seniors.length;
  void RecruiterNavigator.toEditCompanySeniorPage();
  const editor = await reach(JMEditCompanySeniorController);
  editor.enter({ bossName: "王明", post: "总经理", introduction: "创始人" });
  const { fetch } = transport;
  // Any request would now fail with another message, so the complaint about the portrait proves
  // that the check comes first.
  transport.fetch = () => Promise.reject(new Error("nothing is sent yet"));
  await editor.onSave.run();
  expect(VelmoraToast.text).toBe("请上传高管头像");
  transport.fetch = fetch;
  await choose(editor.uploadChangeImage.run, "album");
  loseAnswer("/company/boss");
  await editor.onSave.run();
  // The first save was stored though its answer got lost; the repeated one must end well without a
  // second executive.
  await editor.onSave.run();
  expect([company().seniors.length, editor.page.isOpen]).toEqual([before + 1, false]);

  await list.seniorList.refresh();
  // The new executive still waits for review, so a tap only explains that, and confirming it
  // closes the list.
  await choose(() => list.lookSenior(list.seniorList.rows.at(-1)!), true);
  expect(list.page.isOpen).toBe(false);
  review("驳回", "姓名有误");

  void RecruiterNavigator.toEditCompanySeniorListPage();
  const again = await reach(JMEditCompanySeniorListController);
  await again.seniorList.refresh();
  await again.lookSenior(again.seniorList.rows.at(-1)!);
  const mending = await reach(JMEditCompanySeniorController);
  expect(mending.refusal).toBe("姓名有误");
  // Only the name is entered; the other parts come from the refused version.
  mending.enter({ bossName: "王鸣" });
  loseAnswer("/company/boss/resubmit");
  await mending.onSave.run();
  await mending.onSave.run();
  expect(mending.page.isOpen).toBe(false);
  expect(
    company()
      .seniors.slice(before)
      .map(({ name, status }) => [name, status]),
  ).toEqual([["王鸣", 0]]);

  // The list refreshes itself when the editor above it closes; this lets that end before a row is
  // deleted.
  await settled();
  loseAnswer("/company/boss/");
  await again.deleteSenior.run(again.seniorList.rows.at(-1)!);
  // The row is still there, since the lost answer kept the first try from removing it.
  await again.deleteSenior.run(again.seniorList.rows.at(-1)!);
  expect([company().seniors.length, VelmoraToast.text]).toEqual([before, "删除成功"]);
  expect(navigator.page).toBe(again.page);
});
