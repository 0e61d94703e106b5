/*
 * Lets the recruiter pick a place on the map, from those near the pin or from the company's
 * addresses. Both tabs end in the same PlaceChoice, so choosing in one replaces the choice of the
 * other. The finish button runs the controller's task and is hidden while a search is on.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { NearbyPlaces, PlacePicker, PlaceRow, wayToPin } from "@/widgets/places/place_picker";
import { TabPages, TabRow, Tabs } from "@/widgets/tabs/tabs";
import { BarButton } from "@/widgets/velmora_app_bar";
import { RecruitInterviewLocationController } from "./recruit_interview_location_controller";

export const RecruitInterviewLocationView = observer(() => {
  const { places, finish } = useLogic(RecruitInterviewLocationController);
  return (
    <Page
      title="位置"
      appBar={{ actions: !places.isSearching && <BarButton title="完成" onTap={finish.run} /> }}
      scrolls={false}
    >
      <PlacePicker
        isForSeekers
        choice={places}
        hint="输入并选择您当前的地址"
        guide={`${wayToPin("面试地点")}，门牌号在下一步填写`}
      >
        <Tabs>
          <TabRow titles={["附近地址", "公司地址库"]} look="title" fontSize={14} className="px-6" />
          <TabPages swipes>
            <NearbyPlaces choice={places} />
            <CompanyAddresses />
          </TabPages>
        </Tabs>
      </PlacePicker>
    </Page>
  );
});

/**
 * Takes the logic by itself, without props, and so redraws when the chosen address changes. Rows
 * are compared by identity: two addresses with equal text are still marked apart.
 */
const CompanyAddresses = observer(() => {
  const logic = useLogic(RecruitInterviewLocationController);
  return (
    <PagedListView list={logic.companyAddresses} canRefresh={false} className="px-16">
      {(address) => (
        <PlaceRow
          place={{ name: address.mapDetails, address: address.details }}
          isSelected={address === logic.chosenAddress}
          onTap={() => logic.chooseAddress(address)}
        />
      )}
    </PagedListView>
  );
});

export const RecruitInterviewLocationBinding = binding(
  RecruitInterviewLocationView,
  RecruitInterviewLocationController,
);
