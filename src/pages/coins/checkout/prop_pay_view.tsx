/*
 * Draws the checkout where a payment channel is picked: the sum on top, a radio list of the
 * channels, and a confirm button in the footer. The view holds no state of its own. It reads page,
 * channel and warns from the logic, and hands taps back through choose and pay.run, so a choice
 * shows only once the logic has taken it. The last line ties view and logic together.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { Check } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { type Channel, channels } from "./channels";
import { PropPayLogic } from "./prop_pay_logic";
import { SumToPay } from "./sum_to_pay";

export const PropPayPage = observer(() => {
  // A null channel only dims the button: a press still reaches pay.run, so the logic has to cope
  // with nothing being chosen.
  const { page, channel, choose, pay, warns } = useLogic(PropPayLogic);
  // A missing price is drawn as 0, which SumToPay prints as 0.00. The radio group may report null,
  // and the guard keeps that from choose.
  return (
    <Page
      isGrey
      className="px-16"
      footer={
        <VelmoraLongButton title="确认支付" height={46} onPressed={pay.run} className={channel ? "" : "opacity-50"} />
      }
    >
      <SumToPay yuan={page.args.price ?? 0} />
      {warns && (
        <p role="status" className="mb-20 rounded-8 bg-white px-16 py-12 text-13 leading-20 text-ink-soft">
          支付结果还在确认中，到账后岚豆会自动增加。如果已经付款，请不要重复支付。
        </p>
      )}
      <h2 id="channels" className="pb-10 text-14 text-ink-soft">
        选择支付方式
      </h2>
      <RadioGroup
        aria-labelledby="channels"
        value={channel}
        onValueChange={(channel: Channel | null) => channel && choose(channel)}
        className="rounded-8 bg-white px-16"
      >
        {Object.entries(channels).map(([value, { title, icon }]) => (
          <Radio.Root
            key={value}
            value={value}
            className="group flex h-60 w-full cursor-pointer items-center gap-12 border-line text-left presses-row [--reach:calc(16*var(--spacing))] not-first:border-t-[0.5px]"
          >
            <VelmoraImage source={icon} width={28} height={28} />
            <span className="flex-1 text-16">{title}</span>
            <span className="flex size-20 items-center justify-center rounded-full border border-[#BFBEBE] text-white group-data-checked:border-[#07C160] group-data-checked:bg-[#07C160]">
              {channel === value && <Check className="size-14" strokeWidth={3} />}
            </span>
          </Radio.Root>
        ))}
      </RadioGroup>
    </Page>
  );
});

export const PropPayBinding = binding(PropPayPage, PropPayLogic);
