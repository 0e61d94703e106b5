/*
 * Checks that the fields which the app's records read are really filled by the back end. HttpUtils
 * is wrapped so that replies come back as proxies, which note in "looks" every named place that is
 * read and whether something was there. The test then signs in as several users in both roles and
 * makes the calls whose replies vary. At the end lacks() gathers the places that stayed empty in
 * all replies, and these have to match UNUSED exactly.
 */
import { expect, test, vi } from "vitest";
import { RoleType } from "@/common/role_type";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { JobSeekerJobRecordTab } from "@/model/interview/interview_record_model";
import { PropState } from "@/shared/prop_kind";
import { startApp } from "@/testing/app";
import { openSession } from "../../../backend/account/accounts.ts";
import { HttpUtils } from "../http_utils";
import { ChatApi } from "./chat_api";
import { InterViewApi } from "./interview_api";
import { MessageApi } from "./message_api";
import { PostApi } from "./post_api";
import { PropApi } from "./prop_api";
import { SystemDictApi } from "./system_dict_api";

/** The server has names that no screen shows, or only in some states: this one leaves them out. */
const UNUSED = {
  "/alternately/look/getLookList.data.publishPostParam.list[]": "prop propType",
  "/interview/interviewRecord/jobSeekerJobRecord.data.postInfos.records[]": "prop propType",
  "/message/messageChatSession.data.topSessionList[]":
    "iconType specialTypeContent specialTypeTitle specialTypeTitleDesc",
  "/message/messageChatSession/getCommunicateTabLabelApp.data.data[].communicateTabLabelResults[]":
    "remark checkMark codeMark",
  "/prop/myProps.data[]": "expired description",
  "/system/dictionary/school.data[]": "subList",
  "/system/dictionary/specialty.data[]": "subList",
  "/user/info.data.info":
    "realName cardId faceAuth flowId mode bankAccountName bankAccountNumber openingBank remitted remittedEndTime businessLicense approve boss decider",
};

/** Each place in the replies at which a record has looked, and whether any reply had something there. */
const looks = new Map<string, boolean>();

/**
 * Wraps objects as they are reached, so a nested record is watched once its parent has been read.
 * Primitives and null pass through as they are.
 */
function watched(json: unknown, place: string): unknown {
  if (typeof json !== "object" || json === null) return json;
  // Once true, a place stays true: one reply with a row is enough, however many others are empty.
  if (Array.isArray(json)) looks.set(`${place}[]`, looks.get(`${place}[]`) || json.length > 0);
  return new Proxy(json, {
    get(target, key) {
      const value = Reflect.get(target, key);
      if (typeof key !== "string") return value;
      // All indexes fall together into one place, so rows[0].name and rows[7].name both count as
      // "rows[].name". The length and the array's methods pass unrecorded.
      if (Array.isArray(target)) return /^\d+$/.test(key) ? watched(value, `${place}[]`) : value;
      const inside = `${place}.${key}`;
      // "then" is left out because a promise that resolves with the proxy asks for it, not a
      // record. A null counts as present; just undefined is a lack.
      if (key !== "then") looks.set(inside, looks.get(inside) || value !== undefined);
      return watched(value, inside);
    },
  });
}

/** By the object in which they are missing. */
function lacks() {
  const lacking: Record<string, string> = {};
  for (const [place, has] of looks) {
    // Splits at the last dot: "/prop/myProps.data[].expired" gives the object
    // "/prop/myProps.data[]" and the name "expired".
    const [, object = "", name = ""] = /^(.*)\.(.*)$/.exec(place)!;
    // An empty "records[]" is reported, since its rows' fields would go unchecked, but an empty
    // list of another name is passed over.
    const isLine = /\[\]$/.test(name) && !/^(data|list|rows|records)\[\]$/.test(name); // some have none
    if (has || isLine || name === "isEarlier") continue;
    // Names are joined in the order of their first reading, so the strings in UNUSED have to keep
    // that order.
    lacking[object] = [lacking[object] ?? [], name].flat().join(" ");
  }
  return lacking;
}

// The compiler sees what each reply has to hold. These have fields that only some hold.
test("what the app's records read sometimes stands in some replies", async () => {
  const backend = startApp();
  const { account, interviews, market, props } = backend.world;
  for (const method of ["get", "post"] as const) {
    // Taken before the spy is set; a call through HttpUtils inside the mock would end up in the
    // mock again.
    const ask = HttpUtils[method];
    vi.spyOn(HttpUtils, method).mockImplementation(async (address: string, data?: object) => {
      const body = await ask(address, data as never);
      return watched(body, address.split("?")[0]!) as typeof body;
    });
  }
  // The role and a fresh token have to be in place before getUserInfo, which loads the user that
  // later calls rely on.
  const be = async (userId: number, role: RoleType) => {
    const profile = find(ProfileController);
    profile.roleType = role;
    profile.token = openSession(backend, userId, role === RoleType.Jobhunter ? 1 : 2);
    expect(await profile.getUserInfo()).toBe(true);
  };
  const boss = account.accounts.where("phone", "13803160001")[0]!.id;
  // One interview supplies a job seeker and a chat that belong to this recruiter, so both sides
  // can ask about the same chat.
  const { jobSeekerId, chatId } = interviews.interviews.where("recruiterId", boss)[0]!;

  for (const [userId, role] of [
    [jobSeekerId, RoleType.Jobhunter],
    [boss, RoleType.Recruitment],
  ] as const) {
    await be(userId, role);
    await MessageApi.getMessageList(1);
    await MessageApi.getMessageTabLabelApp();
    await MessageApi.getLookList(1);
    await ChatApi.getChatSessionStatus(String(chatId));
  }
  await PostApi.getPublishPost(String(boss), String(market.posts.where("belonger", boss)[0]!.id));
  for (const isSchool of [true, false]) await SystemDictApi.getSchoolOrSpecialty(isSchool, "工程");

  await be(jobSeekerId, RoleType.Jobhunter);
  for (const tab of [JobSeekerJobRecordTab.WATCHED, JobSeekerJobRecordTab.INTERVIEW])
    await InterViewApi.getJobSeekerJobRecord(1, tab);
  // Signs in as the user of each recorded use, so that cards of every kind in the test data show
  // up in the replies. Refreshes belong to job seekers, the other kinds to recruiters.
  for (const { userId, kind } of props.uses.look()) {
    await be(userId, kind === "REFRESH" ? RoleType.Jobhunter : RoleType.Recruitment);
    await PropApi.getMyProps(PropState.inUse);
  }

  // Equality works both ways: a name in UNUSED that a reply now fills fails the test too, and has
  // to be taken out.
  expect(lacks(), "what records name and replies lack: have the back end send it, or name it in UNUSED").toEqual(
    UNUSED,
  );
});
