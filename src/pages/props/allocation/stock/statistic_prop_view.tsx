/*
 * Shows the company's stock as one total above a tab for each kind of card. The logic loads all
 * bundles in one request and this page splits them by kind, so the total and the tabs come from
 * the same reply. A refresh in one tab runs that load again and thereby renews the total and the
 * other tabs.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PropAssignModel } from "@/model/props/allocation_models";
import { LoadedView } from "@/widgets/loaded_view";
import { EmptyList } from "@/widgets/no_data_widget";
import { Page, warmLook } from "@/widgets/page";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { VelmoraRefresh } from "@/widgets/velmora_refresh";
import { cardKind, cardKinds, cards } from "../../cards";
import { BundleCard } from "../bundle_card";
import { CompanyStatisticPropLogic } from "./statistic_prop_logic";

export const CompanyStatisticPropPage = observer(() => (
  <Page title="库存道具" {...warmLook} scrolls={false}>
    <LoadedView of={useLogic(CompanyStatisticPropLogic).bundles} isLive>
      {(bundles) => <Stock bundles={bundles} />}
    </LoadedView>
  </Page>
));

/**
 * The total counts cards, not bundles: bundles of 2, null and 3 add up to 5. Titles and pages are
 * both mapped from cardKinds, which keeps them in the same order; a tab would otherwise show
 * another kind's cards.
 */
const Stock = ({ bundles }: { bundles: readonly PropAssignModel[] }) => (
  <>
    <header className="mx-12 mt-4 shrink-0 rounded-12 border border-white bg-linear-to-br from-[#FFE2BF]/20 to-[#FF8F8F]/30 px-20 py-18">
      <p className="text-12 text-brand">
        <span className="font-digits text-32 leading-38">{bundles.reduce((sum, { num }) => sum + (num ?? 0), 0)}</span>{" "}
        个
      </p>
      <p className="mt-4 text-13 text-ink-soft">当前道具库存总数</p>
    </header>
    <Tabs>
      <TabRow titles={cardKinds.map((kind) => cards[kind].title)} className="mt-8 px-4" />
      <TabPages swipes>
        {cardKinds.map((kind) => (
          <Bundles key={kind} bundles={bundles.filter((bundle) => cardKind(bundle) === kind)} />
        ))}
      </TabPages>
    </Tabs>
  </>
);

/**
 * The notice for an empty tab sits inside the refresh, so a kind without cards can be reloaded as
 * well.
 */
const Bundles = observer(({ bundles }: { bundles: readonly PropAssignModel[] }) => (
  <VelmoraRefresh onRefresh={useLogic(CompanyStatisticPropLogic).bundles.load} className="px-12 pt-4">
    {bundles.length === 0 && <EmptyList />}
    {bundles.map((bundle) => (
      <div key={bundle.id} className="pb-10">
        <BundleCard bundle={bundle} />
      </div>
    ))}
  </VelmoraRefresh>
));

export const CompanyStatisticPropBinding = binding(CompanyStatisticPropPage, CompanyStatisticPropLogic);
