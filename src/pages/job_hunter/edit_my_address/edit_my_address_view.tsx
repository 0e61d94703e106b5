/*
 * Draws the address page: a place picker over the logic's places, and a button in the bar that
 * saves.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { PlacePicker, wayToPin } from "@/widgets/places/place_picker";
import { BarButton } from "@/widgets/velmora_app_bar";
import { EditMyAddressLogic } from "./edit_my_address_logic";

export const EditMyAddressPage = observer(() => {
  // isSaved is read while rendering, so the button goes dead after a save and comes back when
  // another place is selected.
  const { places, saveAddress, isSaved } = useLogic(EditMyAddressLogic);
  return (
    <Page
      title="我的住址"
      appBar={{ actions: <BarButton title="完成" enabled={!isSaved} onTap={saveAddress.run} /> }}
      scrolls={false}
    >
      <PlacePicker choice={places} hint="输入并选择您当前的地址" guide={wayToPin("您的住处")} />
    </Page>
  );
});

export const EditMyAddressBinding = binding(EditMyAddressPage, EditMyAddressLogic);
