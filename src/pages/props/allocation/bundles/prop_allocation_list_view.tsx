/*
 * Lists the company's bundles, each with a button that opens the allocation page and passes it
 * that very bundle as an argument. The paged list belongs to the logic, so the page holds no state
 * of its own. A quiet button in the app bar leads to the record of what was handed out.
 */
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { BarButton } from "@/widgets/velmora_app_bar";
import { smallLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import { BundleCard } from "../bundle_card";
import { PropAllocationListLogic } from "./prop_allocation_list_logic";

/**
 * Both routes opened from here are the ones that the logic preloads when it starts.
 */
export const PropAllocationListPage = observer(() => (
  <Page
    title="道具分配"
    isGrey
    appBar={{
      actions: (
        <BarButton title="道具记录" isQuiet onTap={() => navigator.open("/job_management/prop_allocation_record")} />
      ),
    }}
    scrolls={false}
  >
    <PagedListView list={useLogic(PropAllocationListLogic).bundles} className="px-12 pt-4">
      {(bundle) => (
        <div className="pb-10">
          <BundleCard bundle={bundle}>
            <VelmoraLongButton
              title="去分配"
              {...smallLook}
              className="w-62"
              onPressed={() => navigator.open("/job_management/prop_allocation", { bundle })}
            />
          </BundleCard>
        </div>
      )}
    </PagedListView>
  </Page>
));

export const PropAllocationListBinding = binding(PropAllocationListPage, PropAllocationListLogic);
