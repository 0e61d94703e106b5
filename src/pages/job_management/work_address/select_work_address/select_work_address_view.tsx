import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { NearbyPlaces, PlacePicker } from "@/widgets/places/place_picker";
import { BarButton } from "@/widgets/velmora_app_bar";
import { SelectWorkAddressLogic } from "./select_work_address_logic";

const HINT = "请输入办公大楼，例：汀禾大厦";

export const SelectWorkAddressPage = observer(() => {
  const { places, finish } = useLogic(SelectWorkAddressLogic);
  return (
    <Page
      title="工作地址"
      appBar={{ actions: !places.isSearching && <BarButton title="完成" onTap={finish.run} /> }}
      scrolls={false}
    >
      <PlacePicker choice={places} hint={HINT}>
        <h2 className="px-16 pt-14 pb-4 text-18 font-bold">附近地址</h2>
        <NearbyPlaces choice={places} hint={HINT} />
      </PlacePicker>
    </Page>
  );
});

export const SelectWorkAddressBinding = binding(SelectWorkAddressPage, SelectWorkAddressLogic);
