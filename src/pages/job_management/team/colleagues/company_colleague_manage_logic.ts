/*
 * Holds the company's colleagues, the banned ones and the company log, and carries out what the
 * administrator does to somebody. Name and duty sift the first list, whose loader reads both each
 * time it runs. A change of duty, a ban, a removal or an unban is first chosen or confirmed, then
 * sent through done, which refreshes all three lists, because one change can move a person between
 * them and add to the log.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { ProfileController } from "@/controller/profile_controller";
import type { Logic } from "@/core/layer";
import { find, navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { type Ask, Task } from "@/core/task";
import type { ColleagueModel, CompanyLogModel } from "@/model/colleague_model";
import { DefaultModel } from "@/model/default_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { ColleagueApi } from "@/net/apis/colleague_api";
import { wholeList } from "@/net/list_reply";
import { device } from "@/platform/device/device";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";
import { DutyListBottomSheet } from "../duty_sheet";
import { type Decision, decisions, isMeant } from "./decisions";

const AT_WORK = 0;
const DISABLED = 1;

/** The company's people, those whom it has shut out, and what happened to them. */
export class CompanyColleagueManageLogic implements Logic {
  /** What stands in the search field. */
  name = "";
  /** By which the colleagues are sifted. */
  duty: DefaultModel | null = null;

  readonly colleagues = new PagedList<ColleagueModel>(
    () => {
      // "全部职务" has no code, so choosing it sends no duty at all, just as when nothing has been
      // chosen.
      const post = this.duty?.code ?? undefined;
      return wholeList(ColleagueApi.getColleagueList({ name: this.name, post, searchStatus: AT_WORK }));
    },
    ({ relationId }) => relationId,
  );
  /**
   * Name and duty are not sent here, so the search never hides a banned colleague.
   */
  readonly banned = new PagedList<ColleagueModel>(
    () => wholeList(ColleagueApi.getColleagueList({ searchStatus: DISABLED })),
    ({ relationId }) => relationId,
  );
  readonly logs = new PagedList<CompanyLogModel>(
    () => wholeList(ColleagueApi.logs()),
    ({ logId }) => logId,
  );

  constructor() {
    // The view takes methods such as call and setName out of the logic and calls them bare, which
    // works because they are bound.
    makeAutoObservable(
      this,
      { duty: observableRef, colleagues: false, banned: false, logs: false },
      { autoBind: true },
    );
  }

  onInit() {
    navigator.preload("/job_management/me/company_manage/colleague/checkInvite");
  }

  /** An emptied field shows everybody again. */
  setName(name: string) {
    this.name = name;
    if (name === "") void this.colleagues.restart();
  }

  readonly chooseDuty = new Task(async (ask) => {
    const duty = await ask(DutyListBottomSheet.show({ selected: this.duty, showAll: true, title: "全部职务" }));
    if (!duty) return;
    VelmoraToast.show(duty.name);
    // The toast comes even for the duty already chosen, but the list is not loaded again for it.
    if (duty.id === this.duty?.id) return;
    this.duty = duty;
    await this.colleagues.restart();
  });

  /** Nobody shuts themselves out. */
  isOneself({ userId }: ColleagueModel): boolean {
    return userId === find(ProfileController).userInfo?.userId;
  }

  readonly switchDuty = new Task(async (ask, { relationId, interiorPost }: ColleagueModel) => {
    // A colleague carries the code of their duty but no id, and the sheet can mark the current row
    // by the code alone.
    const selected = new DefaultModel({ code: interiorPost });
    const duty = await ask(DutyListBottomSheet.show({ selected, title: "更换职务" }));
    // A closed sheet, a row without a code and the duty they already have all end here, with
    // nothing sent.
    if (duty?.code && duty.code !== interiorPost) await this.done(ask, ColleagueApi.switchDuty(relationId!, duty.code));
  });

  readonly decide = new Task(async (ask, what: keyof typeof decisions, colleague: ColleagueModel) => {
    const decision: Decision = decisions[what];
    // Asks what work is still open where the decision says what becomes of the posts, as block and
    // kit do. For unblock there is no such text, so nothing is fetched and the question comes at
    // once.
    const work = decision.posts && (await ask(granted(ColleagueApi.openWork(colleague.relationId!))));
    if (await ask(isMeant(decision, colleague, work || undefined)))
      await this.done(ask, decision.send(colleague.relationId!));
  });

  /** The lists tell what has become of it also when the answer got lost, or another phone was faster. */
  private async done(ask: Ask, change: Promise<ApiResponse>) {
    try {
      await ask(granted(VelmoraLoading.during(change)));
      VelmoraToast.show("修改成功!");
    } finally {
      for (const list of [this.colleagues, this.banned, this.logs]) void list.refreshSilently();
    }
  }

  call({ phone }: ColleagueModel) {
    // Keeps digits and plus signs: "010-1234 5678" becomes "01012345678". If nothing is left, no
    // call is started.
    const number = (phone ?? "").replace(/[^\d+]/g, "");
    if (number) device.openOutside(`tel:${number}`);
  }
}
