/*
 * Draws today's figures as a grid of cards under a button that leads to the weekly ones. The page
 * takes the post and the cards from its logic, and `FiguresPanel` hands the loaded cards to the
 * function that draws the grid. While it waits, the same function draws `cardsOf()`, so the grid
 * stands there before the answer does. A tap on the post's name runs the choice, and that restarts
 * the cards.
 */
import { ChevronDown } from "lucide-react";
import { observer } from "mobx-react-lite";
import { binding, useLogic } from "@/core/navigator_hooks";
import { RecruiterNavigator } from "@/routes/recruiter_navigator";
import { PartHeading } from "@/widgets/heading";
import { PicturePage } from "@/widgets/picture_page";
import { Arrow } from "@/widgets/row";
import { cardsOf, type Figure } from "./figures";
import { RecruiterStatisticLogic } from "./recruiter_statistic_logic";
import { FiguresPanel } from "./statistic_frame";

/**
 * An observer, because the post's name is read right here and has to follow the choice.
 */
export const RecruiterStatisticPage = observer(() => {
  const { post, choosePost, cards } = useLogic(RecruiterStatisticLogic);
  return (
    <PicturePage
      title="招聘数据"
      picture="assets/image_recruit/statistic_bg.png"
      headline="今日数据"
      scrolls={false}
      className="px-8"
    >
      <button
        type="button"
        className="relative mt-10 mb-20 ml-8 flex h-30 w-fit items-center gap-4 rounded-15 bg-white pr-10 pl-14 text-13 text-[#FA5D5D] before:absolute before:-inset-7"
        onClick={() => RecruiterNavigator.toRecruitStatisticWeekly()}
      >
        查看周数据
        <Arrow className="text-[#FA5D5D]" />
      </button>
      <div className="-mx-8 flex min-h-0 flex-1 flex-col">
        <FiguresPanel
          header={
            <>
              <PartHeading>今日数据</PartHeading>
              <button
                type="button"
                className="relative flex h-30 min-w-0 items-center gap-4 rounded-8 bg-white px-12 text-13 text-ink-soft before:absolute before:-inset-7"
                onClick={() => choosePost.run()}
              >
                <span className="truncate">{post.postName}</span>
                <ChevronDown className="size-14 shrink-0" />
              </button>
            </>
          }
          of={cards}
          none={cardsOf()}
        >
          {(cards) => (
            <div className="grid grid-cols-2 gap-10">
              {cards.map((card) => (
                <StatisticCardWidget key={card.title} {...card} />
              ))}
            </div>
          )}
        </FiguresPanel>
      </div>
    </PicturePage>
  );
});

/**
 * One figure beside yesterday's. Both numbers carry `data-figure`, the mark by which the panel
 * blanks them while it waits.
 */
const StatisticCardWidget = ({ title, count, previous }: Figure) => {
  // A minus comes with the number itself, so only a rise is given a sign: 5 after 3 shows +2, 3
  // after 5 shows -2, and equal counts show a bare 0 without a colour of its own.
  const more = count - previous;
  return (
    <section className="rounded-12 bg-white px-14 py-14">
      <h3 className="text-13 text-ink-faint">{title}</h3>
      <p className="mt-10 flex items-baseline text-12 text-ink-faint">
        <span data-figure className="font-digits text-26 leading-30 text-ink">
          {count}
        </span>
        <span className="ml-2 flex-1">人</span>
        较昨日
        <span data-figure className={`ml-4 ${more > 0 ? "text-brand" : more < 0 ? "text-[#0E5658]" : ""}`}>
          {more > 0 && "+"}
          {more}
        </span>
      </p>
    </section>
  );
};

export const RecruiterStatisticBinding = binding(RecruiterStatisticPage, RecruiterStatisticLogic);
