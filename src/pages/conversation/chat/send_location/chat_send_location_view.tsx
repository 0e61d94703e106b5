/*
 * Shows the place picker and below it either the one picked place or the list of the company's
 * addresses. Tapping a row selects it in the controller, which also moves the pin, and the button
 * in the bar sends the selection.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { ChatSendLocationModel } from "@/model/recruit_talent/company_address_self_list_model";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { PlacePicker, PlaceRow, wayToPin } from "@/widgets/places/place_picker";
import { BarButton } from "@/widgets/velmora_app_bar";
import { ChatSendLocationController } from "./chat_send_location_controller";

export const ChatSendLocationView = observer(() => {
  const { places, companyLocationList, picked, selectedLocation, select, sendLocation } =
    useLogic(ChatSendLocationController);
  // Draws the picked place and the company's rows alike. Selection is tested by identity, so a
  // copy with equal fields would not be marked.
  const row = (place: ChatSendLocationModel) => (
    <PlaceRow
      place={{ name: place.mapDetails, address: place.details }}
      isSelected={place === selectedLocation}
      onTap={() => select(place)}
    />
  );
  // The sending button is away during a search, when the choice is still open. The guide to the
  // pin appears only once streets near it have been asked for.
  return (
    <Page
      title="位置"
      appBar={{ actions: !places.isSearching && <BarButton title="发送" onTap={sendLocation} /> }}
      scrolls={false}
    >
      <PlacePicker
        isForSeekers
        choice={places}
        hint="输入并选择您当前的地址"
        guide={places.nearby.state === "idle" ? undefined : wayToPin("工作地点")}
      >
        {picked ? (
          <div className="px-16">{row(picked)}</div>
        ) : (
          <PagedListView list={companyLocationList} className="px-16">
            {row}
          </PagedListView>
        )}
      </PlacePicker>
    </Page>
  );
});

/**
 * Takes `binding` from the navigator hooks, unlike the separate binding module.
 */
export const ChatSendLocationBinding = binding(ChatSendLocationView, ChatSendLocationController);
