import { makeAutoObservable, observableRef } from "mobx";
import { onceHere } from "@/actions/earlier_attempts";
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import { navigator } from "@/core/navigator";
import { Task } from "@/core/task";
import type { PropAllocationUserModelRecords, PropAssignModel } from "@/model/props/allocation_models";
import type { PropPayInfoModel } from "@/model/props/prop_pay_info_model";
import { type ApiResponse, granted, NotGranted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { cardKind } from "@/pages/props/cards";
import { AppNavigator } from "@/routes/app_navigator";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

type Colleague = PropAllocationUserModelRecords;

/** Hands cards of one bundle to colleagues. */
export class PropAllocationLogic implements Logic {
  page!: PageOf<"/job_management/prop_allocation">;
  readonly colleagues = new Loaded(everybody);
  private readonly bundles = new Loaded(() => granted(PropApi.getAssignList()));
  chosen: readonly Colleague[] = [];
  /** How many cards each is to get, by their user ids; one unless it stands here. It stays when somebody is left out. */
  private readonly nums = new Map<number, number>();
  private readonly assign = onceHere(PropApi.propAssign, () => this.page.isOpen, {
    title: "上一次分配已成功",
    content: "还要再分配一次吗？",
    okText: "再次分配",
  });

  constructor() {
    makeAutoObservable<this, "bundles" | "assign">(
      this,
      { page: false, colleagues: false, bundles: false, assign: false, chosen: observableRef },
      { autoBind: true },
    );
  }

  onInit() {
    void this.colleagues.load();
  }

  /** Some may have been bought. */
  onUncovered() {
    void this.bundles.load();
  }

  /** As the server has told it last; one that it no longer names is used up. */
  get bundle(): PropAssignModel {
    const { bundle } = this.page.args;
    const { value } = this.bundles;
    return value ? (value.find(({ id }) => id === bundle.id) ?? bundle.with({ num: 0 })) : bundle;
  }

  numOf({ userId }: Colleague): number {
    return this.nums.get(userId ?? 0) ?? 1;
  }
  setNum({ userId }: Colleague, num: number) {
    this.nums.set(userId ?? 0, num);
  }

  leaveOut(colleague: Colleague) {
    this.chosen = this.chosen.filter((one) => one !== colleague);
  }

  readonly submit = new Task(async () => {
    if (this.chosen.length === 0) return VelmoraToast.show("请选择分配对象");
    const users = this.chosen.map((one) => ({ userId: one.userId ?? 0, num: this.numOf(one) }));
    const reply = await VelmoraLoading.during(this.assign(this.page.args.bundle.id ?? 0, users)); // told also to who has left
    if (!reply) return this.page.close();
    if (reply.isLost) {
      VelmoraToast.show("网络异常，暂不确定是否分配成功，请核对剩余数量");
      return this.bundles.load();
    }
    if (!reply.isSuccess) return this.buyMissing(reply, users);
    VelmoraToast.show("分配成功");
    navigator.finish(this.page, true);
  });

  /** Who has too few cards for these colleagues can buy the others, if such cards are on sale. */
  private async buyMissing(refusal: ApiResponse<unknown>, users: readonly { num: number }[]) {
    const propType = cardKind(this.bundle);
    const asked = Promise.all([PropApi.getPropGoods(propType), this.bundles.load()]);
    const [goods] = await VelmoraLoading.during(asked);
    const model = goods.responseData?.find((one) => isSame(one, this.bundle));
    const buyNum = users.reduce((sum, { num }) => sum + num, 0) - (this.bundle.num ?? 0);
    if (!model || buyNum <= 0 || !this.page.isOpen) throw new NotGranted(refusal);
    const question = { content: refusal.msg ?? "", okText: "去购买", cancelText: "取消" };
    if (await VelmoraDialog.showAlert(question)) void AppNavigator.toPropBalancePay({ model, buyNum, propType });
  }
}

/** An equal card is added to these. */
function isSame({ relation }: PropPayInfoModel, { times, validityDay, exposure }: PropAssignModel): boolean {
  const card = relation?.[0]?.card;
  return card?.times === times && card.days === validityDay && String(card.exposure) === exposure;
}

/** Page after page: who stands on the last one can be chosen too, and "all" means everybody. */
async function everybody(): Promise<Colleague[]> {
  const found = new Map<unknown, Colleague>();
  for (let page = 1, pages = 1; page <= pages; page++) {
    const reply = await granted(PropApi.propAllocationManager(page));
    for (const one of reply.records ?? []) found.set(one.userId, one);
    pages = reply.pages ?? 0;
  }
  return [...found.values()];
}
