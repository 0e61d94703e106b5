import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { observer } from "mobx-react-lite";
import { ProfileController } from "@/controller/profile_controller";
import { find } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { PagedListView } from "@/widgets/paged_list_view";
import { BarButton } from "@/widgets/velmora_app_bar";
import { ChoiceMark } from "@/widgets/velmora_choice";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { SelectWorkAddressListLogic } from "./select_work_address_list_logic";

export const SelectWorkAddressListPage = observer(() => {
  const { addresses, selectedId, select, save, toAddressAdd } = useLogic(SelectWorkAddressListLogic);
  return (
    <Page
      appBar={{ actions: <BarButton title="添加地址" onTap={toAddressAdd} /> }}
      scrolls={false}
      footer={<VelmoraLongButton title="保存" onPressed={save} />}
    >
      <div className="px-24 pb-8">
        <Heading title="请选择工作地址" />
      </div>
      <RadioGroup
        aria-label="工作地址"
        value={selectedId}
        onValueChange={(id) => {
          const address = addresses.rows.find(({ addrId }) => addrId === id);
          if (address) select(address);
        }}
        className="flex min-h-0 flex-1 flex-col"
      >
        <PagedListView list={addresses} isLive className="px-24">
          {({ addrId, city, district, mapDetails, details }) => (
            <Radio.Root
              value={addrId}
              className="flex w-full cursor-pointer items-center gap-12 border-b-[0.5px] border-line py-16 text-left presses-row"
            >
              <ChoiceMark isChosen={addrId === selectedId} size={16} />
              <span className="min-w-0 flex-1">
                <span className={`block truncate text-16 ${addrId === selectedId ? "text-brand" : ""}`}>
                  {find(ProfileController).userInfo?.companyName}
                </span>
                <span className="mt-4 block text-13 text-ink-faint">
                  {city}
                  {district}
                  {mapDetails}
                  {details}
                </span>
              </span>
            </Radio.Root>
          )}
        </PagedListView>
      </RadioGroup>
    </Page>
  );
});

export const SelectWorkAddressListBinding = binding(SelectWorkAddressListPage, SelectWorkAddressListLogic);
