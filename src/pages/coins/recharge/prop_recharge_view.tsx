/*
 * Draws the recharge page: the balance, the amounts to choose from and the button that runs the
 * purchase. All of it reads one logic, and the page differs by role in where the records are
 * found. Recruiters reach them from the bar, job seekers from a button on the balance card.
 */
import { observer } from "mobx-react-lite";
import { asset } from "@/assets";
import { ofRole } from "@/controller/of_role";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { AppNavigator } from "@/routes/app_navigator";
import { Heading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { BarButton } from "@/widgets/velmora_app_bar";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { AmountsView } from "../amounts_view";
import { PropRechargeLogic } from "./prop_recharge_logic";

export const PropRechargePage = observer(() => {
  const { amounts, recharge } = useLogic(PropRechargeLogic);
  const records = <BarButton title="购买记录" isQuiet onTap={() => navigator.open("/job_management/landou_record")} />;
  return (
    <Page
      isGrey
      appBar={{ actions: ofRole({ jobSeeker: null, recruiter: records }) }}
      className="px-12 pb-20"
      footer={<VelmoraLongButton title="立即充值" height={46} onPressed={recharge.run} />}
    >
      <div className="px-12">
        <Heading title="岚豆充值" />
      </div>
      <Balance />
      <AmountsView of={amounts} />
    </Page>
  );
});

/**
 * Observes on its own, so that what it reads of the logic redraws this card and not the page
 * around it.
 */
const Balance = observer(() => {
  const { balance } = useLogic(PropRechargeLogic);
  // The gradient lies beneath the picture and shows where that is missing or not loaded yet.
  // Around the figure the brand and faint colours are set to white, so that whatever LoadedView
  // draws in them can be read on the red card. While the balance is awaited, an empty span takes
  // its place.
  return (
    <section
      className="relative my-20 flex h-110 flex-col justify-center rounded-12 bg-cover px-24 text-white shadow-[0_6px_16px_rgb(244_47_47/0.25)]"
      style={{
        backgroundImage: `url("${asset("assets/images/rechargeBackground.png")}"), linear-gradient(#FF7979, var(--color-brand))`,
      }}
    >
      <div className="flex h-40 items-center text-28 font-medium [--color-brand:white] [--color-ink-faint:white] *:m-0 [&_button]:px-0">
        <LoadedView of={balance} isPart waiting={<span />}>
          {(dou) => dou}
        </LoadedView>
      </div>
      <h2 className="text-14">岚豆余额</h2>
      {ofRole({
        jobSeeker: (
          <button
            type="button"
            className="absolute top-4 right-8 h-44 px-16 text-13"
            onClick={() => AppNavigator.toPropBuyList()}
          >
            明细
          </button>
        ),
        recruiter: null,
      })}
    </section>
  );
});

export const PropRechargeBinding = binding(PropRechargePage, PropRechargeLogic);
