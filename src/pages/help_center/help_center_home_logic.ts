import { makeAutoObservable, observableRef } from "mobx";
import { PagedList } from "@/core/paged_list";
import { EnvConfig } from "@/globalconfig/environments/env_config";
import { HelpCenterModel, type HelpCenterModelContents, type HelpCenterModelTypes } from "@/model/help_center_model";
import { HelpCenterApi } from "@/net/apis/help_center_api";
import { pageOf } from "@/net/list_reply";
import { device } from "@/platform/device/device";
import { AppNavigator } from "@/routes/app_navigator";

type Questions = PagedList<HelpCenterModelContents>;

export class HelpCenterHomeLogic {
  /** What the server said last. */
  model = new HelpCenterModel();
  /** The kinds of questions, one for each tab; they stay as they were first named. */
  types: readonly HelpCenterModelTypes[] = [];
  /** Each tab has a list of its own, so no reply reaches another. The first is there before its kind is known. */
  questions: readonly Questions[] = [this.questionsAt(0)];
  currentIndex = 0;

  constructor() {
    makeAutoObservable(this, { types: observableRef, questions: observableRef }, { autoBind: true });
  }

  openQuestion({ question, answer }: HelpCenterModelContents) {
    void AppNavigator.toHelpDetail(this.types[this.currentIndex]?.name ?? null, question, answer);
  }

  /** Empty if the server says that there is none. */
  get phone(): string {
    return this.model.phone ?? EnvConfig.current.servicePhone;
  }

  callService() {
    device.openOutside(`tel:${this.phone}`);
  }

  private questionsAt(index: number): Questions {
    return new PagedList(() =>
      pageOf(HelpCenterApi.getHelpCenterModel(this.types[index]?.id ?? undefined), (model) => {
        this.model = model;
        if (this.types.length === 0) this.openTabs(model.types ?? []);
        return { rows: model.contents, last: true };
      }),
    );
  }

  private openTabs(types: readonly HelpCenterModelTypes[]) {
    this.types = types;
    this.questions = [this.questions[0]!, ...types.slice(1).map((_, at) => this.questionsAt(at + 1))];
  }
}
