/*
 * Takes a company from its founder's first form to a post that a job seeker can read. Three
 * browser contexts play the founder, the reviewer at the desk and the seeker. The founder's page
 * and the desk take turns: each submission waits for a decision, two refusals lead back to the
 * forms with their cause, and the approval opens the way to publishing.
 */
import { expect, test } from "playwright/test";
import { introduce, lookForJava, publish, row, start, tap } from "./people";

const FOUNDER = "13800138010";
const COMPANY = "三河青禾软件有限公司";

test("a stranger founds a company, is refused twice, and reaches a job seeker with its first post", async ({
  browser,
}) => {
  const desk = await (await browser.newContext()).newPage();
  // Playwright dismisses dialogs that nobody listens to, which would answer a confirmation with
  // no.
  desk.on("dialog", (dialog) => dialog.accept());
  // Granted to the whole context from the start, but used only when the post's address is located
  // near the end.
  const office = { permissions: ["geolocation"], geolocation: { latitude: 39.98, longitude: 117.08 } };
  const hiring = await start(await browser.newContext(office), FOUNDER, "招聘端");
  /** The founder waits; once a reviewer at the desk has decided, the page moves on by itself. */
  const review = async (answer: string, cause = "") => {
    // Makes sure that the submission has arrived before the desk is loaded, as the entry is looked
    // for on that page.
    await expect(hiring.getByText("人工审核中")).toBeVisible();
    await desk.goto(`/desk?key=${encodeURIComponent(process.env.DESK_KEY!)}`);
    // The key is gone from the address once the desk has let the reviewer in.
    await expect(desk).toHaveURL("/desk");
    // The entry is found by company and phone number, then the one form in it that bears the
    // wanted answer.
    const form = desk.locator("article", { hasText: `“${COMPANY}” · ${FOUNDER}` }).locator("form", { hasText: answer });
    if (cause) await form.getByRole("textbox").fill(cause);
    await form.getByRole("button").click();
  };
  const choosePicture = async () => {
    // Matches the button both before a licence is chosen and when one is to be replaced, so both
    // rounds use this helper.
    await hiring.getByRole("button", { name: /(上传|更换)营业执照/ }).tap();
    // Not awaited yet: the listener has to be there before the tap that opens the chooser, or the
    // event could be missed.
    const chooser = hiring.waitForEvent("filechooser");
    await tap(hiring, "从手机相册选择");
    // A screenshot of the desk serves as the licence, since any real PNG will do here.
    await (await chooser).setFiles({ name: "执照.png", mimeType: "image/png", buffer: await desk.screenshot() });
  };

  await hiring.getByPlaceholder("请输入公司名称").fill(COMPANY);
  await hiring.getByPlaceholder("请输入真实职务").fill("总经理");
  await hiring.reload(); // what has been typed is kept
  await tap(hiring, "保存并进入下一步");

  await hiring.getByPlaceholder("输入真实姓名").fill("方晓");
  await hiring.getByPlaceholder("输入身份证号码").fill("131082199001011234");
  await hiring.getByRole("checkbox", { name: "同意协议" }).tap();
  await tap(hiring, "确定");
  await tap(hiring, "知道了");
  await tap(hiring, "验证通过");

  await hiring.getByPlaceholder("请输入公司简称").fill("青禾软件");
  await tap(hiring, "选择行业");
  await tap(hiring, "计算机软件");
  await tap(hiring, "选择公司人数");
  await tap(hiring, "确定");
  await tap(hiring, "创建并加入");

  await expect(hiring.getByText(`《${COMPANY}》`)).toBeVisible();
  await tap(hiring, "下一步");
  await choosePicture();
  await tap(hiring, "提交");

  await review("打款有误", "金额不符");
  await tap(hiring, "去修改信息");
  await expect(hiring.getByText("金额不符")).toBeVisible();
  // Sent again with the same picture, as only the payment was refused; the next refusal is about
  // the licence and needs a new one.
  await tap(hiring, "提交");
  await review("执照有误", "照片反光");
  await tap(hiring, "去修改信息");
  await expect(hiring.getByText("照片反光")).toBeVisible();
  await choosePicture();
  await tap(hiring, "提交");
  await review("通过");
  await tap(hiring, "发布岗位");

  await publish(
    hiring,
    { kind: "Java", title: "青禾后端工程师", duty: "1、开发订单系统；\n2、带两名新同事。" },
    async () => {
      await tap(hiring, "添加地址");
      await row(hiring, "工作地点").tap();
      await hiring.getByRole("button", { name: "定位" }).last().tap(); // they are there
      await tap(hiring, "完成");
      for (const [field, text] of [
        ["楼层/单元室/门牌号", "3层"],
        ["村/居委会/小区", "燕郊镇"],
      ] as const)
        await hiring.getByRole("textbox", { name: field }).fill(text);
      await tap(hiring, "保存");
      await hiring.getByRole("radio").first().tap();
    },
  );

  const seeking = await start(await browser.newContext(), "13800138011", "求职端");
  await introduce(seeking, "林小岚");
  await tap(seeking, "先看看稍后填写");
  await lookForJava(seeking);
  await seeking.getByRole("button", { name: "青禾后端工程师" }).tap();
  // The second line of the duty as it was typed, so the text has come through beyond its line
  // break.
  await expect(seeking.getByText("2、带两名新同事。")).toBeVisible();
});
