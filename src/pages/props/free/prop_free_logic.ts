import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator, type PageOf } from "@/core/navigator";
import { Task } from "@/core/task";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { once } from "@/net/once";
import { device } from "@/platform/device/device";
import { shareCard } from "@/utils/share_card";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** A friend's help wins the job seeker a refresh. */
export class PropFreeLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/free">;
  /** The one that is running, or a new one. */
  readonly activity = new Loaded(
    async () => (await granted(PropApi.getAssistanceByUser())) ?? (await granted(PropApi.createAssistance())),
  );
  private readonly getPrize = once(PropApi.getAssistance);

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
      owner: this.activity.value?.createUserName ?? "",
      logo: this.activity.value?.createUserAvatar,
    }),
  );

  readonly claim = new Task(
    async () => {
      await granted(this.getPrize(this.activity.value?.activityId ?? 0)); // told also to who has left
      VelmoraToast.show("领取成功");
      navigator.finish(this.page);
    },
    { busy: "" },
  );
}
