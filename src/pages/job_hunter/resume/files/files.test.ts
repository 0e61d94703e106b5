/*
 * Tests adding, refusing, deleting and renaming resume files, mostly through the page controllers,
 * and compares the outcome with the list that the server gives back. The phone's file picker is
 * mocked: pick queues one file for one upload, so it has to come before each attempt. kept reads
 * the list without a page, while the first test watches the manage page's own list.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { uploadResumeFile } from "@/actions/upload_resume_file";
import { navigator } from "@/core/navigator";
import { ChatResumeModel } from "@/model/chat/chat_session_model";
import { granted } from "@/net/api_response";
import { ChatApi } from "@/net/apis/chat_api";
import * as media from "@/platform/media/media";
import { AppNavigator } from "@/routes/app_navigator";
import { choose, loseAnswer, openLogic, reach, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { ResumeManageController } from "./resume_manage_controller";
import { ResumeRenameController } from "./resume_rename_controller";
import { ResumeUploadController } from "./resume_upload_controller";

// Vitest lifts this above the imports, so modules that import the picker get the mock as well.
vi.mock("@/platform/media/media", () => ({ pickFile: vi.fn() }));

beforeEach(async () => {
  await signIn(startApp());
  void navigator.reset("/jobhunter/home");
});

const pick = (name: string, size = 2000) => {
  const file = new File(["x"], name, { lastModified: 1 });
  // A File takes its size from its content, so it is overridden here; one byte can then pass for
  // 21 MB. The fixed lastModified makes repeated picks of one name look like the same file.
  Object.defineProperty(file, "size", { value: size });
  vi.mocked(media.pickFile).mockResolvedValueOnce(file);
};
const kept = () => granted(ChatApi.getResumeFileList());

test("a file of the phone joins the others, once, and goes again; there is room for three", async () => {
  void AppNavigator.toResumeManage();
  const manage = await reach(ResumeManageController);
  await manage.files.load();
  expect(manage.hasRoom).toBe(true);

  void AppNavigator.toResumeUpload();
  const upload = await reach(ResumeUploadController);
  // The first try loses its answer and the second sends the same file again; a list of one then
  // shows that it was not stored twice.
  loseAnswer("/resumeFile/save");
  for (let tries = 0; tries < 2; tries++) {
    pick("我的.简历.PDF");
    await upload.uploadFile.run();
  }
  expect(VelmoraToast.text).toBe("上传成功");
  await eventually(() => expect(manage.files.value).toHaveLength(1));
  expect(manage.files.value![0]).toMatchObject({ fileName: "我的.简历.PDF", size: "2000" });

  // One file is stored already, so the last of these three would be a fourth. Its failure is
  // swallowed, because the list afterwards is what counts.
  for (const name of ["2.doc", `${"长".repeat(120)}.docx`, "4.pdf"]) {
    pick(name);
    await uploadResumeFile().catch(() => {});
  }
  await manage.files.load();
  expect(manage.files.value).toHaveLength(3);
  expect(manage.hasRoom).toBe(false);

  await choose(() => manage.showActions.run(manage.files.value![0]!), "delete");
  // The name of 120 characters is expected back cut to 80, with its extension whole.
  expect(manage.files.value!.map(({ fileName }) => fileName)).toEqual(["2.doc", `${"长".repeat(80)}.docx`]);
});

// The bare "pdf" has no dot, so it does not count as an extension. 21 * 1024 * 1024 bytes lie just
// above the limit of 20 MB.
test.each([
  ["简历.txt", 10, "请选择pdf、doc、docx格式简历"],
  ["pdf", 10, "请选择pdf、doc、docx格式简历"],
  ["简历.pdf", 0, "文件为空，请重新选择"],
  ["简历.pdf", 21 * 1024 * 1024, "附件简历不能超过20MB"],
])("%s of %i bytes stays on the phone", async (name, size, reason) => {
  pick(name, size);
  expect(await uploadResumeFile()).toBe(false);
  expect(VelmoraToast.text).toBe(reason);
  expect(await kept()).toEqual([]);
});

test("a new name leaves the kind alone, and dots within it", async () => {
  pick("1.pdf");
  await uploadResumeFile();
  const [file] = await kept();
  // Resolves to the name the page showed before any change. Without a new name it confirms the old
  // one. A refused rename leaves the page open, so it is closed here.
  const rename = async (file: ChatResumeModel, name?: string) => {
    const logic = openLogic(ResumeRenameController, { args: file });
    await eventually(() => expect(logic.fileName).not.toBe(""));
    const before = logic.fileName;
    if (name !== undefined) logic.setFileName(name);
    await logic.onTapDone.run();
    if (logic.page.isOpen) logic.page.close();
    return before;
  };
  // The new name has dots of its own, yet .pdf must still be added, and the next opening must cut
  // off just that.
  await rename(file!, "林小满.销售.v2");
  const [renamed] = await kept();
  expect(renamed).toMatchObject({ fileName: "林小满.销售.v2.pdf", url: file!.url });
  expect(await rename(renamed!)).toBe("林小满.销售.v2");
  expect((await kept())[0]!.fileName).toBe("林小满.销售.v2.pdf");
  await rename(renamed!, " ");
  expect([VelmoraToast.text, await kept()]).toEqual([
    "请输入附件简历名称",
    [expect.objectContaining({ fileName: "林小满.销售.v2.pdf" })],
  ]);
  // A name without a dot is shown whole, and this file's rename is expected to be refused.
  expect(await rename(new ChatResumeModel({ id: 1, fileName: "简历" }))).toBe("简历");
  expect(VelmoraToast.text).toBe("修改失败");
});
