/*
 * Checks the statistics logics against the app's test server: that two pages agree on the same
 * question, that choices do not mix, and that failures leave no figures behind. Each test starts a
 * new app with a recruiter signed in, opens logics without their views and answers their sheets
 * through `choose`. The last table tests `cardsOf` alone, without a request.
 */
import { beforeEach, expect, test } from "vitest";
import { RoleType } from "@/common/role_type";
import type { ProfileController } from "@/controller/profile_controller";
import { ColleagueSimpleModel } from "@/model/colleague_model";
import { RecruitmentStatisticModel as Record, RecruitmentStatisticTodayModel } from "@/model/recruit_statistic_model";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { answerOnce, choose, openLogic, settled, signIn, startApp } from "@/testing/app";
import { consoleErrors } from "@/testing/console_errors";
import { eventually } from "@/testing/eventually";
import { allPosts } from "@/widgets/posts/choose_own_post";
import { CompanyRecruitStatisticLogic } from "./company_recruit_statistic_logic";
import { cardsOf, type FigureGroup } from "./figures";
import { RecruiterStatisticLogic } from "./recruiter_statistic_logic";
import { RecruiterStatisticWeeklyLogic } from "./recruiter_statistic_weekly_logic";

let profile: ProfileController;
beforeEach(async () => {
  profile = await signIn(startApp(), "13803160001", RoleType.Recruitment);
});

/**
 * Leaves pairs of current and previous counts, without titles or icons, so that the groups of two
 * pages can be compared.
 */
const countsOf = (groups: FigureGroup[] | null) =>
  groups?.flatMap(({ items }) => items.map(({ count, previous }) => [count, previous]));

test("the weekly report says what the company's page says of the same recruiter, post and week", async () => {
  const weekly = openLogic(RecruiterStatisticWeeklyLogic);
  const company = openLogic(CompanyRecruitStatisticLogic);
  await company.groups.load();
  // Taken before the company's page is narrowed to a week and to one colleague, as a third set of
  // figures to tell apart from the two below.
  const everybodysDay = countsOf(company.groups.value);
  await choose(company.switchDimension.run, "周");
  await choose(company.chooseColleague.run, new ColleagueSimpleModel({ userId: profile.userInfo!.userId }));

  const [post] = await granted(PostApi.getListByUserIdSort());
  // Kept as JSON, since a set would take two equal arrays for different ones.
  const seen = new Set([JSON.stringify(everybodysDay)]);
  for (const chosen of [post!, allPosts]) {
    for (const page of [weekly, company]) {
      await choose(page.choosePost.run, chosen);
      await eventually(() => expect(page.groups.state).not.toBe("loading"));
    }
    expect(countsOf(weekly.groups.value)).toEqual(countsOf(company.groups.value));
    seen.add(JSON.stringify(countsOf(weekly.groups.value)));
  }
  // Agreement alone would also hold if both pages ignored the post. Three different sets show that
  // the figures do follow the choice.
  expect(seen.size).toBe(3);
});

test("a colleague's figures are not sifted by the post of another", async () => {
  const logic = openLogic(CompanyRecruitStatisticLogic);
  const [post] = await granted(PostApi.getListByUserIdSort());
  await choose(logic.choosePost.run, post!);
  // The very same object comes back, not an observable copy of it.
  expect(logic.post).toBe(post);
  await choose(logic.chooseColleague.run, new ColleagueSimpleModel({ userId: 2 }));
  expect(logic.post).toBe(allPosts);
});

test("figures of another choice never stand for those that could not be loaded", async () => {
  const logic = openLogic(RecruiterStatisticLogic);
  const { cards, choosePost } = logic;
  await cards.load();
  expect(cards.value).toHaveLength(8);
  const [post] = await granted(PostApi.getListByUserIdSort());
  // The next request is refused with a message: the new post stays chosen, the old cards are gone
  // and the message is kept.
  answerOnce("recruitmentData", () => Response.json({ code: 500, msg: "稍后再试" }));
  await choose(choosePost.run, post);
  await settled();
  expect([logic.post, cards.value, cards.state, cards.message]).toEqual([post, null, "failed", "稍后再试"]);

  // An answer without today's figures counts as a failure and not as a day of zeros. It causes the
  // first of the console errors below.
  answerOnce("recruitmentData", () => Response.json({ code: 200, data: { yesterDay: {} } }));
  await cards.load();
  expect([cards.value, cards.state]).toEqual([null, "failed"]);

  answerOnce("/getListByUserIdSort", () => Response.json({ code: 200, data: [] })); // all are closed by now
  await choose(choosePost.run, allPosts);
  expect(logic.post).toBe(allPosts);

  const { groups } = openLogic(RecruiterStatisticWeeklyLogic);
  // A day whose count is no number is not kept, so the week ends up empty and the logic throws,
  // which is the second console error.
  answerOnce("recruitmentData", () => Response.json({ code: 200, data: [{ lookToMe: "many" }] }));
  await groups.load();
  expect([groups.value, groups.state]).toEqual([null, "failed"]);
  // The refusal with code 500 is not among them: only answers that could not be used are logged.
  expect(consoleErrors()).toEqual([
    "RecruitmentStatisticTodayModel.today: a value was expected, not nothing",
    "The week has no days",
  ]);
});

// A count missing today is 0, but one missing yesterday takes today's, so that no change is shown.
// A sum with one part missing counts as missing whole: in the last row yesterday is 3, today's 2 +
// 1, and not its phone count of 1 plus something.
test.each([
  [{ lookFromMe: 5 }, { lookFromMe: 3 }, "我看过", 5, 3],
  [{}, { lookFromMe: 4 }, "我看过", 0, 4],
  [{ lookFromMe: 5 }, null, "我看过", 5, 5],
  [{ exchangePhone: 2, exchangeWechat: 1 }, { exchangePhone: 1, exchangeWechat: 1 }, "交换电话/微信", 3, 2],
  [{ exchangePhone: 2, exchangeWechat: 1 }, { exchangePhone: 1 }, "交换电话/微信", 3, 3],
])("today %j, yesterday %j", (today, yesterday, title, count, previous) => {
  const day = { today: new Record(today), yesterDay: yesterday && new Record(yesterday) };
  // Looks for the card anywhere in the list, so the order of the cards is not tested here.
  expect(cardsOf(new RecruitmentStatisticTodayModel(day))).toContainEqual({ title, count, previous });
});
