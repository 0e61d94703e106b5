import { EventBusController, ShieldCompaniesEvent } from "@/common/event_model";
import { PagedList } from "@/core/paged_list";
import type { CorporationModel } from "@/model/corporation_model";
import { type ApiResponse, granted } from "@/net/api_response";
import { CorrelationApi } from "@/net/apis/correlation_api";
import { wholeList } from "@/net/list_reply";
import { VelmoraLoading } from "@/widgets/velmora_loading";

export const companiesOf = (ask: () => Promise<ApiResponse<CorporationModel[] | null>>) =>
  new PagedList<CorporationModel>(
    () => wholeList(ask()),
    ({ corporationId, corporationName }) => corporationId ?? corporationName,
  );

/** For another keyword: what was found before stays until the answer is there, but not in the place of one that failed. */
export async function findAnew(list: PagedList<CorporationModel>): Promise<void> {
  await list.refresh();
  if (list.message) await list.restart();
}

/** Hides the job seeker and some companies from each other, or no longer; what is open elsewhere follows. */
export async function shieldCompanies(ids: readonly number[], isShielded: boolean): Promise<void> {
  const saved = CorrelationApi.updateShieldCorporation(ids.join(","), isShielded ? 1 : 0);
  await VelmoraLoading.during(granted(saved));
  EventBusController.eventBus.fire(new ShieldCompaniesEvent(ids, isShielded));
}
