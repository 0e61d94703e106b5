import { makeAutoObservable } from "mobx";
import { onceHere } from "@/actions/earlier_attempts";
import type { Layer, Logic } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { MyPropModel } from "@/model/props/my_prop_model";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { unusedCards } from "../unused_cards";

const DONE = "/job_management/prop_use_success";

/** Puts a chat card to use: the one with which it was opened, or, where a chat needs one, any that there is. */
export class ChatCardUseLogic implements Logic {
  page!: Layer<{ card?: MyPropModel }>;
  readonly cards = new Loaded(() => unusedCards("CHAT"));
  private chosenId: number | null = null;
  private readonly activate = onceHere(
    (id: number) => PropApi.saveProp(id, "CHAT"),
    () => this.page.isOpen,
    { title: "上一张畅聊卡已开始使用", content: "还要再用一张吗？", okText: "再用一张" },
  );

  constructor() {
    makeAutoObservable(this, { page: false, cards: false }, { autoBind: true });
  }

  onInit() {
    const { card } = this.page.args;
    if (card) this.cards.set([card]);
  }

  /** The first one until the user picks another. */
  get chosen(): MyPropModel | undefined {
    const cards = this.cards.value ?? [];
    return cards.find(({ id }) => id === this.chosenId) ?? cards[0];
  }

  choose(id: number | null) {
    this.chosenId = id;
  }

  readonly use = new Task(async (ask) => {
    const id = this.chosen?.id;
    if (!id) return VelmoraToast.show("请选择道具");
    if (!(await ask(VelmoraDialog.showNormalAlert({ content: "您确认使用搜索畅聊卡吗？" })))) return;
    if (this.page.args.card && !(await ask(navigator.isAtHand(DONE)))) return;
    const reply = await VelmoraLoading.during(this.activate(id)); // told also to who has gone back meanwhile
    if (!reply) return this.page.close();
    if (reply.isLost) reply.msg = "网络不稳定，是否已开始使用请以“使用中”为准"; // it may have gone through
    await granted(reply);
    if (this.page.args.card && this.page.isOpen) return void navigator.replace(DONE);
    VelmoraToast.show("使用成功");
    navigator.finish(this.page);
  });
}
