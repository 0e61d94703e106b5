import { observer } from "mobx-react-lite";
import type { ComponentType, ReactNode } from "react";
import { binding, useLogic } from "@/core/navigator_hooks";
import { setter } from "@/core/setter";
import type { PropPayInfoModelRelationCard } from "@/model/props/prop_pay_info_model";
import type { CardKind } from "@/shared/prop_kind";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { Quantity } from "@/widgets/quantity";
import { BarButton } from "@/widgets/velmora_app_bar";
import { VelmoraLongButton } from "@/widgets/velmora_long_button";
import { CardGoodsLogic } from "./card_goods_logic";
import { CardPage, PostToShow, Rules } from "./card_page";
import { type CardTile, CardTiles } from "./card_tiles";
import { ChatIntroduction, chatRules } from "./chat_introduction";
import { ExposureIntroduction, exposureRules } from "./exposure_introduction";

type Card = PropPayInfoModelRelationCard;

interface Shop {
  title: string;
  Introduction: ComponentType;
  unit: string;
  tile: (card: Card | null) => Omit<CardTile, "id">;
  tiles: string;
  rules: (card: Card | null) => readonly string[];
  button: (isAdministrator: boolean) => string;
}

const shops: Record<CardKind, Shop> = {
  CHAT: {
    title: "搜索畅聊卡",
    Introduction: ChatIntroduction,
    unit: "次",
    tile: (card) => ({ title: `有效期${card?.usedExpire ?? 0}天`, count: card?.times }),
    tiles: "grid-cols-2 *:aspect-3/2",
    rules: (card) => chatRules(card?.usedExpire),
    button: () => "搜索招人",
  },
  EXPOSURE: {
    title: "职选曝光卡",
    Introduction: ExposureIntroduction,
    unit: "天",
    tile: (card) => ({ title: `预计${card?.exposure ?? 0}+曝光`, count: card?.days }),
    tiles: "grid-cols-3 text-12 *:aspect-square",
    rules: () => exposureRules,
    button: (isAdministrator) => (isAdministrator ? "立即购买" : "立即开启"),
  },
};

export const CardGoodsPage = observer(() => {
  const logic = useLogic(CardGoodsLogic);
  const { kind, isAdministrator, chosen, count, left } = logic;
  const { title, Introduction, unit, tile, tiles, rules, button } = shops[kind];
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
      <Introduction />
      {logic.isForPost && (
        <Part title="曝光职位">
          <div className="mt-12 rounded-8 bg-white px-14 py-10">
            <PostToShow post={logic.post} onChange={logic.changePost.run} />
          </div>
        </Part>
      )}
      {kind === "EXPOSURE" && isAdministrator && <Part title="曝光卡套餐" />}
      <div className={`flex flex-col ${kind === "CHAT" ? "min-h-233" : "min-h-128"}`}>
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

const Part = ({ title, children }: { title: string; children?: ReactNode }) => (
  <section className="mt-20">
    <PartHeading>{title}</PartHeading>
    {children}
  </section>
);

const Price = ({ now, before }: { now: number; before: number }) => (
  <p className="flex min-w-0 flex-wrap items-baseline gap-x-8">
    <span className="font-semibold">
      <span className="text-20">{now}</span> 岚豆
    </span>
    {before > now && <s className="text-12 text-ink-faint">{before}岚豆</s>}
  </p>
);

export const PropChatBinding = binding(CardGoodsPage, CardGoodsLogic);

export const PropExposureBinding = binding(CardGoodsPage, CardGoodsLogic);
