import { observer } from "mobx-react-lite";
import { useLogic } from "@/core/navigator_view";
import { Page } from "@/widgets/page";
import { PlacePicker } from "@/widgets/places/place_picker";
import { EditMyAddressLogic } from "./edit_my_address_logic";

export const EditMyAddressPage = observer(() => {
  const { places, saveAddress, isSaved } = useLogic(EditMyAddressLogic);
  return (
    <Page
      title="我的住址"
      appBar={{
        actions: (
          <button
            type="button"
            className="relative px-4 text-15 text-brand before:absolute before:-inset-12 disabled:text-ink-faint"
            disabled={isSaved}
            onClick={() => void saveAddress.run()}
          >
            完成
          </button>
        ),
      }}
      scrolls={false}
    >
      <PlacePicker choice={places} hint="输入并选择您当前的地址" />
    </Page>
  );
});
