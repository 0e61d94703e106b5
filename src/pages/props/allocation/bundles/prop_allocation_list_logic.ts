import type { Logic } from "@/core/layer";
import { navigator } from "@/core/navigator";
import { PagedList } from "@/core/paged_list";
import { PropApi } from "@/net/apis/prop_api";
import { wholeList } from "@/net/list_reply";

/** The company's cards that can be handed out. */
export class PropAllocationListLogic implements Logic {
  readonly bundles = new PagedList(
    () => wholeList(PropApi.getAssignList()),
    ({ id }) => id,
  );

  onInit() {
    navigator.preload("/job_management/prop_allocation", "/job_management/prop_allocation_record");
  }

  /** Some may have been handed out. */
  onUncovered() {
    void this.bundles.refreshSilently();
  }
}
