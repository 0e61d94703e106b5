/*
 * Reads and saves which greeting a recruiter uses and whether one is used at all.
 */
import { RecruiterGreetingSettingModel } from "@/model/recruiter_setting_model";
import { part } from "../http_utils";
import { get, post, read } from "../operation";

const GREETING = "/user/recruiterPersonalSettings/greeting";

export const RecruiterGreetingApi = {
  getGreetingSettings: (userId: number) =>
    get(`${GREETING}/${part(userId)}`, undefined, read(RecruiterGreetingSettingModel, { guard: "if present" })),
  // The switch travels as a number, true as 1 and false as 0, and greetingsId may be null.
  updateGreetingSettings: (greetingsId: number | null, useGreetings: boolean, userId: number) =>
    post(`${GREETING}/${part(userId)}`, { userId, useGreetings: useGreetings ? 1 : 0, greetingsId }),
};
