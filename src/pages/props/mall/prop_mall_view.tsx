/*
 * Shows the mall of props: the figures of what has been used, and below them the offers, each
 * leading to its own page. What differs between job seekers and recruiters comes with the mall
 * that the logic has picked, so the view asks whether a page or a service is there and not for the
 * role. The balance and the figures read the same count, so one load brings both up to date.
 */
import { observer } from "mobx-react-lite";
import { navigator } from "@/core/navigator";
import { binding, useLogic } from "@/core/navigator_hooks";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { Arrow, Row } from "@/widgets/row";
import { SystemColor, SystemStateBar } from "@/widgets/system_state_bar";
import { VelmoraImage } from "@/widgets/velmora_image";
import { outlinedLook, smallLook, VelmoraLongButton } from "@/widgets/velmora_long_button";
import type { Offer } from "./malls";
import { PropMallLogic } from "./prop_mall_logic";
import { ServiceButton } from "./service_button";

const CARD = "rounded-20 bg-linear-to-b from-white/85 to-white";

export const PropMallPage = observer(() => {
  const { mall, count } = useLogic(PropMallLogic);
  // Job seekers have no such page, and then the button is left out. As a constant it keeps its
  // narrowed type inside the click handler, where a property of mall would not.
  const { invoices } = mall;
  // Before the first answer the label stands without a number, so that no false 0 is seen. With a
  // dou of 35 it reads 剩余岚豆 35 颗, and a count that came without dou reads 0.
  const balance = count.value ? `剩余岚豆 ${count.value.dou ?? 0} 颗` : "剩余岚豆";
  // An offer without a line of its own, such as the coins, shows the balance there. Titles are the
  // keys of the rows, so they must differ within one mall.
  return (
    <SystemStateBar color={SystemColor.white} behind="#FF3133">
      <Page
        title="道具商城"
        background="transparent"
        appBar={{
          titleColor: "white",
          backColor: "white",
          bgColor: "transparent",
          actions: invoices && (
            <button type="button" className="h-44 px-12 text-16 text-white" onClick={() => navigator.open(invoices)}>
              开发票
            </button>
          ),
        }}
        className="px-12 pb-20"
      >
        <section className={`mt-12 px-20 pt-20 pb-16 ${CARD}`}>
          <header className="flex items-center justify-between">
            <h2 className="text-28 font-bold">亲爱的用户</h2>
            <button
              type="button"
              className="relative flex items-center gap-4 text-12 text-ink-soft before:absolute before:-inset-14"
              onClick={() => navigator.open(mall.records)}
            >
              购买明细
              <Arrow />
            </button>
          </header>
          <div className="mt-12 flex min-h-60 flex-col justify-center">
            <Figures />
          </div>
        </section>
        <section className={`mt-12 px-20 py-10 ${CARD}`}>
          {mall.offers.map((offer) => (
            <OfferRow key={offer.title} {...offer} line={offer.line ?? balance} />
          ))}
        </section>
      </Page>
      {mall.hasService && <ServiceButton />}
    </SystemStateBar>
  );
});

const Figures = observer(() => {
  const { mall, count } = useLogic(PropMallLogic);
  // The invitation to buy needs both a mall that names a first page and an all that is 0 or
  // missing. A recruiter's mall names none, so a recruiter sees the figures even at 0.
  const { first, owned } = mall;
  // The row grows from 0fr to 1fr when it first appears. For that the inner box needs min-h-0 and
  // hidden overflow, as a grid item would otherwise not shrink below its content.
  return (
    <LoadedView of={count} isPart>
      {({ used, all }) =>
        first && !all ? (
          // Unfolds, so that what stands below does not jump.
          <div className="grid grid-rows-[1fr] transition-[grid-template-rows] duration-200 ease-out starting:grid-rows-[0fr]">
            <div className="min-h-0 overflow-hidden">
              <VelmoraImage source="assets/images/icon_prop_mall_1.png" className="w-full" />
              <VelmoraLongButton title="去购买" className="mt-12 mb-4" onPressed={() => navigator.open(first)} />
            </div>
          </div>
        ) : (
          <div className="flex items-center justify-between">
            <p className="text-12 text-ink-soft">
              <span className="block font-digits text-30 leading-36 text-ink">{used ?? 0}</span>
              共使用道具/次
            </p>
            <VelmoraLongButton
              title="查看道具"
              {...smallLook}
              {...outlinedLook}
              className="w-84"
              onPressed={() => navigator.open(owned)}
            />
          </div>
        )
      }
    </LoadedView>
  );
});

/**
 * The row takes the tap as a whole; what looks like a button at its end is a plain span.
 */
const OfferRow = ({ icon, title, line, button, page }: Offer) => (
  <Row margin={20} line="" className="py-12" onTap={() => navigator.open(page)}>
    <span className="flex size-44 shrink-0 items-center justify-center rounded-full bg-brand/6">
      <VelmoraImage source={icon} width={28} height={28} />
    </span>
    <span className="min-w-0 flex-1 px-12">
      <span className="block text-16 font-medium">{title}</span>
      <span className="mt-2 block text-12 text-ink-soft">{line}</span>
    </span>
    <span className="flex h-30 w-66 shrink-0 items-center justify-center rounded-20 bg-brand-gradient text-12 text-white">
      {button}
    </span>
  </Row>
);

/**
 * The red has turned into the common ground colour at 67% of the height. The page's own background
 * is transparent, so that this shows through.
 */
export const PropMallBinding = {
  ...binding(PropMallPage, PropMallLogic),
  ground: "linear-gradient(#FF3133, var(--color-ground) 67%)",
};
