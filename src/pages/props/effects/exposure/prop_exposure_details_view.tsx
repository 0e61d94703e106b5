/*
 * Shows what an exposure card has done for its post: the card itself, the charts, three counts
 * and, below them, the people it has reached. The card is drawn at once from the page's arguments
 * and again from the effect when that has loaded. The counts read the same effect, while the
 * charts and lists load by themselves through Effects. EffectPage is given the lists, and the
 * function passed as its child draws each row.
 */
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import {
  PropExposureEffectModelCardInfo as CardInfo,
  type PropExposureEffectModelCountInfo as CountInfo,
} from "@/model/props/effect_models";
import { PartHeading } from "@/widgets/heading";
import { LoadedView } from "@/widgets/loaded_view";
import { cardKind, cards } from "../../cards";
import { PropCard, ShownPost } from "../../prop_card";
import { EffectCharts } from "../effect_charts";
import { EffectPage } from "../effect_page";
import { TalentRow } from "../talent_row";
import { PropExposureDetailsLogic } from "./prop_exposure_details_logic";

export const PropExposureDetailsPage = observer(() => {
  const { page, effect, effects } = useLogic(PropExposureDetailsLogic);
  // postTitle and usedTime take the names that CardInfo has for them, so that one Card can draw
  // both the known and the loaded figures.
  const { postTitle: postName, exposure, days, usedTime: useTime } = page.args.card;
  const { title } = cards[cardKind(page.args.card)];
  // Fills the card until the effect has come, and also afterwards if the reply brings no cardInfo.
  const known = new CardInfo({ postName, exposure, days, useTime });
  return (
    <EffectPage
      title="使用效果"
      lists={effects.lists}
      header={
        <>
          <LoadedView of={effect} isPart known={<Card title={title} info={known} />} waiting="">
            {({ cardInfo }) => <Card title={title} info={cardInfo ?? known} />}
          </LoadedView>
          <section className="rounded-12 bg-white px-12 pb-8">
            <EffectCharts charts={effects.charts} before="曝光前" waiting="次日0点开始生效" />
          </section>
          <Counts of={effect.value?.countInfo} />
          <PartHeading>职位曝光效果</PartHeading>
        </>
      }
    >
      {(talent) => <TalentRow talent={talent} />}
    </EffectPage>
  );
});

/**
 * Statuses 1 and 2 read the same. A missing status is looked up as 0, which is not listed, so it
 * gives undefined and Card draws no badge.
 */
const STATES: Record<number, string> = { 1: "使用中", 2: "使用中", 3: "已完成", 4: "已过期" };

const Card = ({ title, info }: { title: string; info: CardInfo }) => {
  const { postName, exposure, days, useTime, status, exposureNum } = info;
  const state = STATES[status ?? 0];
  // A null exposureNum leaves the figure blank, while 0 still shows as 0+. With an exposure of 50
  // and 3 days, the line ends in 50曝光*3天.
  return (
    <div className="relative">
      <PropCard
        figure={exposureNum === null ? "" : `${exposureNum}+`}
        unit="已曝光人才"
        title={<ShownPost title={postName} />}
        line={`${title}：${exposure || ""}曝光*${days ?? ""}天`}
        tag={`使用时间：${useTime ?? ""}`}
      />
      {state && (
        <span className="absolute top-0 left-0 rounded-tl-8 rounded-br-8 bg-brand px-8 text-10 leading-18 font-medium text-white">
          {state}
        </span>
      )}
    </div>
  );
};

/** Nothing stands for figures that are on their way. */
const Counts = ({ of }: { of: CountInfo | null | undefined }) => (
  <section className="rounded-12 bg-white px-12 py-14">
    <PartHeading>使用道具效果</PartHeading>
    <dl className="mt-12 grid grid-cols-3 text-center">
      {(
        [
          ["邀请人数", of?.interviewCount],
          ["查看职位人数", of?.lookCount],
          ["沟通职位人数", of?.chatCount],
        ] as const
      ).map(([title, count]) => (
        <div key={title}>
          <dt className="text-12 text-ink-faint">{title}</dt>
          <dd className="mt-6 h-28 font-digits text-22 leading-28">{of && (count ?? 0)}</dd>
        </div>
      ))}
    </dl>
  </section>
);

/**
 * The page asks useLogic for this very class, so the two have to be bound together.
 */
export const PropExposureDetailsBinding = binding(PropExposureDetailsPage, PropExposureDetailsLogic);
