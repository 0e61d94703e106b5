import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator, type PageOf } from "@/core/navigator";
import { Task } from "@/core/task";
import type { PropFreeModel } from "@/model/props/prop_free_model";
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
  readonly activity = new Loaded(async (): Promise<PropFreeModel | null> => {
    if (this.unclear !== null) {
      await this.getPrize(this.unclear); // a new one would hide that this is won
      return this.activity.value;
    }
    return (await granted(PropApi.getAssistanceByUser())) ?? (await granted(PropApi.createAssistance()));
  });
  /** The prize was claimed, and nobody has said what came of it. */
  private unclear: number | null = null;
  private readonly askForPrize = once(PropApi.getAssistance);

  private async getPrize(activityId: number) {
    const reply = await this.askForPrize(activityId);
    this.unclear = reply.isLost ? activityId : null;
    await granted(Promise.resolve(reply));
    VelmoraToast.show("领取成功"); // told also to who has left
    navigator.finish(this.page);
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
      owner: this.activity.value?.createUserName ?? "",
      logo: this.activity.value?.createUserAvatar,
    }),
  );

  readonly claim = new Task(() => this.getPrize(this.activity.value?.activityId ?? 0), { busy: "" });
}
