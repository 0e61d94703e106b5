import dayjs from "dayjs";
import { makeAutoObservable } from "mobx";
import type { Logic } from "@/core/layer";
import type { PageOf } from "@/core/navigator";
import { serverNow } from "@/core/server_time";

/** One industry, whose figures each tab asks for by itself. */
export class IndustryMapDetailController implements Logic {
  page!: PageOf<"/me/industry_mapdetail">;
  readonly updateText = `${dayjs(serverNow()).format("YYYY.MM")} 更新`;

  constructor() {
    makeAutoObservable(this, { page: false, updateText: false }, { autoBind: true });
  }

  get industryCode(): number {
    return this.page.args.code ?? 0;
  }

  get industryName(): string {
    return this.page.args.name ?? "";
  }

  chooseOther() {
    this.page.close();
  }
}
