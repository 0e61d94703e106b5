/*
 * Loads the executives, deletes them, and decides what a tap on one leads to. A deleted row leaves
 * the list only after the server has agreed, and the list is fetched again when a page above it
 * has closed, which brings in what the editor changed.
 */
import { makeAutoObservable } from "mobx";
import type { Layer, Logic } from "@/core/layer";
import { PagedList } from "@/core/paged_list";
import { Task } from "@/core/task";
import type { JMCompanySeniorModel } from "@/model/company_profile_model";
import { granted } from "@/net/api_response";
import { CompanyApi } from "@/net/apis/company_api";
import { once } from "@/net/idempotency";
import { wholeList } from "@/net/list_reply";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { ReviewStatus } from "@/shared/codes";
import { VelmoraDialog } from "@/widgets/velmora_dialog";
import { VelmoraLoading } from "@/widgets/velmora_loading";
import { VelmoraToast } from "@/widgets/velmora_toast";

/** The company's executives, each of whom is reviewed after a change. */
export class JMEditCompanySeniorListController implements Logic {
  page!: Layer;
  readonly seniorList = new PagedList(
    () => wholeList(CompanyApi.getCompanyBossList()),
    ({ bossId }) => bossId,
  );

  /**
   * Repeating a deletion whose answer got lost counts as the same request, so the second try
   * succeeds.
   */
  private readonly remove = once(CompanyApi.deleteCompanyBoss);

  readonly deleteSenior = new Task(async (_, { bossId }: JMCompanySeniorModel) => {
    await VelmoraLoading.during(granted(this.remove(bossId ?? 0)));
    // Reached only if the request succeeded; returning null drops the row.
    this.seniorList.update((senior) => (senior.bossId === bossId ? null : senior));
    VelmoraToast.show("删除成功");
  });

  constructor() {
    makeAutoObservable(this, { page: false, seniorList: false }, { autoBind: true });
  }

  onUncovered() {
    void this.seniorList.refreshSilently();
  }

  async lookSenior(senior: JMCompanySeniorModel) {
    // An executive under review can't be edited; accepted and refused ones open the editor.
    if (senior.status !== ReviewStatus.waits) return void RecruiterNavigator.toEditCompanySeniorPage(senior);
    const isRead = await VelmoraDialog.showAlert({
      content: "高管介绍正在审核中，将于7个工作日内审核完毕，请等待审核后再修改",
      okText: "我知道了",
      isShowCancel: false,
    });
    if (isRead) this.page.close();
  }
}
