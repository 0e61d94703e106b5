/*
 * Runs the app against a backend in the same process and checks what home asks for, shows and
 * gives up. The tests on starting sign in, wrap `transport.fetch` to record or fail requests, then
 * call `restart` and go to the splash page as a new launch would. The later ones change the
 * backend's state directly or through a second phone, and wait until the open app has followed.
 * Since much happens after timers or messages, results are awaited with `eventually`; fixed waits
 * stand where something must not happen.
 */
import { expect, test } from "vitest";
import { DictionaryController } from "@/common/dictionary_controller";
import { EventBusController, UpdateOwnPostsEvent } from "@/common/event_model";
import { RoleType } from "@/common/role_type";
import { StorageManager } from "@/common/storage";
import { ProfileController } from "@/controller/profile_controller";
import { find, navigator } from "@/core/navigator";
import { granted } from "@/net/api_response";
import { PostApi } from "@/net/apis/post_api";
import { startupRequests } from "@/net/startup_requests";
import { RecruitmentListLogic } from "@/pages/job_hunter/home/recruitment_list/recruitment_list_logic";
import { ResumeManageController } from "@/pages/job_hunter/resume/files/resume_manage_controller";
import { NavTalentLogic } from "@/pages/job_management/nav_talent/nav_talent_logic";
import { SplashLogic } from "@/pages/splash/splash_logic";
import { transport } from "@/platform/network/transport";
import { anotherPhone, goOnline, openLogic, reach, restart, settled, signIn, startApp } from "@/testing/app";
import { eventually } from "@/testing/eventually";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Invitations } from "../../../backend/team/invitations";
import { Members } from "../../../backend/team/members";
import { accountOf } from "../../../backend/testing";
import { HomeLogic } from "./home_logic";

/**
 * Undefined until the role's logic has a current list, so callers have to allow for that while
 * they wait.
 */
const firstList = (role: RoleType) =>
  role === RoleType.Jobhunter ? find(RecruitmentListLogic).current?.posts : find(NavTalentLogic).current?.talents;

test.each([
  { role: RoleType.Jobhunter, phone: "13903160001", asked: ["getJobExpectationList", "getListByHome"] },
  { role: RoleType.Recruitment, phone: "13803160001", asked: ["getListByUserIdSort", "getListByScore"] },
])(
  "whoever is signed in finds $role's first rows at home, each thing asked for once",
  async ({ role, phone, asked }) => {
    // Signing in comes before the wrapper is set, so its own requests are not counted.
    await signIn(startApp(), phone, role);
    StorageManager.saveIsFirstLogin(false);
    const { fetch } = transport;
    const requests: string[] = [];
    // Notes the address and passes the request on unchanged, so the app still gets real answers.
    transport.fetch = (request) => {
      requests.push(request.url);
      return fetch(request);
    };
    restart();
    void navigator.reset("/splash");
    await reach(HomeLogic);
    await eventually(() => expect(firstList(role)?.rows.length).toBeGreaterThan(0));
    // The path stands beside its count in the comparison, so a failure tells which request was
    // missing or doubled.
    for (const path of ["/user/info", ...asked])
      expect([path, requests.filter((url) => url.includes(path)).length]).toEqual([path, 1]);
  },
);

// The order in `needed` matters at its end: the last name is the request for the rows, which the
// test expects again after a refresh.
test.each([
  { role: RoleType.Jobhunter, phone: "13903160001", needed: ["info", "getJobExpectationList", "getListByHome"] },
  {
    role: RoleType.Recruitment,
    phone: "13803160001",
    needed: ["info", "getListByUserIdSort?userId", "notice", "getListByScore"],
  },
])("a start asks what the last one did before the app is there, and uses each answer once: $role", async (about) => {
  const { role, phone, needed } = about;
  await signIn(startApp(), phone, role);
  StorageManager.saveIsFirstLogin(false);
  const { fetch } = transport;
  let requests: string[] = [];
  transport.fetch = (request) => {
    // Keeps what follows the last slash, query included, which is why one of the needed names
    // carries a `?userId`.
    requests.push(request.url.split("/").at(-1)!);
    return fetch(request);
  };
  // One whole launch, up to the moment the first rows are there. It runs three times below, under
  // different conditions.
  const start = async () => {
    restart();
    void navigator.reset("/splash");
    await reach(HomeLogic);
    await eventually(() => expect(firstList(role)?.rows.length).toBeGreaterThan(0));
  };
  // This launch provides the requests that `askAgain` is then expected to repeat.
  await start();
  requests = [];
  startupRequests.askAgain((request) => transport.fetch(request));
  // Nothing is awaited in between: the requests have to leave within the call itself, before the
  // app starts.
  expect(requests).toEqual(expect.arrayContaining(needed));
  requests = [];
  await start();
  // The early answers have to serve this launch, so none of the needed names may be requested
  // again.
  expect(requests.filter((name) => needed.includes(name))).toEqual([]);
  // An early answer serves once. A refresh afterwards has to reach the server, or the user would
  // see old rows.
  await firstList(role)!.refresh();
  expect(requests).toContain(needed.at(-1));

  // All early requests fail here, and the launch that follows must still reach its rows.
  startupRequests.askAgain(() => Promise.reject(new TypeError("offline")));
  await start(); // what got lost is asked for anew

  find(ProfileController).loginOut();
  requests = [];
  startupRequests.askAgain((request) => transport.fetch(request));
  // After logging out there is nobody to ask for, so no request may be left over from the last
  // launch.
  expect(requests).toEqual([]);
});

