/*
 * Draws a ring of shares under a scrolling row of cards, both in the order of the records. Cards
 * and sections set the same selected place, which makes a section reach further out and always
 * show its figure. Angles follow from each value's part of the sum, while the percentages written
 * are the values themselves without decimals.
 */
import { arc, type PieArcDatum, pie } from "d3-shape";
import { useState } from "react";
import type { ChartDataModel } from "@/model/chart_data_model";
import { NoFigures } from "./no_figures";
import { type Records, shareOf } from "./scale";

/** One for each level of education. */
const COLORS = ["#9E9E9E", "#1DC290", "#775BFF", "#00BCD4", "#FE865B", "#2196F3", "#F42F2F", "#FFC107"];
/**
 * Starts over after the eighth colour: the ninth record, at index 8, gets the first one again.
 */
const colorOf = (index: number) => COLORS[index % COLORS.length]!;

const CENTRE = 62;
/**
 * Room for the selected section: 2 * (62 + 82) = 288, the size that the SVG is given too.
 */
const SIZE = 2 * (CENTRE + 82);
type Section = PieArcDatum<ChartDataModel>;
/**
 * Without `sort(null)` d3 ranks the sections by value, and `section.index` would no longer be the
 * record's place, on which colour, card and selection rely.
 */
const sectionsOf = pie<ChartDataModel>()
  .sort(null)
  .value(({ value }) => value);
/**
 * The ring reaches 144 from the centre when selected and 134 otherwise; the hole stays the same.
 */
const shapeOf = (isSelected: boolean) =>
  arc<Section>()
    .innerRadius(CENTRE)
    .outerRadius(CENTRE + (isSelected ? 82 : 72));
/** Narrower sections have no room for their figure; it stands on the card. */
const hasRoom = ({ startAngle, endAngle }: Section) => endAngle - startAngle > 0.27;

/** What education a company's posts ask for: a ring with one section brought forward. */
export function BusinessRecruitEduPieView({ chartDatas }: { chartDatas: Records }) {
  // The first record is selected at the start; -1 means none.
  const [selected, setSelected] = useState(0);
  // Stands below `useState`, since a hook has to run in every render, with or without records.
  if (chartDatas.length === 0) return <NoFigures />;
  const sections = sectionsOf([...chartDatas]);
  // A tap on the hole or beside the ring meets the SVG itself, which has no `data-index`, and so
  // selects nothing. The figures come in a second pass, over all sections, and let taps through to
  // the section below.
  return (
    <div className="flex h-full flex-col pt-50">
      <div className="flex shrink-0 gap-11 scrolls-x px-16" role="group" aria-label="学历要求">
        {chartDatas.map((record, index) => (
          <button
            key={index}
            type="button"
            aria-pressed={index === selected}
            aria-label={shareOf(record)}
            className="flex size-66 shrink-0 flex-col items-center justify-center rounded-6 border-[0.4px]"
            style={{ color: colorOf(index), background: `${colorOf(index)}1A` }}
            onClick={() => setSelected(index)}
          >
            <span className="text-16 font-medium">{Math.trunc(record.value)}%</span>
            <span className="max-w-full truncate text-11 text-ink-faint">{record.name}</span>
          </button>
        ))}
      </div>
      <svg
        className="m-auto size-288 shrink-0"
        viewBox={`${-SIZE / 2} ${-SIZE / 2} ${SIZE} ${SIZE}`}
        aria-hidden="true"
        onClick={({ target }) => setSelected(Number((target as SVGElement).dataset.index ?? -1))}
      >
        {sections.map((section) => (
          <path
            key={section.index}
            data-index={section.index}
            d={shapeOf(section.index === selected)(section) ?? ""}
            fill={colorOf(section.index)}
            className="transition-[d] duration-200 ease-out"
          />
        ))}
        {sections.map((section) => {
          // A section of 4% spans about 0.25 and goes without its figure unless it is selected;
          // one of 5% spans about 0.31 and shows it.
          const isSelected = section.index === selected;
          // The middle of the ring's band, so a selected section's figure moves outward with it,
          // from 98 to 103 from the centre.
          const [x, y] = shapeOf(isSelected).centroid(section);
          return (
            (isSelected || hasRoom(section)) && (
              <text
                key={section.index}
                x={x}
                y={y}
                fontSize={isSelected ? 20 : 16}
                className="pointer-events-none fill-white font-bold"
                textAnchor="middle"
                dominantBaseline="central"
              >
                {Math.trunc(section.data.value)}%
              </text>
            )
          );
        })}
      </svg>
    </div>
  );
}
