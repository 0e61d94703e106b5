/*
 * Fetches what one exposure card has brought, all of it asked for by the card id in the page's
 * arguments. The summary stands in one Loaded, the charts and the lists of people in an Effects.
 * When the page is uncovered, the summary loads and the lists are renewed, and asking for a list's
 * first page renews the charts that are ready.
 */
import type { Logic, PageOf } from "@/core/layer";
import { Loaded } from "@/core/loaded";
import type { PropExposureLookModeRecords } from "@/model/props/effect_models";
import { granted } from "@/net/api_response";
import { PropApi } from "@/net/apis/prop_api";
import { Effects } from "../effects";

/** What an exposure card does for its post. */
export class PropExposureDetailsLogic implements Logic {
  page!: PageOf<"/job_management/prop_exposure_details">;
  /**
   * The id is read when the load runs, since page is not yet set while the fields are being made.
   */
  readonly effect = new Loaded(() => granted(PropApi.getPropExposureEffect(this.page.args.card.id!)));
  readonly effects = new Effects<PropExposureLookModeRecords>(
    () => this.page.args.card.id!,
    {
      查看我: PropApi.propExposureLookChart,
      与我联系: PropApi.propExposureConcatChart,
      职位曝光度: PropApi.propExposureExposureChart,
    },
    { 查看我: PropApi.propExposureLookData, 与我联系: PropApi.propExposureConcatData },
    ({ userId }) => userId,
  );

  onUncovered() {
    void this.effect.load();
    this.effects.renew();
  }
}