test("a start that found no server goes on by itself once it answers, and finds the first rows", async () => {
  await signIn(startApp(), "13903160001");
  StorageManager.saveIsFirstLogin(false);
  restart();
  const { fetch } = transport;
  // Fails as a browser's `fetch` does without a connection: by rejecting, not with an error
  // status.
  transport.fetch = () => Promise.reject(new TypeError("offline"));
  void navigator.reset("/splash");
  const start = await reach(SplashLogic);
  // Waits until the splash page has noticed the failure; restoring the connection earlier could
  // let the first attempt succeed and prove nothing.
  await eventually(() => expect(start.way).toBe("reload"));
  // From here nothing is tapped, so reaching home shows that the start tried again by itself.
  transport.fetch = fetch;
  await reach(HomeLogic);
  expect(find(DictionaryController).dictionaryData).not.toEqual({}); // the rows are drawn once, with all their words
  const home = await reach(RecruitmentListLogic);
  await eventually(() => expect(home.current?.posts.rows.length).toBeGreaterThan(0));
});

test("a login that the server no longer knows is asked about once", async () => {
  const backend = startApp();
  const { token } = await signIn(backend, "13903160001");
  // Drops the session on the server while the phone keeps its token, so the next start sends a
  // token that is no longer valid.
  backend.world.account.sessions.delete(token!);
  StorageManager.saveIsFirstLogin(false);
  restart();
  const { fetch } = transport;
  let asked = 0;
  transport.fetch = (request) => {
    if (request.url.includes("/user/info")) asked++;
    return fetch(request);
  };
  void navigator.reset("/splash");
  await eventually(() => expect(navigator.top?.name).toBe("/login"));
  // Leaves time for a second request to show up in the count after the login page has opened.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect([asked, VelmoraToast.text, StorageManager.getWhySignedOut()]).toEqual([1, "", "登录已过期，请重新登录"]);
});

test("what the user changes of themselves on another phone shows here", async () => {
  const backend = startApp();
  const profile = await signIn(backend, "13903160001");
  openLogic(HomeLogic);
  const home = openLogic(RecruitmentListLogic);
  const companies = () => home.current?.posts.rows.map(({ corporationId }) => corporationId);
  await eventually(() => expect(companies()?.length).toBeGreaterThan(0));
  const { files } = openLogic(ResumeManageController);
  await files.load();
  // One file has to be there first, or the empty list expected later would show no change.
  expect(files.value).toHaveLength(1);
  await goOnline();

  const ask = anotherPhone(backend, Number(profile.userInfo?.userId), 1);
  await ask("POST", "/user/jobSeekerPersonalSettings/setHideResumeToBoss", { status: 1 });
  await eventually(() => expect(profile.hideResume).toBe(true));
  await ask("GET", `/resume/resumeFile/removeById?id=${files.value![0]!.id}`);
  await eventually(() => expect(files.value).toEqual([]));
  // Taken before the company is shielded; afterwards the list is searched for this id.
  const [first] = companies()!;
  await ask("POST", "/system/shieldCorporation", { corporationIds: String(first), shieldStatus: 1 });
  await eventually(() => expect(companies()).not.toContain(first));
});

