/*
 * Fills the support tables with sample complaints and broadcast notices, at moments counted back
 * from `now`. The people are picked from accounts that must have been seeded before, partly by
 * phone number and partly by their place in the list. Rows are written straight into the tables,
 * so no notice goes out about a verdict and no penalty is carried out beyond being recorded.
 */
import { Category } from "../../src/shared/codes.ts";
import type { Account } from "../account/world.ts";
import { DAY, HOUR } from "../clock.ts";
import { nameOf } from "../reference/dictionaries.ts";
import type { World } from "../world.ts";
import { EVERYBODY, type Notice } from "./world.ts";

/** Days ago, kind, title and text, the oldest first; all of them for everybody. */
const NOTICES: [number, Notice["type"], string, string][] = [
  [20.6, 2, "隐私保护升级", "电话和微信只有在双方交换之后才会向对方展示，您可以在聊天设置中查看隐私状态。"],
  [12.1, 0, "什么是简历刷新", "使用简历刷新后，您的简历会在一段时间内优先展示给招聘者。"],
  [9.4, 1, "秋冬招聘季", "制造、物流和餐饮行业集中招人，完善求职期望，让合适的职位更快找到您。"],
  [5.2, 2, "面试前请核对信息", "出发前请在面试详情中核对时间、地点和联系人。如有变动，请提前在聊天中与对方说明。"],
  [3.3, 0, "什么是求职红包", "带红包标志的职位，接受面试邀请并按时签到，企业确认后红包就会支付给您。"],
  [1.1, 1, "燕郊现场招聘会", "本周六上午9点，近百家企业在燕郊人才市场现场招聘，入场免费，请携带纸质简历。"],
  [0.2, 2, "谨防招聘诈骗", "正规企业不会以任何理由收取培训费、押金或服装费。遇到收费要求，请停止沟通并立即举报。"],
];

/** What the sample people, whose numbers the README names, have read and complained about. */
export function seedSupport({ account, support }: World, now: number): void {
  const people = account.accounts.look();
  const known = (phone: string) => people.find((one) => one.phone === phone)!;
  const [seeker, recruiter] = [known("13903160001"), known("13803160001")];
  // Goes by position: the first four other recruiters with step 0 are passed over and the next
  // four taken. Fewer accounts, or another order, would change who is accused or leave a name
  // undefined.
  const [agency, office, lender, impostor] = people
    .filter((one) => one.recruiter?.step === 0 && one !== recruiter)
    .slice(4);
  const [absentee, boaster] = people.filter((one) => one.jobSeeker && one !== seeker).slice(20);

  // Complaints and notices share this counter. It is raised before use, so the six complaints get
  // 90001 to 90006 and the seven notices 90007 to 90013.
  let lastId = 90_000;
  // An empty verdict leaves the complaint open. Otherwise it was answered five hours after it was
  // made, but not later than `now`: one from 0.2 days ago, which is 4.8 hours, would end up 0.2
  // hours ahead and is set to `now`. A penalty is added only for `days` above 0, and runs from
  // `now`, not from the complaint.
  const complain = (
    by: Account,
    about: Account,
    [typeId, reason]: [number, number],
    text: string,
    daysAgo: number,
    verdict = "",
    days = 0,
  ) =>
    support.complaints.set(++lastId, {
      id: lastId,
      userId: by.id,
      dignity: by.recruiter ? 2 : 1,
      respondentId: about.id,
      typeId,
      reasonIds: [reason],
      text,
      files: [],
      resumeId: null,
      positionId: null,
      interviewId: null,
      at: now - daysAgo * DAY,
      status: verdict === "" ? 0 : 1,
      verdict,
      answeredAt: verdict === "" ? 0 : Math.min(now, now - daysAgo * DAY + 5 * HOUR),
      ...(days > 0 && {
        penalty: {
          reason: nameOf(typeId, reason),
          result: `禁止发布职位${days}天`,
          until: now + days * DAY,
          isClosed: false,
        },
      }),
    });

  complain(
    recruiter,
    absentee!,
    [Category.noShow, 1],
    "约好上午十点，没有来，电话也不接。",
    15.4,
    "经核实，举报属实。",
  );
  complain(seeker, agency!, [1302, 1], "通知入职前要先交600元培训费。", 8.2, "经核实，举报属实，该职位已下架。");
  complain(recruiter, boaster!, [3101, 1], "简历上的上一家公司表示没有这名员工。", 0.6);
  complain(seeker, office!, [1305, 1], "面谈时说的底薪比职位上写的少了两千。", 0.3);

  complain(boaster!, lender!, [1302, 4], "说入职前要先办一笔贷款。", 0.2, "经核实，举报属实。", 30);
  complain(absentee!, impostor!, [1301, 2], "打电话去问，那家公司没有委托他们招人。", 0.1, "经核实，举报属实。", 7);

  for (const [daysAgo, type, title, content] of NOTICES) {
    const at = now - daysAgo * DAY;
    support.notices.set(++lastId, { id: lastId, userId: EVERYBODY, type, title, content, at });
  }
}
