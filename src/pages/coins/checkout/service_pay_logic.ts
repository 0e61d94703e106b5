import { makeAutoObservable } from "mobx";
import { followOwnRecord } from "@/controller/follow_own_record";
import type { Logic, PageOf } from "@/core/layer";
import { PropApi } from "@/net/apis/prop_api";
import { PAYMENT_REFUSED } from "@/shared/pay_type";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** An order that is paid for to the operator, who may take an hour to credit it. */
export class ServicePayLogic implements Logic {
  page!: PageOf<"/jobhunter/prop/service_pay">;

  constructor() {
    makeAutoObservable(this, { page: false }, { autoBind: true });
  }

  onInit() {
    this.page.whileOpen(followOwnRecord(this.look));
  }

  private async look() {
    const { isSuccess, code, msg } = await PropApi.payOrderInfo(this.page.args.number);
    if (isSuccess) return this.page.close(true);
    if (code !== PAYMENT_REFUSED || !this.page.isOpen) return;
    VelmoraToast.show(msg);
    this.page.close();
  }
}
