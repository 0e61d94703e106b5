import { observer } from "mobx-react-lite";
import type { ComponentProps } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { FormView } from "@/widgets/form_view";
import { Heading } from "@/widgets/heading";
import { Page } from "@/widgets/page";
import { SwitchRow } from "@/widgets/switch_row";
import { BarButton } from "@/widgets/velmora_app_bar";
import { ConfirmButtonView } from "@/widgets/velmora_long_button";
import { AddressFormLogic } from "./address_form_logic";

/** On the way to a post. */
export const AddressAddPage = observer(() => {
  const { community, setCommunity, isComplete, save } = useLogic(AddressFormLogic);
  return (
    <AddressForm heading="添加地址" footer={<ConfirmButtonView text="保存" enabled={isComplete} onTap={save.run} />}>
      <FormView title="村/居委会/小区" hint="请输入" maxLength={50} value={community} onChange={setCommunity} />
    </AddressForm>
  );
});

export const CompanyAddressAddPage = () => <CompanyAddressForm heading="工作地址" />;
export const CompanyAddressEditPage = () => <CompanyAddressForm heading="编辑公司地址" />;

const CompanyAddressForm = observer(({ heading }: { heading: string }) => {
  const { address, setDefault, save } = useLogic(AddressFormLogic);
  return (
    <AddressForm heading={heading} appBar={{ actions: <BarButton title="完成" onTap={save.run} /> }}>
      <SwitchRow
        title="设为默认地址"
        isOn={address.beDefault === 1}
        onSwitch={() => setDefault(address.beDefault !== 1)}
      />
    </AddressForm>
  );
});

const AddressForm = observer(({ heading, children, ...page }: { heading: string } & ComponentProps<typeof Page>) => {
  const { address, setDoor, toSelectWorkAddress } = useLogic(AddressFormLogic);
  return (
    <Page {...page} className="px-24">
      <Heading title={heading} />
      <FormView title="工作地点" hint="请输入办公大楼" value={address.mapDetails} onTap={toSelectWorkAddress} />
      <FormView title="楼层/单元室/门牌号" hint="请输入" maxLength={50} value={address.details} onChange={setDoor} />
      {children}
    </Page>
  );
});

export const AddressAddBinding = binding(AddressAddPage, AddressFormLogic);

export const CompanyAddressAddBinding = binding(CompanyAddressAddPage, AddressFormLogic);

export const CompanyAddressEditBinding = binding(CompanyAddressEditPage, AddressFormLogic);
