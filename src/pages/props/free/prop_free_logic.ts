import { shareCard } from "@/actions/share_card";
import { followOwnRecord } from "@/controller/follow_own_record";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { find, navigator } from "@/core/navigator";
import { int } from "@/core/record";
import { Task } from "@/core/task";
import type { PropFreeModel } from "@/model/props/prop_free_model";
import { granted, NotGranted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { device } from "@/platform/device/device";
import { preferences } from "@/platform/storage/preferences";
import { quote } from "@/shared/sentence";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** Where the phone keeps the activity whose prize was claimed, until somebody has said what came of it. */
const claimed = () => `claimedPrize/${find(ProfileController).userInfo?.userId}`;

/** A friend's help wins the job seeker a refresh. */
export class PropFreeLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/free">;
  /** The one that is running, or a new one. */
  readonly activity = new Loaded(async (): Promise<PropFreeModel | null> => {
    const unclear = preferences.get(claimed(), int);
    const reply = unclear === null ? null : await this.getPrize(unclear); // a new one would hide that this is won
    if (reply?.isSuccess) return this.activity.value;
    if (reply?.isLost) throw new NotGranted(reply);
    return (await granted(PropApi.getAssistanceByUser())) ?? (await granted(PropApi.createAssistance()));
  });

  private async getPrize(activityId: number) {
    const key = claimed();
    preferences.set(key, activityId);
    const reply = await PropApi.getAssistance(activityId);
    if (!reply.isLost) preferences.remove(key);
    if (reply.isSuccess) {
      VelmoraToast.show("领取成功"); // told also to who has left
      navigator.finish(this.page);
    }
    return reply;
  }

  onInit() {
    const { load } = this.activity;
    this.page.whileOpen(device.onInSight(load), followOwnRecord(load)); // friends help outside the app
  }

  onUncovered() {
    void this.activity.load();
  }

  readonly share = new Task((ask) =>
    shareCard(ask, "/subpackPage/index/freeProp/index", {
      title: "帮我助力一下，只差你一位",
      accent: "免费领取简历刷新",
      facts: ["好友助力进度 1/2"],
      owner: `来自${quote(this.activity.value?.createUserName ?? "", 12)}`, // without their photo, which may be a code to scan
    }),
  );

  readonly claim = new Task(
    async () => {
      await granted(this.getPrize(this.activity.value?.activityId ?? 0));
    },
    { busy: "" },
  );
}
