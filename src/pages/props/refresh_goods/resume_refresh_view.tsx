/*
 * Draws the page that sells refreshes, with the packages as a radio group, the rules below them
 * and the buttons in the footer. The page and its list of packages read the same logic, so the
 * package picked in the group is the one that the buy button takes to payment. The balance arrives
 * apart from the packages and decides how the footer looks.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup } from "@base-ui/react/radio-group";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import type { PropPayInfoModel } from "@/model/props/prop_pay_info_model";
import { AppNavigator } from "@/routes/app_navigator";
import { LoadedView } from "@/widgets/loaded_view";
import { Page } from "@/widgets/page";
import { VelmoraImage } from "@/widgets/velmora_image";
import { VelmoraLongButton, whiteLook } from "@/widgets/velmora_long_button";
import { ResumeRefreshLogic } from "./resume_refresh_logic";

/**
 * Each text also serves as its key in the list, so no two may be the same.
 */
const RULES = [
  "简历曝光度越高，简历会获得更多曝光",
  "用户每天仅可刷新简历1次",
  "道具激活有效期为购买后365天（不含购买当天），过期未激活道具失效；激活后道具有效期为365天（不含激活当天），过期未使用权益失效",
  "不同城市/期望职类下的可曝光职位数不同，实际简历刷新带来的曝光效果会存在波动",
];

/**
 * Until the count has arrived or failed, the buy button is invisible but keeps its room, because
 * the use button may still appear before it and shift it. With 3 left both are shown; with 0, only
 * the buy button.
 */
export const ResumeRefreshPage = observer(() => {
  const { count, toBalancePay } = useLogic(ResumeRefreshLogic);
  // An unknown count is taken as 0, so the use button waits for a real number.
  const left = count.value?.left ?? 0;
  return (
    <Page
      background="transparent"
      appBar={{ bgColor: "transparent", backColor: "white" }}
      className="px-12 pb-20"
      footer={
        <>
          {left > 0 && (
            <VelmoraLongButton
              title={`去使用（${left}次）`}
              height={46}
              fontSize={14}
              {...whiteLook}
              className="max-w-120"
              onPressed={AppNavigator.toMyProp}
            />
          )}
          <VelmoraLongButton
            title="立即购买"
            height={46}
            className={count.value || count.state === "failed" ? "" : "invisible"} // its place is not known before
            onPressed={toBalancePay.run}
          />
        </>
      }
    >
      <header className="px-12 text-white">
        <h1 className="text-26 font-medium">简历刷新</h1>
        <p className="mt-4 text-13">刷新后简历优先展示，曝光率翻倍</p>
      </header>
      <VelmoraImage source="assets/images/icon_prop_mall_1.png" height={178} className="mt-16 w-full" />
      <Goods />
      <ul className="mt-16 space-y-6 px-12 text-12 leading-18 text-ink-faint">
        {RULES.map((rule) => (
          <li key={rule}>* {rule}</li>
        ))}
      </ul>
    </Page>
  );
});

/**
 * selectedId is observed here, so the first package appears checked as soon as the list is there.
 * In the render function, goods is the plain array and hides the loader of the same name.
 */
const Goods = observer(() => {
  const { count, goods, selectedId, select } = useLogic(ResumeRefreshLogic);
  // A retry fetches the balance as well, since it has no retry of its own on this page.
  const loadAll = () => Promise.all([count.load(), goods.load()]);
  return (
    <section className="mt-12 flex min-h-255 flex-col rounded-12 bg-linear-to-b from-[#FFF3F3] to-white p-16">
      <header className="flex items-baseline justify-between font-medium">
        <h2 className="text-18">折扣套餐</h2>
        <span className="text-14">{count.value && `岚豆余额 ${count.value.dou ?? 0}`}</span>
      </header>
      <LoadedView of={goods} isPart onRetry={loadAll}>
        {(goods) => (
          <RadioGroup aria-label="折扣套餐" value={selectedId} onValueChange={select}>
            {goods.map((one) => (
              <Package key={one.id} goods={one} />
            ))}
          </RadioGroup>
        )}
      </LoadedView>
    </section>
  );
});

/**
 * Its value is the package's id, which the group passes to select when the row is chosen.
 */
const Package = ({ goods: { id, currentPrice, relation } }: { goods: PropPayInfoModel }) => {
  // Only the first relation is shown. A num of 3, a card price of 10 and a currentPrice of 25 read
  // "3 次", "10 岚豆/次" and "25 岚豆"; with no relation the row says 0 次 and leaves out the price for
  // one.
  const { num, card } = relation?.[0] ?? {};
  return (
    <Radio.Root
      value={id}
      className="mt-12 flex h-54 cursor-pointer items-center rounded-4 border border-[#D0D0D0] bg-white px-12 text-14 font-medium data-checked:border-brand"
    >
      {num ?? 0} 次
      <span className="ml-8 text-12 font-normal text-ink-faint">{card && `${card.price ?? 0} 岚豆/次`}</span>
      <span className="ml-auto">{currentPrice ?? 0} 岚豆</span>
    </Radio.Root>
  );
};

/**
 * The page's own background is transparent, which lets this gradient show behind it.
 */
export const ResumeRefreshBinding = {
  ...binding(ResumeRefreshPage, ResumeRefreshLogic),
  ground: "linear-gradient(#180303, var(--color-ground) 75%)",
};
