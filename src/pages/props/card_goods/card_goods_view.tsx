/*
 * Draws the shop for either kind of card, with wording, layout and rules taken from the kind's
 * entry in the cards table. What is chosen, the count and the post live in the logic; the tiles,
 * the quantity and the post's button write to it, and the price and the small print follow. An
 * administrator gets a quantity to set, while anybody else gets a post to choose if the kind works
 * for one.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Quantity } from "@/widgets/quantity";
import { BarButton } from "@/widgets/velmora_app_bar";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { cards } from "../cards";
import { CardGoodsLogic } from "./card_goods_logic";
import { CardPage, PostToShow, Rules } from "./card_page";
import { CardTiles } from "./card_tiles";

export const CardGoodsPage = observer(() => {
  const logic = useLogic(CardGoodsLogic);
  const { kind, isAdministrator, chosen, count, left } = logic;
  // This isForPost tells about the kind alone, whereas logic.isForPost is also false for an
  // administrator. Hence an administrator sees the heading for packages where others see the post.
  const { shortTitle, isForPost, goods } = cards[kind];
  // These goods are the shop's wording and layout; what is on sale is logic.goods, which the tiles
  // below receive under the same name.
  const { title, Introduction, unit, tile, tiles, room, rules, button } = goods;
  return (
    <CardPage
      title={title}
      actions={left > 0 && <BarButton title={`去使用(${left})`} onTap={logic.useOwned} />}
      bar={
        <>
          {chosen && <Price now={count * (chosen.currentPrice ?? 0)} before={count * (chosen.originalPrice ?? 0)} />}
          <VelmoraLongButton
            title={button(isAdministrator)}
            enabled={chosen !== undefined}
            className="ml-auto max-w-150"
            onPressed={logic.toBalancePay.run}
          />
        </>
      }
    >
      <Introduction isForPost={logic.isForPost} card={logic.goods.value?.[0]?.relation?.[0]?.card ?? null} />
      {logic.isForPost && (
        <Part title="曝光职位">
          <div className="mt-12 rounded-8 bg-white px-14 py-10">
            <PostToShow post={logic.post} onChange={logic.changePost.run} />
          </div>
        </Part>
      )}
      {isForPost && isAdministrator && <Part title={`${shortTitle}套餐`} />}
      <div className={`flex flex-col ${room}`}>
        <LoadedView of={logic.goods} isPart>
          {(goods) => (
            <CardTiles
              label={title}
              unit={unit}
              tiles={goods.map(({ id, relation }) => ({ id, ...tile(relation?.[0]?.card ?? null) }))}
              chosenId={chosen?.id ?? null}
              onChoose={logic.choose}
              className={tiles}
            />
          )}
        </LoadedView>
      </div>
      {isAdministrator && (
        <div className="mt-16 flex items-center justify-between text-13 text-ink-soft">
          请选择购买数量
          <Quantity label="购买数量" value={count} onChanged={setter(logic, "count")} most={999} />
        </div>
      )}
      <Rules>{rules(chosen?.relation?.[0]?.card ?? null)}</Rules>
    </CardPage>
  );
});

/**
 * A heading with or without something below it; the one for packages stands alone above the tiles.
 */
const Part = ({ title, children }: { title: string; children?: ReactNode }) => (
  <section className="mt-20">
    <PartHeading>{title}</PartHeading>
    {children}
  </section>
);

/**
 * The old price is struck through only if it is higher. Three cards at 10, formerly 12, show 30
 * and a struck 36; at equal prices the second figure is left out. Missing prices arrive here as 0.
 */
const Price = ({ now, before }: { now: number; before: number }) => (
  <p className="flex min-w-0 flex-wrap items-baseline gap-x-8">
    <span className="font-semibold">
      <span className="text-20">{now}</span> 岚豆
    </span>
    {before > now && <s className="text-12 text-ink-faint">{before}岚豆</s>}
  </p>
);

/**
 * Both shops share one page and one logic, which tells the kind from the name of the page it was
 * opened under.
 */
export const PropChatBinding = binding(CardGoodsPage, CardGoodsLogic);

export const PropExposureBinding = binding(CardGoodsPage, CardGoodsLogic);
