import { Loaded } from "@/core/loaded";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { RecruiterApi } from "@/net/apis/recruiter_api";
import { userId } from "@/net/apis/user_api";

/** What a recruiter keeps from talents. */
export class PrivacyProtectionLogic {
  /** Talents do not see when the recruiter was last here. */
  readonly hidden = new Loaded(
    async () => (await granted(RecruiterApi.getPrivacyProtectionTalent(userId() ?? 0))) !== 0,
  );

  readonly turn = new Task(
    async (ask) => {
      const { value } = this.hidden;
      if (value === null) return;
      await ask(granted(RecruiterApi.setPrivacyProtectionTalent(value ? 0 : 1, userId() ?? 0)));
      this.hidden.set(!value);
    },
    { busy: "" },
  );
}
