/*
 * Sets a column of names beside horizontal bars, under a header with the number of new posts. To a
 * screen reader the rows are one image, whose label joins all the shares.
 */
import { NoFigures } from "./no_figures";
import { RecruitHeader } from "./recruit_header";
import { marksOf, type Records, shareOf } from "./scale";
import { VerticalBarChart } from "./vertical_bar_chart";

interface ExpBarProps {
  chartDatas: Records;
  /** Of the last month; null while nobody knows. */
  newPosts: number | null;
}

/** What experience a company's posts ask for. */
export function BusinessRecruitExpBarView({ chartDatas, newPosts }: ExpBarProps) {
  if (chartDatas.length === 0) return <NoFigures />;
  // The last mark is the full length of a bar: if it is 50, a value of 12.5 becomes 0.25.
  const marks = marksOf(chartDatas);
  // The names' padding of 20 above and 50 below repeats the bars' insets; change them together, or
  // names and bars drift apart.
  return (
    <div className="flex h-full flex-col">
      <RecruitHeader newPosts={newPosts} />
      <div className="flex min-h-0 flex-1" role="img" aria-label={`经验要求：${chartDatas.map(shareOf).join("，")}`}>
        <div className="flex w-65 shrink-0 flex-col justify-between pt-20 pb-50 text-center text-13 leading-19 text-ink-soft">
          {chartDatas.map(({ name }, index) => (
            <span key={index} className="truncate">
              {name}
            </span>
          ))}
        </div>
        <VerticalBarChart
          xLabels={marks}
          percents={chartDatas.map(({ value }) => value / marks.at(-1)!)}
          insets={{ left: 0, top: 20, right: 40, bottom: 50 }}
        />
      </div>
    </div>
  );
}
