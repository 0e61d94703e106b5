/*
 * Tells the user how to pay an order through customer service: the sum, the order number with a
 * copy button, and a footer button to the help center. Everything drawn comes from the page's
 * args, so nothing is loaded here. The logic follows the order meanwhile and closes the page with
 * true once it is paid, or with a toast when it is refused.
 */
import { observer } from "mobx-react-lite";
import { CommonUtils } from "@/actions/common_utils";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { DateTimeUtils } from "@/texts/date_time_utils";
import { Page } from "@/widgets/page";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { ServicePayLogic } from "./service_pay_logic";
import { SumToPay } from "./sum_to_pay";

const ServicePayPage = observer(() => {
  // Without ends the sentence about how long the order is valid is left out.
  const { number, price, ends } = useLogic(ServicePayLogic).page.args;
  return (
    <Page
      isGrey
      className="px-16"
      footer={<VelmoraLongButton title="联系客服" height={46} onPressed={AppNavigator.toHelpCenter} />}
    >
      <SumToPay yuan={price} />
      <section className="rounded-8 bg-white px-16">
        <div className="flex min-h-60 items-center gap-12 border-b-[0.5px] border-line py-8">
          <span className="shrink-0 text-ink-soft">订单号</span>
          <span className="ml-auto min-w-0 text-right wrap-anywhere select-text">{number}</span>
          <button
            type="button"
            aria-label="复制订单号"
            className="-my-8 -mr-8 h-44 shrink-0 px-8 text-[#FB9233]"
            onClick={() => CommonUtils.copyText(number)}
          >
            复制
          </button>
        </div>
        <p className="py-16 text-13 leading-20 text-ink-soft">
          请联系客服付款，并告知订单号。客服确认收款后岚豆即到账，您会收到通知。
          {ends && `订单有效期至${DateTimeUtils.getYYYYMMDDHHmm(ends)}。`}
        </p>
      </section>
    </Page>
  );
});

export const ServicePayBinding = binding(ServicePayPage, ServicePayLogic);
