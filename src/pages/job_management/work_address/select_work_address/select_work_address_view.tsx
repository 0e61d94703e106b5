import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { NearbyPlaces, PlacePicker, wayToPin } from "@/widgets/places/place_picker";
import { BarButton } from "@/widgets/velmora_app_bar";
import { SelectWorkAddressLogic } from "./select_work_address_logic";

export const SelectWorkAddressPage = observer(() => {
  const { places, finish } = useLogic(SelectWorkAddressLogic);
  return (
    <Page
      title="工作地址"
      appBar={{ actions: !places.isSearching && <BarButton title="完成" onTap={finish.run} /> }}
      scrolls={false}
    >
      <PlacePicker
        isForSeekers
        choice={places}
        hint="请输入办公大楼，例：汀禾大厦"
        guide={`${wayToPin("工作地点")}，门牌号在下一步填写`}
      >
        <h2 className="px-16 pt-14 pb-4 text-18 font-bold">附近地址</h2>
        <NearbyPlaces choice={places} />
      </PlacePicker>
    </Page>
  );
});

export const SelectWorkAddressBinding = binding(SelectWorkAddressPage, SelectWorkAddressLogic);
