import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { TownTime } from "@/core/town_time";
import type { ChatArgModel } from "@/model/chat_arg_model";
import { granted } from "@/net/api_response";
import { MessageApi } from "@/net/apis/message_api";

const momentOf = (milliseconds: unknown): string =>
  typeof milliseconds === "number" ? new TownTime(milliseconds).formatDay("MM月DD日 HH:mm") : "";

/** What a recruiter has of the job seeker's contact data, and since when. */
export class PrivacyStatusLogic implements Logic {
  page!: PageOf<"/jobhunter/conversation/privacy_status">;

  /** Empty texts for what was never given. */
  readonly times = new Loaded(async () => {
    const status = await granted(MessageApi.getPrivacyStatus(this.chatModel.chatSessionId ?? 0));
    return {
      wechat: momentOf(status?.exchangeWechatTimestamp),
      phone: momentOf(status?.exchangePhoneTimestamp),
      resume: momentOf(status?.sendResumeTimestamp),
    };
  });

  get chatModel(): ChatArgModel {
    return this.page.args.chatModel;
  }
}
