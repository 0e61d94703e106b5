/*
 * Tells the user that the payment went through. The arrow in the bar and the button both call
 * leave, because the logic refuses the ordinary way back.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { PaySuccessLogic } from "./pay_success_logic";

export const PaySuccessPage = observer(() => {
  // It can be taken off the logic as a bare function because the logic binds its actions.
  const { leave } = useLogic(PaySuccessLogic);
  return (
    <Page appBar={{ onTapBack: leave }} isGrey className="px-24 text-center">
      <VelmoraImage source="assets/images/icon_pay_success.svg" width={60} height={60} className="mx-auto mt-60" />
      <h1 className="mt-20 mb-48 text-18 font-medium">恭喜支付成功！</h1>
      <VelmoraLongButton title="我知道了" onPressed={leave} />
    </Page>
  );
});

export const PaySuccessBinding = binding(PaySuccessPage, PaySuccessLogic);