test("a recruiter's posts are listed anew once for each change, whichever phone it was made on", async () => {
  const backend = startApp();
  const profile = await signIn(backend, "13803160001", RoleType.Recruitment);
  const { page } = openLogic(HomeLogic);
  await goOnline();
  // Counts the event itself, whether the page that made the change fires it or `HomeLogic` does on
  // renewal.
  let told = 0;
  page.whileOpen(EventBusController.eventBus.on(UpdateOwnPostsEvent, () => told++));
  const idList = (await granted(PostApi.getListByUserIdSort())).map(({ id }) => id!);
  // Saves the reversed order, so there is a real change to hear of.
  await granted(PostApi.savePostSort(idList.toReversed()));
  // Makes `HomeLogic` forget that the posts are old, so its renewal does not fire the event a
  // second time.
  EventBusController.eventBus.fire(new UpdateOwnPostsEvent()); // as the page does on which it is changed
  // Longer than the 1000 ms by which `HomeLogic` delays its renewal; a shorter wait would miss a
  // second event.
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(told).toBe(1);
  const ask = anotherPhone(backend, Number(profile.userInfo?.userId), 2);
  // The former order is a change again. This time no page here fires the event, so the second
  // count has to come from the renewal.
  await ask("POST", "/post/publishPost/savePostSort", { idList });
  await eventually(() => expect(told).toBe(2));
});

// `as const` keeps `done` as the literal names, which lets the test call the method of `Members`
// by it.
test.each([
  { done: "leave", next: "/enterprise/certification", said: "您已离开企业，可重新加入或创建企业" },
  { done: "disable", next: "/login", said: "您的账号已被企业禁用，请联系企业管理员" },
] as const)(
  "a recruiter has no access any more after the company's '$done', also in an app that is open",
  async ({ done, next, said }) => {
    const backend = startApp();
    await signIn(backend, "13803160002", RoleType.Recruitment);
    void navigator.reset("/jobhunter/home");
    await reach(HomeLogic);
    await goOnline();
    void navigator.open("/job_management/me/company_manage/colleague");
    const colleague = accountOf(backend, "13803160002");
    new Members(backend)[done](colleague, accountOf(backend, "13803160001"));
    backend.store.commit();
    // Compares the whole stack: both home and the colleague page above it must be gone, leaving no
    // way back to them.
    await eventually(() => expect(navigator.layers.map(({ name }) => name)).toEqual([next]));
    await new Promise((resolve) => setTimeout(resolve, 300)); // no list that is still open speaks over it
    // The words may come as a toast or as the stored reason for signing out, so either place
    // counts.
    expect(VelmoraToast.text || StorageManager.getWhySignedOut()).toBe(said);
  },
);

test("whom the company has let go while their app was closed reads it at the next start, and not again", async () => {
  const backend = startApp();
  await signIn(backend, "13803160002", RoleType.Recruitment);
  StorageManager.saveIsFirstLogin(false);
  new Members(backend).leave(accountOf(backend, "13803160002"), accountOf(backend, "13803160001"));
  backend.store.commit();
  // Two launches in a row, both ending on the same page. The toast is cleared before each, so what
  // is read belongs to that launch.
  for (const said of ["您已离开企业，可重新加入或创建企业", ""]) {
    VelmoraToast.text = "";
    restart();
    void navigator.reset("/splash");
    await eventually(() => expect(navigator.page?.name).toBe("/enterprise/certification"));
    expect(VelmoraToast.text).toBe(said);
  }
});

test("an invitation is shown at home, and interrupts nobody who has opened a page", async () => {
  const backend = startApp();
  await signIn(backend, "13803160002", RoleType.Recruitment);
  void navigator.reset("/jobhunter/home");
  await reach(HomeLogic);
  await goOnline();
  const [colleague, inviter] = [accountOf(backend, "13803160002"), accountOf(backend, "13803160004")];
  const company = backend.world.market.companies.get(inviter.recruiter!.corporationId!)!;
  const code = new Invitations(backend).make(company, inviter, colleague.phone, 4);
  backend.world.team.invitations.get(code)!.state = "pending";
  // Sends the colleague's record anew. It is called twice, because `HomeLogic` looks at the step
  // when a record arrives and not when a page closes.
  const hear = () => {
    new Members(backend).pushRecord(colleague);
    backend.store.commit();
  };
  void navigator.open("/job_management/me/company_manage/colleague");
  hear();
  // Waits until the step has reached the profile. Otherwise the page could be unchanged just
  // because no message had come yet.
  await eventually(() => expect(find(ProfileController).userSettingStep).toBe(17));
  await settled();
  expect(navigator.page?.name).toBe("/job_management/me/company_manage/colleague");
  navigator.back();
  // Home is on top again, so the same pending invitation may now open its page.
  hear();
  await eventually(() => expect(navigator.page?.name).toBe("/enterprise/invite_join_company"));
});
