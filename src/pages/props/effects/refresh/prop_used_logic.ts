import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { PostInfoModel } from "@/model/post_info_model";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { UserApi } from "@/net/apis/user_api";
import { PropState } from "@/shared/prop_kind";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { Effects } from "../effects";

/** On the own page, or in the recruiters' lists, where a refresh would bring nothing. */
async function isHidden(): Promise<boolean> {
  const answers = await Promise.all([granted(PropApi.getHideResume()), granted(UserApi.getHideResumeToBoss())]);
  return answers.includes(1);
}

/** One refresh of the resume: puts it to use, and tells what it brings. */
export class PropUsedLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/using">;

  /** Of the resume, whether it is being refreshed and whether it is hidden; of this refresh, whether it can still be used. */
  readonly state = new Loaded(async () => {
    const [using, unused, hidden] = await Promise.all([
      granted(PropApi.getPropUsing()),
      granted(PropApi.getMyProps(PropState.unused)),
      isHidden(),
    ]);
    return { isUsing: (using ?? 0) > 0, isHidden: hidden, isUnused: unused.some(({ id }) => id === this.id) };
  });
  readonly effects = new Effects<PostInfoModel>(
    () => this.id,
    {
      查看我: PropApi.getLookPropChart,
      与我联系: PropApi.getConcatPropChart,
      简历曝光度: PropApi.getLookPropChart,
    },
    { 查看我: PropApi.getRefreshLookedList, 与我联系: PropApi.getRefreshConcatList },
    ({ id }) => id,
  );

  readonly refresh = new Task(async (ask) => {
    if (await ask(VelmoraLoading.during(isHidden()))) {
      const shows = await VelmoraDialog.showAlert({
        title: "暂时无法使用",
        content: "您已隐藏简历,请您取消隐藏后刷新简历",
        okText: "取消隐藏",
        cancelText: "稍后处理",
      });
      if (shows) await this.show.run();
      return;
    }
    try {
      await VelmoraLoading.during(granted(PropApi.saveProp(this.id, "REFRESH")));
      if (!this.page.isOpen) {
        VelmoraToast.show("使用成功"); // who has gone back meanwhile can't see it here
        navigator.lookAgain();
      }
    } finally {
      this.effects.renew();
      await VelmoraLoading.during(this.state.load()); // also when it was refused: something has changed unseen
    }
  });
  /** Lets recruiters find the resume again. */
  readonly show = new Task(
    async (ask) => {
      await ask(Promise.all([granted(PropApi.setHideResume()), granted(UserApi.setHideResumeToBoss())]));
      VelmoraToast.show("取消成功");
      await this.state.load();
    },
    { busy: "" },
  );

  private get id() {
    return this.page.args.propId;
  }

  onUncovered() {
    void this.state.load();
    this.effects.renew();
  }
}
