import { RecruiterGreetingSettingModel } from "@/model/recruiter_setting_model";
import { get, post, read } from "../operation";

const GREETING = "/user/recruiterPersonalSettings/greeting";

export const RecruiterGreetingApi = {
  getGreetingSettings: (userId: number) =>
    get(`${GREETING}/${userId}`, undefined, read(RecruiterGreetingSettingModel, { guard: "if present" })),
  updateGreetingSettings: (greetingsId: number | null, useGreetings: boolean, userId: number) =>
    post(`${GREETING}/${userId}`, { userId, useGreetings: useGreetings ? 1 : 0, greetingsId }),
};
